// How far a player is and what they fight with, as the server and other players
// see it.
#pragma once

#include "data/player/artifacts/ArtifactDataManager.h"
#include "data/player/equipment/MemberInscriptionDo.h"
#include "data/player/town/SlimeTownBuffDetail.h"

namespace kelvrax {

struct PlayerInfoDto {
    std::map<std::int32_t, std::vector<MemberInscriptionDo>> Inscription;  // worn ones, by part
    ArtifactMemberDetailDto Artifact;
    std::int32_t World = 0, Wave = 0, HardWorld = 0, HardWave = 0, HellWorld = 0, HellWave = 0;
    std::int32_t SlimeId = 0, YiFuId = 0;
    double Atk = 0, Hp = 0;
    std::int32_t EquipNum = 0, SlimeLv = 0, SlimeStarLv = 0, SlimeSkin = 0, YiFuLv = 0;
    std::vector<SlimeTownBuffDetail> SlimeTownBuffDetails;
    std::int32_t WuQiId = 0, WuQiLv = 0, TouKuiId = 0, TouKuiLv = 0, HuFuId = 0, HuFuLv = 0;
    FIELDS(Inscription, Artifact, World, Wave, HardWorld, HardWave, HellWorld, HellWave, SlimeId, YiFuId, Atk, Hp,
           EquipNum, SlimeLv, SlimeStarLv, SlimeSkin, YiFuLv, SlimeTownBuffDetails, WuQiId, WuQiLv, TouKuiId, TouKuiLv,
           HuFuId, HuFuLv)
};

}  // namespace kelvrax
