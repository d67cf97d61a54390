/*
 * Keeps the cheats in named groups, runs them and fills the panel that shows them. The constructor
 * creates the groups, and Register refuses a group it doesn't know. The typed Register methods
 * wrap an action into a callback from text to text, and Register wraps that once more to save the
 * status. Execute runs the same wrapper that is handed to the panel's lines, so both save alike.
 * Show and a tab click rebuild the list from the selected group.
 */
#include "Framework/Util/Cheat/CheatManager.h"
#include "Engine/Core/Log.h"
#include "Engine/Core/Scene.h"
#include "Engine/Platform/Device.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Resources/Template.h"
#include "Engine/Text/Text.h"
#include "Framework/Util/Cheat/CheatView.h"
#include <algorithm>

namespace Quorvel::Util::Cheat {

CheatGroups::CheatGroups(const std::vector<std::string>& groupNames) : _metaData(MetaData::CheatMetaData::CreateMetaData()) {
    // Indexing creates the empty group, which must be there before the RegisterLabel calls below.
    _cheatGroups[APP_INFO_NAME];
    for (const std::string& name : groupNames) _cheatGroups[name];

    SceneObject* root = SceneObject::Create("[CheatManager]");
    Scene::Keep(root);
    // Without this template _cheatView stays null: cheats can still be registered and executed,
    // but Show does nothing.
    if (auto* original = Resources::Load<CheatView>("CheatView")) _cheatView = Copy(original, root);
    std::vector<std::string> tabs;
    // Tabs follow the iteration order of _cheatGroups, along which GetSelectGroupName counts too,
    // so a tab index finds its group.
    for (auto& [name, items] : _cheatGroups) tabs.push_back(name);
    if (_cheatView) _cheatView->Init(tabs, [this](int32_t index) { return OnClickGroupButton(index); }, _metaData.LastSelectGroupIndex());

    RegisterLabel(APP_INFO_NAME, "Product Id", "게임 이름입니다.", [] { return std::string(Device::ProductName); });
    RegisterLabel(APP_INFO_NAME, "BuildVersion", "게임 빌드 버전 정보입니다.", [] { return std::string(Device::AppVersion); });
}

// ---- Registration

bool CheatGroups::IsValidCheatItem(const std::string& groupName, std::string_view name) const {
    // Find doesn't create a missing group, as indexing would. Names must be unique within a group
    // because Execute and the saved status go by name.
    auto* items = _cheatGroups.Find(groupName);
    const char* fault = !items                                                    ? "해당 그룹이 초기화되지 않았습니다."
                        : std::ranges::count(*items, name, &CheatItem::Name) != 0 ? "해당 그룹에 동일한 이름의 치트가 존재합니다."
                                                                                  : nullptr;
    if (fault) Log::Error(std::string(fault) + "groupType(" + groupName + ")Name(" + std::string(name) + ")");
    return !fault;
}

int32_t CheatGroups::Register(const std::string& groupName, const std::string& name, const std::string& description, E_CheatType cheatType,
                              CheatItem::Callback onCheatExecute) {
    if (!IsValidCheatItem(groupName, name)) return -1;
    // Copies the names and the callback, as the references may end with this call. The callback
    // runs before the status is saved, so if it throws the old status stays.
    auto execute = [=, this](const std::string& status) {
        std::string result = onCheatExecute(status);
        if (cheatType != E_CheatType::Label) _metaData.SetStatus(groupName, name, status); // labels are asked all the time, and have none
        return result;
    };
    _cheatGroups[groupName].push_back({_cheatAutoIndex, name, description, cheatType, execute});
    return _cheatAutoIndex++;
}

int32_t CheatGroups::RegisterButton(const std::string& groupName, const std::string& name, const std::string& description,
                                    std::function<void()> action) {
    return Register(groupName, name, description, E_CheatType::Button, [action = std::move(action)](const std::string&) {
        action();
        return std::string();
    });
}
int32_t CheatGroups::RegisterCheckBox(const std::string& groupName, const std::string& name, const std::string& description,
                                      std::function<void(bool)> action) {
    return Register(groupName, name, description, E_CheatType::CheckBox, [action = std::move(action)](const std::string& status) {
        // Case doesn't matter, so TRUE is on. Other text, such as 1, is logged and the action
        // isn't called.
        bool isOn = EqualsIgnoreCase(Trim(status), "true");
        if (isOn || EqualsIgnoreCase(Trim(status), "false"))
            action(isOn);
        else
            Log::Error("bool으로 형변환에 실패했습니다.");
        return std::string();
    });
}
int32_t CheatGroups::RegisterInputField(const std::string& groupName, const std::string& name, const std::string& description,
                                        std::function<void(const std::string&)> action) {
    return Register(groupName, name, description, E_CheatType::InputField, [action = std::move(action)](const std::string& status) {
        action(status);
        return std::string();
    });
}
int32_t CheatGroups::RegisterSlider(const std::string& groupName, const std::string& name, const std::string& description,
                                    std::function<void(float)> action) {
    return Register(groupName, name, description, E_CheatType::Slider, [action = std::move(action)](const std::string& status) {
        float value;
        if (TryParse(status, value))
            action(value);
        else
            Log::Error("float으로 형변환에 실패했습니다.");
        return std::string();
    });
}
int32_t CheatGroups::RegisterLabel(const std::string& groupName, const std::string& name, const std::string& description,
                                   std::function<std::string()> text) {
    return Register(groupName, name, description, E_CheatType::Label, [text = std::move(text)](const std::string&) { return text(); });
}

void CheatGroups::UnRegister(int32_t cheatItemId) {
    // The id doesn't tell the group, so all are searched; an unknown id changes nothing. The
    // panel's list follows at the next Show or tab click.
    for (auto& [name, items] : _cheatGroups) std::erase_if(items, [cheatItemId](auto& item) { return item.Id == cheatItemId; });
}
// Drops the groups themselves too, the one for the app included, so Register then finds no group
// and Show does nothing.
void CheatGroups::UnRegisterAll() { _cheatGroups.Clear(); }

// Empty if the group or the name is unknown. A cheat that ran but returns no text gives an empty
// string instead.
std::optional<std::string> CheatGroups::Execute(const std::string& groupName, std::string_view name, const std::string& status) {
    if (auto* items = _cheatGroups.Find(groupName))
        if (auto item = std::ranges::find(*items, name, &CheatItem::Name); item != items->end()) return item->OnExecute(status);
    return {};
}

// ---- The panel

void CheatGroups::Show() {
    if (_cheatGroups.IsEmpty() || !_cheatView) return;
    _cheatView->Show();
    ShowGroupCheatItemList(GetSelectGroupName());
}
void CheatGroups::Hide() {
    if (_cheatView) _cheatView->Hide();
}

std::string CheatGroups::GetSelectGroupName() const {
    // Needs at least one group, or the upper bound would fall below 0; Show and OnClickGroupButton
    // check that. An index of 5 with 3 groups becomes 2.
    int32_t index = std::clamp(_metaData.LastSelectGroupIndex(), 0, int32_t(_cheatGroups.Count()) - 1);
    auto group = _cheatGroups.begin();
    for (; index > 0; --index) ++group;
    return group->first;
}
int32_t CheatGroups::OnClickGroupButton(int32_t groupIndex) {
    // Stored first, because GetSelectGroupName reads it back.
    _metaData.SetLastSelectGroupIndex(groupIndex);
    if (!_cheatGroups.IsEmpty()) ShowGroupCheatItemList(GetSelectGroupName());
    return groupIndex;
}

void CheatGroups::ShowGroupCheatItemList(const std::string& groupName) {
    _cheatView->RemoveCheatItemViews();
    // Group and name are the key under which the wrapper in Register saved the status, so a
    // control starts as it was left.
    for (const CheatItem& item : _cheatGroups[groupName]) _cheatView->CreateCheatItemView(item, _metaData.GetStatus(groupName, item.Name));
}

} // namespace Quorvel::Util::Cheat
