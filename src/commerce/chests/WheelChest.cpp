/*
 * Shows a chest whose draws are made by WheelController, and opens it once or ten times. A press
 * goes to Open, which looks up the wheel, has LuckDraw carry out the draw, refreshes the view and
 * hands the rewards to Present. What differs between chests, such as the event, the way to pay and
 * the certain prizes, comes from kind_. Refresh reads the wheel's state once and passes it to each
 * part of the view, so prices, counts and end time belong together.
 */
#include "commerce/chests/WheelChest.h"

#include "commerce/chests/ChestOpening.h"
#include "data/player/Dots.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/ShowOdds.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {

void WheelChest::OnInit() {
    const WheelSpins one{.EventId = kind_.event, .Method = kind_.method};
    const WheelSpins ten{.EventId = kind_.event, .Count = 10, .Method = kind_.method};
    Click(singleDraw, [this, one] { return Open(one); });
    Click(tenDraws, [this, ten] { return Open(ten); });
    Click(detailNodeBtn, [this] { ShowOdds(GetRewardProbabilities()); });
}

void WheelChest::OnShow() {
    Refresh();
    On<PlayerChangedEventArgs>([this](const auto&) { Refresh(); });
}

Task<> WheelChest::Open(WheelSpins spins) {
    if (TellIfBarred()) co_return;
    // Looked up at each press, since the view may have been open for longer than the event lasts.
    // The spins were passed by value, so the ones kept by the buttons stay without an id.
    spins.WheelId = WheelController::Info(spins.EventId).WheelId;
    if (spins.WheelId == 0) co_return ShowTip("Open Chest Failed");  // its days have just ended
    const LotteryReturnDto drawn = co_await WheelController::LuckDraw(spins);
    // Asked before the general failure, so that the player hears what is lacking.
    if (drawn.Missing) co_return TellMissing(drawn.Missing);
    if (!drawn) co_return ShowTip("Open Chest Failed");
    // The deed is optional, and ten draws count as ten.
    if (kind_.deed) Did(*kind_.deed, spins.Count);
    Refresh();
    Present(drawn.RewardsDtos);
}

RewardProbabilityPageVo WheelChest::GetRewardProbabilities() const {
    return WheelController::GetProbabilityPageData(kind_.event);
}

// ---- the view

void WheelChest::Refresh() {
    const WheelFullInfoDto wheel = WheelController::Info(kind_.event);
    // A wheel that isn't enabled leaves the view as it was last filled.
    if (!wheel.Enabled) return;
    ShowPrices(wheel);
    ShowCertain(wheel);
    ShowBest(wheel);
    // EndSec is in seconds, and the timer is given milliseconds.
    if (auto* left = Find<TimerWrapper>("timerWrapper")) left->SetEndAt(wheel.EndSec * 1000);
}

void WheelChest::ShowPrices(const WheelFullInfoDto& wheel) {
    const bool forGems = kind_.method == ExtractionMethod::Diamond;
    const int paid = forGems ? static_cast<int>(EnumMaterial::gem) : wheel.Ticket;
    // Gem prices come from the wheel, so ten draws may cost less than ten single ones. With
    // tickets a draw takes one, and ten take 10.
    singleDraw.Need(paid, forGems ? wheel.Gem4One : 1);
    tenDraws.Need(paid, forGems ? wheel.Gem4Ten : 10);
    for (PriceButton* draw : {&singleDraw, &tenDraws}) draw->GetNode().Get<Button>()->SetCosts(forGems);
    const int tickets = forGems ? 0 : MaterialDataManager::GetMaterialCount(wheel.Ticket);
    singleDrawPrice.SetText(forGems ? std::to_string(wheel.Gem4One) : fmt::format("{}/1", tickets));
    tenDrawsPrice.SetText(forGems ? std::to_string(wheel.Gem4Ten) : fmt::format("{}/10", tickets));
}

void WheelChest::ShowCertain(const WheelFullInfoDto& wheel) {
    for (const Certain& certain : kind_.certain) {
        auto& label = Bind<Label>(certain.label);
        const auto left = wheel.ObtainsAfter.find(certain.prize);
        // Without an entry for the prize the label's parent is hidden, and with it whatever else
        // stands in that row.
        label.GetNode().Parent()->SetActive(left != wheel.ObtainsAfter.end());
        if (left != wheel.ObtainsAfter.end()) label.SetTerm(certain.term, left->second);
    }
}

// Chests of a few days show what they are there for.
void WheelChest::ShowBest(const WheelFullInfoDto& wheel) {
    auto* list = Find<List<RewardsDto>>("upListRoot");
    const auto best = std::ranges::find_if(
        wheel.WheelItems, [](const WheelProbabilityDto& item) { return !item.Row->RandomRewards.empty(); });
    // The list is filled only while it is empty, so later refreshes don't build it again. The
    // first item with random rewards supplies it.
    if (list && list->Views().empty() && best != wheel.WheelItems.end())
        list->Show(RewardUtil::Read(best->Row->RandomRewards));
}

}  // namespace kelvrax
