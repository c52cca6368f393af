// Puts a player into whatever record tells of one: each member that it has for that, whatever its name is there.
//   auto row = Described<GuildWarTalentRankItemDto>(who);
#pragma once

#include "net/PlayerCard.h"

namespace kelvrax::server {

void Describe(const rec::Type& type, void* record, const PlayerCard& who);

template <class T>
T Described(const PlayerCard& who) {
    T record;
    Describe(rec::TypeOf<T>(), &record, who);
    return record;
}

}  // namespace kelvrax::server
