// The guilds of a league, with the lines above which they rise and below which they fall; their members; and what
// places bring.
#include <cmath>

#include "data/player/MemberInfo.h"
#include "data/player/rewards/RewardUtil.h"
#include "framework/text/NumberUtil.h"
#include "framework/text/StringUtility.h"
#include "social/guild/ShowGuild.h"
#include "social/guild/raid/GuildRaidHome.h"
#include "ui/ItemView.h"
#include "ui/OpenUIForm.h"
#include "ui/people/Faces.h"
#include "ui/people/Ranking.h"
#include "ui/people/ShowPlayer.h"

namespace kelvrax {
namespace {

constexpr int Counted = 100;  // places; later ones are "100+"

// A guild's row in the ranking. The three lists of GuildRaidRank all use it, so a row looks the
// same whether its guild rises, stays or falls.
class GuildRaidRankItem final : public ItemView<GuildRaidRankItemDto> {
    UI_NODE(Node, bgMine);
    UI_NODE(Label, txtRank);
    UI_NODE(Label, txtPoints);
    UI_NODE(Node, upObj);
    UI_NODE(Node, downObj);
    UI_NODE(Node, equalObj);
    UI_NODE(Label, txtDelta);

    void OnShow() override {
        // ShowGuildWithLink wants a whole guild record, so one is made from the few fields that a
        // ranking row carries.
        const GuildDetailDto guild{
            .id = Data().guildId, .name = Data().name, .logo = Data().logo, .joinLimitMode = "Normal"};
        ShowGuildWithLink(*this, guild);
        bgMine.SetActive(Data().guildId == GuildControl::GuildId());
        txtRank.SetText(PlaceText(Data().rank, Counted));
        txtPoints.SetText(NumberUtil::Short(static_cast<double>(Data().totalDamage.value_or(0))));
        // A missing change counts as 0 and shows the equal sign without a number. A change of -3
        // lights the down arrow and writes 3, since the arrow already gives the direction.
        const int delta = Data().rankDelta.value_or(0);
        upObj.SetActive(delta > 0);
        downObj.SetActive(delta < 0);
        equalObj.SetActive(delta == 0);
        txtDelta.SetText(delta == 0 ? "" : std::to_string(std::abs(delta)));
    }
};
REGISTER_ITEM(GuildRaidRankItem);

struct RaidLine {
    bool above = false;  // who is above it rises; else who is below it falls
    int level = 0;       // where they go
};
// The line drawn between two groups of guilds, with the league they move to.
class GuildRaidRankUpgradeItem final : public ItemView<RaidLine> {
    UI_NODE(Label, txtCaption);
    void OnShow() override {
        std::string caption = Texts::Get(Data().above ? "Guild/The guilds above will be promoted to XXX"
                                                      : "Guild/The guilds below will be demoted to XXX");
        // The name goes in after the caption has been looked up, because XXX is part of the text's
        // key as well.
        StringUtility::Replace(caption, "XXX",
                               Texts::Get("Guild/" + GuildDefinitions::GetLevelNameByLevel(Data().level)));
        txtCaption.SetText(caption);
    }
};
REGISTER_ITEM(GuildRaidRankUpgradeItem);

class GuildRaidPersonRankItem final : public ItemView<GuildRaidRankPersonalItemDto> {
    UI_NODE(Label, txtRank);
    UI_NODE(Label, txtDamage);
    void OnShow() override {
        ShowPlayer(*this, Data().ToPlayerCard());
        txtRank.SetText(PlaceText(Data().rank, Counted));
        txtDamage.SetText(NumberUtil::Short(static_cast<double>(Data().raidDamage)));
    }
};
REGISTER_ITEM(GuildRaidPersonRankItem);

// Stands in for the player's own row when the ranking has none. The rank and the damage are not
// set here and keep their defaults.
GuildRaidRankPersonalItemDto WithoutPlace() {
    const HeadItemData head = MyHead();
    GuildRaidRankPersonalItemDto own{.memberId = GuildControl::Instance().MemberId,
                                     .name = MemberInfo::Get().Name,
                                     .avatar = std::to_string(head.Avatar),
                                     .CurrentAvatarFrameId = head.CurrentAvatarFrameId,
                                     .CurrentAvatarFrameExpiredTime = head.CurrentAvatarFrameExpiredTime,
                                     .NickColor = MemberInfo::Get().NickColor,
                                     .region = MemberInfo::Get().CountryCode,
                                     .guildId = GuildControl::GuildId()};
    // The guild's detail may not be loaded. The row then still has the guild's id, but neither its
    // name nor its logo.
    if (const auto& guild = GuildControl::Instance().GuildDetail) {
        own.guildName = guild->name;
        own.guildLogo = guild->logo;
    }
    return own;
}

// Shows the answer that GuildRaidHome has already fetched. Tabs and the own-guild filter work on
// that data alone and send no requests.
class GuildRaidRank final : public Form<GuildRaidRankData> {
    UI_NODE(Node, raidLevelIcon);
    UI_NODE(Label, txtLevelName);
    UI_NODE(Button, btnReward);
    UI_NODE(Button, btnGuild);
    UI_NODE(Button, btnPersonal);
    UI_NODE(Node, guildSelect);
    UI_NODE(Node, personalSelect);
    UI_NODE(Node, guildView);
    UI_NODE(Node, personalView);
    UI_NODE(List<GuildRaidRankItemDto>, upRows);
    UI_NODE(List<RaidLine>, upDivider);
    UI_NODE(List<GuildRaidRankItemDto>, middleRows);
    UI_NODE(List<RaidLine>, downDivider);
    UI_NODE(List<GuildRaidRankItemDto>, downRows);
    UI_NODE(List<GuildRaidRankPersonalItemDto>, personalRows);
    UI_NODE(List<GuildRaidRankPersonalItemDto>, selfRankItem);
    UI_NODE(Button, btnOwnGuild);
    UI_NODE(Node, ownGuildMark);
    UI_NODE(Node, noDataMask);

