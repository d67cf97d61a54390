/*
 * Asks Resources for the settings on each call and, after logging an error, still hands a null to
 * the caller.
 */
#include "Framework/UI/v2/UIGeneratorSettings.h"
#include "Engine/Core/Log.h"

namespace Quorvel {

SETTINGS(UIGeneratorSettings)

UIGeneratorSettings* UIGeneratorSettings::Instance() {
    auto* settings = Engine::Resources::Load<UIGeneratorSettings>("UIv2/UIGeneratorSettings");
    if (!settings) Engine::Log::Error("[SkinSettings] .");
    return settings;
}

} // namespace Quorvel
