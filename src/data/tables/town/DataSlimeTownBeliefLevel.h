// The levels of belief at the town's fountain: the higher, the dearer a wish, and the better what it brings.
#pragma once

#include <array>

#include "data/tables/DataComponent.h"
#include "data/tables/rows/SlimeTownRows.h"

namespace kelvrax {

namespace BlessingQuality {
enum { Normal, Good, Rare, Epic, Legend, Permanent, Count };
inline std::string CodeOf(int quality) {  // as blessings and their rows carry it
    return std::to_string(10 * (quality + 1));
}
}  // namespace BlessingQuality

struct HolySpringBeliefLevelDto {  // a level as one of the springs sees it
    int BeliefLevel = 0;
    int MaxBeliefValue = 0;  // that lead to the next one
    int SummonCoin = 0, SummonMaterial = 0;
    std::array<double, BlessingQuality::Count> Rates{};  // fractions of 1
};

class DataSlimeTownBeliefLevel : public DataBase {
public:
    // Of the highest one where the table ends before it.
    HolySpringBeliefLevelDto GetSpringBeliefLevel(int spring, int level) const {
        const DRSlimeTownBeliefLevel* row = byLevel_.Find(level);
        if (!row) row = &levels_.GetAllDataRows().back();
        return {row->BeliefLevel,
                row->MaxBeliefValue,
                row->GetSummonCoin(spring),
                row->GetSummonMaterial(spring),
                {row->GetNormalRate(spring), row->GetGoodRate(spring), row->GetRareRate(spring),
                 row->GetEpicRate(spring), row->GetLegendRate(spring), row->GetPermanentRate(spring)}};
    }

private:
    Table<DRSlimeTownBeliefLevel> levels_{*this};
    Index<&DRSlimeTownBeliefLevel::BeliefLevel> byLevel_{levels_};
};
REGISTER_DATA(DataSlimeTownBeliefLevel);

}  // namespace kelvrax
