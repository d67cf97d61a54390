/*
 * Holds four switches as plain public fields, so changing one reserves no save by itself.
 */
#pragma once
#include "Game/SaveData/SaveDataBase.h"

namespace Vantrel {

// Sound, haptics and display settings.
class SaveData_Account : public SaveDataBase {
public:
    // Starts as the default that Members passes for its key.
    bool IsSoundOn = true;
    bool IsHapticOn = true;
    bool IsBetterWeaponCompareOn = false;
    bool HasSeenIntro = false;

    std::string Filename() const override { return "save_account"; }

protected:
    void Members(SaveNode& node) override;
};

} // namespace Vantrel
