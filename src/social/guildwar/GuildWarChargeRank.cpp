/*
 * Shows who in the guild has charged most, as a small panel with the first places and as a form
 * with a weekly and a daily ranking. Load and ShowAll send the same request: Load fills the
 * panel's slots, while ShowAll passes its answer to the form as the parameter. The form turns it
 * into two rankings through RankingOf and RowOf, and takes the state of the round from
 * GuildWarDataManage to choose between countdown and finished sign.
 */
#include "social/guildwar/GuildWarChargeRank.h"

#include "data/player/CurrentUserInfoManager.h"
#include "data/player/MemberInfo.h"
#include "framework/text/NumberUtil.h"
#include "guild/GuildControl.h"
#include "modes/arena/PlaceRewards.h"
#include "social/guildwar/GuildWarControl.h"
#include "ui/Ask.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"
#include "ui/PlayerLabels.h"
#include "ui/people/Faces.h"
#include "ui/people/Ranking.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

GuildWarAsk::Rank OwnGuild() {
    return {GuildWarControl::Own().channel, std::to_string(GuildControl::GuildId())};
}

RankRow RowOf(const GuildWarTalentRankItemDto& member) {
    PlayerCard who = member.ToPlayerCard();
    who.guildName.clear();  // all are of one
    return {.place = member.rank,
            .who = who,
            .points = NumberUtil::Short(static_cast<double>(member.points)),
            .slimeId = member.slimeId,
            .slimeSkin = member.slimeSkin,
            .artifactId = member.artifactId};
}

// Who has charged nothing yet
GuildWarTalentRankItemDto BuildFallbackSelfRankInfo(int place) {
    // Builds the row from what the client knows of the player. The points and the slime and
    // artifact fields aren't set, so they keep their defaults.
    const MemberInfoDto& me = MemberInfo::Get();
    return {.rank = place,
            .memberId = std::to_string(CurrentUserInfoManager::Instance().MemberId),
            .avatar = std::to_string(me.Avatar),
            .currentAvatarFrameId = me.CurrentAvatarFrameId,
            .currentAvatarFrameExpiredTime = me.CurrentAvatarFrameExpiredTime,
            .nickColor = me.NickColor,
            .country = me.CountryCode,
            .name = me.Name};
}

RankingData RankingOf(const std::vector<GuildWarTalentRankItemDto>& places, const std::optional<std::int32_t>& mine,
                      const std::optional<GuildWarTalentRankItemDto>& myself) {
    RankingData ranking{.pointsIcon = "item.50303"};
    for (const GuildWarTalentRankItemDto& member : places) ranking.rows.push_back(RowOf(member));
    // The player's own row from the server wins, with the rank it carries; the separate place is
    // used only when that row is missing. A place of 12 without a row gives the local player at
    // 12, and neither of them gives -1.
    ranking.mine = RowOf(myself ? *myself : BuildFallbackSelfRankInfo(mine.value_or(-1)));
    return ranking;
}

class GuildWarTalentRank final : public Form<GuildWarTalentRankResp> {
    UI_NODE(Button, btnChangeToWeekly);
    UI_NODE(Button, btnChangeToDaily);
    UI_NODE(Node, onSelectWeekly);
    UI_NODE(Node, onSelectDaily);
    UI_NODE(Ranking, weeklyPersonalRankView);
    UI_NODE(Ranking, dailyPersonalRankView);
    UI_NODE(ServerName, watcherServer);
    UI_NODE(Node, timeNode);
    UI_NODE(Node, finishNode);
    UI_NODE(TimerWrapper, timerWrapper);
    UI_NODE(Button, btnReward);

