/*
 * Asks the server for the ranking of a game's current cycle and group, keeps the last answer for
 * each run name and turns it into rows. Load stores the answer before it fires
 * MiniGameRanksToldEventArgs, so a listener that calls Players or Guilds already reads the new
 * one. A failed Load fires nothing and leaves the earlier answer in place. Before the first answer
 * the lists are empty, and the player's own row is made from what the device knows.
 */
#include "minigames/hall/MiniGameRanks.h"

#include "data/player/CurrentUserInfoManager.h"
#include "data/player/MemberInfo.h"
#include "framework/text/NumberUtil.h"
#include "guild/GuildControl.h"
#include "minigames/hall/MiniGameForm.h"
#include "modes/arena/PlaceRewards.h"
#include "ui/people/CommonRankTemplate.h"
#include "ui/people/Faces.h"

namespace kelvrax {
namespace {

RankRow RowOfPlayer(const IslandRankInfoDto& player) {
    return {.place = player.rank,
            .who = player.ToPlayerCard(),
            .points = NumberUtil::Short(static_cast<double>(player.points)),
            .slimeId = player.slimeId.value_or(0),
            .slimeSkin = player.slimeSkin.value_or(0),
            .artifactId = player.artifactId.value_or(0)};
}
RankRow RowOfGuild(const MiniGameGuildRankInfoDto& guild) {
    return {.place = guild.rank,
            .who = {.guildId = guild.guildId, .guildName = guild.guildName, .guildLogo = guild.guildLogo},
            .points = NumberUtil::Short(static_cast<double>(guild.points))};
}

// Without a place, what the game itself knows.
RankRow RowOfMine(const MiniGame& game) {
    const MemberInfoDto& me = MemberInfo::Get();
    // A place of -1 stands for none. The points are the game's own, so they can be ahead of the
    // server's list.
    RankRow row{.place = -1,
                .who = {.memberId = CurrentUserInfoManager::Instance().MemberId,
                        .name = me.Name,
                        .countryCode = me.CountryCode,
                        .head = MyHead(),
                        .nickColor = ColorTools::NickColorNow(me.NickColor, me.NickExpiredTime)},
                .points = NumberUtil::Short(static_cast<double>(game.Points()))};
    // Without loaded guild details the row simply names no guild.
    if (const auto& guild = GuildControl::Instance().GuildDetail) {
        row.who.guildName = guild->name;
        row.who.guildLogo = guild->logo;
    }
    return row;
}

std::string PointsIcon(const MiniGame& game) {
    return fmt::format("item.{}", game.points);
}

class MiniGameRank final : public MiniGameForm {
    UI_NODE(CommonRankTemplate, adjust);

    void OnInit() override { Click(Bind<Button>("rewardBtn"), &MiniGameRank::OnClickReward); }
    void OnOpen() override {
        On<MiniGameRanksToldEventArgs>([this](const MiniGameRanksToldEventArgs&) { ShowRanks(); });
        MiniGameForm::OnOpen();
        ShowRanks();
    }
    void OnRefresh() override {
        const std::vector<EventRun::Phase> phases = Game().Run().phases;
        adjust.RefreshTimeInfo(phases.front().end, phases.back().end);
    }
    void ShowRanks() {
        // Left empty for a game without guilds, which differs from a guild ranking that has no
        // rows yet.
        std::optional<RankingData> guilds;
        if (Game().hasGuilds) guilds = MiniGameRanks::Guilds(Game());
        adjust.Show(MiniGameRanks::Players(Game()), std::move(guilds));
    }
    void OnClickReward() {
        const MiniGameDetailInfoResp* config = Game().Config();
        // Players fills mine in either case, so it is read without a check; the place is -1 for a
        // player who has none.
        PlaceRewards prizes{.selfRank = MiniGameRanks::Players(Game()).mine->place};
        // Without a config the form still opens, with no bands. A bound that a band lacks becomes
        // 0.
        if (config)
            for (const IslandRankingRewardDto& band : config->rankRewards)
                prizes.bands.push_back({.StartRank = band.lowRank.value_or(0),
                                        .EndRank = band.highRank.value_or(0),
                                        .Rewards = band.rewards});
        OpenUIForm(MiniGame::Id(Game().forms.rankRewards), prizes);
    }
};
REGISTER_FORM(MiniGameRank);

}  // namespace

engine::Task<bool> MiniGameRanks::Load(const MiniGame& game) {
    const MiniGameInfoDto* info = game.Info();
    if (!info) co_return false;
    const MiniGameRankAsk ask{info->cycleId, info->groupId};
    MiniGameGolfRankRespDto told;
    // The island's answer has a type of its own with players only, so its guild fields stay empty.
    if (std::string_view(game.run) == "island") {
        const auto answer = co_await MiniGameApi::GetIslandRankList(ask);
        if (!answer) co_return false;
        told = {.personalRankList = answer->rankList, .mine = answer->mine};
    } else {
        const auto answer = co_await MiniGameApi::GetMiniGameRankList(ask);
        if (!answer) co_return false;
        told = *answer;
    }
    // The key is a view of the game's text and no copy, so that text must outlive the map.
    Instance().told_[game.run] = std::move(told);
    Fire(MiniGameRanksToldEventArgs{});
    co_return true;
}

const MiniGameGolfRankRespDto& MiniGameRanks::Told(const MiniGame& game) {
    // A run that was not loaded yet gets an empty answer here, so callers need no check. Adding
    // other runs to the map doesn't move this one.
    return Instance().told_[game.run];
}

RankingData MiniGameRanks::Players(const MiniGame& game) {
    RankingData ranking{.pointsIcon = PointsIcon(game)};
    for (const IslandRankInfoDto& player : Told(game).personalRankList) ranking.rows.push_back(RowOfPlayer(player));
    const auto& mine = Told(game).mine;
    // A rank of 0 or less counts as no place, just like a missing row.
    ranking.mine = mine && mine->rank > 0 ? RowOfPlayer(*mine) : RowOfMine(game);
    return ranking;
}

RankingData MiniGameRanks::Guilds(const MiniGame& game) {
    RankingData ranking{.pointsIcon = PointsIcon(game)};
    for (const MiniGameGuildRankInfoDto& guild : Told(game).guildRankInfos) ranking.rows.push_back(RowOfGuild(guild));
    if (const auto& mine = Told(game).mineGuild) ranking.mine = RowOfGuild(*mine);
    return ranking;
}

}  // namespace kelvrax
