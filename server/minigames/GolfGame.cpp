// Shots at golf: a shot takes clubs and potions, and counts once when the ball lies still. What a shot may bring
// follows from how far it went.
#include "net/minigames/GolfApi.h"
#include "server/Assets.h"
#include "server/Restored.h"
#include "server/Serve.h"
#include "server/minigames/MiniGames.h"

namespace kelvrax::server {
namespace {

const Restored rounds("golf");

constexpr int Club = GolfKeys.ticket, Potions[] = {EnumMaterial::GolfStrengthPotion, EnumMaterial::GolfBouncePotion,
                                                   EnumMaterial::GolfSpeedPotion};

// Kept for each run of the event. StartShot fills open and multiple, and SaveShot checks the
// landed shot against them.
struct Round {
    std::int32_t shots = 0, best = 0;
    std::string open;           // the key of the shot that flies; none: nothing does
    std::int32_t multiple = 0;  // of that one
    FIELDS(shots, best, open, multiple)
};

Round RoundOf(Caller& caller) {
    return caller.Load<Round>("golf", MiniGames::RunKey(caller, "golf"));
}
void KeepRound(Caller& caller, const Round& round) {
    caller.Store("golf", round, MiniGames::RunKey(caller, "golf"));
}

// Turns "mt." and a number into that number if it is the club or one of the potions. Everything
// else gives 0, which StartShot refuses.
int MaterialOf(const std::string& assetCode) {
    const int material = assetCode.starts_with("mt.") ? std::atoi(assetCode.c_str() + 3) : 0;
    return material == Club || std::ranges::count(Potions, material) ? material : 0;
}

StartGolfGameResp StartShot(Caller& caller, const std::vector<StartGolfGameReq>& ask) {
    MiniGames::MustBeOpen(caller, "golf");
    Round round = RoundOf(caller);
    const auto clubs =
        std::ranges::find(ask, Club, [](const StartGolfGameReq& one) { return MaterialOf(one.assetCode); });
    // Amounts are changes to what the player has, so taking clubs needs a negative number.
    if (clubs == ask.end() || clubs->editNum >= 0) throw Refusal(400, "No shot without a club");
    // A change of -3 means three clubs, and the shot's points count three times.
    round.multiple = -clubs->editNum;
    // The shot's number makes the key differ from earlier ones in this run. A shot still in the
    // air is replaced, and its key is no longer accepted.
    round.open = fmt::format("{}.{}", MiniGames::RunKey(caller, "golf"), ++round.shots);
    StartGolfGameResp shot;
    shot.cycleId = caller.Configured<GolfGameInfoDto>("miniGame.getAndJoinGolfGameInfo").cycleId;
    shot.playGameKey = round.open;
    for (const StartGolfGameReq& one : ask) {
        const int material = MaterialOf(one.assetCode);
        // Potions go in the same number as clubs: with three clubs, each potion named must be
        // taken three times too.
        if (material == 0 || one.editNum != clubs->editNum) throw Refusal(400, "Nothing that a shot takes");
        if (Assets::Get(caller, one.assetCode).leftInTime < round.multiple)
            throw Refusal(MiniGameApi::NotEnough, "There isn't enough for this shot");
        shot.remainAssets.push_back(Assets::Grant(caller, material, one.editNum, "golf." + round.open));
    }
    // SaveShot compares with the stored key, so the shot can be saved only after this.
    KeepRound(caller, round);
    return shot;
}

// Yards, and what the hole is worth, as many times as clubs were swung.
bool CanBring(Caller& caller, const Round& round, const SaveGolfGameReq& shot) {
    constexpr int Longest = 1000;
    if (shot.distance < 0 || shot.distance > Longest) return false;
    // Outside a hole the points must be exactly yards times clubs: 250 yards with three clubs are
    // 750. The product is made in 64 bits, so a large multiple doesn't overflow it.
    if (shot.isInHole == 0) return shot.points == std::int64_t{shot.distance} * round.multiple;
    for (const auto& game : caller.Configured<std::vector<MiniGameDetailInfoResp>>("miniGame.getMiniGameConfigs")) {
        if (game.miniGameEnum != GolfKeys.name) continue;
        // In a hole, the points must fit one of the configured holes. With a hole worth 100, the
        // same shot brings (250 + 100) * 3 = 1050. Which hole it was isn't asked, only whether
        // some score fits.
        for (const HoleScoresResp& hole : rec::FromJson<GolfGameSettingsResp>(game.baseInfo.gameSettings).HoleScores)
            if (shot.points == std::int64_t{shot.distance + hole.holeScore} * round.multiple) return true;
    }
    return false;
}

SaveGolfGameResp SaveShot(Caller& caller, const SaveGolfGameReq& shot) {
    Round round = RoundOf(caller);
    // The test for an empty key matters: without it, an empty key in the request would match a
    // round in which no ball flies.
    if (round.open.empty() || shot.playGameKey != round.open) throw Refusal(400, "No such ball is in the air");
    if (!CanBring(caller, round, shot)) throw Refusal(400, "A shot like that brings something else");
    round.best = std::max(round.best, shot.distance);
    // The exchange empties the open key and hands it on as the code of these points. Once the
    // round is kept, a second save of this shot is refused.
    const std::int64_t points = MiniGames::AddPoints(caller, "golf", shot.points, std::exchange(round.open, ""));
    KeepRound(caller, round);
    return {points, round.best};
}

std::optional<GolfGameInfoDto> EnterGolf(Caller& caller, const Nothing&) {
    // The configured state comes first, then the player's present counts and best distance are
    // written over it.
    auto state = MiniGames::State<GolfGameInfoDto>(caller, "golf", "miniGame.getAndJoinGolfGameInfo");
    const auto count = [&caller](int material) {
        return Assets::Get(caller, fmt::format("mt.{}", material)).leftInTime;
    };
    state.golfClubs = count(Club);
    state.golfStrengthPotion = count(EnumMaterial::GolfStrengthPotion);
    state.golfBouncePotion = count(EnumMaterial::GolfBouncePotion);
    state.golfSpeedPotion = count(EnumMaterial::GolfSpeedPotion);
    state.golfCoins = count(GolfKeys.coin);
    state.maxDistance = RoundOf(caller).best;
    return state;
}

const Serve enterGolf(MiniGameApi::GetGolfGameInfo, EnterGolf), start(MiniGameApi::StartGolfGame, StartShot),
    save(MiniGameApi::SaveGolfGameInfo, SaveShot);

}  // namespace
}  // namespace kelvrax::server
