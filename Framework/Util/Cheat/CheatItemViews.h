/*
 * Declares the lines of the cheat panel, one class for each kind of control. A line pairs
 * CheatItemHead, which shows the name and description, with a CheatItemView, which holds the
 * callback. Init must run before the first Execute; after that a click ends in OnExecute, which
 * subclasses override to choose the text they send.
 */
#pragma once
#include "Engine/Canvas/Controls.h"
#include "Framework/Util/BehaviourBase.h"
#include "Framework/Util/Cheat/CheatItem.h"

namespace Quorvel::Util::Cheat {

// What all lines of the cheat panel look like: a name, and a description on demand.
class CheatItemHead : public BehaviourBase {
public:
    void Init(const std::string& name, const std::string& description);

private:
    void ToggleDescription(Engine::Button*) { _objDescription->SetActive(!_objDescription->IsActive()); }

    Ref<Text> _textName, _textDescription;
    Ref<SceneObject> _objDescription;
    Ref<Engine::Button> _btnDescription, _buttonInfo;
    FIELDS(CheatItemHead, void, _textName, _textDescription, _objDescription, _btnDescription, _buttonInfo)
};

// A line with the control that hands its text to the cheat.
class CheatItemView : public BehaviourBase {
public:
    using Needs = CheatItemHead;
    virtual void Init(const CheatItem& item, const std::string& status); // status: as it was left

protected:
    // Throws std::bad_function_call while _onClick is empty, so it needs Init first. The label
    // shows the result, the other lines drop it.
    std::string Execute(const std::string& status) { return _onClick(status); }
    virtual void OnExecute(Engine::Button*) {}

private:
    CheatItem::Callback _onClick;
    Ref<Engine::Button> _buttonExecute; // a label has none
    FIELDS(CheatItemView, void, _buttonExecute)
};

// Has no content to send, so the cheat gets an empty text.
class CheatItemButton : public CheatItemView {
    void OnExecute(Engine::Button*) override { Execute({}); }
};

class CheatItemCheckBox : public CheatItemView {
    void Init(const CheatItem& item, const std::string& status) override;
    void OnExecute(Engine::Button*) override;
    Ref<SceneObject> _iconCheck;
    FIELDS(CheatItemCheckBox, CheatItemView, _iconCheck)
};

class CheatItemInputField : public CheatItemView {
    void Init(const CheatItem& item, const std::string& status) override;
    void OnExecute(Engine::Button*) override;
    Ref<Engine::InputField> _inputField;
    Ref<Text> _placeholder;
    FIELDS(CheatItemInputField, CheatItemView, _inputField, _placeholder)
};

// Hands over its value when the button is clicked, not while it is dragged.
class CheatItemSlider : public CheatItemView {
    void Init(const CheatItem& item, const std::string& status) override;
    void OnExecute(Engine::Button*) override;
    Ref<Engine::Slider> _slider;
    FIELDS(CheatItemSlider, CheatItemView, _slider)
};

// Polls its cheat instead of waiting for a click, so the callback should be cheap: it runs up to
// five times a second.
class CheatItemLabel : public CheatItemView {
public:
    static constexpr float UPDATE_INTERVAL = 0.2f;
    void Update() override;

private:
    void Init(const CheatItem& item, const std::string& status) override;
    double _nextLabelUpdateTime = 0;
    Ref<Text> _label;
    FIELDS(CheatItemLabel, CheatItemView, _label)
};

} // namespace Quorvel::Util::Cheat
