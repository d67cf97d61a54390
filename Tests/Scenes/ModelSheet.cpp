/*
 * Start walks through the model names once, picks those that fit the prefix and sets them into a
 * centred grid, row by row. Each is scaled by its own bounds.
 */
#include "Engine/Core/SceneObject.h"
#include "Engine/Math/Mathf.h"
#include "Engine/Rendering/ModelRenderer.h"
#include <algorithm>

using namespace Engine;

// Models side by side, all brought to one size, to see at a glance what a change has done to them.
class ModelSheet : public Component {
public:
    void Start() override {
        int place = 0, skipped = 0;
        for (const std::string& name : Model::Names()) {
            if (!name.starts_with(_begins) || skipped++ < _first || place == _rows * _columns) continue;
            SceneObject* object = SceneObject::Create(name, GetObject());
            auto* renderer = object->AddComponent<ModelRenderer>();
            renderer->SetModel(name);
            Vector3 size = renderer->GetModel()->High() - renderer->GetModel()->Low();
            // The largest side gets 70% of the gap, with height counted at nine tenths. For a gap
            // of 2, a model 1 wide and 4 high is scaled by 1.4 / 3.6, about .39. The .1 keeps a
            // tiny model from growing without bound.
            float scale = _gap * .7f / std::max({size.x, size.y * .9f, size.z, .1f});
            object->SetLocalPosition(
                {(float(place % _columns) - float(_columns - 1) / 2) * _gap, 0, -float(place / _columns) * _gap * 1.25f});
            object->SetLocalScale(scale);
            object->SetLocalEulerAngles({0, _face, 0});
            ++place;
        }
    }

private:
    std::string _begins;
    int _first = 0, _rows = 8, _columns = 8;
    float _gap = 2, _face = 160;
    FIELDS(ModelSheet, void, _begins, _first, _rows, _columns, _gap, _face)
};
COMPONENT(ModelSheet)
