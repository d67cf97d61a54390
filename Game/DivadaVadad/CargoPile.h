#pragma once
#include "Engine/Rendering/ModelLoad.h"
#include "Engine/Rendering/ModelRenderer.h"
#include "Framework/Util/BehaviourBase.h"
#include "Game/UserCurrency/Purse.h"

namespace Vantrel {

// The pile of goods on the hero's back. It shows the cargo and holds none of it: what no piece stands for comes home as well. Its object
// goes along with its top.
class CargoPile : public BehaviourBase {
public:
    static constexpr int MAX_PIECES = 15;              // the more he carries, the more each is worth
    static constexpr float PIECE_INTERVAL = 0.05f;     // between two that come or go
    static constexpr float PIECE_HEIGHT = 0.2f * 0.8f; // as large as its models are shown

    static CargoPile& Instance() { return *_instance; } // the hero's; he is made
    void OnCreate() override { _instance = this; }

    size_t Count() const { return _pieces.size(); }
    void BringTo(SceneObject* place) { _destination = place; } // what leaves him next flies there
    void Clear();                                              // at once

    void LateUpdate() override;

private:
    struct Piece {
        E_StackableItemType type;
        float time; // since it landed; below 0 it is still on its way
        int tier = -1;
        Ref<Model> model;
    };
    struct Leaving {
        Ref<Model> model;
        Vector3 from, to;
        float time = 0;
    };
    using Amounts = Purse::Amounts;
    Vector3 PlaceOf(size_t piece) const; // in the world
    bool FollowCargo(const Amounts& cargo);
    void Sway(const Vector3& place, float seconds);
    void ChooseModels(const Amounts& cargo);
    void Show(ModelRenderer& body, float seconds);
    Matrix PlaceInBody(const ModelRenderer& body, size_t piece) const;

    static inline Ref<CargoPile> _instance;

    std::vector<Piece> _pieces; // from the bottom
    std::vector<Leaving> _leaving;
    Ref<SceneObject> _destination;
    Ref<ModelRenderer> _body; // that carries it: each costume has another
    bool _isFilled = false;
    float _wait = 0, _walked = 0;
    Vector3 _lastPlace, _lean, _leanSpeed; // how far it bends, for each unit of height
};

} // namespace Vantrel
