// Puts a player, or a slime that stands for them, into whatever record tells of one: each member that it has for that,
// whatever its name is there.
//   auto row = Described<GuildWarTalentRankItemDto>(who);
//   DescribeSlime(row, people.Slimes(who, 1).front());
#pragma once

#include "net/PlayerCard.h"
#include "net/PresetRecords.h"

namespace kelvrax::server {

void Describe(const rec::Type& type, void* record, const PlayerCard& who);
void Describe(const rec::Type& type, void* record, const PresetTowerDataDto& slime);

template <class T>
T Described(const PlayerCard& who) {
    T record;
    Describe(rec::TypeOf<T>(), &record, who);
    return record;
}
template <class T>
void DescribeSlime(T& record, const PresetTowerDataDto& slime) {
    Describe(rec::TypeOf<T>(), &record, slime);
}

}  // namespace kelvrax::server
