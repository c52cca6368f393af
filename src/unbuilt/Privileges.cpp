#include "data/player/boosts/Privileges.h"

namespace kelvrax {

int PrivilegeControl::GetEffectivePrivilegeValueByType(PrivilegeType) {
    return 0;
}

}  // namespace kelvrax
