// A player of the league with a server of their own, on the Wednesday on which a season begins.
#pragma once

#include "PlayerFile.h"
#include "TestServer.h"
#include "UnreliableWay.h"
#include "data/tables/GameTables.h"
#include "framework/ServerTimeComponent.h"
#include "modes/league/ChampionController.h"

namespace league {

// Puts the outcome of a task where a waiting loop can look for it. The task is taken by value and
// so lives in the coroutine's frame; the result must outlive the coroutine.
template <class T>
kelvrax::engine::Task<> Into(kelvrax::engine::Task<T> task, std::optional<T>* result) {
    *result = co_await std::move(task);
}
// Runs a task to its end from ordinary code. REQUIRE ends the case if the wait gives up, so the
// optional is read only once it holds a value.
template <class T>
T Await(kelvrax::engine::Task<T> task) {
    std::optional<T> result;
    Into(std::move(task), &result).Start();
    REQUIRE(HttpPeer::WaitFor([&] { return result.has_value(); }));
    return *result;
}

struct Season : TestServer, PlayerFile {
    using Controller = kelvrax::ChampionController;

    // The requests are pointed at way before the first GetDetail, so that a case can later disturb
    // them.
    Season() {
        LoadGameTables();
        At("2026-05-06 01:00:00");
        SignIn("ann");
        way.mood = UnreliableWay::Passes;
        kelvrax::Requests::SetBaseUrl(way.Url());
        REQUIRE(Await(Controller::GetDetail()));
    }
    // Moves the server's clock and the game's copy of it together; otherwise the two would
    // disagree about the phase of the season.
    void At(const std::string& time) {
        (*this)->SetTime(kelvrax::DateTimeUtility::Parse(time));
        kelvrax::ServerTimeComponent::SetServerTime(kelvrax::DateTimeUtility::Parse(time));
    }
    static void Join() {
        Match();
        Controller::SetStartSuccess(kelvrax::ChampionStartModeEnum::Free, 0);
    }
    static void Match() {  // the first run may begin
        std::vector<kelvrax::MultiTowerSelectDataDto> team;
        // Places count from 1, and place 3 gets slime 103.
        for (int place = 1; place <= Controller::TeamSize(); ++place)
            team.push_back({{}, 100 + place, place, "Champion"});
        Controller::SetSlimeSelections(team);
        REQUIRE(Await(Controller::MatchAndPlay()).result == Controller::MatchResult::Matched);
    }
    static void Reach(int wave) {
        Controller::RecordWave(kelvrax::ChampionStartModeEnum::Free, wave, {}, [wave] {
            kelvrax::ChampionSummaryDto best;
            best.wave = wave;
            return best;
        });
    }

    // The base classes are built first, so the server's address is there to read, and way is gone
    // before the server is.
    UnreliableWay way{(*this)->Url()};
};

}  // namespace league
