// The season's pass: its layers with a free reward and two for who has bought their tracks. A tap on any that waits
// takes all of them.
#include "data/player/Dots.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/store/DataStore.h"
#include "modes/arena/ArenaPass.h"
#include "modes/arena/ArenaSeason.h"
#include "store/MyIAPManager.h"
#include "ui/Form.h"
#include "ui/items/CommonItem.h"
#include "ui/items/ShowQuest.h"
#include "ui/rewards/ShowRewards.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

struct PassPrize {
    std::string rewards;
    bool isBought = false, isClaimed = false, canClaim = false;
};
struct PassLayer {
    LadderStep step;
    bool isReached = false, isHighest = false;  // of those that are reached
    std::array<PassPrize, 3> prizes;            // by PvpPassTier
};

std::vector<PassLayer> LayersOf(const Ladder& pass) {
    const auto due = pass.Due();
    std::vector<PassLayer> layers;
    for (const LadderStep& step : pass.steps()) {
        PassLayer layer{step, step.need <= pass.reached()};
        if (layer.isReached && !layers.empty()) layers.back().isHighest = false;
        layer.isHighest = layer.isReached;
        for (int track = 0; track < 3; ++track) {
            const Ladder::Claim claim{step.id, track};
            layer.prizes[static_cast<std::size_t>(track)] = {.rewards = step.rewards[static_cast<std::size_t>(track)],
                                                             .isBought = pass.owns(track),
                                                             .isClaimed = pass.IsClaimed(claim),
                                                             .canClaim = std::ranges::find(due, claim) != due.end()};
        }
        layers.push_back(std::move(layer));
    }
    return layers;
}

class PvpPassRewardItem final : public ItemView<PassPrize> {
    UI_NODE(List<CommonItemData>, rewardNode);
    UI_NODE(Node, lockNode);
    UI_NODE(Node, receivedNode);
    UI_NODE(Node, canClaimAnim);

    void OnShow() override {
        rewardNode.Clear();
        for (const RewardsDto& reward : RewardUtil::Read(Data().rewards)) rewardNode.Add(GoodsOf(reward));
        lockNode.SetActive(!Data().isBought && !Data().isClaimed);
        receivedNode.SetActive(Data().isClaimed);
        canClaimAnim.SetActive(Data().canClaim);
    }
};
REGISTER_ITEM(PvpPassRewardItem);

class PvpPassItem final : public ItemView<PassLayer> {
    UI_NODE(Label, layerNumTmp);
    UI_NODE(Label, pointNumTmp);
    UI_NODE(Node, greyMaskObj);
    UI_NODE(Node, lineObj);
    UI_NODE(Node, lineObj2);
    static constexpr const char* Tracks[] = {"free", "premium", "ultimate"};

    void OnInit() override {
        for (const std::string track : Tracks) Click(Bind<Button>(track + "ClaimBtn"), &PvpPassItem::OnClaimBtnClick);
    }
    void OnShow() override {
        const PassLayer& layer = Data();
        layerNumTmp.SetText(std::to_string(layer.step.id));
        pointNumTmp.SetText(std::to_string(layer.step.need));
        greyMaskObj.SetActive(!layer.isReached);
        lineObj2.SetActive(layer.isReached);
        lineObj.SetActive(layer.isHighest);
        for (std::size_t track = 0; track < layer.prizes.size(); ++track) {
            const std::string name = Tracks[track];
            Bind<List<PassPrize>>(name + "RewardItem").Show(std::vector{layer.prizes[track]});
            Bind<Button>(name + "ClaimBtn").GetNode().SetActive(layer.prizes[track].canClaim);
        }
    }
    Task<> OnClaimBtnClick() {
        const Ladder pass = ArenaPass::Rewards();
        const auto rewards = co_await pass.ClaimAll();
        if (!rewards.empty()) ShowRewards(RewardUtil::MergeRewards(rewards));
    }
};
REGISTER_ITEM(PvpPassItem);

class PvpPassView final : public Form<> {
    UI_NODE(ViewAreaLoadGrid<PassLayer>, passList);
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
        const auto& layers = passList.ItemsData();
        const auto due = std::ranges::find_if(
            layers, [](const PassLayer& layer) { return std::ranges::any_of(layer.prizes, &PassPrize::canClaim); });
        if (due != layers.end()) passList.ScrollTo(static_cast<int>(due - layers.begin()));
    }
    void RefreshView() {
        const PvpPassDto pass = ArenaSeason::Instance().CurrentSeasonInfo().passDto.value_or(PvpPassDto{});
        curPointNumTmp.SetText(std::to_string(ArenaSeason::Instance().PassPoint()));
        passList.SetData(LayersOf(ArenaPass::Rewards()));
        ShowTrack("premium", PvpPassTier::Premium, EnumStore::PvpPassPremium, pass.premiumReward);
        ShowTrack("ultimate", PvpPassTier::Ultimate, EnumStore::PvpPassUltimate, pass.ultimateReward);
    }
    void ShowTrack(const std::string& name, PvpPassTier tier, EnumStore store, const std::string& atOnce) {
        const IAPSkuItem* product = MyIAPManager::GetProduct(static_cast<int>(store));
        if (product) Bind<Label>(name + "PriceTmp").SetText(product->formatPrice);
        const auto reward = RewardUtil::ParseReward(atOnce);
        if (reward) Bind<Label>(name + "UnlockRewardTmp").SetText(fmt::format("x{}", reward->second));
        const bool isOpen = ArenaPass::HasUnlocked(tier);
        for (const char* part : {"Btn", "UnlockRewardObj"}) Bind<Node>(name + part).SetActive(!isOpen);
    }
};
REGISTER_FORM(PvpPassView);

}  // namespace
}  // namespace kelvrax
