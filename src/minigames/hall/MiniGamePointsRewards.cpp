// The list of what points bring.
#include <algorithm>

#include "engine/draw/Bar.h"
#include "minigames/hall/MiniGameForm.h"
#include "minigames/hall/MiniGamePoints.h"
#include "ui/ItemView.h"
#include "ui/items/ShowQuest.h"

namespace kelvrax {
namespace {

// One step as a row. The form below uses it for both its lists, and ShowCompleteType decides the
// wording and whether the slider stays.
class IslandPointsRewardItem final : public ItemView<IslandPointsRewardDto> {
    UI_NODE(Label, titleText);
    UI_NODE(Node, percentSlider);

    void OnShow() override {
        const IslandPointsRewardDto& line = Data();
        ShowQuest(*this, {.NowCondition = line.NowCondition,
                          .TotalCondition = line.TotalCondition,
                          .RewardsDtos = line.RewardsDtos});
        // A repeating step has no slider, only its counts.
        if (!line.ShowCompleteType) percentSlider.SetActive(false);
        // What is shown stops at the goal: 130 points towards 100 read as 100/100.
        for (const char* count : {"percentCount", "percentFullCount"})
            Bind<Label>(count).SetText(
                fmt::format("{}/{}", std::min(line.NowCondition, line.TotalCondition), line.TotalCondition));
        std::string title =
            Texts::Get(line.ShowCompleteType ? "DFWHome/Reach XXX Points" : "DFWHome/Cycle Once Every XXX Points");
        constexpr std::string_view Number = "XXX";
        // Just the first XXX is replaced: "Reach XXX Points" with a total of 500 becomes "Reach
        // 500 Points". A text without XXX is shown as it is.
        if (const std::size_t at = title.find(Number); at != title.npos)
            title.replace(at, Number.size(), std::to_string(line.TotalCondition));
        titleText.SetText(title);
    }
};
REGISTER_ITEM(IslandPointsRewardItem);

class IslandPointsRewards final : public MiniGameForm {
    UI_NODE(Label, currentRoundText);
    UI_NODE(List<IslandPointsRewardDto>, rewardsContent);
    UI_NODE(Label, cycleTitleText);
    UI_NODE(List<IslandPointsRewardDto>, CycleRewardsContent);

    void OnRefresh() override {
        currentRoundText.SetText(fmt::format("{} {}", Texts::Get("DFWHome/Current Points:"), Game().Points()));
        rewardsContent.Show(GetPointsRewardInfo(Game()));
        const auto again = GetPointsRewardInfoCycle(Game());
        std::string title = Texts::Get("Home/Additional Rewards");
        // Counted only where the repeats have an end: 2 of 5 adds (2/5), while a LoopNum of 0
        // leaves the bare title.
        if (again && again->LoopNum > 0) title += fmt::format("({}/{})", again->ReceiveLoopNum, again->LoopNum);
        cycleTitleText.SetText(title);
        // Emptied first, so that a refresh doesn't put a second line under the old one, and a game
        // without a repeating step ends with an empty list.
        CycleRewardsContent.Clear();
        if (again) CycleRewardsContent.Add(*again);
    }
};
REGISTER_FORM(IslandPointsRewards);

}  // namespace
}  // namespace kelvrax
