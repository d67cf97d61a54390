#pragma once
#include "Game/Types/StatModification.h"
#include <array>
#include <functional>
#include <vector>

namespace Vantrel {

// Works out the hero's stats from what level, abilities, weapons, costume and special upgrades add. Rates are in thousandths.
// Whoever asks anew first clears: adding twice counts twice.
class PlayerStatCalculator {
public:
    using Source = std::function<std::vector<StatModification>()>;

    void RegistStatModifier(Source source) { _sources.push_back(std::move(source)); } // for good
    void Recalculate();                                                               // adds what all sources have now
    void RegistStatModification(const StatModification& modification);
    int64_t GetStatValue(EStat stat) const;
    void ResetStatValue(EStat stat, EStatContentType source);
    void ClearAllStatValue() { _contents = {}; }
    void PrintStats() const;

private:
    using Content = std::array<int64_t, 9>; // a stat's parts, by EStatContentType
    static int64_t Calculate(EStat stat, const Content& content);

    std::vector<Source> _sources;
    std::array<Content, 14> _contents{}; // by EStat
};

} // namespace Vantrel
