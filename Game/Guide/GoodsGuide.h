#pragma once
#include "Game/Guide/InReach.h"
#include "Game/OnBoarding/OnBoardingFieldArrow.h"
#include "Game/Types/CurrencyInfo.h"
#include <optional>

namespace Quorvel::Statics {
struct QuestData;
}
namespace Vantrel {

class GiftChestNavigator;

// Leads to where goods come from while the player lacks some for what the main quest wants him to pay, and first of all to what fell out of
// his pockets when he was beaten. The tutorial's own arrows rest then.
class GoodsGuide : public FieldArrow {
public:
    static constexpr CurrencyInfo Prey{E_StackableItemType::Stackable_Gold, 1'000'000'000}; // whoever pays best
    void Start() override;
    void OnDestroy() override;
    void Update() override;
    // Home with full pockets or for an amount of 0; none when nothing in reach has it. Who was beaten comes to those of his own level, if
    // there are any.
    static SceneObject* FindSource(CurrencyInfo missing, Trail& trail, bool wasBeaten = false);
    static bool IsTooDear(const Quorvel::Statics::QuestData& quest); // he lacks goods for it
    static SceneObject* FindErrand(Trail& trail); // to whom or what an errand leads that he can do now; the first in the list

private:
    Routine Co_Watch();
    SceneObject* FindPockets();
    void MarkFleeting();
    void TellMissing(const CurrencyInfo& missing, const SceneObject& source);

    Trail _trail;
    Ref<GiftChestNavigator> _clock;    // over the pockets
    Ref<GiftChestNavigator> _fleeting; // whom the player was told to catch
    bool _isPocketsTold = false;
    int32_t _missingToldFor = 0; // a quest
    double _missingToldAt = 0;
};

} // namespace Vantrel
