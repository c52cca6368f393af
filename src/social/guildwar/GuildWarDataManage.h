// What the player knows of the guild's war, as the server told it last; and the defence that other guilds fight. Its
// run is "war", with the phases of GuildWarRound.
#pragma once

#include "data/player/slimes/SlimeTeams.h"
#include "engine/app/Events.h"
#include "engine/app/Session.h"
#include "engine/motion/Task.h"
#include "guild/GuildEvents.h"
#include "social/guildwar/GuildWarRound.h"

namespace kelvrax {

// Sign-ups, charges or battles have changed.
struct GuildWarRefreshTips {};

RankGuildWarEnum RankOf(const std::string& name);  // what names none is the first

// The enemies of one round, asked for once
struct GuildWarMonsterDetailDto {
    std::vector<MonsterCategoryAttributeDto> AttributeList;
    std::int64_t Round = 0;
};

class GuildWarDataManage final : public engine::Singleton<GuildWarDataManage> {
public:
    static constexpr std::size_t Slimes = 2;  // that fight for a player

    std::optional<GuildWarSchedule> CurrentSeasonInfo;
    std::optional<GuildWarChargeInfo> CurrentChargeInfo;
    std::optional<GuildWarMonsterDetailDto> CurrentRoundMonsterDetail;
    std::optional<GetGuildTalentTreeResp> GuildTalentTreeData;
    std::optional<WeatherDto> CurrentWeather;
    bool EliteMonsterImmuneControl = false;

    static engine::Task<bool> GetMyGuildWarInfo();  // asks the server; whether there is a season
    static engine::Task<> Load();                   // the same without a word to the player
    void SetSeason(std::optional<GuildWarSchedule> season);
    void SetTalentTree(GetGuildTalentTreeResp tree);  // with the shards that the player has left

    GuildWarRound Round() const;
    std::int64_t SeasonId() const { return Round().Times().seasonId; }
    std::int64_t CycleId() const { return Round().Id(); }  // 0: there is no round
    std::vector<std::int64_t> UnlockedTalentIds() const;
    const GuildConfigTalentInfo* GetTalentInfo(std::int64_t talentId) const;  // of the season; null: it has no such

    GuildArchive Archive() const;  // of the own guild
    RankGuildWarEnum CurrentRankEnumValue() const;
    std::int64_t GetGuildWarehouseShardBalance() const;

    // ---- the defence: saved when it has both slimes
    const PresetDataDto& PresetDefender() const { return defence_; }
    bool HasSavedPreset() const { return defence_.presetSlimeDefender.size() >= Slimes; }
    void UpdatePresetDefender(PresetDataDto defence);
    static PresetDataDto PresetOf(const GuildDefenderResp& sent);

    // Whom the player has sent last in this season
    std::vector<MultiTowerSelectDataDto> SlimeSelections() const;
    void SetSlimeSelections(const std::vector<MultiTowerSelectDataDto>& slimes);

    void RefreshRedTipsInfo();  // the guild's dots "guild.war…"

private:
    void ClearData();

    PresetDataDto defence_{.presetMode = PresetMode::Defense, .presetSkillReleaseModeDefender = "Counter"};
    engine::Subscription leaves_ = engine::Events::Subscribe<GuildLeft>([this](const auto&) { ClearData(); });
};

}  // namespace kelvrax
