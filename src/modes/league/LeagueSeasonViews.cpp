/*
 * Fills the league page's panels. LeagueGroup sorts a group's players, splits them into those who
 * rise, stay and fall, shows each part in its own list with dividers between, and scrolls to the
 * player's own row. LeagueSeason shows the current or coming season and its reward boxes, of which
 * one at most is open. SeasonRulesList turns a season's limits and effects into rows. The row and
 * divider items draw themselves from the record they are given.
 */
#include "modes/league/LeagueSeasonViews.h"

#include "battle/worldeffects/season/SeasonEffects.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Pointer.h"
#include "framework/text/DateTimeUtility.h"
#include "modes/league/ChampionController.h"
#include "modes/league/ChampionDefinitions.h"
#include "modes/league/LeagueReports.h"
#include "ui/ItemView.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/people/ShowPlayer.h"

namespace kelvrax {
namespace {

class LeagueLeaderboardItem final : public ItemView<LeagueRow> {
    UI_NODE(Node, selfNode);
    UI_NODE(Node, flash);
    UI_NODE(Label, txtRank);
    UI_NODE(Node, blackIcon);
    UI_NODE(Button, btnHead);
    UI_NODE(Node, upNode);
    UI_NODE(Label, upNumText);
    UI_NODE(Node, downNode);
    UI_NODE(Label, downNumText);
    UI_NODE(Node, equalNode);
    UI_NODE(Label, txtPoints);
    UI_NODE(Button, btnBox);
    UI_NODE(BoxRewardItem, rewardsNode);

    void OnInit() override {
        // Reads Data() at the click and not here, so the box shows the rewards of the record the
        // row holds by then.
        ClickOnce(btnBox, [this] { rewardsNode.showBoxDetailInfo(Data().user.Rewards); });
    }
    // A touch beside the box closes it.
    void OnUpdate(FrameTime) override {
        // The box button is left out, so that a touch on it goes to its own click.
        if (rewardsNode.GetNode().Active() && engine::TouchBeginsBeside({&btnBox.GetNode()})) rewardsNode.OnCloseItem();
    }
    void OnShow() override {
        const ChampionUserVO& user = Data().user;
        // Rank 0 stands for a player without one, who is shown as "-".
        const int rank = user.RankInGroup.value_or(0);
        const bool isBlocked = user.UserType != UserBlockType::Normal;
        ShowPlayer(*this, user.ToPlayerCard(), rank, "League");
        txtRank.SetText(rank >= 1 ? std::to_string(rank) : "-");
        txtPoints.SetText(isBlocked ? "-" : std::to_string(user.MaxWave));
        blackIcon.SetActive(isBlocked);
        if (isBlocked) btnHead.SetInteractable(false);
        btnBox.SetInteractable(!isBlocked);
        // A row shown anew must not keep a box open with another player's rewards.
        rewardsNode.OnCloseItem();
        // Ranks 1 to 3 have an icon each and everybody else shares the fourth: rank 2 shows
        // boxIcon2, rank 7 or no rank shows boxIcon4.
        for (int box = 1; box <= 4; ++box)
            Bind<Node>(fmt::format("boxIcon{}", box)).SetActive(box == (rank >= 1 && rank <= 3 ? rank : 4));
        // A blocked player passes 0, which hides both arrows, and the flag hides the equal sign
        // too.
        ShowMove(isBlocked ? 0 : user.RankDelta, isBlocked);
        selfNode.SetActive(Data().isSelf);
    }

