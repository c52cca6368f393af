#include "engine/app/Scope.h"

namespace kelvrax::engine {

void Scope::Reset() { std::exchange(subscriptions_, {}); }

}  // namespace kelvrax::engine
