#pragma once
#include "Framework/UI/v2/UIBase.h"
#include "Game/Common/IViewBase.h"

namespace Engine {
class CanvasScaler;
}

namespace Vantrel {

// One view of the game, seen in its two roles.
struct ViewBase {
    Ref<UIBase> BaseUI;
    IViewBase* BaseView = nullptr;
    bool IsScreen = false;    // and no part of the lobby, or a toast
    bool CoversWorld = false; // the player sees and steers the hero no longer
};

// Every screen, popup and toast exists once, from the start on, and is shown, hidden and fetched by its class. Nobody keeps a stack:
// what is shown stays until somebody hides it, and lies in front of the other screens of its layer.
//   ViewManager::ShowView<YesNoPopupView>(onClose, {"Quit?", "Really?"});
class ViewManager {
public:
    static constexpr std::string_view RESOURCE_PATH = "UI/Views";
    static CanvasScaler* CanvasScaler();

    static void Init(); // makes all views
    static void Release();
    static void HideAll();
    static bool IsScreenOpen(); // the player is busy with it
    static bool IsWorldCovered();
    static bool GoBack(); // taps what closes the screen in front; false when there is nothing

    template<class T> static void InitView(RectTransform* tfParent) { InitView(TypeOf<T>(), tfParent); }
    template<class T> static T* GetView() { // none, without a message, when there is no such view
        const ViewBase* view = Find(TypeOf<T>(), false);
        return view ? static_cast<T*>(view->BaseUI.Get()) : nullptr;
    }
    template<class T> static void ShowView(std::function<void()> onClose = nullptr, const Args& datas = {}) {
        ShowView(TypeOf<T>(), std::move(onClose), datas);
    }
    static void ShowView(const ComponentType& type, std::function<void()> onClose = nullptr, const Args& datas = {});
    template<class T> static void HideView() {
        if (const ViewBase* view = Find(TypeOf<T>(), true)) view->BaseView->Hide();
    }

private:
    static void InitView(ComponentType& type, RectTransform* tfParent);
    static const ViewBase* Find(const ComponentType& type, bool mustExist);
};

} // namespace Vantrel
