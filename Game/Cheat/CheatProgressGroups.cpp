// Cheats for quests, goods and the game as a whole. The names are what the panel's statuses are kept by.
#include "Engine/Core/Log.h"
#include "Engine/Core/Scene.h"
#include "Engine/Platform/Device.h"
#include "Engine/Platform/Files.h"
#include "Engine/Platform/Screen.h"
#include "Engine/Text/Format.h"
#include "Engine/Text/Text.h"
#include "Framework/Core/AnalyticsCommon/DeviceInfoManager.h"
#include "Framework/Core/AnalyticsCommon/SessionTimeTracker.h"
#include "Framework/Core/FileSaveUtil.h"
#include "Framework/Util/ScreenLog/FrameHelper.h"
#include "Framework/Util/TimeUtil.h"
#include "Game/Cheat/CheatGroups.h"
#include "Game/Common/MemoryHelper.h"
#include "Game/Common/TimeManager.h"
#include "Game/Common/ViewManager.h"
#include "Game/DivadaVadad/GiftChestSpawner.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Gacha/GachaManager.h"
#include "Game/InAppShop/ShopController.h"
#include "Game/IngameRV/IngameRVManager.h"
#include "Game/OnBoarding/OnBoardingManager.h"
#include "Game/Quest/GlobalEventManager.h"
#include "Game/Quest/QuestManager.h"
#include "Game/Quest/QuestPanelView.h"
#include "Game/SaveData/SaveDataManager.h"
#include "Game/Statics/LevelData.h"
#include "Game/Statics/QuestData.h"
#include "Game/UI/DPSView.h"
#include "Game/UserCurrency/Purse.h"
#include "Game/UserCurrency/SmithyLevel.h"
#include <algorithm>

