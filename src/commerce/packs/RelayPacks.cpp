// Chains of packs for money, gems or an advert: the rush for shards, and the relay that some still have.
#include "commerce/packs/BagButton.h"
#include "commerce/packs/PackChain.h"
#include "commerce/packs/PackForm.h"
#include "data/player/MemberInfo.h"
#include "ui/ItemView.h"
#include "ui/rewards/CommonRewardItem.h"

namespace kelvrax {
namespace {

// Pairs a reward with the state of its step, because the view of a reward sees just its own record
// and not the step around it.
struct RelayReward {
    RewardsDto Reward;
    bool IsNext = false;
};

class RelayRewardItem final : public ItemView<RelayReward> {
    UI_NODE(Button, containerNode);
    UI_NODE(Node, highlightNode);

    void OnInit() override {
        // Data() is read at the click, so one handler set in OnInit serves whichever reward the
        // view shows by then.
        Click(containerNode, [this] { ShowRewardDetail(Data().Reward); });
    }
    void OnShow() override {
        ShowRewardIn(containerNode.GetNode(), Data().Reward);
        highlightNode.SetActive(Data().IsNext);
    }
};
REGISTER_ITEM(RelayRewardItem);

class RelayPackItem final : public ItemView<PackStep> {
    UI_NODE(Label, indexText);
    UI_NODE(Node, highlight);
    UI_NODE(Node, buyBg);
    UI_NODE(Node, exchangeBg);
    UI_NODE(Node, adBg);
    UI_NODE(Node, greyForeground);
    UI_NODE(Node, claimedNode);
    UI_NODE(Node, lockNode);
    UI_NODE(Node, arrowNode);
    UI_NODE(BagButton, buyButton);
    UI_NODE(BagButton, exchangeButton);
    UI_NODE(BagButton, adButton);
    UI_NODE(List<RelayReward>, containerNode);

    void OnShow() override {
        const PackStep& step = Data();
        const bool isNext = step.Now == PackStep::Next, isClaimed = step.Now == PackStep::Claimed;
        indexText.SetText(std::to_string(step.Index));
        highlight.SetActive(isNext);
        greyForeground.SetActive(isClaimed);
        claimedNode.SetActive(isClaimed);
        lockNode.SetActive(step.Now == PackStep::Locked);
        // Goes by IsFirst and not by Index: in a trimmed chain the first one shown may be step 5.
        arrowNode.SetActive(!step.IsFirst);
        std::vector<RelayReward> rewards;
        for (const RewardsDto& reward : step.Bag.Rewards) rewards.push_back({reward, isNext});
        containerNode.Show(rewards);
        // Each call compares the bag's type with one way of paying, so at most one of the three
        // backgrounds is on.
        ShowWay(buyBg, buyButton, GiftBagType::Buy);
        ShowWay(exchangeBg, exchangeButton, GiftBagType::DiamondExchange);
        ShowWay(adBg, adButton, GiftBagType::AdExchange);
    }

    void ShowWay(Node& look, BagButton& button, GiftBagType way) {
        look.SetActive(Data().Bag.BagType == static_cast<int>(way));
        button.ShowFor(Data().Bag, way, {.placement = "RelayPack"});
        // Comes after ShowFor, so that a claimed step ends up without a button whatever ShowFor
        // made of it.
        if (Data().Now == PackStep::Claimed) button.GetNode().SetActive(false);
    }
};
REGISTER_ITEM(RelayPackItem);

class RelayPack final : public PackForm {
    static constexpr int Relay = 7, SeenOfRelay = 4;

    UI_NODE(Node, firstLoopTexts);
    UI_NODE(Node, nextLoopTexts);
    UI_NODE(PackChain, itemContainer);

    void ShowPack(const GiftActivityVo& pack) override {
        firstLoopTexts.SetActive(pack.LoopCount == 0);
        nextLoopTexts.SetActive(pack.LoopCount > 0);
        // Activity 7 shows at most four steps, from the next one on where enough are left. Other
        // activities show the whole chain and note the rush.
        if (pack.Id == Relay) return itemContainer.ShowSome(pack, SeenOfRelay);
        itemContainer.Show(pack);
        NoteRush();
    }

    // From now on the rush no longer waits for a travel package after the relay.
    static void NoteRush() {
        // ShowPack can run again on a refresh; with this check the member record is not written
        // again once the state is 1.
        if (MemberInfo::Get().SlimeShardsRushPackState == 1) return;
        MemberInfo::Change([](MemberInfoDto& member) { member.SlimeShardsRushPackState = 1; });
    }
};
REGISTER_FORM(RelayPack);

}  // namespace
}  // namespace kelvrax
