/*
 * Finds the piece that is shown first: the first one, empty entries skipped, whose quality is
 * ToSelectQualityId; null if that is 0 or nothing matches.
 */
#include "ui/params/HeroParams.h"

#include <algorithm>

#include "data/player/equipment/MemberEquipDto.h"

namespace kelvrax {

std::shared_ptr<MemberEquipDto> EquipDetailOpenParam::GetToSelect() const {
    const auto found = std::ranges::find_if(MemberEquips, [this](const auto& piece) {
        return piece && ToSelectQualityId > 0 && piece->EquipmentQualityId == ToSelectQualityId;
    });
    return found == MemberEquips.end() ? nullptr : *found;
}

}  // namespace kelvrax
