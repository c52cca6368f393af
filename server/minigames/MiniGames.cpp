/*
 * Keeps the points of members in the runs of the mini-games and answers for the state of the
 * dragon nest. Points and the codes they were won with are stored under the key of a run, which
 * follows from the game and the caller's time; a new run therefore starts with a key of its own.
 * Other games build their state on the same functions and add their own balances to it.
 */
#include "server/minigames/MiniGames.h"

#include "server/Assets.h"
#include "server/Calendar.h"
#include "server/Restored.h"
#include "server/Serve.h"
#include "server/guild/Guilds.h"

namespace kelvrax::server {
namespace {

constexpr const char* Counted = "miniGamePointsCode";
const Restored points(MiniGames::Scores), codes(Counted);  // what they were won with goes back, too

std::int64_t Balance(Caller& caller, int material) {
    return Assets::Get(caller, fmt::format("mt.{}", material)).leftInTime;
}

std::optional<DragonNestGameInfoDto> DragonNest(Caller& caller, const Nothing&) {
    auto state = MiniGames::State<DragonNestGameInfoDto>(caller, "dragon", "miniGame.getAndJoinDragonNestGameInfo");
    state.magicOrbs = Balance(caller, DragonNestKeys.ticket);
    state.dragonCoins = Balance(caller, DragonNestKeys.coin);
    state.dragonBalls = Balance(caller, EnumMaterial::DragonBalls);
    return state;
}

const Serve dragon(MiniGameApi::GetDragonNestGameInfo, DragonNest);

}  // namespace

const MiniGameKeys& MiniGames::Named(std::string_view miniGameEnum) {
    const auto* const found = std::ranges::find(AllMiniGameKeys, miniGameEnum, &MiniGameKeys::name);
    if (found == std::end(AllMiniGameKeys)) throw Refusal(404, "There is no such game");
    return *found;
}

// Depends on caller.Now(), so a caller set to another time gets the run of that time.
std::string MiniGames::RunKey(const Caller& caller, std::string_view game) {
    const Calendar& calendar = Calendar::Get();
    return fmt::format("{}.{}", game, calendar.Id(game, calendar.Current(game, caller.Now())));
}

bool MiniGames::IsOpen(const Caller& caller, std::string_view game) {
    return Calendar::Get().IsOpen(game, caller.Now());
}

void MiniGames::MustBeOpen(const Caller& caller, std::string_view game) {
    if (!IsOpen(caller, game)) throw Refusal(MiniGameApi::IsOver, "This game is over");
}

int MiniGames::DonationsToday(Caller& caller) {
    return Guilds::DonationsToday(caller);
}

std::int64_t MiniGames::Points(Caller& caller, std::string_view game) {
    return caller.Load<std::int64_t>(Scores, RunKey(caller, game));
}

// The code is tied to the run, as in "golf.132|abc", so the same code may count again in another
// run. A repeated one changes nothing and returns the sum as it is. Of the stored time only its
// presence is asked for here.
std::int64_t MiniGames::AddPoints(Caller& caller, std::string_view game, std::int64_t points, const std::string& code) {
    const std::string run = RunKey(caller, game), key = run + "|" + code;
    const std::int64_t before = Points(caller, game);
    if (caller.Has(Counted, key)) return before;
    caller.Store(Counted, caller.Milliseconds(), key);
    caller.Store(Scores, before + points, run);
    return before + points;
}

}  // namespace kelvrax::server
