#pragma once
#include "Engine/Core/Any.h"
#include "Engine/Core/SceneObject.h"
#include "Game/Types/Names.h"
#include <functional>
#include <utility>
#include <vector>

namespace Vantrel {

// Whom a view tells that it has closed: each once, and they may show it again at once.
class CloseListeners {
public:
    CloseListeners& operator=(std::function<void()> onClose) { // instead of the others
        _list.clear();
        Add(std::move(onClose));
        return *this;
    }
    void Add(std::function<void()> onClose) {
        if (onClose) _list.push_back(std::move(onClose));
    }
    void operator()() {
        for (auto& onClose : std::exchange(_list, {})) onClose();
    }

private:
    std::vector<std::function<void()>> _list;
};

// What the view manager asks of every view. The arguments of Show are positional; a view checks their number and types itself.
class IViewBase {
public:
    virtual void Init() = 0; // once, right after it was made; it then hides itself
    virtual void Release() {}
    virtual void Show(std::function<void()> onClose, const Args& datas) {}
    virtual void Hide() {}

protected:
    ~IViewBase() = default;
};

// A view that opens, closes, and then tells everybody who has shown it since. What one does besides, it adds to these three.
template<class Base> class PopupOf : public Base, public IViewBase {
public:
    void Init() override { this->GetObject()->SetActive(false); }
    void Show(std::function<void()> onClose, const Args&) override {
        _onClose.Add(std::move(onClose));
        this->GetObject()->SetActive(true);
    }
    void Hide() override {
        if (!this->GetObject()->IsActive()) return;
        this->GetObject()->SetActive(false);
        _onClose();
    }

private:
    CloseListeners _onClose;
};

} // namespace Vantrel
