// What the town's fountain can grant.
#pragma once

#include <algorithm>

#include "data/tables/DataComponent.h"
#include "data/tables/rows/SlimeTownRows.h"

namespace kelvrax {

class DataSlimeTownBuff : public DataBase {
public:
    const DRSlimeTownBuff* Get(int buffId) const { return byId_.Find(buffId); }

    // Of a blessing for good. When its own row is about something else by now, any other of that talent.
    const DRSlimeTownBuff* GetPermanentBuffConfig(int buffId, int talentId) const {
        const DRSlimeTownBuff* own = Get(buffId);
        if (own && own->BuffQuality == "60" && own->TalentId == talentId) return own;
        const auto& lasting = GetAllPermanentBuffs();
        const auto other = std::ranges::find(lasting, talentId, &DRSlimeTownBuff::TalentId);
        return other == lasting.end() ? nullptr : *other;
    }

    // All in the table's order
    const std::vector<const DRSlimeTownBuff*>& GetAllOf(const std::string& quality) const {
        return byQuality_[quality];
    }
    const std::vector<const DRSlimeTownBuff*>& GetAllPermanentBuffs() const { return GetAllOf("60"); }

private:
    Table<DRSlimeTownBuff> rows_{*this};
    Index<&DRSlimeTownBuff::Id> byId_{rows_};
    Groups<&DRSlimeTownBuff::BuffQuality> byQuality_{rows_};
};
REGISTER_DATA(DataSlimeTownBuff);

}  // namespace kelvrax
