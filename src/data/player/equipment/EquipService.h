// What the equipment that the player wears adds to attack and health, and the attributes that it carries.
#pragma once

#include <vector>

namespace kelvrax {

struct MemberWearEquipAttributeDto {
    double atk = 0, health = 0;
};

class EquipService {
public:
    static MemberWearEquipAttributeDto FindMemberWearEquipAttributeDto();
    static std::vector<int> FindMemberWearEquipEntry();  // ids of additional attributes, as often as they are worn
};

}  // namespace kelvrax
