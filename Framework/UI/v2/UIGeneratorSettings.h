#pragma once
#include "Engine/Resources/Resources.h"

namespace Quorvel {

// What a name's prefix stands for when view bases are written.
struct TokenData {
    std::string Key, ClassName, Namespace;
    FIELDS(TokenData, void, Key, ClassName, Namespace)
};

class UIGeneratorSettings : public Engine::Asset {
public:
    static UIGeneratorSettings* Instance(); // none, with an error line, while its asset is missing

    std::vector<TokenData> TokenDataList;
    std::vector<std::string> IgnoreTokenList;
    FIELDS(UIGeneratorSettings, Engine::Asset, TokenDataList, IgnoreTokenList)
};

} // namespace Quorvel
