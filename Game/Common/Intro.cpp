/*
 * Flies the camera through the pictures in order, each with its caption, and closes the curtain
 * after each. The flight's end and the skip button share one exit, which notes the intro as seen
 * and loads the next scene.
 */
#include "Game/Common/Intro.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Rendering/Mood.h"
#include "Game/Common/AccountManager.h"
#include "Game/Common/Exrensions.h"
#include "Game/Common/SoundManager.h"

namespace Vantrel {

COMPONENT(Intro)

void Intro::Start() {
    _skip->OnClick.Add(this, &Intro::Skip);
    if (!_music.empty()) SoundManager::PlayBgm(_music, 0.8f);
    StartRoutine(Co_Play());
}

Routine Intro::Co_Play() {
    for (const Picture& picture : _pictures) {
        Mood::Set(picture.mood);
        _caption->SetText(picture.caption);
        // This fade is not awaited, so the curtain opens while the camera already moves; the
        // closing one is awaited.
        StartRoutine(Co_Fade(1, 0));
        for (float time = 0; time < picture.seconds; time += Time::DeltaTime()) {
            // The way starts and ends slowly: a share of 0.25 gives about 0.156.
            float share = time / picture.seconds, way = share * share * (3 - 2 * share);
            SceneObject* eye = _camera->GetObject();
            eye->SetPosition(Lerp(picture.from, picture.to, way));
            eye->LookAt(Lerp(picture.lookFrom, picture.lookTo, way));
            // The caption takes a third of a second to come and to go.
            _captionGroup->SetAlpha(Clamp01(std::min(time, picture.seconds - time) * 3));
            co_await NextFrame();
        }
        co_await Co_Fade(0, 1);
    }
    Leave();
}
Routine Intro::Co_Fade(float from, float to) {
    for (float time = 0; time < FADE_TIME; time += Time::DeltaTime()) {
        _curtain->SetAlpha(LerpUnclamped(from, to, time / FADE_TIME));
        co_await NextFrame();
    }
    _curtain->SetAlpha(to);
}

void Intro::Leave() {
    // After a tap the flight may still reach its end, and must not load the scene again.
    if (std::exchange(_isLeaving, true)) return;
    AccountManager::SetIntroSeen();
    AccountManager::ReserveSave();
    Exrensions::LoadSceneAsync("DivadaVadad");
}

} // namespace Vantrel
