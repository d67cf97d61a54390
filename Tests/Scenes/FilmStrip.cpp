/*
 * Start builds the figures in a row around the object's middle and gives each its model, then what
 * it holds, then its animation. They differ in place and in the moment of the state, and stand
 * still afterwards.
 */
#include "Engine/Animation/Animator.h"
#include "Engine/Rendering/ModelRenderer.h"

using namespace Engine;

// A state as a strip of pictures: the same figure several times, from the state's start to its end. The scene Motion is made of them.
class FilmStrip : public Component {
public:
    void Start() override {
        for (int i = 0; i < _pictures; ++i) {
            SceneObject* figure = SceneObject::Create(_model, GetObject());
            figure->SetLocalPosition({(float(i) - float(_pictures - 1) / 2) * _gap, 0, 0});
            figure->SetLocalEulerAngles({0, _face, 0});
            auto* renderer = figure->AddComponent<ModelRenderer>();
            renderer->SetModel(_model);
            if (!_held.empty()) {
                // Hung on the hand's anchor, it goes along with the pose. The model has to be set
                // before its anchor is asked for.
                SceneObject* held = SceneObject::Create(_held, renderer->Anchor("handR"));
                held->SetLocalScale(1.1f);
                held->AddComponent<ModelRenderer>()->SetModel(_held);
            }
            auto* animator = figure->AddComponent<Animator>();
            if (!_pose.empty()) animator->Play(_pose, 1);
            // With 9 pictures the steps are an eighth: 0, about .125, up to .999, just short of
            // the end. It takes at least two pictures to divide by.
            animator->Play(_state, _stateLayer, float(i) / float(_pictures - 1) * 0.999f);
            animator->SetBool("InBattle", true);
            animator->SetSpeed(0);
        }
    }

private:
    std::string _model, _held, _state, _pose;
    int _stateLayer = 2, _pictures = 9;
    float _gap = 2, _face = 125;
    FIELDS(FilmStrip, void, _model, _held, _state, _pose, _stateLayer, _pictures, _gap, _face)
};
COMPONENT(FilmStrip)
