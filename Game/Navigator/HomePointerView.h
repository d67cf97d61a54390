#pragma once
#include "HomePointerView_Base.h"

namespace Vantrel {

// Knows where the hero and his home are, and draws nothing: the way home is shown by a NavigatorUnit.
class HomePointerView : public HomePointerView_Base {
public:
    void Init(SceneObject* tf_player, SceneObject* tf_Home) { TF_Player = tf_player, TF_Home = tf_Home; }

    Ref<SceneObject> TF_Home, TF_Player;
};

} // namespace Vantrel
