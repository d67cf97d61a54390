#pragma once
#include "Engine/Animation/Animator.h"
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/SceneObject.h"
#include "Engine/Rendering/Camera.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// The first thing a new player sees of the world: what has happened to it, and who has slept through it all.
// A tap goes on to the game at once.
class Intro : public Component {
public:
    struct Cue { // what happens at a time of its picture, each as far as it is given
        float time = 0;
        Ref<SceneObject> shows, hides;
        Ref<Animator> actor;
        std::string state, sound, mood; // what the actor does, what is heard, which light comes
        FIELDS(Cue, void, time, shows, hides, actor, state, sound, mood)
    };
    struct Picture {
        std::string mood, caption;
        float seconds = 2;
        float pull = 1;           // above 1 the camera starts slowly and flies off
        Vector3 from, to;         // of the camera
        Vector3 lookFrom, lookTo; // what it looks at
        std::vector<Cue> cues;
        FIELDS(Picture, void, mood, caption, seconds, pull, from, to, lookFrom, lookTo, cues)
    };
    void Start() override;

private:
    Routine Co_Play();
    Routine Co_Fade(float from, float to);
    static void Play(const Cue& cue);
    void Leave();
    void Skip(Button*) { Leave(); }

    static constexpr float FADE_TIME = 0.35f, MOOD_TIME = 0.8f;

    std::vector<Picture> _pictures;
    Ref<Camera> _camera;
    Ref<CanvasGroup> _curtain, _captionGroup;
    Ref<Text> _caption;
    Ref<Button> _skip;
    std::string _music;
    bool _isLeaving = false;
    FIELDS(Intro, void, _pictures, _camera, _curtain, _captionGroup, _caption, _skip, _music)
};

} // namespace Vantrel
