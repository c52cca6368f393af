// The player in this season of the arena, as the server told it last. Until it has, everything is as at the very
// beginning. Its run is "arena", with the phases Battle, Freeze and Settlement.
#pragma once

#include "data/player/events/EventRun.h"
#include "data/player/slimes/SlimeTeams.h"
#include "engine/app/Events.h"
#include "engine/app/Session.h"
#include "net/ArenaApi.h"

namespace kelvrax {

// The arena's page has to be loaded again.
struct RefreshPvpDataEventArgs {};

class ArenaSeason final : public engine::Singleton<ArenaSeason> {
public:
    static constexpr std::string_view Battle = "Battle", Freeze = "Freeze", Settlement = "Settlement";

    static engine::Task<int> InitUserArchive();           // asks the server; 0, or its code
    void SetCachedUserArchive(InitUserArchiveResp told);  // in place of what was known
    void SetSeason(ArenaSchedule season);                 // all that the start asks for

    // ---- the season
    const ArenaSchedule& CurrentSeasonInfo() const { return season_; }
    std::int64_t ArenaId() const { return season_.arenaId; }
    EventRun Run() const;
    std::string_view Phase() const { return Run().Now(); }
    bool IsInBattlePeriod() const { return Phase() == Battle; }
    bool IsEnded() const { return ArenaId() != 0 && Phase() == EventRun::Over; }
    bool IsValid() const { return known_ && ArenaId() != 0 && !IsEnded(); }
    // The term under "Home/" that counts down to the end of the phase; empty: none does. From outside a season that
    // can't be fought in any more just ends.
    std::string_view TimeText(bool isEntry) const;

    WeatherDto CurrentWeather() const { return told_.currentWeather.value_or(WeatherDto{}); }
    bool EliteMonsterImmuneControl() const { return told_.eliteMonsterImmuneControl; }
    void SetWeather(WeatherDto weather) { told_.currentWeather = std::move(weather); }
    void SetEliteMonsterImmuneControl(bool immune) { told_.eliteMonsterImmuneControl = immune; }

    // ---- the player's arena
    int GroupId() const { return archive_.arenaGroupId; }
    std::int64_t CurrentPoints() const { return archive_.points; }
    void SetCurrentPoints(std::int64_t points) { archive_.points = points; }
    std::int64_t HighestCambatPower() const { return told_.cambatPower; }
    int CurrentRankLevel() const { return told_.rankConfig ? told_.rankConfig->rankLevel : 1; }
    RankArenaEnum CurrentRankEnum() const { return EnumOf(told_.rankConfig); }
    std::string CurrentRankArenaName() const { return told_.rankConfig ? told_.rankConfig->rankArenaName : ""; }
    std::string NextRankArenaName() const { return told_.nextRankConfig ? told_.nextRankConfig->rankArenaName : ""; }
    int DeployableSlimeCount() const { return told_.rankConfig ? told_.rankConfig->deployableSlimeCount : 1; }
    float CurrentRankPointSlider() const;              // the way to the next one, 0 to 1
    std::string CurrentRankPointProgressText() const;  // "12 / 150"
    static std::string IconOf(RankArenaEnum arena);    // a sprite

    // ---- what it brings
    const std::vector<PointsRewardsItem>& RankRewardsItems() const { return told_.rankRewardsItems; }
    int AvailableRankLevel() const { return told_.availableRankLevel; }  // the highest that was reached
    int HighestClaimedRankLevel() const { return told_.highestClaimedRankLevel; }
    void SetHighestClaimedRankLevel(int level) { told_.highestClaimedRankLevel = level; }
    bool HasClaimableRankReward() const { return !IsEnded() && HighestClaimedRankLevel() < told_.availableRankLevel; }
    int FirstVictoryClaimStatus() const { return told_.firstVictoryClaimStatus; }
    int FirstVictoryDate() const { return told_.firstVictoryDate; }
    void SetFirstVictoryClaimStatus(int status) { told_.firstVictoryClaimStatus = status; }
    std::int64_t PassPoint() const { return told_.passPoint; }

    // ---- battles
    int RemainingFreeBattleCount() const { return told_.remainingFreeBattleCount; }
    void SetRemainingFreeBattleCount(int count) { told_.remainingFreeBattleCount = count; }
    bool CanPvpBattle() const;
    void Settle(const UpdateBattleResultResp& result);  // of a duel, which tells by itself

    PresetDataDto Defence() const { return PresetDataDto::From(archive_.Defence(), PresetMode::Defense); }
    bool HasDefenderPresetCombatPower() const { return archive_.defenderPresetCombatPower.has_value(); }
    void UpdatePresetDefender(const PresetDataDto& defence) { archive_.SetDefence(defence.ToPresetAllDataDto()); }

    // Kept with the player, for this season alone: where they saw themselves last, and which slimes they sent.
    RankArenaEnum LastRankEnum() const;  // 0: they haven't yet
    int LastRankLevel() const;
    void RememberRank();
    using Slimes = std::vector<MultiTowerSelectDataDto>;
    Slimes SlimeSelections() const;  // none, where fewer may fight by now
    void SetSlimeSelections(const Slimes& slimes);

    // Whom the server has offered: the last ones, as long as the player stays in an arena, and those of five rounds.
    std::vector<std::int64_t> MatchablePlayersId() const;
    void SetMatchablePlayersId(const std::vector<std::int64_t>& members);
    std::vector<std::int64_t> GetExcludedPlayerIds() const;

private:
    void InitData() override;
    void Report() const;  // where the player stands
    static RankArenaEnum EnumOf(const std::optional<ArenaConfigRank>& rank);
    std::string SeasonKey() const;
    std::string RankKey() const;

    engine::Subscription heard_;
    bool known_ = false;  // the player's part of it
    InitUserArchiveResp told_;
    ArenaSchedule season_;
    ArenaUserArchive archive_;
    std::vector<std::vector<std::int64_t>> rounds_;
};

}  // namespace kelvrax
