/*
 * Keeps what a player's game last reported and makes from it the card that others see. Keep stores
 * the report as text with its time beside it, and NotePower stores a power of its own, apart from
 * it. All and Of read the text back as a Snapshot. CardOf then joins that Snapshot with the time
 * and the power, which it loads by the same member id.
 */
#include "server/people/Snapshots.h"

#include "framework/ColorTools.h"
#include "server/people/Growth.h"

namespace kelvrax::server {
namespace {

constexpr const char *Seen = "seen",  // ms, of the last snapshot
    *Power = "fightingCapacity";

}  // namespace

int Snapshot::Waves() const {
    return PlayerInfoDto.World < 1 ? 0 : Growth::WavesUpTo(PlayerInfoDto.World, PlayerInfoDto.Wave);
}

void Snapshots::Keep(Caller& caller, const std::string& json) {
    caller.StoreText(Name, json);
    caller.Store(Seen, caller.Milliseconds());
}

void Snapshots::NotePower(Caller& caller, double power) {
    caller.Store(Power, power);
}
double Snapshots::PowerOf(State& state, std::int64_t member) {
    return state.Load<double>(member, Power);
}
std::int64_t Snapshots::SeenAt(State& state, std::int64_t member) {
    return state.Load<std::int64_t>(member, Seen);
}

std::map<std::int64_t, Snapshot> Snapshots::All(State& state) {
    return state.OfEverybody<Snapshot>(Name);
}

std::optional<Snapshot> Snapshots::Of(State& state, std::int64_t member) {
    // Asked first, so that no report and an empty one stay two different answers.
    if (!state.Has(member, Name)) return {};
    return state.Load<Snapshot>(member, Name);
}

// Games that play send one every few minutes.
PlayerCard Snapshots::CardOf(State& state, std::int64_t member, const Snapshot& snapshot, DateTime now) {
    constexpr auto Lately = std::chrono::minutes(20);
    const MemberInfoDto& info = snapshot.MemberInfoDtos;
    // Without a snapshot the time is 0, far too long ago to count as online.
    const DateTime seen{std::chrono::milliseconds(SeenAt(state, member))};
    const bool colourLasts = DateTimeUtility::TotalSecondsLong(now) < info.NickExpiredTime;
    // The higher of both powers is shown, so a drop appears once both have fallen. A snapshot from
    // 19 minutes ago is online, one from exactly 20 isn't, nor is one dated after now.
    return {.memberId = member,
            .name = info.Name,
            .countryCode = info.CountryCode,
            .head = {info.Avatar, info.CurrentAvatarFrameId, info.CurrentAvatarFrameExpiredTime},
            .nickColor = colourLasts ? info.NickColor : 0,
            .waves = snapshot.Waves(),
            .power = std::max(info.FightingCapacity, PowerOf(state, member)),
            .online = seen <= now && now - seen < Lately};
}

}  // namespace kelvrax::server
