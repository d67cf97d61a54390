#pragma once
#include "Engine/Core/Component.h"
#include "Engine/Rendering/Model.h"

namespace Engine {

// What is painted over a model's own colours. Renderers share it; one of them can be given another for a while: hit, dead, chosen.
class Material : public Asset {
public:
    Color Tint;              // multiplies the model's colours
    Color Cover{1, 1, 1, 0}; // covers them, as far as its opacity says
    float Glow = 0;          // 0 to 1: own light, no shading
    bool IsWhole = false;    // also where it hides the hero
    FIELDS(Material, void, Tint, Cover, Glow, IsWhole)

    static Material* Plain(); // the model as it is
};

// Shows a model where its object is.
class ModelRenderer : public Component {
public:
    void OnCreate() override;
    void OnDestroy() override;

    const std::string& ModelName() const { return _model; }
    void SetModel(std::string_view name); // "": nothing
    Model* GetModel() const { return _loaded.Get(); }

    // The pose belongs to who animates it: he writes into it, then tells that it changed, and anchors follow.
    Pose& GetPose() { return _pose; }
    void PoseChanged();
    Matrix PartPlace(int part) const; // in the object's space
    bool IsSeen() const;              // by a camera, in the last frame: else nobody need pose it
    // A piece that is taken away stays so in every pose: the rings of a felled tree, the tools in a hand.
    void SetPartVisible(std::string_view part, bool isVisible);

    // An object that goes along with a part: weapons hang in "handR", loads on "carry". Made at the first call.
    SceneObject* Anchor(std::string_view part);

    Material* SharedMaterial() const { return _material ? _material.Get() : Material::Plain(); }
    void SetSharedMaterial(Material* material) { _material = material; }
    Material* OwnMaterial();                           // a copy that no other renderer uses
    void SetCutoff(float cutoff) { _cutoff = cutoff; } // 0 to .5: all its pieces shrink to nothing

private:
    friend class Renderer;
    friend class PartAnchor;
    FIELDS(ModelRenderer, void, _model, _material, _cutoff, _hasShadow, _showsThrough)

    std::string _model;
    Ref<Material> _material;
    float _cutoff = 0;
    bool _hasShadow = true, _showsThrough = false; // its shape, where something hides it

    Ref<Model> _loaded;
    Ref<Material> _ownMaterial;
    Pose _pose;
    std::vector<Matrix> _places; // of the parts, in the object's space; none while all stand at rest
    uint32_t _hiddenParts = 0;
    std::vector<Ref<class PartAnchor>> _anchors;
    int _seenFrame = -2;
};

// Keeps its object at a part of the model above it.
class PartAnchor : public Component {
public:
    void OnCreate() override;
    void Follow(const ModelRenderer& renderer);
    std::string Part;
    FIELDS(PartAnchor, void, Part)
};

} // namespace Engine
