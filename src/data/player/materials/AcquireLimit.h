// Rules by which a material can be gained only at certain times. The drop limits' table names them; whoever knows about
// such a time says so once: REGISTER_ACQUIRE_LIMIT(GuildWarSignUpOrPrepare, [](const std::string& param) { ... });
#pragma once

#include <string>

#include "engine/app/Registry.h"

namespace kelvrax {

using AcquireLimitCondition = bool (*)(const std::string& param);  // whether the material can be gained now

class AcquireLimitConditionRegistry {
public:
    // Without a rule always, by one that nobody knows never.
    static bool IsAcquireAllowed(const std::string& ruleName, const std::string& param);
};

#define REGISTER_ACQUIRE_LIMIT(Name, ...) \
    static const bool acquireLimit##Name = ::kelvrax::engine::Registry<AcquireLimitCondition>::Add(#Name, __VA_ARGS__)

}  // namespace kelvrax
