/*
 * Holds attribution tokens as plain text members of one shared asset, reached through singleton().
 * Each milestone is its own member, so code picks a token by naming the field and not by looking
 * up a key. A field stays an empty string until something fills it.
 */
#pragma once
#include "Engine/Resources/Resources.h"

namespace Quorvel {

using namespace Engine;

// The attribution service's token for each milestone by its name, for games that report their milestones themselves.
class AdjustEvents : public Asset {
public:
    static AdjustEvents& singleton(); // without the asset there are no tokens

    // Level ends run one by one from 1 to 10 and then by tens to 150, while starts exist for
    // levels 1 to 3. Ad impressions step 1, 3, 5, 10 and then by tens to 100.
    std::string first_open, level_1_start, level_1_end, level_2_start, level_2_end, level_3_start, level_3_end, level_4_end, level_5_end,
        level_6_end, level_7_end, level_8_end, level_9_end, level_10_end, level_20_end, level_30_end, level_40_end, level_50_end,
        level_60_end, level_70_end, level_80_end, level_90_end, level_100_end, level_110_end, level_120_end, level_130_end, level_140_end,
        level_150_end, ad_impression_1, ad_impression_3, ad_impression_5, ad_impression_10, ad_impression_20, ad_impression_30,
        ad_impression_40, ad_impression_50, ad_impression_60, ad_impression_70, ad_impression_80, ad_impression_90, ad_impression_100,
        first_visit_shop, first_shop_ad_reward;

    // Names the same members as the declaration above, so a milestone that is added, renamed or
    // removed has to change in both lists.
    FIELDS(AdjustEvents, void, first_open, level_1_start, level_1_end, level_2_start, level_2_end, level_3_start, level_3_end, level_4_end,
           level_5_end, level_6_end, level_7_end, level_8_end, level_9_end, level_10_end, level_20_end, level_30_end, level_40_end,
           level_50_end, level_60_end, level_70_end, level_80_end, level_90_end, level_100_end, level_110_end, level_120_end, level_130_end,
           level_140_end, level_150_end, ad_impression_1, ad_impression_3, ad_impression_5, ad_impression_10, ad_impression_20,
           ad_impression_30, ad_impression_40, ad_impression_50, ad_impression_60, ad_impression_70, ad_impression_80, ad_impression_90,
           ad_impression_100, first_visit_shop, first_shop_ad_reward)
};

} // namespace Quorvel
