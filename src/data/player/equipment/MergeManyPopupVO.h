// What many merges at once have made, of equipment or of runes, and some of what went into them.
#pragma once

#include <memory>
#include <vector>

#include "data/player/equipment/MemberEquipDto.h"

namespace kelvrax {

struct MemberInscriptionDto;

struct MergeManyPopupVO {
    std::vector<std::shared_ptr<MemberEquipDto>> ResEquip = {}, ShowEquip = {};
    std::vector<std::shared_ptr<const MemberInscriptionDto>> ResIns = {}, ShowIns = {};
};

}  // namespace kelvrax
