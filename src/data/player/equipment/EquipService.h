// What worn equipment adds to attack and health, and the attributes that it carries.
#pragma once

#include <vector>

namespace kelvrax {

struct Loadout;

struct MemberWearEquipAttributeDto {
    double atk = 0, health = 0;
};

class EquipService {
public:
    static MemberWearEquipAttributeDto FindMemberWearEquipAttributeDto(const Loadout& loadout);
    static std::vector<int> FindMemberWearEquipEntry(
        const Loadout& loadout);  // ids of additional attributes, as often as they are worn
};

}  // namespace kelvrax