namespace Vantrel::Cheat {

using enum ECheatGroup;

// ---- Quests

static void RemoveQuestGroup(int32_t groupId) {
    // The quest manager forgets the group first, then its panel goes. The panel list may not
    // exist, and the group is removed all the same.
    QuestManager::Cheat_RemoveQuestGroup(groupId);
    if (auto* panels = ViewManager::GetView<QuestPanelViewList>()) panels->RemoveQuestPanel(groupId);
}
// Removes the main group with its panel and then receives it anew. The shop's onboarding cheat
// relies on this before it clears quests again.
void CheatQuestGroup::ResetMainQuest() {
    RemoveQuestGroup(QuestManager::MAIN_QUEST_GROUP_ID);
    QuestManager::ReceiveQuest(QuestManager::MAIN_QUEST_GROUP_ID);
}

// Completes quests in the group of questId, one by one, while the active one has a lower id;
// questId itself is left to be played. If the group stands at 102 and ids go up by one, an input
// of 105 completes 102, 103 and 104. An unknown id, or a group without an active quest, changes
// nothing.
void CheatQuestGroup::ClearQuestsUpTo(int32_t questId) {
    auto* quest = QuestData::Get(questId);
    if (!quest) return;
    // Looks the active quest up again on each call, because a completion changes it. A group that
    // has run out of quests gives false, which ends the loop below.
    auto isBefore = [=] {
        auto* active = QuestManager::GetQuestInfo(quest->GroupId);
        return active && active->QuestId < questId;
    };
    // Leaves before the camera setting is touched when there is nothing to complete.
    if (!isBefore()) return;
    QuestManager::SetIsSkipCamera(true);
    // The distance in ids limits the number of tries, so the loop ends even if a completion fails
    // to move the group on. Where ids have gaps, isBefore stops it earlier.
    for (int32_t left = questId - QuestManager::GetCurrentQuestId(quest->GroupId); left > 0 && isBefore(); --left)
        QuestManager::Cheat_CompleteQuestsOnce(quest->GroupId);
    QuestManager::SetIsSkipCamera(false);
}

void CheatQuestGroup::Register(CheatManager& cheats) {
    constexpr int32_t Main = QuestManager::MAIN_QUEST_GROUP_ID;
    cheats.RegisterButton(Quest, "메인 퀘스트 초기화", "메인 퀘스트를 첫 퀘스트 상태로 초기화합니다.", ResetMainQuest);
    cheats.RegisterButton(Quest, "하단 메뉴 컨텐츠 해금", "하단 메뉴이 컨텐츠들을 해금합니다.", [] {
        // Goes through the enum's own members, so a content type added there is opened here
        // without a change.
        for (auto& member : InfoOfEnum<E_OpenContentsType>().members)
            OnBoardingManager::TryOpenContents(E_OpenContentsType(member.number), true);
    });
    cheats.RegisterButton(Quest, "메인 퀘스트 현재 퀘스트 1회 클리어", "메인 퀘스트 현재 퀘스트 1회 클리어합니다.",
                          [] { QuestManager::Cheat_CompleteQuestsOnce(Main); });
    // The label gets a function instead of a finished text, so the id is read at the time of the
    // call.
    cheats.RegisterLabel(Quest, "현재 메인퀘스트 id", "현재 메인 퀘스트의 statics id를 출력합니다.",
                         [] { return ToText(QuestManager::GetCurrentQuestId(Main)); });
    cheats.RegisterInputField(Quest, "퀘스트 n번까지 클리어", "가진 퀘스트 그룹을 입력한 퀘스트 번호까지 클리어합니다.",
                              WithNumber<int32_t>(ClearQuestsUpTo));
    cheats.RegisterInputField(Quest, "퀘스트 그룹의 현재 퀘스트 클리어(1개)", "현재 퀘스트 그룹의 현재 퀘스트 1회 클리어합니다.",
                              WithNumber<int32_t>(QuestManager::Cheat_CompleteQuestsOnce));
    cheats.RegisterInputField(Quest, "퀘스트 그룹의 현재 퀘스트 클리어(모두)", "현재 퀘스트 그룹의 모든 퀘스트를 클리어합니다.",
                              WithNumber<int32_t>(QuestManager::Cheat_CompleteQuestsAll));
    cheats.RegisterInputField(Quest, "퀘스트 그룹 획득", "해당 퀘스트 그룹이 없을 때 추가하는 치트입니다.",
                              WithNumber<int32_t>(QuestManager::ReceiveQuest));
    // Goes through RemoveQuestGroup and not straight to the quest manager, so that the panel
    // disappears with the group.
    cheats.RegisterInputField(Quest, "퀘스트 그룹 삭제", "해당 퀘스트 그룹을 받지 않은 상태로 되돌립니다.",
                              WithNumber<int32_t>(RemoveQuestGroup));
}

// ---- Goods

void CheatMoneyGroup::Register(CheatManager& cheats) {
    using enum E_StackableItemType;
    using Kinds = std::vector<E_StackableItemType>;
    // Static because the callbacks below run after Register has returned: they can use it without
    // capturing it, and it is still there.
    static auto give = [](const Kinds& kinds, int64_t amount) {
        for (auto kind : kinds) Purse::AddStackableItem(kind, amount, true);
    };
    cheats.RegisterButton(Money, "모든 재화 획득(10k)", "모든 재화를 10000개씩 획득합니다.", [] {
        // The full amount goes to each kind in the list; it isn't shared out among them.
        give({Stackable_Gold, Stackable_Gem, Stackable_Crystal, Stackable_Wood, Stackable_Rock, Stackable_SoulStone, Stackable_SoulStone2,
              Stackable_SoulStone3, Stackable_WeaponScroll_Normal, Stackable_Key_T1, Stackable_Key_T2, Stackable_Key_T3},
             10000);
    });
    cheats.RegisterButton(Money, "모든 재화 초기화", "사용되는 모든 재화를 0개로 바꿉니다.", Purse::CheatResetMoney);

    // One input field per row. A row with several kinds gives the typed number of each, so 50 in
    // the wood and stone row means 50 wood and 50 stone.
    struct {
        const char *name, *description;
        Kinds kinds;
    } gifts[] = {
        {"Gold 획득", "Gold 재화를 입력한 개수만큼 획득합니다.", {Stackable_Gold}},
        {"블루스톤 획득", "블루스톤 재화를 입력한 개수만큼 획득합니다.", {Stackable_Gem}},
        {"Gem(2차재화) 획득", "Gem(2차재화) 재화를 입력한 개수만큼 획득합니다.", {Stackable_Crystal}},
        {"KeyT1(노비스 상자 열쇠) 획득", "노비스 상자 열쇠를 입력한 개수만큼 획득합니다.", {Stackable_Key_T1}},
        {"KeyT2(익스퍼트 상자 열쇠) 획득", "익스퍼트 상자 열쇠를 입력한 개수만큼 획득합니다.", {Stackable_Key_T2}},
        {"KeyT3(워리어 상자 열쇠) 획득", "워리어 상자 열쇠를 입력한 개수만큼 획득합니다.", {Stackable_Key_T3}},
        {"나무/돌 획득", "나무/돌 재화를 입력한 개수만큼 획득합니다.", {Stackable_Wood, Stackable_Rock}},
        {"오브(소울스톤) 획득",
         "1.5차 재화들을 입력한 개수만큼 획득합니다.",
         {Stackable_SoulStone, Stackable_SoulStone2, Stackable_SoulStone3}},
        {"스크롤 획득", "스크롤 재화를 입력한 개수만큼 획득합니다.", {Stackable_WeaponScroll_Normal}},
    };
    // Each callback takes its own copy of the kinds, since the table is a local that is gone by
    // the time a number is typed in. The names and descriptions point to literals, which stay.
    for (auto& [name, description, kinds] : gifts)
        cheats.RegisterInputField(Money, name, description, WithNumber<int64_t>([kinds = kinds](int64_t amount) { give(kinds, amount); }));
}

// ---- Smithy and chests

// Draws until the smithy stands just before the level after that one. Nothing when it is further already.
static void DrawUntilLevel(int32_t level) {
    // The last level has none after it to stop in front of. With a maximum of 30, an input of 30
    // or 99 becomes 29.
    level = std::min(level, LevelUpData_Smithy::MaxLevel() - 1);
    // From level 3 with an input of 5, it draws until 3 can be raised, raises it to 4 and then to
    // 5 in the same way, and draws on until 5 could be raised too. A draw comes before the first
    // test, so a smithy that is already at the brink still gets one more. A higher smithy never
    // enters the loop.
    while (SmithyLevel::SmithyCurLevel() <= level) {
        GachaManager::CheatWeaponGacha();
        if (!SmithyLevel::IsEnableSmithyUpgrade()) continue;
        // Returning before the upgrade is what leaves the smithy full at the wanted level. Below
        // the upgrade, this test would let it go one level too far.
        if (SmithyLevel::SmithyCurLevel() == level) return;
        SmithyLevel::ExecuteSmithyLevelUp();
    }
}

void CheatSmithyGroup::Register(CheatManager& cheats) {
    cheats.RegisterInputField(Smithy, "대장간 건물 레벨 설정", "대장간 건물 레벨을 변경합니다. 경험치는 해당 레벨의 0으로 설정됩니다.",
                              WithNumber<int32_t>(SmithyLevel::CheatSetSmithyLevel));
    cheats.RegisterInputField(Smithy, "대장간 건물 누적 경험치 설정", "대장간 건물의 누적 경험치를 변경합니다.",
                              WithNumber<int32_t>(SmithyLevel::CheatSetSmithyExpAcc));
    cheats.RegisterInputField(Smithy, "대장간 n렙까지 뽑기 시행",
                              "대장간이 n+1렙이 되기 직전까지 자동으로 연속 뽑기를 해줍니다. 이미 N 렙 이상이면 무시됩니다.",
                              WithNumber<int32_t>(DrawUntilLevel));
}

void CheatGiftChestGroup::Register(CheatManager& cheats) {
    using Chests = GiftChestSpawnerController;
    // This box and the two fields after it set static values of the controller, so they need no
    // spawner in the scene. The restart button works on an instance and does nothing when none is
    // found.
    cheats.RegisterCheckBox(GiftChest, "상자 재성성 확률 0~100%", "체크 시 상자가 항상 재생성됩니다.",
                            [](bool isOn) { Chests::ForceSpawn = isOn; });
    cheats.RegisterInputField(GiftChest, "상자 재성성 쿨타임 n초 고정(강제)", "0 입력 시 statics 기준으로 동작합니다.",
                              WithNumber<int32_t>([](int32_t seconds) { Chests::ForceRespawnTime = seconds; }));
    cheats.RegisterInputField(GiftChest, "상자 유지시간 n초 고정(강제)", "0 입력 시 statics 기준으로 동작합니다.",
                              WithNumber<int32_t>([](int32_t seconds) { Chests::ForceLifeTime = seconds; }));
    cheats.RegisterButton(GiftChest, "상자 스폰 재실행", "시작 대기 시간 이후 상자가 처음부터 재생성됩니다.", [] {
        if (auto* chests = Scene::FindComponent<Chests>()) chests->RestartSpanwerSequence();
    });
}

// ---- The shop

static void OpenWeaponBoxes(int32_t boxId, int32_t count) {
    // Opens the box and sorts the results into two log entries: the weapons in the order they were
    // drawn, and the totals by rarity with the scrolls at the end. A rare weapon, a scroll and
    // another rare weapon give two order lines, a rare count of 2 and a scroll count of 1.
    std::string order = "[CheatShop]무기 뽑힌 순서 정보\n", counts = "[CheatShop]레어도 별 뽑힌 횟수\n";
    std::map<E_Rarity, int> weapons;
    int scrolls = 0;
    for (const ItemFormFillInfo& result : ShopController::Instance().CheatOpenWeaponBox(boxId, count)) {
        // Any stackable result counts as a scroll here, whatever its item id, and is left out of
        // the order list.
        if (result.Type == E_ItemType::StackableItem) {
            ++scrolls;
            continue;
        }
        order += Format("{0}_{1}\n", result.ItemId, result.Rarity);
        ++weapons[result.Rarity];
    }
    // Goes through all rarities instead of the map's entries, so those that weren't drawn are
    // printed with 0, the value that the map's index operator creates for a missing key.
    for (auto& rarity : InfoOfEnum<E_Rarity>().members)
        counts += Format("무기 {0}개수:{1}\n", rarity.name, weapons[E_Rarity(rarity.number)]);
    Log::Info(order);
    Log::Info(counts + Format("스크롤 개수 : {0}", scrolls));
}

void CheatShopGroup::Register(CheatManager& cheats) {
    // ClearQuestsUpTo only moves forward, so the main quests are put back to their start before it
    // runs. The purchase count and the shop's opened state are reset ahead of both.
    cheats.RegisterButton(Shop, "상점 온보딩 퀘스트 초기화", "", [] {
        GlobalEventManager::ResetEventCount(E_GlobalEventType::PurchaseShopFirstChest);
        OnBoardingManager::TryOpenContents(E_OpenContentsType::OpenInAppShop, false);
        CheatQuestGroup::ResetMainQuest();
        CheatQuestGroup::ClearQuestsUpTo(ONBOARDING_QUEST_ID);
    });
    struct {
        const char* name;
        int32_t boxId;
    } boxes[] = {{"워리어(레전더리) 상자 n회하기", WEAPON_BOX_WARRIOR},
                 {"익스퍼트(레어) 상자 n회하기", WEAPON_BOX_EXPERT},
                 {"노비스(노말) 상자 n회 열기", WEAPON_BOX_NOVIS}};
    // The box id is captured by value, because the table ends with this method and the callback
    // doesn't.
    for (auto& [name, boxId] : boxes)
        cheats.RegisterInputField(Shop, name, "", WithNumber<int32_t>([boxId](int32_t count) { OpenWeaponBoxes(boxId, count); }));
}

// ---- The game as a whole

// Only what the game writes: the folder may be one that others use as well.
static void DeleteFiles() {
    // Names that are deleted in addition to those that FileSaveUtil counts as its own. A new
    // report file with a name of its own has to be added here, or it survives the reset.
    constexpr std::string_view reports[] = {SessionFileManager::FilePath, DeviceInfoManager::InfoFileName,
                                            DeviceInstallationInfo::InfoFileName, "versions.txt"};
    for (const std::string& name : Files::List()) {
        // One of the two tests is enough to delete a file. A file that IsOwn rejects and the list
        // doesn't name is left where it is.
        if (!FileSaveUtil::IsOwn(name) && !std::ranges::count(reports, name)) continue;
        Log::Info("Remove File Path(" + Files::PathOf(name) + ")");
        // A file that can't be deleted is logged, and the loop goes on with the next one.
        if (std::string error; !Files::Delete(name, &error)) Log::Warning("[DevUI - DeleteFiles_FromDirectory] " + error);
    }
}

// The next start is a first one.
static void ResetGame() {
    // The order counts: the stores are emptied after the trackers and the saving have been
    // stopped, and the application quits last. The preferences are written out explicitly so that
    // their deletion is on disk before that.
    Preferences::DeleteAll();
    Preferences::Save();
    SessionTimeTracker::Quit();
    // Has to come before the files are deleted. A save after that would write the old progress
    // back, and the next start would load it.
    SaveDataManager::StopSaving();
    DeleteFiles();
    FileSaveUtil::DeleteOlder();
    Device::Quit();
}

// The printer is told in both cases. Switching off then just clears the memory lines; switching on
// also sets up the frame and memory helpers and fills in the memory log at once.
static void UseScreenLog(bool isOn) {
    ScreenLogPrinter::Instance().SetUseDebugLogScreen(isOn);
    if (!isOn) return MemoryHelper::Clear();
    FrameHelper::Init(true, 10);
    MemoryHelper::Init();
    MemoryHelper::RefreshLog();
}

// The resets come first, so that the unlock runs on a world that has been put back. For an input
// of 5 the blockers are reset with 6 and the unlock is called with 4.
static void ReplayStageClear(int32_t stage) {
    WorldManager& world = WorldManager::Instance();
    world.CheatResetMainQuestObject();
    world.CheatResetStageBlockers(stage + 1);
    world.UnlockedStage_EnemyKill(0, stage - 1);
}

void CheatUtilGroup::Register(CheatManager& cheats) {
    cheats.RegisterButton(ECheatGroup::Util, "게임 초기화", "모든 게임 데이터를 삭제합니다.", ResetGame);
    cheats.RegisterCheckBox(ECheatGroup::Util, "Ingame RV 보여주기", "하단 광고 아이콘 show, hide",
                            [](bool isOn) { isOn ? IngameRVManager::ShowView() : IngameRVManager::HideView(); });
    cheats.RegisterCheckBox(ECheatGroup::Util, "DPS View 사용 여부", "플레이어 현재 DPS 보여줍니다.",
                            [](bool isOn) { isOn ? ViewManager::ShowView<DPSView>() : ViewManager::HideView<DPSView>(); });
    cheats.RegisterCheckBox(ECheatGroup::Util, "Screen Log 사용 여부", "화면 로그를 키고 끕니다.", UseScreenLog);
    // The slider's value runs from 0 to 1: 0 gives speed 1, 0.5 gives 3 and 1 gives 5.
    cheats.RegisterSlider(ECheatGroup::Util, "게임 속도 조절(1~5)", "1~5배속으로 조절합니다.",
                          [](float value) { TimeManager::SetGameSpeed(1 + 4 * value); });
    cheats.RegisterInputField(ECheatGroup::Util, "스테이지 클리어 연출", "입력한 스테이지가 클리어될때의 연출이 재생됩니다.",
                              WithNumber<int32_t>(ReplayStageClear));
    cheats.RegisterLabel(ECheatGroup::Util, "게임 실행 후 시간", "SessionTracker 현재 플레이한 시간",
                         [] { return TimeUtil::GetRemainTimeText_mmss(SessionTimeTracker::GetElapsedTimeSeconds()); });
    cheats.RegisterLabel(ECheatGroup::Util, "게임 총 플레이 시간", "SessionTracker Total 시간",
                         [] { return TimeUtil::GetRemainTimeText_mmss(double(WorldManager::Instance().CurTotalAcculateTime())); });
    // Width and height are read on each call, so a changed resolution shows up.
    cheats.RegisterLabel(ECheatGroup::Util, "게임 해상도", "현재 해상도 표기",
                         [] { return Format("{0}x{1}", Screen::Width(), Screen::Height()); });
}

} // namespace Vantrel::Cheat
