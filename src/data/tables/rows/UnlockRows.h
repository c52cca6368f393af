// When each module, each boss and the faster speed unlock.
// content/tables/schema.tsv says what each column means.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

// WorldId and Wave are two ints, so progress has to be compared by world first and by wave within
// it: world 2, wave 1 comes after world 1, wave 50.
struct DRSettingUnlockModel {
    int Id = 0;
    std::string ModelEnum;
    int WorldId = 0, Wave = 0;
    std::string TipDesr;
    int Sequence = 0, IsForcePop = 0;
    std::string GameMode, Group;
    int GroupParam = 0;
    std::string Title, UnlockImage, HomePosition;
    int HomeIndex = 0, HomeItemId = 0, FormId = 0;
    FIELDS(Id, ModelEnum, WorldId, Wave, TipDesr, Sequence, IsForcePop, GameMode, Group, GroupParam, Title, UnlockImage,
           HomePosition, HomeIndex, HomeItemId, FormId)
};

// Goes by the BossId number where DRSettingUnlockModel goes by the ModelEnum text.
struct DRBossChallengeUnlockModel {
    int Id = 0, BossId = 0, WorldId = 0, Wave = 0;
    std::string TipDesr;
    int Sequence = 0;
    FIELDS(Id, BossId, WorldId, Wave, TipDesr, Sequence)
};

struct DRSettingUnlockSpeed {
    int Id = 0;
    std::string ModelEnum;
    int WorldId = 0, Wave = 0;
    FIELDS(Id, ModelEnum, WorldId, Wave)
};

}  // namespace kelvrax
