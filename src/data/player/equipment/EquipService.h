// The rules of equipment: who wears what, what that adds to attack and health, and what levels are worth.
#pragma once

#include <memory>
#include <optional>
#include <vector>

namespace kelvrax {

struct Loadout;
struct MemberEquipDto;
struct MemberOwnEquip;

struct MemberWearEquipAttributeDto {
    double atk = 0, health = 0;
};

struct ReduceLevelDto {
    std::int64_t coin = 0;
    int materialNum = 0, materialId = 0;
};

class EquipService {
public:
    static std::shared_ptr<MemberEquipDto> ToShow(const MemberOwnEquip& owned);  // none: this version doesn't know it
    static bool IsKnown(const MemberOwnEquip& owned);
    static std::vector<std::shared_ptr<MemberEquipDto>> FindMemberEquipList();  // all that this version knows
    static std::vector<std::shared_ptr<MemberEquipDto>> FindWornEquipList();    // of these, without the others
    static void Equip(const MemberEquipDto& piece);  // plans count as left, and tasks hear of it
    static void ReMoveEquip(int partId);
    static void TellTasksOfWorn();  // when more pieces of a level or quality are worn than ever before
    static std::optional<ReduceLevelDto> FindReduceLevel(int equipLv, int equipmentQualityId);  // none: the first level

    static MemberWearEquipAttributeDto FindMemberWearEquipAttributeDto(const Loadout& loadout);
    static std::vector<int> FindMemberWearEquipEntry(
        const Loadout& loadout);  // ids of additional attributes, as often as they are worn
};

}  // namespace kelvrax
