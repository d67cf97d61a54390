/*
 * Stores the progress, tells the listeners, and draws it as a bar with a percentage.
 */
#include "Game/UI/DebugProgressView.h"
#include "Game/Common/Exrensions.h"

namespace Vantrel {

COMPONENT(DebugProgressView)

void DebugProgressView::SetProgress(float progress) {
    // Stored before the event goes out, so a listener that calls Progress() gets the new value.
    _progress = progress;
    OnChangeProgress(progress);
}
void DebugProgressView::UpdateProgress(float p) {
    _progressView->SetProgress(p);
    _progressView->SetText(Exrensions::SetFormat(p * 100, TextFormatType::Number_F1) + "%");
}

} // namespace Vantrel
