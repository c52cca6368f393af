// The season's pass: its layers with a free reward and two for who has bought their tracks. A tap on any that waits
// takes all of them.
#include "data/player/Dots.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/store/DataStore.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "modes/arena/ArenaPass.h"
#include "modes/arena/ArenaSeason.h"
#include "store/MyIAPManager.h"
#include "ui/Form.h"
#include "ui/ladders/LadderList.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

// Draws the season's pass as a ladder of rewards, with the points so far, a countdown and the sale
// of its two paid tracks. OnOpen subscribes to player changes, and each of them runs RefreshView,
// which reads the pass, the points and the opened tracks anew, so the form keeps no copy that
// could grow stale. When the settlement of the season ends, the form closes itself.
class PvpPassView final : public Form<> {
    UI_NODE(LadderList, passList);
    UI_NODE(engine::ScrollView, passScroll);
    UI_NODE(Label, curPointNumTmp);
    UI_NODE(TimerWrapper, timerWrapper);
    UI_NODE(Button, premiumBtn);
    UI_NODE(Button, ultimateBtn);

    void OnInit() override {
        Click(premiumBtn, [] { MyIAPManager::Purchase(static_cast<int>(EnumStore::PvpPassPremium)); });
        Click(ultimateBtn, [] { MyIAPManager::Purchase(static_cast<int>(EnumStore::PvpPassUltimate)); });
    }
    void OnOpen() override {
        Dot::Watch();
        On<PlayerChangedEventArgs>([this](const PlayerChangedEventArgs&) { RefreshView(); });
        timerWrapper.SetEndAt(ArenaSeason::Instance().CurrentSeasonInfo().settlementEndTime, [this] {
            Close();
            return true;
        });
        RefreshView();
        // The rows were filled only a moment ago, so the layout is settled here before the scroll
        // below goes by their places.
        engine::Layout::RebuildNow(GetNode());
        if (const View* due = passList.FirstDue()) passScroll.ShowFirst(due->GetNode());
    }
    void RefreshView() {
        // A season without a pass record gets an empty one, so both tracks are still drawn.
        const PvpPassDto pass = ArenaSeason::Instance().CurrentSeasonInfo().passDto.value_or(PvpPassDto{});
        curPointNumTmp.SetText(std::to_string(ArenaSeason::Instance().PassPoint()));
        passList.Show(ArenaPass::Rewards());
        ShowTrack("premium", PvpPassTier::Premium, EnumStore::PvpPassPremium, pass.premiumReward);
        ShowTrack("ultimate", PvpPassTier::Ultimate, EnumStore::PvpPassUltimate, pass.ultimateReward);
    }
    // The name is the prefix of the nodes in the layout: "premium" leads to premiumPriceTmp,
    // premiumBtn, premiumOwned and so on. Renaming a node there breaks the lookup here.
    void ShowTrack(const std::string& name, PvpPassTier tier, EnumStore store, const std::string& atOnce) {
        const IAPSkuItem* product = MyIAPManager::GetProduct(static_cast<int>(store));
        // Without a product the price label keeps the text it had.
        if (product) Bind<Label>(name + "PriceTmp").SetText(product->formatPrice);
        const auto reward = RewardUtil::ParseReward(atOnce);
        if (reward) Bind<Label>(name + "UnlockRewardTmp").SetText(fmt::format("x{}", reward->second));
        const bool isOpen = ArenaPass::HasUnlocked(tier);
        for (const char* part : {"Btn", "UnlockRewardObj"}) Bind<Node>(name + part).SetActive(!isOpen);
        Bind<Node>(name + "Owned").SetActive(isOpen);
    }
};
REGISTER_FORM(PvpPassView);

}  // namespace
}  // namespace kelvrax
