// Artifacts: their levels, stars, skills and attributes.
// content/tables/schema.tsv says what each column means.
#pragma once

#include "data/tables/rows/Numbered.h"
#include "engine/record/Record.h"

namespace kelvrax {

// ArtifactId, not Id, is the number that the star and skill level rows carry too, so it is what
// ties them to this row.
struct DRSettingArtifact {
    int Id = 0, ArtifactId = 0, IconItemId = 0, IconSpineItemId = 0;
    std::string ArtifactName, ArtifactDescribe;
    int ElementMaterialId = 0, TowerId = 0, SyntheticFragmentNum = 0, ArtifactQuality = 0, FragmentMaterialId = 0,
        ExtractState = 0;
    FIELDS(Id, ArtifactId, IconItemId, IconSpineItemId, ArtifactName, ArtifactDescribe, ElementMaterialId, TowerId,
           SyntheticFragmentNum, ArtifactQuality, FragmentMaterialId, ExtractState)
};

// No artifact or quality is named here, so the price of a level cannot differ between artifacts.
// The price of a star can, since DRSettingArtifactStar has an ArtifactId.
struct DRSettingArtifactLevel {
    int Id = 0, ArtifactLevel = 0, CoinNum = 0, RefinedNum = 0, StarryNum = 0, IsEvolution = 0;
    FIELDS(Id, ArtifactLevel, CoinNum, RefinedNum, StarryNum, IsEvolution)
};

// MaxLevel stands beside the star, so the level cap can differ by artifact as well as by star.
struct DRSettingArtifactStar {
    int Id = 0, ArtifactId = 0, ArtifactStarLevel = 0, MaxLevel = 0, CoinNum = 0, FragmentNum = 0;
    FIELDS(Id, ArtifactId, ArtifactStarLevel, MaxLevel, CoinNum, FragmentNum)
};

struct DRSettingArtifactSkillLevel {
    int Id = 0, ArtifactId = 0, ArtifactLevel = 0;
    // These stay the text of their cells. The row neither splits nor checks them, so a malformed
    // cell shows only where it is parsed.
    std::string SkillIds, SkillLevels, Variable;
    FIELDS(Id, ArtifactId, ArtifactLevel, SkillIds, SkillLevels, Variable)
};

struct DRArtifactSkillAddition {
    int Id = 0, ArtifactSkillId = 0, SkillId = 0;
    std::string Parameter, Variable, How;
    FIELDS(Id, ArtifactSkillId, SkillId, Parameter, Variable, How)
};

// Level and quality choose the row and the star chooses the column: attack at star 3 is AtkStar3.
// The NUMBERED lists start at star 0, so a place in the list, counted from 0, is the star. A
// seventh star needs a new member for attack and one for health, each added to FIELDS and to the
// end of its NUMBERED list.
struct DRSettingArtifactStarLevelAttribute {
    int Id = 0, ArtifactLevel = 0, ArtifactQuality = 0, AtkStar0 = 0, AtkStar1 = 0, AtkStar2 = 0, AtkStar3 = 0,
        AtkStar4 = 0, AtkStar5 = 0, HpStar0 = 0, HpStar1 = 0, HpStar2 = 0, HpStar3 = 0, HpStar4 = 0, HpStar5 = 0;
    FIELDS(Id, ArtifactLevel, ArtifactQuality, AtkStar0, AtkStar1, AtkStar2, AtkStar3, AtkStar4, AtkStar5, HpStar0,
           HpStar1, HpStar2, HpStar3, HpStar4, HpStar5)
    NUMBERED(AtkStar, AtkStar0, AtkStar1, AtkStar2, AtkStar3, AtkStar4, AtkStar5)
    NUMBERED(HpStar, HpStar0, HpStar1, HpStar2, HpStar3, HpStar4, HpStar5)
};

}  // namespace kelvrax
