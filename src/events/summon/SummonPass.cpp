// The pass of an event that sells draws: a free and a paid reward for each of its days.
#include "commerce/passes/PassRewardItem.h"
#include "data/player/Dots.h"
#include "data/player/ladders/BoughtPass.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "events/summon/SummonForm.h"
#include "store/DeliverGoodsUtility.h"
#include "store/MyIAPManager.h"
#include "ui/ladders/LadderList.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

void GivePass(const PaidGoods& goods) {
    const SummonEvent* event = SummonEvent::OfPass(goods.row.Id);
    event->BuyPass();
    DBComponent::AfterCommit([pass = event->passMaterial] {
        Fire(DotsChanged{});
        ShowRewards({RewardUtil::GetMaterialReward(pass, 1)});
    });
}
void TakePass(const PaidGoods& goods) {
    SummonEvent::OfPass(goods.row.Id)->TakeBackPass();
}
bool IsPassOnSale(const StoreData& row) {
    return SummonEvent::OfPass(row.Id)->Run().Now() == EventRun::Open;
}
REGISTER_GOODS(ChristmasPass, GivePass, TakePass, nullptr, IsPassOnSale);
REGISTER_GOODS(RelicSummonPass, GivePass, TakePass, nullptr, IsPassOnSale);
const bool passesKnown = BoughtPass::Add([] { return SummonEvent::Christmas.Pass(); }) &&
                         BoughtPass::Add([] { return SummonEvent::Relics.Pass(); });

struct PassDay {
    int number = 0;
    bool isReached = false, isToday = false;
    std::vector<PassReward> tracks;  // free, paid
};

class SummonPassItem final : public ItemView<PassDay> {
    UI_NODE(List<PassReward>, leftRewardItem);
    UI_NODE(List<PassReward>, rightRewardItem);
    UI_NODE(Label, pointNumTMp);
    UI_NODE(Node, greyMaskObj);
    UI_NODE(Node, lineObj);
    UI_NODE(Node, lineObj2);
    UI_NODE(Button, btnClaimLeft);
    UI_NODE(Button, btnClaimRight);

    void OnInit() override;
    void OnShow() override {
        const PassDay& day = Data();
        pointNumTMp.SetText(std::to_string(day.number));
        greyMaskObj.SetActive(!day.isReached);
        lineObj2.SetActive(day.isReached);
        lineObj.SetActive(day.isToday);
        ShowTrack(day.tracks.at(0), leftRewardItem, btnClaimLeft);
        ShowTrack(day.tracks.at(1), rightRewardItem, btnClaimRight);
    }
    static void ShowTrack(const PassReward& reward, List<PassReward>& cell, Button& claim) {
        cell.Show(std::vector{reward});
        claim.GetNode().SetActive(reward.State == PassRewardState::Claimable);
    }
};
REGISTER_ITEM(SummonPassItem);

class SummonPass final : public SummonForm {
public:
    Task<> Claim() {
        const std::vector<RewardsDto> rewards = co_await Summon().Pass().ClaimAll();
        if (!rewards.empty()) ShowRewards(rewards);
    }

private:
    UI_NODE(List<PassDay>, contentTF);
    UI_NODE(engine::ScrollView, showScroll);
    UI_NODE(Button, freeBtn);
    UI_NODE(Node, freeGreyBtn);
    UI_NODE(Button, ultimatetn);
    UI_NODE(Button, ultimateGreyBtn);
    UI_NODE(Label, ultimatePriceTmp);
    UI_NODE(Label, ultimatePriceGreyTmp);

    void OnInit() override {
        Click(freeBtn, &SummonPass::Claim);
        Click(ultimatetn, [this] { MyIAPManager::Purchase(Summon().passInStore); });
        Click(ultimateGreyBtn, [this] { Forms().TellClosed("Pass is closed."); });
    }
    void OnOpen() override {
        EventForm::OnOpen();
        engine::Layout::RebuildNow(GetNode());
        for (View* day : contentTF.Views())
            if (contentTF.RecordOf(*day).isToday) showScroll.Show(day->GetNode());
    }

    void OnRefresh() override {
        ShowOpenTime();
        const Ladder pass = Summon().Pass();
        std::vector<PassDay> days;
        for (const LadderStep& step : pass.steps()) days.push_back(DayOf(pass, step));
        contentTF.Show(days);
        freeBtn.GetNode().SetActive(pass.HasReward());
        freeGreyBtn.SetActive(!pass.HasReward());
        ShowPrice();
    }
    PassDay DayOf(const Ladder& pass, const LadderStep& step) const {
        const std::int64_t today = pass.reached();
        PassDay day{step.id, step.need <= today, step.need == today, {}};
        for (int track = 0; track < 2; ++track) {
            const auto rewards = RewardUtil::Read(step.rewards.at(static_cast<std::size_t>(track)));
            const bool isOwned = pass.owns(track);
            const auto state = pass.IsClaimed({step.id, track}) ? PassRewardState::Claimed
                               : day.isReached && isOwned       ? PassRewardState::Claimable
                                                                : PassRewardState::Locked;
            day.tracks.push_back({rewards.empty() ? RewardsDto() : rewards.front(), state, isOwned});
        }
        return day;
    }
    void ShowPrice() {
        const bool isBought = Summon().HasPass();
        ultimatetn.GetNode().SetActive(!isBought && IsOpen());
        ultimateGreyBtn.GetNode().SetActive(!isBought && !IsOpen());
        const IAPSkuItem* product = MyIAPManager::GetProduct(Summon().passInStore);
        if (!product) return;
        for (Label* price : {&ultimatePriceTmp, &ultimatePriceGreyTmp}) price->SetText(product->formatPrice);
    }
};
REGISTER_FORM(SummonPass);

void SummonPassItem::OnInit() {
    for (Button* claim : {&btnClaimLeft, &btnClaimRight}) Click(*claim, [this] { return Owner<SummonPass>().Claim(); });
}

}  // namespace
}  // namespace kelvrax
