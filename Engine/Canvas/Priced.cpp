/*
 * Keeps with a button the reason it refuses, and measures on the interface clock how long an
 * answer has been enabled.
 */
#include "Engine/Canvas/Priced.h"
#include "Engine/Core/Time.h"

namespace Engine {

COMPONENT(Priced)
COMPONENT(Answer)
COMPONENT(Refusal)

void Answer::OnEnable() { _since = Time::InterfaceNow(); }
bool Answer::IsReadable() const { return Time::InterfaceNow() - _since >= _readFor; }

// A second call replaces the reason in the Refusal that is there.
void Refusal::Set(Button* button, std::string why) {
    auto* refusal = button->GetComponent<Refusal>();
    (refusal ? refusal : button->GetObject()->AddComponent<Refusal>())->_why = std::move(why);
}
std::string Refusal::Of(const Button* button) {
    auto* refusal = button->IsInteractable() ? nullptr : button->GetComponent<Refusal>();
    return refusal ? refusal->_why : "";
}

} // namespace Engine
