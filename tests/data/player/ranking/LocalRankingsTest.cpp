/*
 * Stores rankings and player profiles on the device and checks how a new entry is merged with the
 * former one. A changed place is reported through the shared NewPlaces instance, by comparing each
 * board with the one stored before it.
 */
#include "data/player/ranking/LocalRankings.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/player/Collection.h"

using namespace kelvrax;
using namespace kelvrax::MemberDataManager;

namespace {

LeaderBoardDataDto Board(int wavePlace, int capacityPlace) {
    LeaderBoardDataDto board;
    board.waveown.emplace().rankId = wavePlace;
    board.capabilitiesown.emplace().rankId = capacityPlace;
    return board;
}

}  // namespace

TEST_CASE("the last rankings stay on the device, and tell where the player's place has changed") {
    PlayerFile file;
    CHECK(getLocalLeaderBoardDataRankId() == 0);
    const int raised = PlayerFile::VersionsRaisedBy([] {
        UpsertLocalLeaderBoardData("World", Board(7, 150));
        UpsertLocalLeaderBoardData("Local", Board(1, 2));
    });
    // Rankings are stored without raising a version of the player's file.
    CHECK(raised == 0);
    // The first board has no former one to compare with, so it is not reported as a change.
    CHECK_FALSE(NewPlaces::Instance().newWave);
    // An empty name stands for "World": the wave place moves there from 7 to 6 and is reported,
    // while the other place stays at 150 and is not. "Local" keeps its own board.
    UpsertLocalLeaderBoardData("", Board(6, 150));
    CHECK(NewPlaces::Instance().newWave);
    CHECK_FALSE(NewPlaces::Instance().newCapabilities);
    file.Reopen();
    CHECK(getLocalLeaderBoardData("World")->waveown->rankId == 6);
    CHECK(getLocalLeaderBoardData("Local")->waveown->rankId == 1);
    CHECK(getLocalLeaderBoardDataRankId() == 101);
    engine::Session::End();
}

TEST_CASE("one profile is kept of each player") {
    const PlayerFile file;
    LeaderBoardProfileDataDto profile;
    // The same object is stored three times with a rising waveNum: a gets 1, b gets 2, and a gets
    // 3. The last one replaces the first, so two profiles remain.
    for (const char* player : {"a", "b", "a"}) {
        profile.memberId = player;
        ++profile.waveNum;
        UpsertLocalLeaderBoardProfileDataDto(profile);
    }
    CHECK(getLocalLeaderBoardProfileDataDto("a")->waveNum == 3);
    CHECK(getLocalLeaderBoardProfileDataDto("b")->waveNum == 2);
    CHECK(Collection<LeaderBoardProfileDataDto>::All().size() == 2);
    CHECK_FALSE(getLocalLeaderBoardProfileDataDto("c"));
}
