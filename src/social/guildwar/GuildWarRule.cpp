// The rules of the guild war, and what each tier brings for the places of a round.
#include "data/player/rewards/RewardUtil.h"
#include "engine/base/Log.h"
#include "framework/text/StringUtility.h"
#include "guild/GuildControl.h"
#include "social/guildwar/GuildWarControl.h"
#include "ui/Form.h"
#include "ui/ItemView.h"

namespace kelvrax {
namespace {

struct GuildWarWinningStreakRuleItem {
    std::int32_t Wins = 0, Points = 0;
    FIELDS(Wins, Points)
};
struct GuildWarWinningStreakRuleConfig {
    std::vector<GuildWarWinningStreakRuleItem> Streak;
    FIELDS(Streak)
};

// The term is looked up with its placeholders still in it, and the values go in afterwards. So a
// translation can put them where its grammar wants them, but must keep their spelling.
std::string Filled(const char* term, std::initializer_list<std::pair<const char*, std::string>> values) {
    std::string text = Texts::Get(term);
    for (const auto& [place, value] : values) StringUtility::Replace(text, place, value);
    return text;
}

// Gives one line for each streak, from the fewest wins up. With 3 wins and 5 points the line reads
// "3 consecutive 1st-place finishes: +5 points." in English. An empty rule gives empty text.
std::string BuildWinningStreakRuleText(const std::string& rule) {
    if (rule.empty()) return "";
    std::string lines;
    try {
        auto config = rec::FromJson<GuildWarWinningStreakRuleConfig>(rule);
        std::ranges::stable_sort(config.Streak, {}, &GuildWarWinningStreakRuleItem::Wins);
        for (const auto& [wins, points] : config.Streak)
            lines += (lines.empty() ? "" : "\n") +
                     Filled("Guild/#num1# consecutive 1st-place finishes: +#num2# points.",
                            {{"#num1#", std::to_string(wins)}, {"#num2#", std::to_string(points)}});
    } catch (const rec::FormatError& error) {
        // Parsing comes before the first line is added, so a rule that can't be read is logged and
        // gives empty text instead of stopping the page.
        engine::Log::Error("BuildWinningStreakRuleText parse failed, ruleJson:{0}, error:{1}", rule, error.what());
    }
    return lines;
}

class GuildWarRankRewardItem final : public ItemView<GuildWarRankReward> {
    UI_NODE(Label, txtRank);
    UI_NODE(Label, txtPoints);
    UI_NODE(List<RewardsDto>, rewardAdminNode);

    void OnShow() override {
        // Rank 0 stands for a round without an opponent, so a word takes the place of the number.
        if (Data().Rank == 0)
            txtRank.SetTerm("Guild/BYE");
        else
            txtRank.SetText(std::to_string(Data().Rank));
        // A negative number brings its own minus and turns red; 0 and above get a plus, so 0 reads
        // "+0".
        txtPoints.SetText(Data().Point < 0 ? fmt::format("<color=#d8442a>{}</color>", Data().Point)
                                           : fmt::format("+{}", Data().Point));
        const bool leads = GuildControl::MemberRole() != GuildRoleEnum::member;  // the server sends the same
        rewardAdminNode.Show(RewardUtil::Read(leads ? Data().RewardAdmin : Data().RewardOther));
    }
};
REGISTER_ITEM(GuildWarRankRewardItem);

class GuildWarRule final : public Form<std::vector<GuildWarRankReward>> {
    static constexpr int Tiers = 5;
    UI_NODE(Label, txtSeason);
    UI_NODE(Label, txtCurrentPoints);
    UI_NODE(Button, toggle0);
    UI_NODE(Button, toggle1);
    UI_NODE(Button, btnLeft);
    UI_NODE(Button, btnRight);

    int page_ = 0;  // a tier, from 0; it stays when the form closes
    bool showsRewards_ = false;