    void OnInit() override {
        Click(btnChangeToWeekly, [this] { ShowTab(true); });
        Click(btnChangeToDaily, [this] { ShowTab(false); });
        Click(btnReward, &GuildWarTalentRank::ShowRewards);
    }
    void OnOpen() override {
        const GuildWarTalentRankResp& told = Param();
        // Both rankings are filled from the one answer at opening, so changing the tab later only
        // switches nodes and asks for nothing.
        weeklyPersonalRankView.Show(RankingOf(told.rankList, told.mineRank, told.mineRankInfo));
        dailyPersonalRankView.Show(RankingOf(told.todayRankList, told.todayMineRank, told.todayMineRankInfo));
        watcherServer.RefreshServerName(told.server);
        ShowTab(true);
        ShowTime();
    }
    void ShowTab(bool weekly) {
        for (Node* node : {&onSelectWeekly, &weeklyPersonalRankView.GetNode()}) node->SetActive(weekly);
        for (Node* node : {&onSelectDaily, &dailyPersonalRankView.GetNode()}) node->SetActive(!weekly);
    }
    // Places are settled when nobody can charge any more.
    void ShowTime() {
        // There are three states: the countdown while sign-up or preparation runs, the finished
        // sign from then until the round ends, and neither of them after that.
        const GuildWarRound round = GuildWarDataManage::Instance().Round();
        const bool runs = round.IsInSignUpOrPreparePeriod();
        timeNode.SetActive(runs);
        finishNode.SetActive(!runs && !round.IsEnded());
        // When the countdown runs out, it calls ShowTime again, which reads the round anew and
        // swaps the timer for the finished sign once the period is over.
        if (runs)
            timerWrapper.SetEndAt(round.Times().prepareEnd, [this] {
                ShowTime();
                return true;
            });
    }
    Task<> ShowRewards() {
        const GuildWarAsk::Business ask{GuildWarControl::Own().channel};
        const auto rewards = co_await Ask(GuildWarApi::GetChargeRankRewads(ask));
        if (!rewards) co_return;
        // The rewards go with mineRank, the place of the weekly tab, whichever tab is open.
        // Without a place, -1 is passed.
        PlaceRewards places{.selfRank = Param().mineRank.value_or(-1)};
        for (const WarRankRewardDto& band : rewards->chargeRankRewards)
            places.bands.push_back({.StartRank = band.StartRank, .EndRank = band.EndRank, .Rewards = band.Rewards});
        OpenUIForm(EnumUIForm::PVPRankReward, places);
    }
};
REGISTER_FORM(GuildWarTalentRank);

}  // namespace

void GuildWarChargeRank::OnInit() {
    Click(rankBtn, &GuildWarChargeRank::ShowAll);
    // The node names are built from the place, so the layout must have rank1 to rank3. They stay
    // hidden until Load knows who belongs there.
    for (int place = 1; place <= Shown; ++place) {
        Click(Bind<Button>(fmt::format("rank{}", place)), &GuildWarChargeRank::ShowAll);
        Bind<Node>(fmt::format("rank{}", place)).SetActive(false);
    }
    rankSelfText.SetText(PlaceText(-1, Shown));
}

Task<> GuildWarChargeRank::Load() {
    const auto told = co_await GuildWarApi::GetChargeRank(OwnGuild());
    // Without an answer the panel stays as it was, be it the hidden slots from OnInit or an
    // earlier ranking.
    if (!told) co_return;
    for (int place = 1; place <= Shown; ++place) {
        // Places count from 1 and the list from 0. With two members in the list, slots 1 and 2 are
        // filled, and slot 3 is hidden and skipped, as reading its entry would go past the end.
        const bool isTaken = static_cast<std::size_t>(place) <= told->rankList.size();
        Bind<Node>(fmt::format("rank{}", place)).SetActive(isTaken);
        if (!isTaken) continue;
        const PlayerCard who = told->rankList[static_cast<std::size_t>(place) - 1].ToPlayerCard();
        ShowHead(Bind<Node>(fmt::format("imgHead{}", place)), who.head);
        ShowName(Bind<Label>(fmt::format("nickNameText{}", place)), who.name, who.nickColor);
    }
    constexpr int Named = 100;
    rankSelfText.SetText(PlaceText(told->mineRank.value_or(-1), Named));
}

Task<> GuildWarChargeRank::ShowAll() {
    const auto told = co_await Ask(GuildWarApi::GetChargeRank(OwnGuild()));
    // The form stays shut only when no answer came at all.
    if (told || told.Code() != told.NoAnswer) OpenUIForm(EnumUIForm::GuildWarTalentRank, *told);
}

}  // namespace kelvrax
