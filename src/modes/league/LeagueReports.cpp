/*
 * Gathers what the league tells the statistics. One stored record carries the season, the player's
 * place and the flags of what was already sent; helpers change it by its id, and Tell turns it
 * into events. Begin closes the season on record, opens the current one and then sends "start".
 * Battle events work on a copy of the record, which is stored only while its season is still the
 * current one. The fight's own result takes another path: BeginBattle fills toldAtTheEnd, later
 * steps read or add to it, and LeaveBattle clears it.
 */
#include "modes/league/LeagueReports.h"

#include "battle/results/ResultReport.h"
#include "data/EnumMaterial.h"
#include "data/player/analytics/ReportCounters.h"
#include "data/player/analytics/ReportOn.h"
#include "data/player/analytics/ReportText.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "data/tables/store/DataSlimeTownStore.h"
#include "framework/storage/StoreNowOrLater.h"
#include "modes/league/ChampionController.h"
#include "modes/league/ChampionLevelControl.h"

namespace kelvrax::LeagueReports {
namespace {

using Info = ChampionshipMetricaInfoDto;

// The collection is used as holding one record at most, since a record is added only when this
// finds none. Null means that no season has been recorded yet.
const Info* Known() {
    const auto& infos = Collection<Info>::All();
    return infos.empty() ? nullptr : &infos.begin()->second;
}

std::string Number(std::int64_t number) {
    return std::to_string(number);
}

// Reads the given info and not the stored record, so a caller can report a copy that is never
// stored.
void Tell(const std::string& action, const Info& info, const Parameters& more = {}) {
    ReportEvent("league_action", Parameters{{"action", action},
                                            {"queue_number", info.QueueIndex},
                                            {"league_name", info.RankName},
                                            {"rank", info.Rank},
                                            {"max_wave", info.MaxWave},
                                            {"league_num", info.LeagueNum},
                                            {"remain_time", static_cast<double>(info.GetChampionCountDown())},
                                            {"players", info.Players},
                                            {"room_id", info.RoomId},
                                            {"tournament_id", Info::GetTournamentId()},
                                            {"connection ", 1}} +
                                     more);
}

// The season's group and the player's place in it, as the server said last
void Renew(Info& info) {
    // Each part is taken over only if the cache has it, so without a group or an own entry the
    // former values stay. A missing queue index becomes "" and a missing wave "0", while a missing
    // rank leaves Rank as it was.
    const auto* told = ChampionController::RefreshedCache();
    if (!told) return;
    if (const auto& group = told->groupInfoDto) {
        info.RoomId = Number(group->groupId);
        info.QueueIndex = group->queueIndex ? Number(*group->queueIndex) : "";
        info.ArrayId = group->arrayId;
        info.Players = static_cast<std::int32_t>(group->groupPlayers.size());
    }
    if (const auto& own = told->championUserInfoDto) {
        info.RankName = ReportText::Name(own->Level());
        info.MaxWave = Number(own->maxWave.value_or(0));
        if (const auto rank = own->RankInGroup()) info.Rank = Number(*rank);
    }
}

// Looks the record up anew at each call, because a change handed to StoreNowOrLater may run after
// its caller has returned. Without a record nothing happens.
template <class F>
void Change(F change) {
    if (const Info* info = Known()) Collection<Info>::Change(info->_id, change);
}

// What is told of a battle stays in the record, unless that is still another season's.
template <class F>
void TellOfBattle(const std::string& action, const std::string& startType, F change) {
    if (!Known()) return;
    // Known() gives a const record, so the battle's values go into a copy. The event can then
    // carry them even when they must not be stored.
    Info now = *Known();
    change(now);
    const SeasonTimeInfoDto* season = ChampionController::Current();
    if (season && now.ChampionshipId == Number(season->championId)) {
        now.StartAtSec = season->StartAtSec();
        now.EndAtSec = season->EndAtSec();
        // Runs after the caller's change, so the cache's level, wave and group win over the values
        // passed in. Those remain only where the cache is silent.
        Renew(now);
        StoreNowOrLater([now] { Change([&now](Info& info) { info = now; }); });
    }
    Tell(action, now, {{"start_type", startType}});
}

// Needs a record, which the caller must have checked. The flag is stored before the event goes out
// and lasts until Reset replaces the record.
void TellOnce(bool Info::*flag, const std::string& action, const Parameters& more = {}) {
    if (Known()->*flag) return;
    Change([flag](Info& info) { info.*flag = true; });
    Tell(action, *Known(), more);
}

// Starts from a fresh Info and carries over only LeagueNum, so both flags fall back to their
// defaults and the next season can be told in turn. A null season leaves ChampionshipId empty,
// which marks the record as closed.
void Reset(Info& info, const SeasonTimeInfoDto* season, const std::string& level) {
    Info fresh;
    fresh.LeagueNum = info.LeagueNum;
    if (season) {
        fresh.ChampionshipId = Number(season->championId);
        fresh.StartAtSec = season->StartAtSec();
        fresh.EndAtSec = season->EndAtSec();
    }
    fresh.RankName = level;
    info = fresh;
}

// All rewards that there are, not only the player's
std::vector<RewardsDto> RewardTable() {
    std::vector<RewardsDto> all;
    const auto* told = ChampionController::RefreshedCache();
    if (!told) return all;
    for (const SeasonRewardDto& band : told->currentRewards)
        for (RewardsDto& reward : RewardUtil::Read(band.rewards)) all.push_back(std::move(reward));
    return all;
}

void check_league_action_end() {
    // An empty id means that the season was already closed here, so a repeated call sends nothing.
    if (!Known() || Known()->ChampionshipId.empty()) return;
    const SeasonTimeInfoDto* season = ChampionController::Current();
    const bool isSame = season && Known()->ChampionshipId == Number(season->championId);
    const ChampionStatus status = ChampionController::Status();
    // The recorded season is still running, so there is nothing to end.
    if (isSame && (status == ChampionStatus::Playing || status == ChampionStatus::Frozen)) return;
    TellOnce(&Info::SendEndFlag, "end");
    if (isSame && status == ChampionStatus::Rewarding)
        TellOnce(&Info::SendRewardReadyFlag, "reward_ready",
                 {{"reward", MaterialDataManager::GetRewardStr(RewardTable())}});
    // The season is over but still the current one. Its record is kept, since the flags in it stop
    // "end" and "reward_ready" from being sent again.
    if (isSame) return;
    // Told before the Reset, which would wipe the values that the event needs.
    Tell("league_close", *Known());
    Change([](Info& info) { Reset(info, nullptr, ""); });
}

void AddChampionshipLeagueNum(RankEnum level) {
    // The old season is closed even if no new one has begun, so this comes before the check for a
    // current season.
    check_league_action_end();
    const SeasonTimeInfoDto* season = ChampionController::Current();
    if (!season) return;
    if (!Known()) {
        Info first;
        Reset(first, season, std::string(rec::NameOf(level)));
        Collection<Info>::Add(first);
    } else if (Known()->ChampionshipId != Number(season->championId)) {
        // Counts up first, because Reset keeps the number it finds. With LeagueNum 3 on record,
        // closing the old season leaves 3 and the new one starts as 4. A second call in the same
        // season finds equal ids and changes nothing.
        Change([&](Info& info) {
            ++info.LeagueNum;
            Reset(info, season, ReportText::Name(level));
        });
    }
}

// ---- points and tickets

bool IsLeagueMaterial(int material) {
    // Besides ticket and points, whatever the points store sells counts as the league's.
    const auto& goods = GetData<DataSlimeTownStore>().OfStore("PointsStore");
    return material == EnumMaterial::ExpressTicket || material == EnumMaterial::LeaguePoint ||
           std::ranges::any_of(goods, [=](const DRSlimeTownStore* row) { return row->MaterialId == material; });
}

void item_flow_category_league(const MaterialFlowEventArgs& flow) {
    if (!IsLeagueFlow(flow)) return;
    // A material missing from the table is reported with an empty name rather than dropped.
    const MaterialsData* material = GetData<DataMaterials>().GetMaterial(flow.MaterialId);
    const std::string name = material ? ReportText::Name(material->Name) : "";
    ReportEvent("league_currency", {{"currency_id", name},
                                    {"category", flow.Metrica.Source},
                                    {"value", flow.ChangedCount},
                                    {"item_id", flow.Metrica.ItemId == "league" ? name : flow.Metrica.ItemId},
                                    {"currency_balance", flow.TotalCount}});
}

// The handler above is reached through this constant alone.
const ReportOn<MaterialFlowEventArgs> flow("the league's goods", item_flow_category_league);

}  // namespace

// Both must hold: the same material gained or spent on another screen is not the league's flow.
bool IsLeagueFlow(const MaterialFlowEventArgs& flow) {
    return flow.Metrica.Screen == "league_window" && IsLeagueMaterial(flow.MaterialId);
}

// The order matters. Wave counts belong to one season and are dropped first, and the record must
// have moved to the new season before "start" is sent from it.
void Begin(RankEnum level) {
    DeleteLeagueWorldWaveDto();
    AddChampionshipLeagueNum(level);
    league_action_base_start_lg("start", level);
}

void league_action_base_start_lg(const std::string& action, RankEnum level) {
    StoreNowOrLater([level] { Change([level](Info& info) { info.RankName = ReportText::Name(level); }); });
    if (Known()) Tell(action, *Known());
}

void league_action_start_battle(ChampionStartModeEnum mode, std::int64_t arrayId, const std::string& level,
                                int maxWave) {
    const std::string type = mode == ChampionStartModeEnum::Gem     ? "hard"
                             : mode == ChampionStartModeEnum::Quick ? "ticket"
                                                                    : ReportText::Name(mode);
    // Room and queue are emptied so that those of an earlier group are not reported; Renew fills
    // them again if the cache knows a group.
    TellOfBattle("start_battle", type, [&](Info& info) {
        info.QueueIndex = info.RoomId = "";
        info.ArrayId = arrayId;
        info.RankName = ReportText::Name(level);
        info.MaxWave = Number(maxWave);
    });
}

void league_action_end_battle(RankEnum level, int maxWave) {
    // The old rank may no longer fit after the battle, so it is emptied and stays so unless Renew
    // finds a new one.
    TellOfBattle("end_battle", "", [=](Info& info) {
        info.RankName = ReportText::Name(level);
        info.MaxWave = Number(maxWave);
        info.Rank = "";
    });
}

void league_action_claim_reward(const std::vector<RewardsDto>& rewards) {
    StoreNowOrLater([] { Change([](Info& info) { Renew(info); }); });
    if (Known()) Tell("claim_reward", *Known(), {{"reward", MaterialDataManager::GetRewardStr(rewards)}});
}

// ---- battles

void BeginBattle(const ChampionLevelControl& battle) {
    constexpr int First = 900;
    const SeasonTimeInfoDto* season = ChampionController::Current();
    const RankEnum level = battle.CurRankEnum();
    // The chapter is 900 plus the level's number, so a level of value 3 becomes 903. The best wave
    // is taken now, before this battle can raise it, for the comparison at the end.
    toldAtTheEnd = {.chapter = First + static_cast<int>(level),
                    .name = LevelName(battle.CurrentWorldId) + (season ? "_" + Number(season->championId) : ""),
                    .best = battle.BestWave()};
    StoreNowOrLater([level] {
        // May run later, when the battle has already been left, hence the check. The game is
        // counted either way.
        const int games = AddGameCount(level);
        if (toldAtTheEnd) toldAtTheEnd->games = games;
    });
}

void BeginWave(RankEnum level, int wave) {
    StoreNowOrLater([=] {
        const int games = AddWaveGameCount(level, wave);
        if (toldAtTheEnd) toldAtTheEnd->waveGames = games;
    });
}

void stage_level_finish(LevelControl& battle) {
    // Without a begun battle, or after LeaveBattle, there is nothing to tell.
    if (!toldAtTheEnd) return;
    battle.Report().End("leave");
    const int wave = battle.CurrentWaveIndex();
    // Only a higher wave is a record: with a best of 20, wave 21 is one and wave 20 is not.
    TellResult(battle, {.result = "leave", .wave = wave, .isRecord = wave > toldAtTheEnd->best});
}

// Also without a result, as when a season has ended meanwhile: the next battle tells of itself.
void LeaveBattle() {
    toldAtTheEnd.reset();
}

// ---- how often

int AddGameCount(RankEnum level) {
    const int rank = static_cast<int>(level);
    using Games = Records<&LeagueWorldDto::Rank>;
    // Kept by rank and not cleared when a season begins, unlike the wave counts.
    Games::Change(rank, [](LeagueWorldDto& games) { ++games.GameCount; });
    return Games::Find(rank).GameCount;
}

int AddWaveGameCount(RankEnum level, int wave) {
    using Waves = Collection<LeagueWorldWaveDto>;
    const int rank = static_cast<int>(level);
    // A row is found by rank and wave together. The function returns right after the change, so
    // the loop never goes on over a collection that was just altered, and the new count is read
    // back by id.
    for (const auto& [id, row] : Waves::All())
        if (row.Rank == rank && row.Wave == wave) {
            Waves::Change(id, [](LeagueWorldWaveDto& changed) { ++changed.GameCount; });
            return Waves::All().at(id).GameCount;
        }
    // The first time on this wave: the new row starts with a count of 1.
    return Waves::Add({{}, rank, wave, 1}).GameCount;
}

void DeleteLeagueWorldWaveDto() {
    Collection<LeagueWorldWaveDto>::Replace({});
}

}  // namespace kelvrax::LeagueReports
