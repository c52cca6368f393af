// The arena's ranking of the world, and what its places bring at the end of the season.
#include "data/player/CurrentUserInfoManager.h"
#include "data/player/MemberInfo.h"
#include "data/player/rewards/RewardUtil.h"
#include "framework/text/NumberUtil.h"
#include "guild/GuildControl.h"
#include "modes/arena/ArenaSeason.h"
#include "modes/arena/PlaceRewards.h"
#include "modes/arena/PvpController.h"
#include "ui/OpenUIForm.h"
#include "ui/people/Ranking.h"

namespace kelvrax {
namespace {

// Shows the world ranking handed over as Param and, on a tap, fetches the rewards and opens a
// second form with them. RowOf shapes the listed players and the player's own row alike; when the
// answer holds no own row, MyselfAt builds one from local data. The second form gets the bands of
// places together with the player's rank and looks up the band that holds it.
RankRow RowOf(const PvpRankItemDto& player) {
    return {.place = player.Rank,
            .who = player.ToPlayerCard(),
            .points = NumberUtil::coverNegativeNumber(static_cast<double>(player.Points)),
            .slimeId = player.SlimeId.value_or(0),
            .slimeSkin = player.SlimeSkin.value_or(0),
            .artifactId = player.ArtifactId.value_or(0)};
}

// Somebody without a place stands behind the last one that is shown.
PvpRankItemDto MyselfAt(int place) {
    const MemberInfoDto& me = MemberInfo::Get();
    // The slime, its skin and the artifact are left unset, so RowOf turns them into 0 for this
    // row.
    PvpRankItemDto own{.Rank = place,
                       .MemberId = std::to_string(CurrentUserInfoManager::Instance().MemberId),
                       .Avatar = std::to_string(me.Avatar),
                       .Name = me.Name,
                       .Country = me.CountryCode,
                       .Points = ArenaSeason::Instance().CurrentPoints(),
                       .CurrentAvatarFrameId = me.CurrentAvatarFrameId,
                       .CurrentAvatarFrameExpiredTime = me.CurrentAvatarFrameExpiredTime,
                       .NickColor = me.NickColor,
                       .NickExpiredTime = me.NickExpiredTime};
    // Without guild details the name and the logo stay at their defaults.
    if (const auto& guild = GuildControl::Instance().GuildDetail) {
        own.GuildName = guild->name;
        own.GuildLogo = guild->logo;
    }
    return own;
}

class PvpRank final : public Form<PvpRankDto> {
    static constexpr int LegacyWorldLeaderboardSelfRankLimit = 300;
    UI_NODE(Ranking, worldRankView);
    UI_NODE(Button, rewardBtn);

    void OnInit() override { Click(rewardBtn, &PvpRank::OnClickReward); }
    void OnOpen() override {
        const int told = Param().WorldRankSelfLimit.value_or(0);
        // A missing, zero or negative limit falls back to 300. With a limit of 100 the ranking
        // takes 100 as its most places, and a player without an own row stands at 101.
        const int limit = told >= 1 ? told : LegacyWorldLeaderboardSelfRankLimit;
        RankingData ranking{.pointsIcon = "trophy", .mostPlaces = limit};
        for (const PvpRankItemDto& player : Param().GlobalRankInfos) ranking.rows.push_back(RowOf(player));
        ranking.mine = RowOf(Param().GlobalMine ? *Param().GlobalMine : MyselfAt(limit + 1));
        worldRankView.Show(std::move(ranking));
    }
    Task<> OnClickReward() {
        const auto rewards = co_await PvpController::GetPvpRankRewards(true);
        // Without an answer no form opens, and the ranking stays as it is.
        if (!rewards) co_return;
        PlaceRewards places{.bands = *rewards};
        // Only a rank from the ranking itself is passed on. The place made up for MyselfAt stays
        // out, as it could fall into a band and promise its rewards.
        if (Param().GlobalMine) places.selfRank = Param().GlobalMine->Rank;
        OpenUIForm(EnumUIForm::PVPRankReward, places);
    }
};
REGISTER_FORM(PvpRank);

// ---- what places bring

class PvpRankRewardItem final : public ItemView<PvpRewardDto> {
    UI_NODE(Label, rankText);
    UI_NODE(List<RewardsDto>, rewardNode);

    void OnShow() override {
        const int from = Data().StartRank, to = Data().EndRank;
        // A badge needs a band of one single place among the first three.
        const bool hasBadge = from == to && from <= 3;
        for (int place = 1; place <= 3; ++place)
            Bind<Node>(fmt::format("rankIcon{}", place)).SetActive(hasBadge && from == place);
        // The order of the cases matters: 2 to 2 has its badge and no text, 7 to 7 reads "7", 11
        // to 50 reads "11~50", and 1001 to 5000 reads "1000+". A single place of 1000 still reads
        // "1000", since equal ends are tested first.
        rankText.SetText(hasBadge       ? ""
                         : from == to   ? std::to_string(from)
                         : from >= 1000 ? "1000+"
                                        : fmt::format("{}~{}", from, to));
        rewardNode.Show(RewardUtil::Read(Data().Rewards, false));
    }
};
REGISTER_ITEM(PvpRankRewardItem);

// Lists the bands and repeats the player's own below a node of its own. Both ends of a band belong
// to it, and the first band that fits is taken.
class PvpRankReward final : public Form<PlaceRewards> {
    UI_NODE(Node, rewardListTransform);
    UI_NODE(List<PvpRewardDto>, rewardContent);
    UI_NODE(Node, selfNode);
    UI_NODE(Label, selfRankText);
    UI_NODE(List<RewardsDto>, selfRewardNode);

    void OnOpen() override {
        const auto& [bands, own] = Param();
        rewardContent.Show(bands);
        const auto mine = std::ranges::find_if(
            bands, [own](const PvpRewardDto& band) { return band.StartRank <= own && own <= band.EndRank; });
        selfNode.SetActive(mine != bands.end());
        // Size and position of the list depend on whether the own row shows. Active() is read back
        // here, so SetActive has to come first.
        Markup::Set(rewardListTransform, "wh", selfNode.Active() ? "56 360" : "56 150");
        Markup::Set(rewardListTransform, "xy", selfNode.Active() ? "0 -60" : "0 42");
        // Past this point mine is read, which the end of the list would not allow.
        if (mine == bands.end()) return;
        selfRankText.SetText(std::to_string(own));
        selfRewardNode.Show(RewardUtil::Read(mine->Rewards, false));
    }
};
REGISTER_FORM(PvpRankReward);

}  // namespace
}  // namespace kelvrax
