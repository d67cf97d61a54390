/*
 * Plays a row of pictures, each with its camera move, caption and timed cues, and then goes on to
 * the game. Co_Play runs the pictures one after another between two curtain fades. Its end and the
 * skip button both come to Leave.
 */
#include "Game/Start/Intro.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Rendering/Mood.h"
#include "Game/Common/AccountManager.h"
#include "Game/Common/Exrensions.h"
#include "Game/Common/SoundManager.h"
#include <cmath>

namespace Vantrel {

COMPONENT(Intro)

void Intro::Start() {
    _skip->OnClick.Add(this, &Intro::Skip);
    if (!_music.empty()) SoundManager::PlayBgm(_music, 0.8f);
    StartRoutine(Co_Play());
}

Routine Intro::Co_Play() {
    // Not awaited: the first picture already runs while the curtain opens. The closing fade is
    // awaited.
    StartRoutine(Co_Fade(1, 0));
    for (size_t i = 0; i < _pictures.size(); ++i) {
        const Picture& picture = _pictures[i];
        // One caption may stand over several pictures.
        bool isNew = !i || _pictures[i - 1].caption != picture.caption, isLast = i + 1 == _pictures.size();
        bool isOver = isLast || _pictures[i + 1].caption != picture.caption;
        Mood::Set(picture.mood);
        _caption->SetText(picture.caption);
        size_t cue = 0;
        for (float time = 0; time < picture.seconds; time += Time::DeltaTime()) {
            // The cues must be sorted by time, as a later one in front holds back those behind it.
            // A long frame plays several at once.
            for (; cue < picture.cues.size() && picture.cues[cue].time <= time; ++cue) Play(picture.cues[cue]);
            // Eases in and out, then bends the curve by pull: halfway gives 0.5, and with a pull
            // of 2 it gives 0.25.
            float share = time / picture.seconds, way = std::pow(share * share * (3 - 2 * share), picture.pull);
            SceneObject* eye = _camera->GetObject();
            eye->SetPosition(Lerp(picture.from, picture.to, way));
            eye->LookAt(Lerp(picture.lookFrom, picture.lookTo, way));
            // The caption takes a quarter of a second to come or go: 0.1 seconds before its end,
            // alpha is 0.4. Between pictures that share it, it stays full.
            _captionGroup->SetAlpha(Clamp01(std::min(isNew ? time : 1, isOver ? picture.seconds - time : 1) * 4));
            co_await NextFrame();
        }
    }
    co_await Co_Fade(0, 1);
    Leave();
}
void Intro::Play(const Cue& cue) {
    if (cue.shows) cue.shows->SetActive(true);
    if (cue.hides) cue.hides->SetActive(false);
    if (cue.actor) cue.actor->Play(cue.state);
    if (!cue.sound.empty()) SoundManager::PlaySfx(cue.sound, 0.5f);
    if (!cue.mood.empty()) Mood::Set(cue.mood, MOOD_TIME);
}
Routine Intro::Co_Fade(float from, float to) {
    for (float time = 0; time < FADE_TIME; time += Time::DeltaTime()) {
        _curtain->SetAlpha(LerpUnclamped(from, to, time / FADE_TIME));
        co_await NextFrame();
    }
    // The loop stops short of the end value.
    _curtain->SetAlpha(to);
}

void Intro::Leave() {
    // After a skip Co_Play may still run to its end and call this again; the scene is loaded once.
    if (std::exchange(_isLeaving, true)) return;
    AccountManager::SetIntroSeen();
    AccountManager::ReserveSave();
    Exrensions::LoadSceneAsync("DivadaVadad");
}

} // namespace Vantrel
