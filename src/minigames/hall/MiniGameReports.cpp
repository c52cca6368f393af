#include "minigames/hall/MiniGameReports.h"

#include "data/player/Value.h"
#include "data/player/analytics/ReportText.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "framework/AppMetricaUtility.h"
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
const Value<SeenSeason> SeenSeasons{"appMetrica.monopolySeason"};

bool IsIsland(const MiniGame& game) {
    return std::string_view(game.name) == "Island";
}
std::string KeyOf(const MiniGame& game) {
    return IsIsland(game) ? "" : game.name;
}
SeenSeason SeasonOf(const MiniGameInfoDto* run) {
    if (!run || run->cycleId == 0) return std::nullopt;
    return IslandSeasonData{run->cycleId, run->groupId, run->startTime, run->endTime};
}

engine::Task<> ReportSeason(const MiniGame* game, IslandSeasonData last, SeenSeason next) {
    const MiniGameRankAsk ask{*last.LastCycleId, *last.LastGroupId};
    const auto end = co_await MiniGameApi::GetFinalRankIndex(ask);
    const SeenSeason seen = SeenSeasons.Get(KeyOf(*game));
    if (!end || !seen || seen->LastCycleId != last.LastCycleId) co_return;  // no answer, or reported meanwhile
    Parameters about{{"server_id", *last.LastGroupId}};
    if (end->finalRankIndex) about.push_back({"place", *end->finalRankIndex});
    const std::string dates = ReportText::Dates(last.LastStartTimeLong.value_or(0), last.LastEndTimeLong.value_or(0));
    about.push_back({"rewards", MaterialDataManager::GetRewardStr(RewardUtil::coverReward(end->rewards))});
    about.push_back({"start_end_date", dates});
    ReportEvent(std::string(IsIsland(*game) ? "monopoly" : game->run) + "_season_rewards", about);
    SeenSeasons.Set(KeyOf(*game), next);
}

}  // namespace

void ReportWindow(const MiniGame& game, std::string window) {
    if (std::string_view(game.name) != "Island")
        window = StringUtility::CamelCaseToUnderlineSnakeCase(game.name) + "_" + window;
    ReportEvent("open_window", {{"window_id", window}});
}

void UpdateSeasonData(const MiniGame& game, const MiniGameInfoDto* now) {
    const SeenSeason seen = SeenSeasons.Get(KeyOf(game)), season = SeasonOf(now);
    const bool isKnown = seen && seen->LastCycleId && seen->LastGroupId;
    if (isKnown && (!season || season->LastCycleId != seen->LastCycleId)) ReportSeason(&game, *seen, season).Start();
    if (!isKnown && season) SeenSeasons.Set(KeyOf(game), season);
}

}  // namespace kelvrax
