// The artifacts: what each is, what its levels and stars cost and give, and which a draw may hold.
#pragma once

#include "data/tables/DataComponent.h"
#include "data/tables/rows/ArtifactRows.h"
#include "engine/app/Session.h"

namespace kelvrax {

NAMED_ENUM(ArtifactQualityEnum, OTHER = -1, EPIC = 40, LEGEND = 50, MYTH = 60)

using SettingArtifactDto = DRSettingArtifact;
using SettingArtifactLevelDto = DRSettingArtifactLevel;
using SettingArtifactStarDto = DRSettingArtifactStar;
using SettingArtifactSkillLevelDto = DRSettingArtifactSkillLevel;
using SettingArtifactStarLevelAttributeDto = DRSettingArtifactStarLevelAttribute;

// Whoever learns it from the server sets it for the player who is signed in: one artifact and one slime's shards more
// can be drawn.
struct HalloweenGift : engine::Singleton<HalloweenGift> {
    bool canGet = false;
};

class DataArtifactLoader : public DataBase {
public:
    // Null or empty where there is nothing; the log says so.
    const SettingArtifactDto* GetArtifactBaseInfoById(int artifactId) const;
    const SettingArtifactDto* GetArtifactBaseInfoByMaterialId(int materialId) const {
        return byFragment_.Find(materialId);
    }
    const std::vector<SettingArtifactDto>& GetAllArtifactBaseInfo() const { return artifacts_.GetAllDataRows(); }

    const SettingArtifactLevelDto* GetArtifactLevelInfo(int artifactLevel) const;
    int GetMaxArtifactLevel() const { return levels_.Count(); }

    const std::vector<const SettingArtifactStarDto*>& GetArtifactStarInfos(int artifactId) const;
    const SettingArtifactStarDto* GetArtifactStarInfo(int artifactId, int artifactStarLevel) const;
    int GetMaxStarByArtifactId(int artifactId) const;
    int GetMaxLevelByArtifactId(int artifactId) const;  // with all its stars

    const std::vector<const SettingArtifactSkillLevelDto*>& GetArtifactSkillLevelInfos(int artifactId) const;
    const SettingArtifactSkillLevelDto* GetArtifactSkillLevelInfo(int artifactId,
                                                                  int artifactLevel) const;  // the last one reached
    const SettingArtifactSkillLevelDto* GetArtifactSkillLevelTestDto(int artifactId,
                                                                     int artifactLevel) const;  // of just this level
    void SetArtifactSkillLevelVariable(int artifactId, int artifactLevel,
                                       std::string_view variable);  // until the tables are read again

    const std::vector<DRArtifactSkillAddition>& GetSkillAdditions() const { return additions_.GetAllDataRows(); }

    const SettingArtifactStarLevelAttributeDto* GetArtifactAttributeInfo(int artifactQuality, int artifactLevel) const;

    std::vector<const SettingArtifactDto*> ListSettingByQuality(
        ArtifactQualityEnum artifactQuality) const;  // that can be drawn now
    std::vector<const SettingArtifactDto*> ListSettingByQualityWithExclude(ArtifactQualityEnum artifactQuality,
                                                                           int excludeFragId) const;
    const std::vector<const SettingArtifactDto*>& ListSettingByQuality(int quality) const {
        return byQuality_[quality];
    }  // all

private:
    static bool CheckCanExtract(const SettingArtifactDto& artifact);

    Table<DRSettingArtifact> artifacts_{*this};
    Table<DRSettingArtifactLevel> levels_{*this};
    Table<DRSettingArtifactStar> starRows_{*this};
    Table<DRSettingArtifactSkillLevel> skillRows_{*this};
    Table<DRSettingArtifactStarLevelAttribute> attributeRows_{*this};
    Table<DRArtifactSkillAddition> additions_{*this};
    Index<&DRSettingArtifact::ArtifactId> byId_{artifacts_};
    Index<&DRSettingArtifact::FragmentMaterialId> byFragment_{artifacts_, Repeated::FirstCounts};
    Groups<&DRSettingArtifact::ArtifactQuality> byQuality_{artifacts_};
    Index<&DRSettingArtifactLevel::ArtifactLevel> byLevel_{levels_};
    Groups<&DRSettingArtifactStar::ArtifactId> stars_{starRows_};
    Groups<&DRSettingArtifactSkillLevel::ArtifactId> skills_{skillRows_};
    Groups<&DRSettingArtifactStarLevelAttribute::ArtifactLevel> attributes_{attributeRows_};
};
REGISTER_DATA(DataArtifactLoader);

}  // namespace kelvrax
