// The pass of a game: its layers, and what each of its two tracks costs. A tap on any reward that waits takes all.
#include "data/player/rewards/RewardUtil.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "framework/text/NumberUtil.h"
#include "minigames/hall/MiniGameForm.h"
#include "minigames/hall/MiniGamePass.h"
#include "store/MyIAPManager.h"
#include "ui/ItemView.h"
#include "ui/items/ShowQuest.h"
#include "ui/rewards/ShowRewards.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

struct MiniGamePassPrize {
    std::string rewards;
    bool isBought = false, isClaimed = false, canClaim = false;
};
struct MiniGamePassItemData {
    const MiniGame* game = nullptr;
    LadderStep step;
    bool isReached = false, isHighest = false;  // of those that are reached
    std::array<MiniGamePassPrize, 2> prizes;    // premium, ultimate
};

class MiniGamePassRewardItem final : public ItemView<MiniGamePassPrize> {
    UI_NODE(List<CommonItemData>, rewardNode);
    UI_NODE(Node, lockNode);
    UI_NODE(Node, receivedNode);
    UI_NODE(Node, glowAnimation);

    void OnShow() override {
        rewardNode.Clear();
        for (const RewardsDto& reward : RewardUtil::Read(Data().rewards)) rewardNode.Add(GoodsOf(reward));
        lockNode.SetActive(!Data().isBought && !Data().isClaimed);
        receivedNode.SetActive(Data().isClaimed);
        glowAnimation.SetActive(Data().canClaim);
    }
};
REGISTER_ITEM(MiniGamePassRewardItem);

class MiniGamePassItem final : public ItemView<MiniGamePassItemData> {
    UI_NODE(Label, pointNumTMp);
    UI_NODE(Node, greyMaskObj);
    UI_NODE(Node, lineObj);
    UI_NODE(Node, lineObj2);
    static constexpr const char* Sides[] = {"Left", "Right"};

    void OnInit() override {
        for (const std::string side : Sides) Click(Bind<Button>("btnClaim" + side), &MiniGamePassItem::OnClaim);
    }
    void OnShow() override {
        const MiniGamePassItemData& layer = Data();
        constexpr const char* Icons[] = {"Island", "Golf", "Bingo", "Pvp", "DragonNestMagicOrb"};
        for (std::size_t i = 0; i < std::size(Icons); ++i)
            Bind<Node>(fmt::format("iconGroup{}", i)).SetActive(std::string_view(layer.game->name) == Icons[i]);
        pointNumTMp.SetText(std::to_string(layer.step.need));
        greyMaskObj.SetActive(!layer.isReached);
        lineObj2.SetActive(layer.isReached);
        lineObj.SetActive(layer.isHighest);
        for (std::size_t track = 0; track < layer.prizes.size(); ++track) {
            const std::string side = Sides[track];
            Bind<List<MiniGamePassPrize>>("miniGamePassRewardItem" + side).Show(std::vector{layer.prizes[track]});
            Bind<Node>("btnClaim" + side).SetActive(layer.prizes[track].canClaim);
        }
    }
    Task<> OnClaim() {
        const Ladder pass = PassRewards(*Data().game);
        const std::vector<RewardsDto> given = co_await pass.ClaimAll();
        ShowRewards(given);
    }
};
REGISTER_ITEM(MiniGamePassItem);

class MiniGamePass final : public MiniGameForm {
    UI_NODE(Node, timeNode);
    UI_NODE(TimerWrapper, timerWrapper);
    UI_NODE(Label, curPointNumTmp);
    UI_NODE(engine::ScrollView, showScroll);
    UI_NODE(List<MiniGamePassItemData>, contentTF);

    struct Track {
        int track;
        const char *buy, *price, *owned, *atOnce, *count, *detail;
    };
    static constexpr Track Tracks[] = {{PremiumTrack, "premiumBtn", "premiumPriceTmp", "premiumOwned",
                                        "lastItemObjLeftObj", "lastItemObjLeftNumTmp", "lastItemObjLeftBtn"},
                                       {UltimateTrack, "ultimatetn", "ultimatePriceTmp", "ultimateOwned",
                                        "lastItemObjRightObj", "lastItemObjRightNumTmp", "lastItemObjRightBtn"}};

