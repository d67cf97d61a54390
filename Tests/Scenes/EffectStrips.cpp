/*
 * Builds the whole sheet once in Start: a row for each chosen effect, with copies that are
 * advanced to different moments and then stand still. If a body is named, its model stands under
 * each copy for comparison.
 */
#include "Engine/Core/SceneObject.h"
#include "Engine/Rendering/ModelRenderer.h"
#include "Engine/Rendering/ParticleSystem.h"

using namespace Engine;

// Effects as strips of pictures, from start to end, one below the other: to look at while they are written.
class EffectStrips : public Component {
public:
    void Start() override {
        int row = 0, skipped = 0;
        for (const std::string& name : ParticleSystem::Names()) {
            // Only names with a capital are counted, so _first = 8 passes over eight of those.
            if (!std::isupper(name[0]) || skipped++ < _first) continue;
            if (row == _rows) break;
            for (int i = 0; i < _pictures; ++i) {
                SceneObject* object = SceneObject::Create(name, GetObject());
                object->SetLocalPosition({(float(i) - float(_pictures - 1) / 2) * _gap, _height, -float(row) * _gap});
                object->SetLocalEulerAngles({0, _face, 0});
                auto* effect = object->AddComponent<ParticleSystem>();
                effect->SetEffect(name);
                effect->SetSimulationSpeed(0);
                // Takes the middle of each slice: 6 pictures of a 3 second effect show .25, .75
                // and so on to 2.75. An effect without a life is given 2 seconds.
                effect->Simulate((float(i) + .5f) / float(_pictures) * (effect->Life() > 0 ? effect->Life() : 2));
                if (_body.empty()) continue;
                SceneObject* body = SceneObject::Create(_body, object);
                body->SetLocalPosition({0, -_height, 0});
                body->AddComponent<ModelRenderer>()->SetModel(_body);
            }
            ++row;
        }
    }

private:
    std::string _body;
    int _first = 0, _rows = 8, _pictures = 6;
    float _gap = 2, _height = .08f, _face = 90;
    FIELDS(EffectStrips, void, _body, _first, _rows, _pictures, _gap, _height, _face)
};
COMPONENT(EffectStrips)
