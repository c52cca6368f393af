// What a game last told of its player, as far as others may see it.
#pragma once

#include "data/player/MemberInfo.h"
#include "data/player/profile/PlayerInfoDto.h"
#include "net/MemberDataApi.h"
#include "net/PlayerCard.h"
#include "server/Caller.h"

namespace kelvrax::server {

// Of whoever is in a guild of players, or has joined one of the neighbours'. Neighbours who have left one wear an empty
// one: without any they are in the guild in which they came.
struct GuildBadge {
    static constexpr const char* Stored = "guildBadge";
    std::int64_t guildId = 0;
    std::string name, logo;
    FIELDS(guildId, name, logo)
};

struct Snapshot {
    MemberInfoDto MemberInfoDtos;
    kelvrax::PlayerInfoDto PlayerInfoDto;
    kelvrax::PlayerFbmRecord PlayerFbmRecord;
    std::optional<kelvrax::PlayerDeepRecord> PlayerDeepRecord;
    FIELDS(MemberInfoDtos, PlayerInfoDto, PlayerFbmRecord, PlayerDeepRecord)

    int Waves() const;  // won in normal worlds
};

class Snapshots {
public:
    static constexpr const char* Name = "memberData";
    static void Keep(Caller& caller, const std::string& json);
    static void NotePower(Caller& caller, double power);  // the caller's now; snapshots are some minutes old
    static double PowerOf(State& state, std::int64_t member);
    static std::int64_t SeenAt(State& state, std::int64_t member);  // ms, of the last one; 0: there is none

    static std::map<std::int64_t, Snapshot> All(State& state);  // by member
    static std::optional<Snapshot> Of(State& state, std::int64_t member);
    static PlayerCard CardOf(State& state, std::int64_t member, const Snapshot& snapshot, DateTime now);
};

}  // namespace kelvrax::server
