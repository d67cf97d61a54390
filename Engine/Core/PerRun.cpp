/*
 * Collects parts in a list built on first use, so statics can register during their own
 * construction.
 */
#include "Engine/Core/PerRun.h"

namespace Engine {

static std::vector<RunPart*>& Known() {
    static std::vector<RunPart*> all;
    return all;
}

void RunPart::EndWithRun() {
    if (!std::exchange(_isKnown, true)) Known().push_back(this);
}

void EndRun() {
    for (size_t i = Known().size(); i-- > 0;) Known()[i]->Reset();
}

} // namespace Engine
