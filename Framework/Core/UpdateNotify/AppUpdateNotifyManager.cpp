/*
 * Shows a popup that is made from its prefab at first need and kept for later calls. ShowPopup
 * hands the view a wrapped callback; a button press goes through the view's Hide, which calls it
 * with the result. A refusal or a failure comes back by the same way.
 */
#include "Framework/Core/UpdateNotify/AppUpdateNotifyManager.h"
#include "Engine/Canvas/Font.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/Scene.h"
#include "Engine/Resources/Template.h"
#include "Framework/Core/App.h"
#include <algorithm>

using namespace Engine;

namespace Quorvel {

COMPONENT(AppUpdateNotifyPopupView)

void AppUpdateNotifyManager::ShowPopup(Callback onHide) {
    auto tell = [onHide](EResult result) {
        if (onHide) onHide(result);
    };
    // The refused caller is told at once; the view and the callback it holds stay as they are.
    if (IsVisiblePopup) return tell(EResult::AlreadyShowing);
    // A failed load leaves _view empty, so the next call tries again. The copy stays inactive
    // until Show has filled its texts.
    if (!_view) {
        auto* original = Resources::Load<AppUpdateNotifyPopupView>(VIEW_PREFAB_PATH);
        if (!original) return tell(EResult::FailedToShow);
        _view = Copy(original);
        Scene::Keep(_view->GetObject());
        _view->GetObject()->SetActive(false);
    }
    _view->Show([tell](EResult result) {
        // Cleared before the caller is told, so that he may open the popup again from his
        // callback.
        IsVisiblePopup = false;
        tell(result);
    });
}
void AppUpdateNotifyManager::Hide() { IsVisiblePopup = false; }

// Rows are found by language, so their order is free. The English one must stay: without it, a
// language that has no usable row gets no popup.
const AppUpdateNotifyPopupView::LocalizeText AppUpdateNotifyPopupView::_textSet[] = {
    {int(SystemLanguage::English), "Notice", "This feature requires an update.", "UPDATE", "Not now"},
    {int(SystemLanguage::Japanese), "知らせ", "この機能にはアップデートが必要です。", "アップデート", "今じゃない"},
    {int(SystemLanguage::Korean), "Notice", "이 기능을 사용하려면 업데이트가 필요합니다.", "업데이트", "나중에 하기"},
    {int(SystemLanguage::ChineseSimplified), "注意", "此功能需要更新。", "更新", "现在不要"},
    {int(SystemLanguage::ChineseTraditional), "注意", "此功能需要更新。", "更新", "現在不要"},
    {int(SystemLanguage::German), "Beachten", "Für diese Funktion ist ein Update erforderlich.", "AKTUALISIEREN", "Nicht jetzt"},
    {int(SystemLanguage::French), "Avis", "Cette fonctionnalité nécessite une mise à jour.", "MISE À JOUR", "Pas maintenant"},
    {int(SystemLanguage::Spanish), "Aviso", "Esta característica requiere una actualización.", "ACTUALIZAR", "Ahora no"},
    {int(SystemLanguage::Thai), "สังเกต", "คุณลักษณะนี้ต้องมีการอัปเดต", "อัปเดต", "ไม่ใช่ตอนนี้"},
    {int(SystemLanguage::Indonesian), "Melihat", "Fitur ini memerlukan pembaruan.", "MEMPERBARUI", "Tidak sekarang"},
    {int(SystemLanguage::Portuguese), "Perceber", "Este recurso requer uma atualização.", "ATUALIZAR", "Agora não"},
    {int(SystemLanguage::Arabic), "يلاحظ", "هذه الميزة تتطلب التحديث.", "تحديث", "ليس الآن"},
    {int(SystemLanguage::Turkish), "Fark etme", "Bu özellik bir güncelleme gerektirir.", "GÜNCELLEME", "Şimdi değil"},
    {int(SystemLanguage::Italian), "Avviso", "Questa funzionalità richiede un aggiornamento.", "AGGIORNAMENTO", "Non adesso"},
    {int(SystemLanguage::Russian), "Уведомление", "Эта функция требует обновления.", "ОБНОВЛЯТЬ", "Не сейчас"},
};

// English stands in for what is not translated, and for scripts that the fonts don't have.
bool AppUpdateNotifyPopupView::FillTexts() {
    Font *text = Font::Find("text"), *display = Font::Find("display");
    // The message is tested against one font, the title and captions against the other. One
    // missing sign rejects the whole row, so languages are not mixed; a missing font rejects every
    // row.
    auto canShow = [&](const LocalizeText& row) {
        return text && display && text->CanShow(row.Message) && display->CanShow(std::string(row.Title) + row.Update + row.NotNow);
    };
    auto find = [](int language) { return std::ranges::find(_textSet, language, &LocalizeText::language); };
    auto row = find(App::Language());
    // The end is tested first because it can't be read. English is taken without canShow, as the
    // last resort.
    if (row == std::end(_textSet) || !canShow(*row)) row = find(int(SystemLanguage::English));
    if (row == std::end(_textSet)) return false;
    TXT_Title->SetText(row->Title);
    TXT_Message->SetText(row->Message);
    TXT_UpdateCaption->SetText(row->Update);
    TXT_NotNowCaption->SetText(row->NotNow);
    return true;
}

// Hide leaves the buttons locked and the same view is used again, so they are unlocked here.
// Without texts the callback hears FailedToShow at once.
void AppUpdateNotifyPopupView::Show(AppUpdateNotifyManager::Callback onHide) {
    _lockedButtons = false;
    _onHideCallback = std::move(onHide);
    if (FillTexts())
        GetObject()->SetActive(true);
    else if (_onHideCallback)
        _onHideCallback(EResult::FailedToShow);
}
void AppUpdateNotifyPopupView::Hide(EResult result) {
    _lockedButtons = true;
    GetObject()->SetActive(false);
    // Taken out before the call: the callback may lead to a new Show, whose own callback must not
    // be cleared afterwards.
    if (auto onHide = std::exchange(_onHideCallback, nullptr)) onHide(result);
}
void AppUpdateNotifyPopupView::OnButtonEvent(Button* button) {
    if (_lockedButtons) return;
    if (BTN_Update == button) Hide(EResult::Update);
    if (BTN_NotNow == button) Hide(EResult::NotNow);
}

} // namespace Quorvel