    void OnInit() override {
        Click(toggle0, [this] { showsRewards_ = false; });
        // std::exchange gives the state before the click: if the rewards were already on view, the
        // page is only drawn again, otherwise InitRewardList settles the tier first.
        Click(toggle1, [this] { return std::exchange(showsRewards_, true) ? ShowPage() : InitRewardList(0); });
        // The target may be -1 here, or 5 with the other button. InitRewardList uses it only for
        // the direction and wraps around by itself.
        Click(btnLeft, [this] { return InitRewardList(page_ - 1); });
        Click(btnRight, [this] { return InitRewardList(page_ + 1); });
    }
    void OnOpen() override {
        const auto& season = GuildWarDataManage::Instance().CurrentSeasonInfo;
        txtSeason.SetText(Filled("Guild/Every 12 rounds make up a season (currently Season #num#).",
                                 {{"#num#", std::to_string(season ? season->seasonNum : 0)}}));
        for (int tier = 0; tier < Tiers; ++tier) {
            const std::vector<GuildWarRankReward> rewards = RewardsOf(tier);
            // The streak rule is taken from the entry for first place; a tier without one shows no
            // rule.
            const auto first = std::ranges::find(rewards, 1, &GuildWarRankReward::Rank);
            // A tier without rewards loses its row, but its list is still filled with nothing, so
            // no old entries remain.
            Bind<Node>(fmt::format("streakRow{}", tier)).SetActive(!rewards.empty());
            Bind<Label>(fmt::format("txtStreak{}", tier))
                .SetText(first == rewards.end() ? "" : BuildWinningStreakRuleText(first->Rule));
            Bind<List<GuildWarRankReward>>(fmt::format("rewardList{}", tier)).Show(rewards);
        }
        Run(ShowPage());
    }

    // Tiers count from 0 here and from 1 in the enum, so tier 0 takes the name of value 1.
    static std::string NameOf(int tier) { return std::string(rec::NameOf(static_cast<RankGuildWarEnum>(tier + 1))); }
    // By place; a round without an opponent comes last.
    std::vector<GuildWarRankReward> RewardsOf(int tier) const {
        std::vector<GuildWarRankReward> rewards;
        std::ranges::copy_if(Param(), std::back_inserter(rewards),
                             [&](const auto& reward) { return reward.RankArenaEnum == NameOf(tier); });
        // The pair puts false before true: ranks 0, 2, 1 become 1, 2, 0. Equal ranks keep the
        // order they came in.
        std::ranges::stable_sort(rewards, {},
                                 [](const auto& reward) { return std::pair(reward.Rank == 0, reward.Rank); });
        return rewards;
    }

    // The next tier with rewards in that direction, from the last one to the first.
    Task<> InitRewardList(int target) {
        // Adding 4 modulo 5 is one step back without a negative remainder: from 0 it gives 4, from
        // 3 it gives 2.
        const int step = target < page_ ? Tiers - 1 : 1;
        if (target != page_) page_ = (page_ + step) % Tiers;
        // At most four further steps, so the search ends even if no tier has rewards. Going left
        // from 0 it lands on 4, then tries 3, 2, 1 and is back at 0.
        for (int tries = 1; tries < Tiers && RewardsOf(page_).empty(); ++tries) page_ = (page_ + step) % Tiers;
        return ShowPage();
    }
    Task<> ShowPage() {
        // The icons and pages switch before the wait below, so a click is answered at once and the
        // point range follows when it is known.
        for (int tier = 0; tier < Tiers; ++tier)
            for (const char* part : {"tierIcon{}", "rewardPage{}"})
                Bind<Node>(fmt::format(fmt::runtime(part), tier)).SetActive(tier == page_);
        const auto range = co_await GuildWarControl::GetMajorRankPointRange(NameOf(page_));
        // Points below zero are shown as 0.
        std::string points = fmt::format("{} <color=#3f9a2c>{}</color>", Texts::Get("DFWHome/Current Points:"),
                                         std::max<std::int64_t>(GuildWarDataManage::Instance().Archive().points, 0));
        if (range) {
            // A tier without an upper limit is written like "3000+", others like "1000~1999".
            // Without a range the text ends after the points.
            const std::string bounds = range->MaxPoints ? fmt::format("{}~{}", range->MinPoints, *range->MaxPoints)
                                                        : fmt::format("{}+", range->MinPoints);
            points += "  (" + Filled("Guild/Point range #num#", {{"#num#", bounds}}) + ")";
        }
        txtCurrentPoints.SetText(points);
    }
};
REGISTER_FORM(GuildWarRule);

}  // namespace
}  // namespace kelvrax
