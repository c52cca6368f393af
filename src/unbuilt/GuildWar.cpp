#include "data/player/materials/AcquireLimit.h"

namespace kelvrax {

// While a season's sign-up or preparation goes on
REGISTER_ACQUIRE_LIMIT(GuildWarSignUpOrPrepare, [](const std::string&) { return false; });

}  // namespace kelvrax
