// How members stand in the runs of the mini-games, which are called as in the calendar: "island", "golf", "bingo",
// "dragon". What a game keeps beside its points stands in a file of its own, which then also answers for its state:
//   auto state = MiniGames::State<GolfGameInfoDto>(caller, "golf", "miniGame.getAndJoinGolfGameInfo");
//   state.maxDistance = caller.Load<Golf>("golf", MiniGames::RunKey(caller, "golf")).best;
#pragma once

#include "net/minigames/MiniGameApi.h"
#include "net/minigames/MiniGameKeys.h"
#include "server/Caller.h"

namespace kelvrax::server {

class MiniGames {
public:
    static const MiniGameKeys& Named(std::string_view miniGameEnum);         // GolfKeys for "Golf"; refuses others
    static std::string RunKey(const Caller& caller, std::string_view game);  // "golf.132": new for each run
    static bool IsOpen(const Caller& caller, std::string_view game);         // it can be played
    static void MustBeOpen(const Caller& caller, std::string_view game);     // else refuses

    static constexpr const char* Scores = "miniGamePoints";  // State::OfEverybody<std::int64_t>(Scores, RunKey(…))
    static std::int64_t Points(Caller& caller, std::string_view game);
    // Counts once for each code; returns the sum.
    static std::int64_t AddPoints(Caller& caller, std::string_view game, std::int64_t points, const std::string& code);

    static int DonationsToday(Caller& caller);  // to the player's guild

    template <class T>
    static T State(Caller& caller, std::string_view game, const std::string& configuration) {
        T state = caller.Configured<T>(configuration);
        state.currentPoint = Points(caller, game);
        state.todayDonationCount = DonationsToday(caller);
        return state;
    }
};

}  // namespace kelvrax::server
