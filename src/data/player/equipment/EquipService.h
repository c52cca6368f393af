// What the equipment that the player wears adds to attack and health, before any talent.
#pragma once

namespace kelvrax {

struct MemberWearEquipAttributeDto {
    double atk = 0, health = 0;
};

class EquipService {
public:
    static MemberWearEquipAttributeDto FindMemberWearEquipAttributeDto();
};

}  // namespace kelvrax
