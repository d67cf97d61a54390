#pragma once
#include "Engine/Core/PerRun.h"
#include "Framework/Util/Cheat/CheatItem.h"
#include "Framework/Util/Cheat/CheatMetaData.h"
#include "Framework/Util/OrderedMap.h"
#include <optional>
#include <vector>

namespace Quorvel::Util::Cheat {

class CheatView;

// The cheats of a game by their groups, and the panel that lists them. A group is a tab; the first one tells about the app.
// A cheat does nothing before a developer uses its control: what the panel remembers is only shown.
class CheatGroups {
public:
    static constexpr const char* APP_INFO_NAME = "AppInfo";

    // All give the cheat's id; -1 for an unknown group, or a name that the group has already.
    int32_t RegisterButton(const std::string& groupName, const std::string& name, const std::string& description,
                           std::function<void()> action);
    int32_t RegisterCheckBox(const std::string& groupName, const std::string& name, const std::string& description,
                             std::function<void(bool)> action);
    int32_t RegisterInputField(const std::string& groupName, const std::string& name, const std::string& description,
                               std::function<void(const std::string&)> action);
    int32_t RegisterSlider(const std::string& groupName, const std::string& name, const std::string& description,
                           std::function<void(float)> action);
    int32_t RegisterLabel(const std::string& groupName, const std::string& name, const std::string& description,
                          std::function<std::string()> text);
    void UnRegister(int32_t cheatItemId);
    void UnRegisterAll(); // the groups go as well

    void Show();
    void Hide();
    int32_t OnClickGroupButton(int32_t groupIndex); // gives the tab to highlight

    const OrderedMap<std::string, std::vector<CheatItem>>& Groups() const { return _cheatGroups; }
    // As if somebody had used the control; gives what a label shows. None when there is no such cheat.
    std::optional<std::string> Execute(const std::string& groupName, std::string_view name, const std::string& status = {});

protected:
    explicit CheatGroups(const std::vector<std::string>& groupNames);

private:
    int32_t Register(const std::string& groupName, const std::string& name, const std::string& description, E_CheatType cheatType,
                     CheatItem::Callback onCheatExecute);
    bool IsValidCheatItem(const std::string& groupName, std::string_view name) const;
    std::string GetSelectGroupName() const;
    void ShowGroupCheatItemList(const std::string& groupName);

    MetaData::CheatMetaData _metaData;
    Ref<CheatView> _cheatView;
    OrderedMap<std::string, std::vector<CheatItem>> _cheatGroups;
    int32_t _cheatAutoIndex = 1;
};

// The same, with an enumeration of the game for its groups. Made at its first use.
template<Enumeration TGroup> class CheatManager : public CheatGroups {
public:
    CheatManager()
        : CheatGroups([] {
              std::vector<std::string> names;
              for (auto& member : InfoOfEnum<TGroup>().members) names.emplace_back(member.name);
              return names;
          }()) {}
    static CheatManager& Instance() {
        static PerRun<CheatManager> instance;
        return *instance;
    }

    int32_t RegisterButton(TGroup group, const std::string& name, const std::string& description, std::function<void()> action) {
        return CheatGroups::RegisterButton(ToText(group), name, description, std::move(action));
    }
    int32_t RegisterCheckBox(TGroup group, const std::string& name, const std::string& description, std::function<void(bool)> action) {
        return CheatGroups::RegisterCheckBox(ToText(group), name, description, std::move(action));
    }
    int32_t RegisterInputField(TGroup group, const std::string& name, const std::string& description,
                               std::function<void(const std::string&)> action) {
        return CheatGroups::RegisterInputField(ToText(group), name, description, std::move(action));
    }
    int32_t RegisterSlider(TGroup group, const std::string& name, const std::string& description, std::function<void(float)> action) {
        return CheatGroups::RegisterSlider(ToText(group), name, description, std::move(action));
    }
    int32_t RegisterLabel(TGroup group, const std::string& name, const std::string& description, std::function<std::string()> text) {
        return CheatGroups::RegisterLabel(ToText(group), name, description, std::move(text));
    }
};

} // namespace Quorvel::Util::Cheat
