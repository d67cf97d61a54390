#pragma once
#include "Engine/Core/Log.h"
#include "Framework/Statics/DataBase.h"
#include "Game/Types/Names.h"
#include <unordered_map>

namespace Vantrel {

// Fills the named columns of `row` on the straight line from `lower` to `upper`, in 32-bit floats.
void Interpolate(Data& row, const Data& lower, const Data& upper, const FieldTable& fields, const std::vector<std::string_view>& columns,
                 int lowerLevel, int upperLevel, int level);

// Tables give some levels only. This makes the ones between two rows: chosen numbers on a straight line, all else from the lower row.
template<class T> class InterpolationHelper {
public:
    using Columns = std::vector<std::string_view>;

    void Init(std::vector<const T*> dataList, std::string_view targetId, Columns targetColumns, Columns ignoreColumns = {}) {
        _dataList = std::move(dataList);
        _targetId = T().Fields().Find(targetId);
        _targetColumns = std::move(targetColumns);
        _ignoreColumns = std::move(ignoreColumns);
        _levelDict.clear();
        for (const T* row : _dataList)
            if (!_levelDict.try_emplace(LevelOf(*row), row).second)
                Log::Error("레벨 데이터 중복을 확인 바랍니다.level(" + std::to_string(LevelOf(*row)) + ")");
    }

    // None below the first row and above the last.
    const T* GetData(int level) {
        if (auto known = _levelDict.find(level); known != _levelDict.end()) return known->second;
        for (size_t i = 0; i + 1 < _dataList.size(); ++i)
            if (LevelOf(*_dataList[i]) < level && level < LevelOf(*_dataList[i + 1]))
                return _levelDict[level] = CreateData(*_dataList[i], *_dataList[i + 1], level);
        return nullptr;
    }

private:
    int LevelOf(const T& row) const { return _targetId->template As<int>(&row); }

    const T* CreateData(const T& lower, const T& upper, int level) {
        auto& row = *_made.emplace_back(std::make_unique<T>(lower));
        auto& fields = row.Fields();
        T fresh;
        for (std::string_view column : _ignoreColumns) {
            const Field* field = fields.Find(column);
            field->type->copy(field->In(&row), field->In(&fresh));
        }
        Interpolate(row, lower, upper, fields, _targetColumns, LevelOf(lower), LevelOf(upper), level);
        return &row;
    }

    std::vector<const T*> _dataList;
    const Field* _targetId = nullptr;
    Columns _targetColumns, _ignoreColumns;
    std::unordered_map<int, const T*> _levelDict;
    std::vector<std::unique_ptr<T>> _made; // rows are handed out for good
};

// A table whose ids are levels.
template<class T> class IStaticsController {
public:
    virtual ~IStaticsController() = default;
    virtual void Init(std::vector<std::string_view> columnNames, int maxId) = 0;
    virtual const T* Get(int id) = 0; // a missing row is an error line
};

// Only the levels that have a row.
template<class T> class CommonController : public IStaticsController<T> {
public:
    void Init(std::vector<std::string_view>, int) override {}
    const T* Get(int id) override { return DataBase::Require<T>(std::max(id, 1)); }
};

// Every level from 1 to the highest.
template<class T> class InterpolationController : public IStaticsController<T> {
public:
    void Init(std::vector<std::string_view> columnNames, int maxId) override {
        _helper.Init(DataBase::GetValues<T>(), "id", std::move(columnNames));
        _maxId = maxId;
    }
    // All rows of the table, up to its last one. An empty table has the one level 1.
    void Init(std::vector<std::string_view> columnNames) {
        auto rows = DataBase::GetValues<T>();
        if (rows.empty()) Log::Error("Static - " + std::string(TypeName<T>()) + "이 비어있습니다.");
        Init(std::move(columnNames), rows.empty() ? 1 : rows.back()->id);
    }
    const T* Get(int id) override { return GetUpToMax(std::max(id, 1)); }
    const T* GetUpToMax(int id) { // nothing below the first row
        const T* row = Find(id);
        return row ? row : DataBase::Require<T>(std::min(id, _maxId));
    }
    const T* Find(int id) { // the same, without an error line
        id = std::min(id, _maxId);
        const T* row = DataBase::Get<T>(id);
        return row ? row : _helper.GetData(id);
    }
    int MaxId() const { return _maxId; }
    void SetMaxId(int maxId) { _maxId = maxId; }

private:
    InterpolationHelper<T> _helper;
    int _maxId = 1;
};

} // namespace Vantrel