    void ShowMove(int gained, bool isBlocked) {
        upNode.SetActive(gained > 0);
        downNode.SetActive(gained < 0);
        equalNode.SetActive(gained == 0 && !isBlocked);
        // Both labels are written, but only the one under the active arrow is seen. The sign is
        // turned for falling, so -3 reads as 3.
        upNumText.SetText(std::to_string(gained));
        downNumText.SetText(std::to_string(-gained));
        // Sound and flash are for the player's own move only; other rows just show their arrows.
        const bool isNews = Data().isSelf && gained != 0;
        flash.SetActive(isNews);
        if (!isNews) return;
        PlaySound(EnumSound::tf_upgrade);
        // An earlier fade ends at 0, so the flash has to be made visible before it fades again.
        flash.SetAlpha(1);
        Tweens().Register(engine::Tween::Fade(flash, 0, 1.2f).SetRealTime());
    }
};
REGISTER_ITEM(LeagueLeaderboardItem);

// Above it players rise, below the other one they fall.
template <bool Up>
class LeagueUpDownItem final : public ItemView<RankEnum> {
    UI_NODE(Label, desc);
    void OnShow() override {
        // Data() is the group's own level; the text names the one above or below it.
        desc.SetTerm(Up ? "Home/Promoted to " + ChampionDefinitions::GetUpLevelLeagueNameByRank(Data())
                        : "Home/Demoted to " + ChampionDefinitions::GetDownLevelLeagueNameByRank(Data()));
        LeagueReports::league_action_base_start_lg(Up ? "lg_up" : "lg_down", Data());
    }
};
using LeagueUpItem = LeagueUpDownItem<true>;
using LeagueDownItem = LeagueUpDownItem<false>;
REGISTER_ITEM(LeagueUpItem);
REGISTER_ITEM(LeagueDownItem);

}  // namespace

// ---- the group

void LeagueGroup::RefreshGroupInfo(const ChampionGroupDto& group, const std::string& self) {
    std::vector<ChampionUserVO> users = ChampionDataManager::RankInfoOf(group).RankInfo;
    // Players without a rank count as the last, so they sort behind all others. The stable sort
    // keeps the given order among equals.
    const auto place = [](const ChampionUserVO& user) { return user.RankInGroup.value_or(INT32_MAX); };
    std::ranges::stable_sort(users, {}, place);
    std::vector<LeagueRow> up, middle, down;
    for (ChampionUserVO& user : users) {
        const int rank = place(user);
        // With a size of 30, 10 rising and 5 falling, ranks 1 to 10 rise and 26 to 30 fall. If the
        // ranges overlap in a small group, rising wins. A player without a rank lands in the lower
        // list even when nobody is to fall.
        const bool rises = rank <= group.upgradeCount, falls = rank > group.Size() - group.downgradeCount;
        // Compared before the user is moved into a row, which would leave MemberId unusable.
        const bool isSelf = user.MemberId == self;
        (rises ? up : falls ? down : middle).push_back({std::move(user), isSelf});
    }
    using Level = std::vector<RankEnum>;
    // The lower list is still sorted, so if its first player has no rank, none in it has. Then
    // nobody really falls and no divider is due.
    const bool hasRanked = !down.empty() && down.front().user.RankInGroup;
    upList.Show(up);
    // A divider is a list of one level or of none. This one shows only if ranked players or the
    // middle part follow below it.
    upDivider.Show(group.upgradeCount != 0 && (!middle.empty() || hasRanked) ? Level{group.Level()} : Level{});
    middleList.Show(middle);
    downDivider.Show(hasRanked && group.downgradeCount != 0 ? Level{group.Level()} : Level{});
    downList.Show(down);
    ScrollToOwn();
}

void LeagueGroup::ScrollToOwn() {
    // The lists were filled just now; without a rebuild the rows would not have their final places
    // for the sums below.
    engine::Layout::RebuildNow(scrollView.GetNode());
    for (List<LeagueRow>* list : {&upList, &middleList, &downList})
        for (View* row : list->Views()) {
            if (!list->RecordOf(*row).isSelf) continue;
            const Node &view = scrollView.GetNode(), &own = row->GetNode();
            // The row's centre, taken through world space into the scroll view's own coordinates,
            // where it can be compared with the view's centre.
            const engine::Vec2 middle = view.WorldMatrix().Inverse() * own.WorldMatrix() * own.LocalRect().Center();
            // The offset that brings the row to the middle: at offset 100, with the view's centre
            // at 0 and the row's at -250, it is 350. With a range of 300 the clamp makes that 300,
            // so rows near either end don't scroll the list past it.
            const float way = scrollView.Offset().y + view.LocalRect().Center().y - middle.y;
            scrollView.SetOffset({0, std::clamp(way, 0.0f, scrollView.Range().y)});
        }
}

// ---- the season

void LeagueSeason::OnInit() {
    for (int box = 0; box < Boxes; ++box) {
        // Nodes are numbered from 1 and boxes from 0, so btnBox1 opens boxes_[0], which is
        // rewardsNode1.
        boxes_.push_back(&Bind<BoxRewardItem>(fmt::format("rewardsNode{}", box + 1)));
        Click(Bind<Button>(fmt::format("btnBox{}", box + 1)), [this, box] { ShowBox(box); });
    }
    Click(boxBgNode, [this] { CloseBoxes(); });
    Click(effectBtn, [] { OpenUIForm(EnumUIForm::LeagueWorldEffectForm); });
}

void LeagueSeason::ShowSeason(const SeasonTimeDetailInfoResp& told) {
    const SeasonTimeInfoDto *season = ChampionController::Current(), *next = ChampionController::Next();
    leagueTitle.GetNode().SetActive(season != nullptr);
    effectBtn.GetNode().SetActive(season && season->HasRules());
    // A running season comes before the next one, whose start is shown only between seasons. With
    // neither, it is offseason.
    if (season) {
        leagueTitle.SetText(season->titleLanguageText);
        leagueDesc.SetText(season->languageText);
    } else if (next) {
        leagueDesc.SetText(Texts::Get("Home/Rest up, Slime! The next league begins on") + " <color=#852A1E>" +
                           DateTimeUtility::FormatDateByCurrentCulture(next->StartAtSec()) + "</color>");
    } else {
        leagueDesc.SetTerm("Home/It's offseason now");
    }
    // Without a running season an empty list is passed on purpose: it clears the rewards and range
    // texts of the season before.
    InitAllRewardsNode(season ? told.currentRewards : std::vector<SeasonRewardDto>());
}

void LeagueSeason::InitAllRewardsNode(std::vector<SeasonRewardDto> bands) {
    CloseBoxes();
    // Bands come to the boxes in order of their low rank; one without it counts as 0 and goes
    // first.
    std::ranges::stable_sort(bands, {}, [](const SeasonRewardDto& band) { return band.lowRank.value_or(0); });
    // Always five entries, so a box without a band stays empty, and bands beyond the fifth are
    // left out.
    rewards_.assign(Boxes, {});
    for (std::size_t box = 0; box < std::min(bands.size(), rewards_.size()); ++box)
        rewards_[box] = RewardUtil::Read(bands[box].rewards, false);
    const auto tell = [&](Label& range, std::size_t box) {
        range.SetText(box < bands.size() ? fmt::format("{}~{}", bands[box].High(), bands[box].Low()) : "");
    };
    // Only the last two boxes have a range text, for instance "11~50" where High() is 11 and Low()
    // is 50. It is emptied if the band is missing.
    tell(rewardsDesc4, 3);
    tell(rewardsDesc5, 4);
}

void LeagueSeason::ShowBox(int box) {
    const auto which = static_cast<std::size_t>(box);
    // Closes first, so a click on an empty box still closes the one that was open. The size check
    // also covers clicks before any season was shown, when rewards_ is empty.
    CloseBoxes();
    if (rewards_.size() <= which || rewards_[which].empty()) return;
    boxes_[which]->showBoxDetailInfo(rewards_[which]);
    boxBgNode.GetNode().SetActive(true);
}

void LeagueSeason::CloseBoxes() {
    for (BoxRewardItem* box : boxes_) box->OnCloseItem();
    // The background takes the clicks that close a box, so it is active only while one is open.
    boxBgNode.GetNode().SetActive(false);
}

void SeasonRulesList::ShowRulesOf(const SeasonTimeInfoDto& season) {
    // The two properties switch blessings off, so an enabled property means that there are none. A
    // season without effects gets a default config, and its limits are still listed.
    const SeasonLimits limits{.slimes = season.GetSlimeCount(),
                              .noPassingBlessings = season.PropertyEnabled(SchedulePropertyEnum::DisableHolyTmpBuff),
                              .noBlessings = season.PropertyEnabled(SchedulePropertyEnum::DisableHolyPermBuff)};
    const WorldEffectRows rows = SeasonRows(season.effects.value_or(ChampionWorldEffectConfig()), limits);
    worldEffectRows.Show(rows.All());
}

}  // namespace kelvrax
