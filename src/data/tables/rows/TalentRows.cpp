/*
 * Answers a talent's two level limits, both through Limit, which picks between the row's own
 * column and a built-in table.
 */
#include "data/tables/rows/TalentRows.h"

#include "data/tables/catalogue/DataRestrictedModule.h"

namespace kelvrax {
namespace {

struct OldLimits {
    int talent, level, championLevel;
};
constexpr OldLimits OldTalents[] = {{1001, 950, 1150}, {1004, 91, 241},  {1005, 250, 350}, {1010, 411, 511},
                                    {1014, 80, 180},   {1020, 630, 800}, {1021, 480, 580}, {1025, 551, 651},
                                    {1036, 351, 401},  {1038, 151, 251}, {1067, 600, 700}, {1071, 99, 149}};

// The member pointer says which field of the table to take, so one search serves both limits.
int Limit(const DRTalents& talent, int column, int OldLimits::*old) {
    const auto found = std::find_if(std::begin(OldTalents), std::end(OldTalents),
                                    [&](const OldLimits& limits) { return limits.talent == talent.Id; });
    // Talents outside the table never ask for the release. For talent 1001, while it isn't
    // released, MaxLv() gives 950 and ChampionMaxLv() 1150, whatever the columns hold.
    if (found == std::end(OldTalents) || GetData<DataRestrictedModule>().IsRelease("Iteration33TanlentMaxLevel"))
        return column;
    return (*found).*old;
}

}  // namespace

int DRTalents::MaxLv() const {
    return Limit(*this, MaxLv_, &OldLimits::level);
}
int DRTalents::ChampionMaxLv() const {
    return Limit(*this, ChampionMaxLv_, &OldLimits::championLevel);
}

}  // namespace kelvrax
