// The player's runes. Each is a record of its own, also when two are the same.
#pragma once

#include "data/player/equipment/MemberInscriptionDto.h"
#include "data/tables/equipment/DataSettingEquipDismantleLoader.h"

namespace kelvrax {

struct Loadout;

struct InscriptionChangedEventArgs {  // of the runes that aren't worn
    std::vector<MemberInscriptionDto> Changed, Added;
    std::vector<int> Removed;  // their records
};

class InscriptionDataManager {
public:
    // None: this version of the game doesn't know the rune. Its record stays.
    static std::optional<MemberInscriptionDto> ToMemberInscriptionDto(const MemberInscriptionDo& rune);

    static std::vector<MemberInscriptionDto> ListByEquipPartId(EquipPartEnum part);  // worn on it
    static std::vector<MemberInscriptionDto> AddAll(const std::vector<const SettingInscriptionDto*>& runes);
    static bool RemoveByInsIdPart(int inscriptionId, EquipPartEnum part);  // one such rune; loose ones first
};

class InscriptionService {
public:
    // Drawn, not yet the player's. The place in each row of draws is stored under its quality's and part's names.
    static std::vector<const SettingInscriptionDto*> GenMoreByQuality(InscriptionQualityEnum quality, int count,
                                                                      std::optional<EquipPartEnum> part = {});
    // What dismantled equipment gives. Up to a quality that goes by the best piece, many runes become few better ones.
    static std::vector<const SettingInscriptionDto*> GenFromPool(const std::vector<InscriptionGenPoolDto>& pools,
                                                                 std::vector<InscriptionQualityEnum> fixed,
                                                                 EquipmentQualityEnum best);
    static int MergeInsCosts(InscriptionQualityEnum quality);  // runes for one of the next; 0: there is none
    // Of the runes in worn equipment.
    static std::vector<InscriptionRangeAttributionDto> GetWornInscriptionAttrs(const Loadout& loadout);
};

}  // namespace kelvrax
