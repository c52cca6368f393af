// What the pages of the guild war share: a guild with its values, and what their buttons open.
#pragma once

#include "social/guildwar/GuildWarDataManage.h"
#include "ui/Widgets.h"

namespace kelvrax {

// txtPoints, txtWarPoints and txtTalentTreeLevel, each with that ending.
void ShowWarValues(View& view, const GuildArchive& guild, const std::string& ending = "");
std::string WarRankPicture(RankGuildWarEnum rank);

// Each tells the player when it can't.
Task<> OpenWarMonsters();
Task<> OpenWarRules();
Task<> OpenWarRecords();
Task<> OpenWarDefence();
Task<> OpenWarShop();
Task<> OpenWarProfile(std::int64_t memberId);

// The guild's new tier, once at the beginning of a round
struct GuildWarRankAnimationData {
    bool IsTierChg = false;
    int RankType = 0;  // above 0: it has risen; below: fallen
    RankGuildWarEnum RankLevel{};
    engine::Vec3 EndPos;  // there the badge flies in the end
    std::function<void()> OnFinish;
};

}  // namespace kelvrax
