/*
 * Fills the lines of the cheat panel and turns clicks into calls of the cheat's callback. The
 * subclasses start their Init with CheatItemView::Init, which stores that callback and connects
 * the button if there is one. A click then reaches the subclass's OnExecute, which reads the
 * control and passes its content on as text.
 */
#include "Framework/Util/Cheat/CheatItemViews.h"
#include "Engine/Core/Time.h"
#include "Engine/Text/Format.h"
#include "Engine/Text/Text.h"

namespace Quorvel::Util::Cheat {

COMPONENT(CheatItemHead)
COMPONENT(CheatItemButton)
COMPONENT(CheatItemCheckBox)
COMPONENT(CheatItemInputField)
COMPONENT(CheatItemSlider)
COMPONENT(CheatItemLabel)

void CheatItemHead::Init(const std::string& name, const std::string& description) {
    GetObject()->SetName(name);
    _textName->SetText(name);
    _textDescription->SetText(description);
    _objDescription->SetActive(false);
    _btnDescription->OnClick.Add(this, &CheatItemHead::ToggleDescription);
    _buttonInfo->OnClick.Add(this, &CheatItemHead::ToggleDescription);
}

void CheatItemView::Init(const CheatItem& item, const std::string&) {
    GetComponent<CheatItemHead>()->Init(item.Name, item.Description);
    _onClick = item.OnExecute;
    if (_buttonExecute) _buttonExecute->OnClick.Add(this, &CheatItemView::OnExecute);
}

void CheatItemCheckBox::Init(const CheatItem& item, const std::string& status) {
    CheatItemView::Init(item, status);
    _iconCheck->SetActive(EqualsIgnoreCase(Trim(status), "true"));
}
void CheatItemCheckBox::OnExecute(Engine::Button*) {
    // Switches the icon first, so that the new state is what the cheat gets.
    _iconCheck->SetActive(!_iconCheck->IsActive());
    Execute(ToText(_iconCheck->IsActive()));
}

void CheatItemInputField::Init(const CheatItem& item, const std::string& status) {
    CheatItemView::Init(item, status);
    _placeholder->SetText(status);
}
void CheatItemInputField::OnExecute(Engine::Button*) {
    // Read and sent before the field is emptied; the placeholder then shows the last text sent.
    std::string text = _inputField->GetText();
    Execute(text);
    _placeholder->SetText(text);
    _inputField->SetText({});
}

void CheatItemSlider::Init(const CheatItem& item, const std::string& status) {
    CheatItemView::Init(item, status);
    float value = 0;
    TryParse(status, value);
    _slider->SetValue(value);
}
void CheatItemSlider::OnExecute(Engine::Button*) { Execute(ToText(_slider->Value())); }

void CheatItemLabel::Init(const CheatItem& item, const std::string& status) {
    // Must come first, as Update calls the callback that this stores.
    CheatItemView::Init(item, status);
    Update();
}
void CheatItemLabel::Update() {
    // Asks the cheat again after UPDATE_INTERVAL: a text fetched at 10.0 stays until 10.2.
    if (Time::Now() < _nextLabelUpdateTime) return;
    _nextLabelUpdateTime = Time::Now() + UPDATE_INTERVAL;
    _label->SetText(Execute({}));
}

} // namespace Quorvel::Util::Cheat
