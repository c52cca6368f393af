/*
 * Sends an event for an opened window, and one for a finished run as soon as the server names
 * another run or none. UpdateSeasonData compares the server's run with the one stored in
 * SeenSeasons and starts ReportSeason when they differ. That asks for the final place, reports it
 * and only then stores the next run. Without an answer the old run stays stored, so a later call
 * tries again.
 */
#include "minigames/hall/MiniGameReports.h"

#include "data/player/Value.h"
#include "data/player/analytics/ReportText.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "framework/AppMetricaUtility.h"
#include "framework/storage/StoreNowOrLater.h"
#include "framework/text/StringUtility.h"
#include "net/minigames/MiniGameRankApi.h"

namespace kelvrax {
namespace {

struct IslandSeasonData {
    std::optional<std::int32_t> LastCycleId, LastGroupId;
    std::optional<std::int64_t> LastStartTimeLong, LastEndTimeLong;
    FIELDS(LastCycleId, LastGroupId, LastStartTimeLong, LastEndTimeLong)
};
using SeenSeason = std::optional<IslandSeasonData>;
const Value<SeenSeason> SeenSeasons{"appMetrica."};

bool IsIsland(const MiniGame& game) {
    return std::string_view(game.name) == "Island";
}
bool IsDragonNest(const MiniGame& game) {
    return std::string_view(game.run) == "dragon";
}
// Names the stored season: "monopolySeason" for the island, "monopolySeasonGolf" for a game named
// Golf. With another key the season already stored would not be found.
std::string KeyOf(const MiniGame& game) {
    return IsDragonNest(game) ? "dragonOrbSeason" : std::string("monopolySeason") + (IsIsland(game) ? "" : game.name);
}
std::string EventOf(const MiniGame& game) {
    return (IsDragonNest(game) ? "dragon_orb"
            : IsIsland(game)   ? "monopoly"
                               : game.run) +
           std::string("_season_rewards");
}
SeenSeason SeasonOf(const MiniGameInfoDto* run) {
    // A cycle of 0 counts as no run at all.
    if (!run || run->cycleId == 0) return std::nullopt;
    return IslandSeasonData{run->cycleId, run->groupId, run->startTime, run->endTime};
}

// Both seasons are copies, as the caller doesn't wait for this task. The game is only pointed to
// and must outlive it.
engine::Task<> ReportSeason(const MiniGame* game, IslandSeasonData last, SeenSeason next) {
    const MiniGameRankAsk ask{*last.LastCycleId, *last.LastGroupId};
    const auto end = co_await MiniGameApi::GetFinalRankIndex(ask);
    const SeenSeason seen = SeenSeasons.Get(KeyOf(*game));
    // Read again after the wait, because two calls may have asked about the same run. The first to
    // get here stores the next season, and the second then finds another cycle or none and stops.
    if (!end || !seen || seen->LastCycleId != last.LastCycleId) co_return;  // no answer, or reported meanwhile
    const bool isNest = IsDragonNest(*game);  // whose reports have the server as text, and always a place
    const std::int64_t group = *last.LastGroupId;
    Parameters about{{"server_id", isNest ? ReportValue(std::to_string(group)) : ReportValue(group)}};
    if (end->finalRankIndex || isNest) about.push_back({"place", end->finalRankIndex.value_or(0)});
    const std::string dates = ReportText::Dates(last.LastStartTimeLong.value_or(0), last.LastEndTimeLong.value_or(0));
    about.push_back({"rewards", MaterialDataManager::GetRewardStr(RewardUtil::Read(end->rewards))});
    about.push_back({"start_end_date", dates});
    ReportEvent(EventOf(*game), about);
    SeenSeasons.Set(KeyOf(*game), next);
}

}  // namespace

void ReportWindow(const MiniGame& game, std::string window) {
    // The window "shop" of a game named Golf is reported as "golf_shop", that of the island as
    // plain "shop".
    if (std::string_view(game.name) != "Island")
        window = StringUtility::CamelCaseToUnderlineSnakeCase(game.name) + "_" + window;
    ReportEvent("open_window", {{"window_id", window}});
}

void UpdateSeasonData(const MiniGame& game, const MiniGameInfoDto* now) {
    const SeenSeason seen = SeenSeasons.Get(KeyOf(game)), season = SeasonOf(now);
    const bool isKnown = seen && seen->LastCycleId && seen->LastGroupId;
    // With cycle 7 stored, cycle 8 or no run starts the report, and cycle 7 again does nothing.
    if (isKnown && (!season || season->LastCycleId != seen->LastCycleId)) ReportSeason(&game, *seen, season).Start();
    // The first run seen is only stored, as there is no earlier one to report.
    if (!isKnown && season) StoreToShow([&] { SeenSeasons.Set(KeyOf(game), season); });
}

}  // namespace kelvrax
