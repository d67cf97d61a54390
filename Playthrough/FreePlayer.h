#pragma once
#include "Engine/Core/SceneObject.h"
#include "Game/Battle/Player.h"
#include "Game/Building/BuildingController.h"
#include "Game/DivadaVadad/WorldManager.h"
#include "Game/Statics/BuildingData.h"
#include "Game/Types/CurrencyInfo.h"
#include "Game/UserCurrency/UserCurrencyManager.h"
#include "Playthrough/Dangers.h"
#include "Playthrough/Diary.h"
#include <functional>
#include <map>

namespace Quorvel::Statics {
struct QuestData;
}

// What he asks all the time
inline Vantrel::WorldManager& TheWorld() { return Vantrel::WorldManager::Instance(); }
inline int64_t Own(Vantrel::E_StackableItemType kind) { return Vantrel::UserCurrencyManager::GetStackableItemAmount(kind); }
inline int32_t IdOf(std::string_view building) { return Vantrel::DataBase::Require<Vantrel::BuildingData>(building)->id; }
inline Vantrel::BuildingController* Building(int32_t id) { return TheWorld().GetBuildingController(id); }
inline bool IsBuilt(std::string_view building) { return Building(IdOf(building))->CurLevel() > 0; }

struct Duel {
    std::string giant;
    bool isWon = false;
    double seconds = 0, life = 0; // how long it took, and what share he had left
    FIELDS(Duel, void, giant, isWon, seconds, life)
};

// Where a thumb that doesn't look leads him, when the giant is that way.
using BlindThumb = std::function<Engine::Vector3(const Engine::Vector3& toGiant)>;

// Plays the whole game with a thumb, as somebody of average skill who pays nothing and watches no videos: follows arrows and quests, fights
// what he can beat, goes home with full pockets, and spends what he has.
class FreePlayer {
public:
    // Care is the share of circles and shots that he minds. Who spends late does so when a quest asks for it, or after two lost fights.
    FreePlayer(int64_t luck, double care, bool spendsLate = false) : _dangers(care, luck), _spendsLate(spendsLate) {}
    Duel FightGiant(int32_t giant, const BlindThumb& thumb = {}); // now, whether he is strong enough or not
    void PlayOn(); // the next thing he does, which takes from a tenth of a second to some seconds

private:
    using Vector3 = Engine::Vector3;
    using Price = std::vector<Vantrel::CurrencyInfo>;

    // ---- On the glass (Screens.cpp)
    bool TapOn(); // through what a reward or a find shows
    bool ClaimQuest();
    bool FollowArrow(); // while arrows lead somewhere
    bool CloseWindow();
    static bool Open(std::string_view door, std::string_view view);
    void TapThrough(); // until nothing shows anything

    // ---- With his money, at home (Shopping.cpp)
    void Spend();
    void Draw();
    void Merge();
    void Arm();                            // the best weapons, another slot, higher levels
    static Price WeaponPrice(bool ofBest); // of the next level that one that he wears can have
    void Train();
    void TrainSpecial();
    static Price SpecialPrice(); // of the cheapest special upgrade, or the next grade
    void BuyHat();
    void VisitShop();
    void ImproveSmithy();
    int64_t FreeGold() const; // what the quest does not need

    // ---- In the world
    void Act();
    void FollowQuest();
    bool PickUp();                    // what lies around
    bool IsCarried();                 // by a jump pad, or the game shows him something
    bool StepTo(const Vector3& goal); // some steps; false when there is no way
    bool GoTo(const Vector3& goal, float near, double patience = 60);
    void GoHome();
    void AtHome();
    bool WantsHome() const;
    bool WantsToSpend() const;
    static int32_t Defeats() { return Diary::Told().deaths / 2; } // after two at a time he thinks it over
    static Price UnpaidPrice(const Vantrel::BuildingController& building);
    void Build(int32_t building);
    void Improve(int32_t building);
    void Earn();
    void Gather(Vantrel::E_StackableItemType goods);
    bool Afford(const Price& price); // else he gets what is missing, and comes back later
    void CarryChest();
    void OpenChests();
    void Hunt(int32_t wanted); // 0: whatever pays best
    void Fight(Vantrel::Enemy& foe);
    bool FightOn(const Engine::Ref<Vantrel::Enemy>& foe); // false when he lets it go
    Vantrel::EnemySpawner* ChoosePrey(int32_t wanted);
    int32_t MissingSoul() const;
    bool Dares(const Vantrel::EnemySpawner& pack, int living, bool isCareful) const;

    float DistanceTo(const Vector3& place) const { return (place - hero->CurPosition()).Flat().Length(); }
    template<class T> T* Nearest(const std::function<bool(const T*)>& fits) const;

    bool HadShortTrip() const { return _wasFull && Diary::Played() - _leftHome < 270; }

    Vantrel::Player* hero = Vantrel::Player::Instance();
    Dangers _dangers;
    bool _spendsLate;
    int32_t _spentAt = Defeats();
    Price _saving;    // for the quest
    double _life = 1; // the share that he had in his last fight
    bool _isWeaponAsked = false;
    int32_t _soul = 0;                      // that an upgrade waits for
    std::map<const void*, double> _avoided; // what can't be reached, and until when
    std::map<int32_t, int64_t> _beatenBy;   // foes, and his power then
    Vantrel::EnemySpawner* _prey = nullptr; // chosen last

    // Of his last way home
    bool _wasFull = false, _wasWeak = false;
    double _leftHome = Diary::Played();

    // Not before
    double _nextShop = 0, _nextChest = 0, _nextSoul = 0, _nextOpen = 0, _nextPile[2] = {};

    // Arrows: places where they pointed, and taps there; none for a while after one that led nowhere
    std::map<std::pair<int, int>, int> _arrows;
    int32_t _arrowQuest = 0;
    int64_t _arrowMoney = 0;
    double _arrowRest = 0, _arrowPause = 30;

    // On his way
    Vector3 _leg, _legGoal, _wide, _lastPlace, _fellAt;
    double _nextLeg = 0, _nextLook = 0, _tightUntil = 0;
    const void* _goods = nullptr; // that he picks up
    double _goodsSince = 0;
};