    const GuildRaidRankDto& Ranks() const { return Param().ranks; }

    void OnInit() override {
        Click(btnGuild, [this] { ShowTab(true); });
        Click(btnPersonal, [this] { ShowTab(false); });
        // The mark's visibility is itself the state of the filter, so there is no separate flag to
        // keep in step with it.
        ClickOnce(btnOwnGuild, [this] { ShowMembers(!ownGuildMark.Active()); });
        Click(btnReward, [this] {
            OpenUIForm(EnumUIForm::GuildRaidRankReward,
                       GuildRaidRankRewardData{Ranks().guildRaidRewards,
                                               Ranks().myGuildRaidRank ? Ranks().myGuildRaidRank->rank : 0});
        });
    }
    void OnOpen() override {
        const int level = GuildDefinitions::GetRankIcon(Ranks().raidLevel);
        Markup::Set(raidLevelIcon, "src", fmt::format("raid.{}", level));
        txtLevelName.SetTerm("Guild/" + GuildDefinitions::GetNameByLevel(level));
        ShowGuilds();
        // The filter starts switched off at each opening, whatever it was when the form was last
        // closed.
        ShowMembers(false);
        selfRankItem.Show(std::vector{Ranks().myPersonalRaidRank.value_or(WithoutPlace())});
        ShowTab(Param().flag == 0);
    }

    // Splits the guilds by rank into those that rise, stay and fall, and puts a line between the
    // groups. It works on a sorted copy, so the order of the answer does not matter.
    void ShowGuilds() {
        std::vector<GuildRaidRankItemDto> up, middle, down, all = Ranks().guildRaidRankList;
        std::ranges::sort(all, {}, &GuildRaidRankItemDto::rank);
        for (const GuildRaidRankItemDto& guild : all) {
            // With 30 guilds, 5 rising and 5 falling, places 1 to 5 rise, 6 to 25 stay and 26 to
            // 30 fall, since 26 is the first above 30 - 5. Missing counts are 0 and leave their
            // group empty. In a group so small that both hold, rising wins.
            const bool rises = guild.rank <= Ranks().upgradeCount.value_or(0),
                       falls = guild.rank > Ranks().groupMemberCount - Ranks().downgradeCount.value_or(0);
            (rises ? up : falls ? down : middle).push_back(guild);
        }
        // The list is emptied first, so a second opening does not add another line to the first. A
        // line without guilds on its side is hidden with its node.
        const auto showLine = [](List<RaidLine>& list, bool isThere, RaidLine line) {
            list.Clear();
            list.GetNode().SetActive(isThere);
            if (isThere) list.Add(line);
        };
        upRows.Show(up);
        // The line above names the league one higher, and the one further down the league one
        // lower.
        showLine(upDivider, !up.empty(), {true, Ranks().raidLevel + 1});
        middleRows.Show(middle);
        showLine(downDivider, !down.empty(), {false, Ranks().raidLevel - 1});
        downRows.Show(down);
    }

