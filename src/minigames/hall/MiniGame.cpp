/*
 * Holds the table of the four mini-games and answers questions about a row of it. Callers find a
 * row by name, by run or by form and may keep its address, since the table is built once and never
 * changes. What does change lies in the stores: a row's load function replaces the player's
 * standing, while Config and Info read the stored records anew at each call. Both can return null,
 * and Info does so whenever the standing and the config belong to different cycles.
 */
#include "minigames/hall/MiniGame.h"

#include <algorithm>

#include "framework/storage/StoreNowOrLater.h"
#include "framework/text/StringUtility.h"
#include "minigames/hall/MiniGameController.h"

namespace kelvrax {
namespace {

using engine::Task;

// Without an answer what the server told last stays.
template <class T, const auto& Ask>
Task<int> Load() {
    // Returns the server's code on failure and 0 on success, which is what
    // MiniGameController::Load tests for.
    const auto answer = co_await Ask();
    if (!answer) co_return answer.Code();
    std::vector<T> told;
    // An answer without a record is still a success. The list then stays empty, and the old
    // standing is replaced by nothing.
    if (*answer) told.push_back(**answer);
    StoreToShow([&told] { Collection<T>::Replace(told); });
    co_return 0;
}
template <class T>
const MiniGameInfoDto& InfoOf() {
    return Single<T>::Get();
}
// They only grow in a run, and an answer may come after those of later rounds.
template <class T>
void SetPoints(std::int64_t points) {
    // With 120 stored, a late answer of 90 leaves 120, and one of 150 raises it.
    Single<T>::Change([points](T& info) { info.currentPoint = std::max(info.currentPoint, points); });
}

// The table is a static inside a function, so it is built at the first call. Static objects in
// other files, such as the controller's list of runs, ask for it while the program starts, when a
// global table might not exist yet.
const std::array<MiniGame, 4>& Games() {
    using namespace EnumMaterial;
    // The names in forms go by position, in the order of MiniGame::Forms: screen, start, shop and
    // so on. Two swapped names would still compile and open the wrong window. The name, run,
    // ticket, coin and points aren't set here, because their defaults take them from keys.
    static const std::array<MiniGame, 4> games = {{
        {.keys = IslandKeys,
         .scene = 551,
         .kept = {IslandTreasureDice, MiniGameTicket},
         .forms = {"IslandTreasure", "IslandPopUp", "IslandShop", "IslandExchangeConfirm", "IslandTasks",
                   "IslandPointsRanking", "IslandPointsRankingReward", "IslandPointsRewards", "IslandPass",
                   "IslandRules"},
         .passes = {502, 503},
         .pointsTaken = Value<IslandPointsDto>{"miniGame.pointRewards"},
         .look = "bg.island",
         .over = "Island Treasure is finished! You can't play the game anymore!",
         .giftsOver = "Island Treasure is finished! Gift Shop is closed.",
         .cover = CATransition::ShowIsLand,
         .load = Load<IslandGameInfoDto, MiniGameApi::GetIslandGameInfo>,
         .info = InfoOf<IslandGameInfoDto>,
         .setPoints = SetPoints<IslandGameInfoDto>},
        {.keys = GolfKeys,
         .scene = 552,
         .kept = {GolfClubs, GolfStrengthPotion, GolfBouncePotion, GolfSpeedPotion, GolfCoins, GolfWheelToken},
         .forms = {"GolfSceneView", "GolfPopUp", "GolfShop", "GolfShopExchangeConfirm", "GolfTask", "GolfRank",
                   "GolfRankReward", "GolfPointsRewards", "GolfPass", "GolfRules"},
         .passes = {500, 501},
         .pointsTaken = Value<IslandPointsDto>{"golf.pointRewards"},
         .hasGuilds = true,
         .look = "bg.golf",
         .over = "Golf Tour is finished! You can't play the game anymore in this round!",
         .giftsOver = "Golf Tour is finished! Gift Shop is closed.",
         .cover = CATransition::ShowGolf,
         .load = Load<GolfGameInfoDto, MiniGameApi::GetGolfGameInfo>,
         .info = InfoOf<GolfGameInfoDto>,
         .setPoints = SetPoints<GolfGameInfoDto>},
        {.keys = BingoKeys,
         .scene = 554,
         .kept = {BingoPoints, BingoHammer, BingoKey},
         .forms = {"BingoSceneView", "BingoPopUp", "BingoShop", "BingoShopExchangeConfirm", "BingoTask", "BingoRank",
                   "BingoRankReward", "BingoPointsRewards", "BingoPass", "BingoRule"},
         .passes = {504, 505},
         .pointsTaken = Value<IslandPointsDto>{"bingo.pointRewards"},
         .sellsOn = true,
         .look = "bg.w09",
         .over = "Ocean Bingo is finished! You can't play the game anymore in this round!",
         .giftsOver = "Ocean Bingo is finished! Bingo Shop is closed.",
         .cover = CATransition::ShowBingo,
         .load = Load<BingoGameInfoDto, MiniGameApi::GetBingoGameInfo>,
         .info = InfoOf<BingoGameInfoDto>,
         .setPoints = SetPoints<BingoGameInfoDto>},
        {.keys = DragonNestKeys,
         .scene = 555,
         .kept = {MagicOrbs, DragonCoins, DragonBalls},
         .forms = {"DragonNestPinballUi", "DragonNestPopUp", "DragonShop", "DragonShopExchangeConfirm", "DragonTask",
                   "DragonPointsRanking", "DragonPointsRankingReward", "DragonPointsRewards", "DragonPass",
                   "DragonOrbRule", "DragonNestTreasureHuntUi", "TreasureHuntRule"},
         .passes = {506, 507},
         .pointsTaken = Value<IslandPointsDto>{"dragonNest.pointRewards"},
         .sellsOn = true,
         .look = "bg.nest",
         .over = "Dragon Orb Hoard is finished! You can't play the game anymore in this round!",
         .giftsOver = "Dragon Orb Hoard is finished! Dragon Shop is closed.",
         .cover = CATransition::ShowDragonNest,
         .load = Load<DragonNestGameInfoDto, MiniGameApi::GetDragonNestGameInfo>,
         .info = InfoOf<DragonNestGameInfoDto>,
         .setPoints = SetPoints<DragonNestGameInfoDto>},
    }};
    return games;
}

// The form must have a name: games without a second screen keep two empty ones, which an empty
// name would equal.
bool Has(const MiniGame& game, std::string_view form) {
    const MiniGame::Forms& all = game.forms;
    for (const std::string_view own :
         {all.screen, all.start, all.shop, all.exchange, all.tasks, all.ranks, all.rankRewards, all.pointsRewards,
          all.pass, all.rules, all.hunt, all.huntRules})
        if (own == form) return true;
    return false;
}

}  // namespace

std::span<const MiniGame> MiniGame::All() {
    return Games();
}

// Letters must match in case: "Golf" is found as a name and "golf" as a run.
const MiniGame* MiniGame::Find(std::string_view nameOrRun) {
    const auto found = std::ranges::find_if(
        Games(), [&](const MiniGame& game) { return nameOrRun == game.name || nameOrRun == game.run; });
    return found == Games().end() ? nullptr : &*found;
}

// For names that the code itself writes. One that comes from the server may be new to this program
// and should go through Find, which returns null instead of throwing.
const MiniGame& MiniGame::Get(std::string_view nameOrRun) {
    if (const MiniGame* game = Find(nameOrRun)) return *game;
    throw std::invalid_argument("There is no mini-game " + std::string(nameOrRun));
}

// Other forms belong to the game whose layout calls them so.
const MiniGame& MiniGame::Of(const engine::UIForm& form) {
    // Goes by the name of the layout and not by the class, so one class can serve the windows of
    // several games and still find its own row.
    const auto found = std::ranges::find_if(Games(), [&](const MiniGame& game) { return Has(game, form.Row().name); });
    if (found != Games().end()) return *found;
    throw std::invalid_argument(form.Row().name + " is no form of a mini-game");
}

EnumUIForm MiniGame::Id(std::string_view form) {
    const auto& forms = engine::Markup::Game().Forms();
    // Searches the forms of all layouts, not only those of mini-games.
    const auto found = std::ranges::find(forms, form, &engine::Markup::Form::name);
    if (found != forms.end()) return static_cast<EnumUIForm>(found->id);
    throw std::invalid_argument("There is no form " + std::string(form));
}

QuestList MiniGame::Quests() const {
    const EventRun now = Run();
    // Past the seventh day the count stays at 7. The loop then steps back over days that begin at
    // or after the end of the first phase: if that lasts 5 days and today is day 6, day 6 begins
    // just at the end and is dropped, while day 5 begins before it and is kept. A day below 1
    // skips the loop and is raised to 1 in the result.
    int day = std::min(now.Day(), QuestDays);
    while (day > 1 && now.start + (day - 1) * std::int64_t{86'400'000} >= now.phases.front().end) --day;
    // If the name becomes golf, the screen is golf_window and the source task_mini_game_golf.
    const std::string game = StringUtility::CamelCaseToUnderlineSnakeCase(name);
    return {.category = name,
            .run = run,
            .day = std::max(day, 1),
            .source = {.Action = "get",
                       .Screen = game + "_window",
                       .Source = "task_mini_game_" + game,
                       .ItemId = "OneClickClaim",
                       .Type = "material"}};
}

const MiniGameDetailInfoResp* MiniGame::Config() const {
    // The records are keyed by the game's name, so its run would find nothing here.
    return Records<&MiniGameDetailInfoResp::miniGameEnum>::Get(name);
}

const MiniGameInfoDto* MiniGame::Info() const {
    const MiniGameDetailInfoResp* config = Config();
    const MiniGameInfoDto& told = info();
    // With config cycle 12 and a standing from cycle 11 the result is null, and Points gives 0
    // rather than the score of the former run. A standing of cycle 0 is never accepted.
    return config && told.cycleId != 0 && config->baseInfo.cycleId == told.cycleId ? &told : nullptr;
}

}  // namespace kelvrax
