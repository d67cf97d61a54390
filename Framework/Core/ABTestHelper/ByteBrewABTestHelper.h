#pragma once
#include <functional>
#include <string>

namespace Quorvel {

// The remote values of the A/B tests, which take the places of the shipped ones for this run.
class ByteBrewABTestHelper {
public:
    static void Init();
    static bool IsInited();
    static void UpdateRemoveConfig(std::function<void(bool isChanged)> done);
};

} // namespace Quorvel
