/*
 * Keeps a model's pose, hidden parts and material for one object, and moves anchors along with its
 * parts. Whoever animates writes into the pose and calls PoseChanged, which works out the places
 * and then has the anchors follow. As long as no places are worked out, PartPlace answers with
 * those at rest.
 */
#include "Engine/Rendering/ModelRenderer.h"
#include "Engine/Core/SceneObject.h"
#include "Engine/Core/Time.h"
#include <algorithm>

namespace Engine {

COMPONENT(ModelRenderer)
COMPONENT(PartAnchor)
SETTINGS(Material)

Material* Material::Plain() {
    static Ref<Material> plain;
    if (!plain) Resources::Add("Material", "Plain", (plain = Make<Material>()).Get());
    return plain.Get();
}

// Passes a copy, so that the view does not point into the string that SetModel assigns to.
void ModelRenderer::OnCreate() { SetModel(std::string(_model)); }

void ModelRenderer::SetModel(std::string_view name) {
    // A name that failed to load is tried again.
    if (_loaded && _model == name) return;
    _model = name;
    _loaded = name.empty() ? nullptr : Model::Load(name);
    _pose = {};
    _places.clear();
    _hiddenParts = 0;
    // Anchors outlive a change of model and move to the part of the same name; if there is none,
    // they stay where they were.
    if (!_anchors.empty()) PoseChanged();
}

void ModelRenderer::PoseChanged() {
    if (!_loaded) return;
    _pose.Place(*_loaded, _places);
    for (const Ref<PartAnchor>& anchor : _anchors)
        if (anchor) anchor->Follow(*this);
}

Matrix ModelRenderer::PartPlace(int part) const {
    if (!_loaded || part < 0 || part >= int(_loaded->Parts().size())) return {};
    return _places.empty() ? _loaded->Rest(part) : _places[size_t(part)];
}

// _seenFrame starts at -2, so that in frame 0 the difference is 2 and nothing counts as seen yet.
bool ModelRenderer::IsSeen() const { return Time::FrameCount() - _seenFrame <= 1; }

void ModelRenderer::SetPartVisible(std::string_view name, bool isVisible) {
    int part = _loaded ? _loaded->FindPart(name) : -1;
    if (part < 0) return;
    // One bit per part, for indices 0 to 31: part 3 is bit 8.
    uint32_t bit = 1u << part;
    _hiddenParts = isVisible ? _hiddenParts & ~bit : _hiddenParts | bit;
    if (_places.empty()) _pose.Place(*_loaded, _places);
}

SceneObject* ModelRenderer::Anchor(std::string_view part) {
    for (const Ref<PartAnchor>& anchor : _anchors)
        if (anchor && anchor->Part == part) return anchor->GetObject();
    auto* anchor = SceneObject::Create(std::string(part), GetObject())->AddComponent<PartAnchor>();
    anchor->Part = part;
    // The name is set only after the component was added, so this is the call that can find the
    // part.
    anchor->Follow(*this);
    return anchor->GetObject();
}

Material* ModelRenderer::OwnMaterial() {
    if (!_ownMaterial) {
        _ownMaterial = Make<Material>();
        _ownMaterial->Tint = SharedMaterial()->Tint;
        _ownMaterial->Cover = SharedMaterial()->Cover;
        _ownMaterial->Glow = SharedMaterial()->Glow;
    }
    // Comes last, since SharedMaterial must still answer with the material to copy. Later calls
    // return the same copy, with what was changed on it.
    _material = _ownMaterial;
    return _ownMaterial.Get();
}

void ModelRenderer::OnDestroy() {
    if (_ownMaterial) Destroy(_ownMaterial.Get());
}

void PartAnchor::OnCreate() {
    auto* renderer = GetObject()->GetComponentInParent<ModelRenderer>();
    if (!renderer) return;
    renderer->_anchors.push_back(this);
    Follow(*renderer);
}

void PartAnchor::Follow(const ModelRenderer& renderer) {
    const Model* model = renderer.GetModel();
    int part = model ? model->FindPart(Part) : -1;
    if (part < 0) return;
    Matrix place = renderer.PartPlace(part);
    SceneObject* object = GetObject();
    if (object->Parent() != renderer.GetObject()) {
        // Gathers the objects between renderer and anchor, then takes them out again: under a
        // parent 2 up, a part 5 up puts the anchor 3 up.
        Matrix between;
        for (SceneObject* above = object->Parent(); above && above != renderer.GetObject(); above = above->Parent())
            between = Matrix::Place(above->LocalPosition(), above->LocalRotation(), above->LocalScale()) * between;
        place = between.Inverse() * place;
    }
    object->SetLocalPosition(place.origin);
    object->SetLocalRotation(Quaternion::LookRotation(place.z, place.y));
    object->SetLocalScale({place.x.Length(), place.y.Length(), place.z.Length()});
}

} // namespace Engine
