/*
 * Returns a default-made fortress record, with no player data read.
 */
#include "heroes/talents/TalentController.h"

namespace kelvrax {

MemberFortressDto TalentController::GetMemberFortressDto() {
    return {};
}

}  // namespace kelvrax
