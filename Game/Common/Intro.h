#pragma once
#include "Engine/Canvas/Widgets.h"
#include "Engine/Core/SceneObject.h"
#include "Engine/Rendering/Camera.h"
#include "Game/Common/Names.h"

namespace Vantrel {

// The first thing a new player sees of the world: a flight over its lands, down to the one who has slept through it all.
// A tap goes on to the game at once.
class Intro : public Component {
public:
    struct Picture {
        std::string mood, caption;
        float seconds = 2;
        Vector3 from, to;         // of the camera
        Vector3 lookFrom, lookTo; // what it looks at
        FIELDS(Picture, void, mood, caption, seconds, from, to, lookFrom, lookTo)
    };
    void Start() override;

private:
    Routine Co_Play();
    Routine Co_Fade(float from, float to);
    void Leave();
    void Skip(Button*) { Leave(); }

    static constexpr float FADE_TIME = 0.25f;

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