    void OnInit() override {
        for (const Track& track : Tracks) {
            Click(Bind<Button>(track.buy), [this, &track] { MyIAPManager::Purchase(ProductOf(track)); });
            Click(Bind<Button>(track.detail),
                  [this] { ShowRewardDetail(RewardUtil::GetMaterialReward(Game().coin, 1)); });
        }
    }
    void OnOpen() override {
        MiniGameForm::OnOpen();
        engine::Layout::RebuildNow(GetNode());
        ScrollToReached();
    }
    void OnRefresh() override {
        timeNode.SetActive(Game().Run().Now() == EventRun::Open);
        timerWrapper.SetEndAt(Game().Run().EndsAt());
        curPointNumTmp.SetText(NumberUtil::coverNegativeNumber(static_cast<double>(Game().Points())));
        contentTF.Show(Layers());
        for (const Track& track : Tracks) ShowTrack(track);
    }

    int ProductOf(const Track& track) const { return Game().passes[static_cast<std::size_t>(track.track - 1)]; }
    void ShowTrack(const Track& track) {
        const std::vector<MiniGamePassRewardRecord> layers = GetMiniGamePassRewards(Game());
        const bool isBought = GetMiniGamePassPurchased(Game(), track.track);
        for (const char* part : {track.buy, track.atOnce}) Bind<Node>(part).SetActive(!isBought);
        Bind<Node>(track.owned).SetActive(isBought);
        const IAPSkuItem* product = MyIAPManager::GetProduct(ProductOf(track));
        if (product) Bind<Label>(track.price).SetText(product->formatPrice);
        std::int64_t coins = 0;
        if (!layers.empty())
            for (const RewardsDto& reward :
                 RewardUtil::Read(track.track == PremiumTrack ? layers.back().rewards1 : layers.back().rewards2))
                if (reward.Id() == Game().coin) coins = reward.GetCount();
        Bind<Label>(track.count).SetText(fmt::format("X{}", coins));
    }

    std::vector<MiniGamePassItemData> Layers() const {
        const Ladder pass = PassRewards(Game());
        const std::vector<Ladder::Claim> due = pass.Due(), claimed = pass.claimed();
        std::vector<MiniGamePassItemData> layers;
        for (const LadderStep& step : pass.steps()) {
            MiniGamePassItemData layer{&Game(), step, step.need <= pass.reached()};
            layer.isHighest = layer.isReached || layers.empty();
            if (layer.isHighest && !layers.empty()) layers.back().isHighest = false;
            for (const int track : {PremiumTrack, UltimateTrack}) {
                const Ladder::Claim claim{step.id, track};
                layer.prizes[static_cast<std::size_t>(track - 1)] = {
                    .rewards = step.rewards[static_cast<std::size_t>(track)],
                    .isBought = pass.owns(track),
                    .isClaimed = std::ranges::count(claimed, claim) > 0,
                    .canClaim = std::ranges::count(due, claim) > 0};
            }
            layers.push_back(std::move(layer));
        }
        return layers;
    }

    // The first and the last layers have the list at its ends.
    void ScrollToReached() {
        const std::vector<MiniGamePassItemData> layers = Layers();
        const auto highest = std::ranges::find_if(layers, &MiniGamePassItemData::isHighest);
        const auto reached = static_cast<int>(highest - layers.begin()) + 1, all = static_cast<int>(layers.size()) + 1;
        const float place = reached <= 4        ? 1
                            : reached < all - 3 ? 1 - static_cast<float>(reached) / static_cast<float>(all)
                                                : 0;
        showScroll.SetPosition({0, place});
    }
};
REGISTER_FORM(MiniGamePass);

}  // namespace
}  // namespace kelvrax
