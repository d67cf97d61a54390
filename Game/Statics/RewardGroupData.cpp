#include "Game/Statics/RewardGroupData.h"
#include "Engine/Core/Log.h"
#include "Engine/Math/Random.h"
#include "Engine/Text/Format.h"

namespace Quorvel::Statics {

static OrderedMap<int, std::vector<const RewardGroupData*>> groups;

void RewardGroupData::ParseJson() { RewardType_Enum = E_ItemType(RewardType); }

void RewardGroupData::PrepareDatas() {
    groups.Clear();
    for (auto* row : DataBase::GetValues<RewardGroupData>()) groups[row->Group].push_back(row);
}

const std::vector<const RewardGroupData*>* RewardGroupData::Get(int groupID) {
    auto* rows = groups.Find(groupID);
    if (!rows) Log::Error(Format("[RewardGroupData] groupID 에 해당하는 값이 없습니다. groupID={0}", groupID));
    return rows;
}

} // namespace Quorvel::Statics
