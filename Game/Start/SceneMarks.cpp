#include "Framework/Util/BehaviourBase.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// Marks for objects of a scene. They do nothing by themselves.
class CheatMono : public BehaviourBase {
public:
    void ApplyCheat(int32_t /*code*/) {}

private:
    int32_t _level = 10, _scrollItemIndex = 0;
    FIELDS(CheatMono, void, _level, _scrollItemIndex)
};
COMPONENT(CheatMono)

class EffectList : public BehaviourBase {};
COMPONENT(EffectList)

} // namespace Vantrel
