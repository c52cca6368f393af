// What each arena brings to who reaches it. A tap on any reward that waits takes all of them.
#include "data/player/Dots.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/draw/Bar.h"
#include "framework/text/NumberUtil.h"
#include "modes/arena/ArenaSeason.h"
#include "modes/arena/PvpController.h"
#include "ui/Form.h"
#include "ui/rewards/StepGift.h"

namespace kelvrax {
namespace {

// Lists the arenas by level with their rewards, their locks and a bar for the way to the next one.
// PvpRankLevelReward hands the levels to the grid, and each row compares its own level with the
// one reached and the highest one claimed, both held by ArenaSeason. Player changes run Refresh
// again, while CheckPos runs only on opening, after the grid has its data, so a refresh doesn't
// ask for another scroll.
class PvpRankLevelItem final : public ItemView<PointsRewardsItem> {
    UI_NODE(engine::Bar, rankSlider);
    UI_NODE(Label, rankPointText);
    UI_NODE(List<RankArenaEnum>, rankContainer);
    UI_NODE(Label, rankNameText);
    UI_NODE(List<StepGift>, rewardContainer);
    UI_NODE(Node, lockObj);
    UI_NODE(Node, unlockObj);

    void OnShow() override {
        const ArenaSeason& arena = ArenaSeason::Instance();
        const PointsRewardsItem& level = Data();
        const bool isLocked = arena.AvailableRankLevel() < level.rankLevel;
        const bool isClaimed = arena.HighestClaimedRankLevel() >= level.rankLevel;
        auto icon = RankArenaEnum::BedrockArena;
        rec::SetText(rec::TypeOf<RankArenaEnum>(), &icon, level.rankArenaEnum);
        rankContainer.Show(std::vector{icon});
        rankNameText.SetTerm("Arena/" + level.rankArenaName);
        rankPointText.SetText(NumberUtil::Short(static_cast<double>(level.points)));
        lockObj.SetActive(isLocked);
        unlockObj.SetActive(!isLocked);
        // Rows are shown again with new data, so the old gifts go before the new ones are added.
        rewardContainer.Clear();
        for (const RewardsDto& reward : RewardUtil::Read(level.rewards))
            rewardContainer.Add({reward, isLocked, isClaimed, [] { PvpController::ReqClaimRankReward().Start(); }});
        ShowWay(arena);
    }
    // To the next arena; the last one has none.
    void ShowWay(const ArenaSeason& arena) {
        const auto& all = arena.RankRewardsItems();
        // The first higher level is taken as the next one, which holds only while the items are
        // sorted by rankLevel.
        const auto next = std::ranges::find_if(
            all, [this](const PointsRewardsItem& item) { return item.rankLevel > Data().rankLevel; });
        rankSlider.GetNode().SetActive(next != all.end());
        if (next == all.end()) return;
        // Two levels with the same points would make the way 0 and the division below meaningless,
        // so it is at least 1.
        const auto way = static_cast<float>(std::max<std::int64_t>(next->points - Data().points, 1));
        // From 1000 to 1400 points, a player with 1100 fills a quarter of the bar. Below 1000 the
        // bar is empty, and from 1400 on it is full.
        rankSlider.SetValue(std::clamp(static_cast<float>(arena.CurrentPoints() - Data().points) / way, 0.f, 1.f));
    }
};
REGISTER_ITEM(PvpRankLevelItem);

class PvpRankLevelReward final : public Form<> {
    UI_NODE(Label, curPointsText);
    UI_NODE(ViewAreaLoadGrid<PointsRewardsItem>, listView);

    void OnOpen() override {
        Dot::Watch();
        On<PlayerChangedEventArgs>([this](const PlayerChangedEventArgs&) { Refresh(); });
        Refresh();
        CheckPos();
    }
    void Refresh() {
        const ArenaSeason& arena = ArenaSeason::Instance();
        curPointsText.SetText(NumberUtil::Short(static_cast<double>(arena.CurrentPoints())));
        listView.SetData(arena.RankRewardsItems());
    }
    // The first that waits, else where the player is.
    void CheckPos() {
        const ArenaSeason& arena = ArenaSeason::Instance();
        // Claims go upward, so the first reward that waits is one level above the highest claimed.
        const int level =
            arena.HasClaimableRankReward() ? arena.HighestClaimedRankLevel() + 1 : arena.CurrentRankLevel();
        const auto& all = arena.RankRewardsItems();
        const auto above = std::ranges::find_if(all, [&](const auto& item) { return item.rankLevel > level; });
        // The row before the first higher level is the wanted one. With levels 1 to 10 and level 4
        // wanted, above is at index 4 and the grid scrolls to 3; with nothing higher it scrolls to
        // the last row. If above is the very first row, or the list is empty, there is no row
        // before it and no scroll.
        if (above != all.begin()) listView.ScrollTo(static_cast<int>(above - all.begin()) - 1);
    }
};
REGISTER_FORM(PvpRankLevelReward);

}  // namespace
}  // namespace kelvrax