    void ShowMembers(bool ownGuild) {
        ownGuildMark.SetActive(ownGuild);
        // The filter erases from a copy. The full list stays in Param(), so switching the filter
        // off brings everyone back.
        std::vector<GuildRaidRankPersonalItemDto> members = Ranks().personalRaidRankList;
        if (ownGuild)
            std::erase_if(members, [](const auto& member) { return member.guildId != GuildControl::GuildId(); });
        personalRows.Show(members);
    }

    // Switches pages without refilling them. The rewards belong to guilds, so their button needs
    // both the guild tab and a reward list that is not empty, and the mask for no data follows the
    // list behind the chosen tab.
    void ShowTab(bool guilds) {
        guildView.SetActive(guilds);
        guildSelect.SetActive(guilds);
        btnReward.GetNode().SetActive(guilds && !Ranks().guildRaidRewards.empty());
        personalView.SetActive(!guilds);
        personalSelect.SetActive(!guilds);
        noDataMask.SetActive(guilds ? Ranks().guildRaidRankList.empty() : Ranks().personalRaidRankList.empty());
    }
};
REGISTER_FORM(GuildRaidRank);

// ---- rewards

class GuildRaidRankRewardItem final : public ItemView<GuildRaidRankRewardsDto> {
    UI_NODE(Label, txtRank);
    UI_NODE(List<RewardsDto>, rewardNode);

    void OnShow() override {
        const int from = Data().minRank, to = Data().maxRank;
        // A badge is for one exact place, so a bracket of 1 to 1 lights badge 1, while a bracket
        // of 1 to 3 lights none.
        for (int place = 1; place <= 3; ++place)
            Bind<Node>(fmt::format("rankBadge{}", place)).SetActive(from == to && from == place);
        // A bracket of 4 to 10 reads "4~10" and one of 4 to 4 reads "4". Single places up to 3
        // stay without text because their badge already says it.
        txtRank.SetText(from < to ? fmt::format("{}~{}", from, to) : from > 3 ? std::to_string(from) : "");
        rewardNode.Show(RewardUtil::Read(Data().rewards));
    }
};
REGISTER_ITEM(GuildRaidRankRewardItem);

// Lists the rewards of all brackets and, below them, the one that selfRank falls into.
class GuildRaidRankReward final : public Form<GuildRaidRankRewardData> {
    UI_NODE(List<GuildRaidRankRewardsDto>, content);
    UI_NODE(Node, selfObj);
    UI_NODE(Label, txtSelfRank);
    UI_NODE(List<RewardsDto>, selfRewardNode);

    void OnOpen() override {
        content.Show(Param().rewardsList);
        const int own = Param().selfRank;
        // Both ends of a bracket belong to it: place 10 is still inside 4 to 10. If brackets
        // overlap, the first in the list is taken.
        const auto bracket = std::ranges::find_if(Param().rewardsList, [own](const GuildRaidRankRewardsDto& each) {
            return each.minRank <= own && own <= each.maxRank;
        });
        selfObj.SetActive(bracket != Param().rewardsList.end());
        // The own block has just been hidden, so its labels can keep old content. Going on would
        // read past the end of the list.
        if (bracket == Param().rewardsList.end()) return;
        txtSelfRank.SetText(std::to_string(own));
        selfRewardNode.Show(RewardUtil::Read(bracket->rewards));
    }
};
REGISTER_FORM(GuildRaidRankReward);

}  // namespace
}  // namespace kelvrax
