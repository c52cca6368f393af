// The relics: what each is, and what it and its stars cost.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/RelicRows.h"

namespace kelvrax {

// A quality travels as a plain int and is cast to this type in DataRelicLoader.cpp, so these
// numbers must stay equal to the ones callers pass: 50 picks the Legend columns.
NAMED_ENUM(RelicQualityEnum, OTHER = -1, EPIC = 40, LEGEND = 50, MYTH = 60)

class DataRelicLoader : public DataBase {
public:
    // Null where there is nothing.
    const DRRelicBaseConfig* GetRelicBaseConfigById(int relicId) const { return byId_.Find(relicId); }
    const DRRelicBaseConfig* GetRelicBaseConfigByMaterialId(int fragment) const { return byFragment_.Find(fragment); }

    // Hands out the stored group by reference, so copy it if it has to last longer than the loaded
    // tables.
    const std::vector<const DRRelicBaseConfig*>& GetRelicBaseConfigsBySetId(int setId) const { return ofSet_[setId]; }
    const std::vector<const DRRelicSetEffectConfig*>& GetRelicSetEffectConfigs(int setId) const {  // by their stars
        return effects_[setId];
    }

    const std::vector<const DRRelicAffixConfig*>& GetRelicAffixConfigs(int relicId) const {  // by their stars
        return affixes_[relicId];
    }
    const DRRelicSetConfig* GetRelicSetConfigById(int setId) const { return sets_.Find(setId); }
    const std::vector<DRRelicSetConfig>& GetRelicSetConfigs() const { return setRows_.GetAllDataRows(); }

    const std::vector<DRRelicBaseConfig>& GetRelicBaseConfigs() const { return relics_.GetAllDataRows(); }

    int GetMaxStar() const;
    // Read from the row of star 0, so that row has to exist for a relic to have a price.
    int GetUnlockCost(int quality) const;                 // in fragments; 0: it can't be bought with them
    int GetNextUpgradeCost(int quality, int star) const;  // the same of the star after this one
    // Attack comes first and health second. Both are 0 when there is no row for the star or no
    // columns for the quality.
    std::pair<int, int> GetBaseAtkAndHp(int quality, int star) const;
    // Takes the relics whose ExtractState is 1. The quality is compared as a plain int, so it need
    // not be one of the enum's values.
    std::vector<const DRRelicBaseConfig*> ListCanRandomByQuality(int quality) const;

    // To try parameters, until the tables are read again.
    void SetRelicAffixStarParams(int affix, std::string_view text) { affixRows_.Set(affix, "StarParams", text); }
    void SetRelicAffixStarGrowth(int affix, std::string_view text) { affixRows_.Set(affix, "StarGrowth", text); }
    // Like the two setters above, this names its column by text, so the compiler will not notice
    // when the member is renamed.
    void SetRelicSetEffectParamJson(int effect, std::string_view text) {
        effectRows_.Set(effect, "EffectParamJson", text);
    }

private:
    // The tables stand before the groups and indexes because members are constructed in the order
    // of declaration, and each group or index below is built from one of these tables.
    Table<DRRelicBaseConfig> relics_{*this};
    Table<DRRelicStarProgressConfig> starRows_{*this};
    Table<DRRelicSetEffectConfig> effectRows_{*this};
    Table<DRRelicAffixConfig> affixRows_{*this};
    Table<DRRelicSetConfig> setRows_{*this};
    Groups<&DRRelicBaseConfig::SetId> ofSet_{relics_};
    // The second key puts the affixes of one relic in order of UnlockStar, which callers of
    // GetRelicAffixConfigs count on.
    Groups<&DRRelicAffixConfig::RelicId, &DRRelicAffixConfig::UnlockStar> affixes_{affixRows_};
    Index<&DRRelicSetConfig::SetId> sets_{setRows_};
    Groups<&DRRelicSetEffectConfig::SetId> effects_{effectRows_};
    Index<&DRRelicBaseConfig::RelicId> byId_{relics_};
    // Relics may name the same fragment material, and FirstCounts settles which of them the lookup
    // gives. The other indexes are built without such a choice.
    Index<&DRRelicBaseConfig::FragmentMaterialId> byFragment_{relics_, Repeated::FirstCounts};
    // Keyed by the star itself, not by the row's Id: GetUnlockCost looks up 0 and
    // GetNextUpgradeCost looks up star + 1.
    Index<&DRRelicStarProgressConfig::Star> byStar_{starRows_};
};
REGISTER_DATA(DataRelicLoader);

}  // namespace kelvrax
