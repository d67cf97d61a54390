#include "Game/Common/CullableDetector.h"

namespace Vantrel {

COMPONENT(CullableDetector)

void CullableDetector::OnContactBegin(Collider* other) {
    if (auto* sleeper = other->GetObject()->GetComponent<ICullable>()) sleeper->OnEnter();
}
void CullableDetector::OnContactEnd(Collider* other) {
    if (auto* sleeper = other->GetObject()->GetComponent<ICullable>()) sleeper->OnExit();
}

} // namespace Vantrel
