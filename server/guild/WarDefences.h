// The teams with which members defend themselves in the guild war.
#pragma once

#include "server/guild/War.h"

namespace kelvrax::server {

struct WarDefences {
    static bool Has(State& state, std::int64_t member);
    static std::optional<PresetAAllDataDto> Of(const War& war, std::int64_t member);
    static std::optional<GuildDefenderResp> Own(Caller& caller);
};

}  // namespace kelvrax::server
