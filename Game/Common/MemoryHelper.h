#pragma once
#include "Framework/Util/ScreenLog/ScreenLogPrinter.h"
#include "Game/Types/Names.h"

namespace Vantrel {

// A developer's lines on the screen: how much memory the game holds.
class MemoryHelper {
public:
    static void Init() { _printer = ScreenLogPrinter::Instance().GetPrinterHandler("Memory"); }
    static void RefreshLog();
    static void Clear();
    static std::string ToSizeText(int64_t bytes); // 1.50 KB

private:
    static inline ScreenLogPrinter::IPrinterHandler* _printer = nullptr;
};

} // namespace Vantrel
