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

struct InscriptionEmbedEventArgs {  // a socket of worn equipment has another rune, or none
    EquipPartEnum EquipPartId = EquipPartEnum::None;
    std::optional<MemberInscriptionDto> Embedded, Removed;
};

class InscriptionDataManager {
public:
    // None: this version of the game doesn't know the rune. Its record stays.
    static std::optional<MemberInscriptionDto> ToMemberInscriptionDto(const MemberInscriptionDo& rune);

    static std::vector<MemberInscriptionDto> MemberInscriptions();  // all that this version knows, the oldest first
    static std::optional<MemberInscriptionDto> GetById(int id);
    static std::vector<MemberInscriptionDto> ListByEquipPartId(EquipPartEnum part);  // worn on it

    static std::vector<MemberInscriptionDto> AddAll(const std::vector<const SettingInscriptionDto*>& runes);
    static bool RemoveByInsIdPart(int inscriptionId, EquipPartEnum part);  // one such rune; loose ones first
    // New ones in place of others, in one step.
    static std::vector<MemberInscriptionDto> Exchange(const std::vector<int>& gone,
                                                      const std::vector<const SettingInscriptionDto*>& runes);
    static MemberInscriptionDto Become(int id, const SettingInscriptionDto& rune);  // the record, and its place, stay
    static std::optional<MemberInscriptionDto> SetLock(int id, bool locked);        // none: there is nothing to change

    // Into a socket of the part that the rune is made for. Whatever sits there comes out.
    static MemberInscriptionDto BindEquip(int id, int socket);
    static void UnbindEquip(int id);
    static void UnbindAllInscriptions();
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
