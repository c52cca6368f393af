/*
 * Stores the rankings and profiles that the server sent and reads them back. World and local
 * boards of a kind share one record, from which Board picks the slot by type. Before a new board
 * replaces the old, the player's places in both are compared and differences marked in NewPlaces.
 * The rank getters turn a place into a number from 0 to 101.
 */
#include "data/player/ranking/LocalRankings.h"

#include <algorithm>

#include "data/player/Records.h"
#include "framework/ColorTools.h"

kelvrax::PlayerCard kelvrax::LeaderBoardDataItemDto::ToPlayerCard() const {
    // The id is text in this ranking; text that doesn't start with a number becomes 0.
    return {.memberId = std::atoll(memberId.c_str()),
            .name = name,
            .countryCode = country,
            .guildName = guildName,
            .guildLogo = guildLogo,
            .head = HeadOf(avatar, CurrentAvatarFrameId, CurrentAvatarFrameExpiredTime),
            .nickColor = ColorTools::NickColorNow(NickColor, NickExpiredTime)};
}

namespace kelvrax::MemberDataManager {
namespace {

using Profiles = Records<&LeaderBoardProfileDataDto::memberId>;

bool IsWorld(std::string_view type) {
    return type.empty() || type == "World";
}

// Returns the slot itself, not a copy, so that Store can assign to it. The two overloads let the
// same templates serve both kinds of ranking.
auto& Board(LeaderBoardTypeDataDto& boards, std::string_view type) {
    return IsWorld(type) ? boards.worldLeaderBoardDataDto : boards.localLeaderBoardDataDto;
}
auto& Board(BossRankTypeDataDto& boards, std::string_view type) {
    return IsWorld(type) ? boards.worldBossRankDataDto : boards.localBossRankDataDto;
}

template <class Boards>
Boards Stored() {
    return DBComponent::FindOne<Boards>().value_or(Boards());
}

// A copy of the server's data is no progress, so the file's version stays.
template <class Boards, class T>
void Store(std::string_view type, const T& board) {
    // Reading the whole record first keeps the other board, which would be lost if only the new
    // one were written.
    auto boards = Stored<Boards>();
    Board(boards, type) = board;
    DBComponent::Upsert(boards, false);
}

template <class Item>
int Place(const std::optional<Item>& own) {
    // Rank 7 stays 7, rank 250 becomes 101, and no entry becomes 0.
    return own ? std::min(own->rankId, 101) : 0;
}

template <class Item>
void Compare(bool& isNew, const std::optional<Item>& before, const std::optional<Item>& now) {
    // Only raises the mark, so a ranking that didn't move can't wipe what an earlier call found.
    // Entering or leaving a ranking raises nothing, as one of the places is absent.
    if (before && now && before->rankId != now->rankId) isNew = true;
}

}  // namespace

std::optional<LeaderBoardDataDto> getLocalLeaderBoardData(std::string_view type) {
    auto boards = Stored<LeaderBoardTypeDataDto>();
    // Moves out of a local copy; the stored boards stay whole.
    return std::move(Board(boards, type));
}

void UpsertLocalLeaderBoardData(std::string_view type, const LeaderBoardDataDto& board) {
    NewPlaces& places = NewPlaces::Instance();
    // Has to come before Store, which overwrites the places to compare with.
    if (const auto before = getLocalLeaderBoardData(type)) {
        Compare(places.newWave, before->waveown, board.waveown);
        Compare(places.newCoin, before->getCoinown, board.getCoinown);
        Compare(places.newCapabilities, before->capabilitiesown, board.capabilitiesown);
        Compare(places.newBoss, before->killBossown, board.killBossown);
    } else {
        // The first board of its type has no earlier places, so the marks start lowered.
        places.newWave = places.newCoin = places.newCapabilities = places.newBoss = false;
    }
    Store<LeaderBoardTypeDataDto>(type, board);
}

int getLocalLeaderBoardDataRankId() {
    const int reported = Place(NewPlaces::Instance().capabilitiesown);
    // Only a reported place beyond the hundredth is final: 250 gives 101 at once, while 40, or no
    // report, leaves the answer to the stored world board.
    if (reported > 100) return reported;
    const auto world = getLocalLeaderBoardData("World");
    return world ? Place(world->capabilitiesown) : 0;
}

std::optional<LeaderBoardProfileDataDto> getLocalLeaderBoardProfileDataDto(const std::string& memberId) {
    const LeaderBoardProfileDataDto* profile = Profiles::Get(memberId);
    return profile ? std::optional(*profile) : std::nullopt;
}

void UpsertLocalLeaderBoardProfileDataDto(const LeaderBoardProfileDataDto& profile) {
    Profiles::Change(profile.memberId, [&](LeaderBoardProfileDataDto& stored) { stored = profile; });
}

std::optional<BossRankDataDto> getLocalBossRankData(std::string_view type) {
    auto boards = Stored<BossRankTypeDataDto>();
    return std::move(Board(boards, type));
}

void UpsetLocalBossRankData(std::string_view type, const BossRankDataDto& board) {
    bool& isNew = NewPlaces::Instance().NewTime;
    // One mark serves the world and the local board alike, so a move in either raises it.
    if (const auto before = getLocalBossRankData(type))
        Compare(isNew, before->own, board.own);
    else
        isNew = false;
    Store<BossRankTypeDataDto>(type, board);
}

int getLocalBossRankDataRankId() {
    const auto world = getLocalBossRankData("World");
    return world ? Place(world->own) : 0;
}

}  // namespace kelvrax::MemberDataManager
