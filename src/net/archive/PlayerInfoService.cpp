/*
 * Fills a flat summary of the player from worlds, equipment, talents and the equipped slime,
 * afresh on each call and without keeping anything. Two tables of member pointers tie each mode
 * and each equipment part to its fields, so that one loop serves all rows. What the player doesn't
 * have is skipped and keeps the default values of PlayerInfoDto.
 */
#include "net/archive/PlayerInfoService.h"

#include "data/player/Worlds.h"
#include "data/player/equipment/EquipController.h"
#include "data/player/equipment/Equips.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/talents/TalentController.h"
#include "data/tables/equipment/EquipEnums.h"

namespace kelvrax {
namespace {

using Info = PlayerInfoDto;

// Ties a mode to the two fields that it fills. The text is passed on to look up the worlds, so it
// must match the mode's name there.
struct ModeFields {
    const char* mode;
    std::int32_t Info::*world;
    std::int32_t Info::*wave;
};
constexpr ModeFields Modes[] = {{"Normal", &Info::World, &Info::Wave},
                                {"Hard", &Info::HardWorld, &Info::HardWave},
                                {"Hell", &Info::HellWorld, &Info::HellWave}};

struct PartFields {
    EquipPartEnum part;
    std::int32_t Info::*id;
    std::int32_t Info::*level;
};
constexpr PartFields Parts[] = {{EquipPartEnum::WUQI, &Info::WuQiId, &Info::WuQiLv},
                                {EquipPartEnum::YIFU, &Info::YiFuId, &Info::YiFuLv},
                                {EquipPartEnum::TOUKUI, &Info::TouKuiId, &Info::TouKuiLv},
                                {EquipPartEnum::HUFU, &Info::HuFuId, &Info::HuFuLv}};

// Goes from the part to the record of what is worn there, and from its BackEquipId to the owned
// piece. If either is missing, the part gets no id, level or inscriptions.
void AddPart(Info& info, const PartFields& fields) {
    const int part = static_cast<int>(fields.part);
    const MemberWearEquip* worn = MemberEquipDataManager::Worn::Get(std::to_string(part));
    const MemberOwnEquip* piece = worn ? MemberDataManager::Equips::Get(worn->BackEquipId) : nullptr;
    if (!piece) return;
    info.*fields.id = piece->EquipmentQualityId;
    // The level is asked for by part and quality, not read from the piece.
    info.*fields.level = EquipController::GetEquipPartevelByQuality(part, piece->EquipmentQualityId);
    for (const auto& [id, rune] : Collection<MemberInscriptionDo>::All())
        if (rune.IsEquipped && rune.EquipPartId == part) info.Inscription[part].push_back(rune);
}

}  // namespace

PlayerInfoDto PlayerInfoService::GetPlayerInfo() {
    Info info;
    for (const ModeFields& fields : Modes) {
        const GameWorldDto* furthest = MemberDataManager::GetUnlockMaxWorldByDifficultyMode(fields.mode);
        if (!furthest) continue;
        info.*fields.world = furthest->RealWorldId;
        // World and wave come from the same record: if the furthest world is 12 with a best wave
        // of 30, the summary says 12 and 30, even if an earlier world got further.
        info.*fields.wave = furthest->MaxWave;
    }
    // Counts every owned piece, worn or not.
    info.EquipNum = static_cast<int>(MemberDataManager::Equips::All().size());
    const MemberFortressDto fortress = TalentController::GetMemberFortressDto();
    info.Atk = fortress.attack;
    info.Hp = fortress.health;
    // Without an equipped slime this whole block is skipped, the artifact too, since it is found
    // through the slime's TowerId.
    if (const TowerDataDto* slime = MemberDataManager::GetEquipSlime()) {
        info.SlimeId = slime->TowerId;
        info.SlimeLv = slime->CurrentLevel;
        info.SlimeStarLv = slime->Stars();
        info.SlimeSkin = slime->SkinId;
        info.Artifact = ArtifactDataManager::GetBoundArtifactInfoByTowerId(slime->TowerId);
    }
    for (const PartFields& fields : Parts) AddPart(info, fields);
    info.SlimeTownBuffDetails = MemberDataManager::GetSlimeTownPermanentBuffsByMergeAndLimit();
    return info;
}

}  // namespace kelvrax
