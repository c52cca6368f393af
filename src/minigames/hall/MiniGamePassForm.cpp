// The pass of a game: its layers, and what each of its two tracks costs. A tap on any reward that waits takes all.
#include "commerce/passes/PassLayerItem.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "framework/text/NumberUtil.h"
#include "minigames/hall/MiniGameForm.h"
#include "minigames/hall/MiniGamePass.h"
#include "store/MyIAPManager.h"
#include "ui/rewards/CommonRewardItem.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

class MiniGamePassItem final : public PassLayerItem {
    UI_NODE(Node, imgPoints);
    void OnShow() override {
        PassLayerItem::OnShow();
        // The picture follows the game whose window holds this row, so one kind of row serves them
        // all.
        Markup::Set(imgPoints, "src", fmt::format("item.{}", MiniGame::Of(Owner<engine::UIForm>()).points));
    }
};
REGISTER_ITEM(MiniGamePassItem);

class MiniGamePass final : public MiniGameForm {
    UI_NODE(Node, timeNode);
    UI_NODE(TimerWrapper, timerWrapper);
    UI_NODE(Label, curPointNumTmp);
    UI_NODE(engine::ScrollView, showScroll);
    UI_NODE(LadderList, contentTF);

    struct Track {
        int track;
        const char *buy, *price, *owned, *atOnce, *count, *detail;
    };
    // Static, so the references to its entries that the taps from OnInit hold stay valid. One
    // entry for each track lets the same code show both.
    static constexpr Track Tracks[] = {{PremiumTrack, "premiumBtn", "premiumPriceTmp", "premiumOwned",
                                        "lastItemObjLeftObj", "lastItemObjLeftNumTmp", "lastItemObjLeftBtn"},
                                       {UltimateTrack, "ultimatetn", "ultimatePriceTmp", "ultimateOwned",
                                        "lastItemObjRightObj", "lastItemObjRightNumTmp", "lastItemObjRightBtn"}};

    void OnInit() override {
        for (const Track& track : Tracks) {
            Click(Bind<Button>(track.buy), [this, &track] { MyIAPManager::Purchase(ProductOf(track)); });
            // The coins are counted at the tap, so the detail shows the layers of that moment.
            Click(Bind<Button>(track.detail),
                  [this, &track] { ShowRewardDetail(RewardUtil::GetMaterialReward(Game().coin, CoinsOf(track))); });
        }
    }
    // The order matters: the base fills the list, the layout then works out its size, and only
    // after that is the place set. Later refreshes don't scroll, so the player stays where they
    // were.
    void OnOpen() override {
        MiniGameForm::OnOpen();
        engine::Layout::RebuildNow(GetNode());
        ScrollToReached();
    }
    void OnRefresh() override {
        // The window stays as long as the run is on, but the time shows only in its open phase.
        timeNode.SetActive(Game().Run().Now() == EventRun::Open);
        timerWrapper.SetEndAt(Game().Run().EndsAt());
        curPointNumTmp.SetText(NumberUtil::coverNegativeNumber(static_cast<double>(Game().Points())));
        contentTF.Show(PassRewards(Game()));
        for (const Track& track : Tracks) ShowTrack(track);
    }

    int ProductOf(const Track& track) const { return Game().passes[static_cast<std::size_t>(track.track - 1)]; }
    std::int64_t CoinsOf(const Track& track) const {  // which its last layer brings
        const std::vector<MiniGamePassRewardRecord> layers = GetMiniGamePassRewards(Game());
        // Without a pass there is no last layer to look into, and back() of an empty vector is
        // undefined.
        if (layers.empty()) return 0;
        const auto& last = track.track == PremiumTrack ? layers.back().rewards1 : layers.back().rewards2;
        std::int64_t coins = 0;
        for (const RewardsDto& reward : RewardUtil::Read(last))
            if (reward.Id() == Game().coin) coins = reward.GetCount();
        return coins;
    }
    void ShowTrack(const Track& track) {
        const bool isBought = GetMiniGamePassPurchased(Game(), track.track);
        // The button and what the purchase brings at once give way together to the owned mark.
        for (const char* part : {track.buy, track.atOnce}) Bind<Node>(part).SetActive(!isBought);
        Bind<Node>(track.owned).SetActive(isBought);
        const IAPSkuItem* product = MyIAPManager::GetProduct(ProductOf(track));
        // Until there is a product the price keeps its text.
        if (product) Bind<Label>(track.price).SetText(product->formatPrice);
        Bind<Label>(track.count).SetText(fmt::format("X{}", CoinsOf(track)));
    }

    // The first and the last layers have the list at its ends.
    void ScrollToReached() {
        const auto steps = PassRewards(Game()).steps();
        const auto isReached = [now = Game().Points()](const LadderStep& step) { return step.need <= now; };
        const auto reached = std::ranges::count_if(steps, isReached), all = std::ssize(steps) + 1;
        // 1 is the start of the list, 0 its end. With 30 steps all is 31: up to 4 reached give 1,
        // 10 give 1 - 10/31, about 0.68, and 28 or more give 0. Without steps none is reached,
        // which gives 1.
        const float place = reached <= 4        ? 1
                            : reached < all - 3 ? 1 - static_cast<float>(reached) / static_cast<float>(all)
                                                : 0;
        showScroll.SetPosition({0, place});
    }
};
REGISTER_FORM(MiniGamePass);

}  // namespace
}  // namespace kelvrax
