/*
 * Keeps one shared progress value and passes each change through an event to the component that
 * draws it.
 */
#pragma once
#include "Engine/Core/PerRun.h"
#include "Game/ProgressView/ProgressView.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// Shows one progress that any code can set.
class DebugProgressView : public BehaviourBase {
public:
    // The last value set, or 0 before the first; code that comes late can ask here instead of
    // waiting for the event.
    static float Progress() { return _progress; }
    static void SetProgress(float progress);
    static inline RunEvent<float> OnChangeProgress;

    void Start() override { OnChangeProgress.Add(this, &DebugProgressView::UpdateProgress); }
    void UpdateProgress(float p);

private:
    static inline float _progress = 0;
    Ref<Halvet::ProgressView> _progressView;
    FIELDS(DebugProgressView, void, _progressView)
};

} // namespace Vantrel
