/*
 * Describes the stages and gives access to their rows.
 */
#pragma once
#include "Framework/Statics/DataBase.h"

namespace Quorvel::Statics {

// A land of the world.
struct StageData : Data {
    std::string Name;
    int UnlockCondEnemyID = 0;

    // This is the number of rows, so it equals the last id only while ids run from 1 without gaps.
    static int MaxStage() { return DataBase::GetCount<StageData>(); }
    static std::vector<const StageData*> GetAllData() { return DataBase::GetValues<StageData>(); }
    static const StageData* Get(int id) { return DataBase::Require<StageData>(id); }
    FIELDS(StageData, Data, Name, UnlockCondEnemyID)
};

} // namespace Quorvel::Statics
