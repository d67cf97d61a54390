#pragma once
#include "Engine/Core/Enum.h"
#include "Engine/Resources/Resources.h"
#include <cstdint>

namespace Quorvel {

ENUM(ESNSType, Instagram = 0, Youtube = 1, TikTok = 2)

// The maker's pages, unless the remote configuration names others.
class SNSSettings : public Engine::Asset {
public:
    std::string Instagram, Youtube, TikTok;
    FIELDS(SNSSettings, Engine::Asset, Instagram, Youtube, TikTok)
};

// Opens the maker's pages in social networks.
class SNSLinker {
public:
    static bool Enabled(); // read once a run
    static bool TryOpenSNS(ESNSType type);
    static int32_t GetRewardAmount(ESNSType type); // for a visit

private:
    static std::string AddressOf(ESNSType type);
};

} // namespace Quorvel
