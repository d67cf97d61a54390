#pragma once
#include "Engine/Core/Any.h"
#include "Game/Common/Names.h"
#include <functional>

namespace Vantrel {

// What the view manager asks of every view. The arguments of Show are positional; a view checks their number and types itself.
class IViewBase {
public:
    virtual void Init() = 0; // once, right after it was made; it then hides itself
    virtual void Release() = 0;
    virtual void Show(std::function<void()> onClose, const Args& datas) {}
    virtual void Hide() {}

protected:
    ~IViewBase() = default;
};

} // namespace Vantrel
