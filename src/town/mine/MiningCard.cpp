// The mining card: quick digs and tools every day, for 30 days, or 7 where a letter brought it.
#include "data/EnumMaterial.h"
#include "data/player/Dots.h"
#include "data/player/offers/MonthlyCards.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/PrivilegeCard.h"
#include "store/SellCard.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"
#include "ui/rewards/ShowRewards.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

// Buying gives the rewards of the table row and adds days. The rewards for claiming come from
// another column of the same row.
class MiningCard final : public PrivilegeCard {
public:
    MiningCard()
        : PrivilegeCard({.store = EnumStore::MiningMonthlyCard,
                         .material = EnumMaterial::MiningPrivilegeCard,
                         .code = "miningPrivilegeCard.claim",
                         .screen = "mine_window",
                         .item = "mining_privilege_card",
                         .bought = "buy"},
                        MiningCardDays) {}

    void Buy(Grant& grant, const Order& order) const override {
        // An order without a choice gets the usual days, and a choice of "7" gives 7. Text that
        // doesn't begin with a number makes stoi throw.
        const int days = order.chosen.empty() ? Days : std::stoi(order.chosen);
        grant.Add(RewardUtil::Read(Brings().Rewards));
        // The days go into the grant together with the rewards, not beside it.
        grant.With([this, days] { Extend(days); });
    }
    std::vector<RewardsDto> Daily() const override { return RewardUtil::Read(Brings().ClaimRewards); }

private:
    // Needs a row for this store in the table, as the pointer is followed unchecked.
    const DRSettingMonthlyCard& Brings() const {
        return *GetData<DataSettingMonthlyCard>().GetDRSettingMonthlyCard(StoreId());
    }
};
// The dot and the form below ask this one object.
const MiningCard card;
REGISTER_CARD(MiningMonthlyCard);
const Dot dot("mine.card", [] { return card.HasReward(); });

class MiningPrivilegeCard final : public Form<> {
    UI_NODE(TimerWrapper, monthCardTextTimerWrapper);
    UI_NODE(List<RewardsDto>, claimRewardContainer);
    UI_NODE(Node, buyButton);
    UI_NODE(Button, goUnlockBtn);
    UI_NODE(Button, claimButton);
    UI_NODE(Node, greyClaimButton);
    UI_NODE(TimerWrapper, greyClaimButtonText);

    void OnInit() override {
        Click(goUnlockBtn, [this] {
            Close();
            OpenUIForm(EnumUIForm::ExpeditionMonthlyCardCNS);
        });
        // The refresh then swaps the claim button for the grey one, if nothing more is due.
        Click(claimButton, [this] {
            ShowRewards(Counts().Claim());
            Refresh();
        });
    }
    void OnOpen() override {
        buyButton.SetActive(false);  // it comes with offers and by mail
        Refresh();
        On<PlayerChangedEventArgs>([this](const auto&) { Refresh(); });
    }
    // The super card took its place: who has neither sees what that one brings, and who has it claims that here.
    static const Card& Counts() {
        const Card* super = Card::Find(static_cast<int>(EnumStore::SuperMonthlyCard));
        // This card wins while it runs, and also where no super card is registered.
        return card.Runs() || !super ? card : *super;
    }
    void Refresh() {
        // A card that runs shows either the claim button or the grey one. The way to unlock
        // appears only when neither the card nor the mining privilege is there.
        const bool runs = Counts().Runs(), isDue = Counts().HasReward();
        claimRewardContainer.Show(Counts().Daily());
        goUnlockBtn.GetNode().SetActive(!runs && !MemberDataManager::HasMiningPrivilege());
        claimButton.GetNode().SetActive(isDue);
        greyClaimButton.SetActive(runs && !isDue);
        // Counts down to the new day and then refreshes, so that the claim button can return while
        // the form is open.
        if (runs && !isDue) greyClaimButtonText.SetEndAtNewDay(TimerWrapper::ClockFormat, [this] { Refresh(); });
        // Only this card's own end is shown. With just the super card running, the timer gets no
        // end.
        const auto end = card.Runs() ? std::optional(card.ExpiresAt()) : std::nullopt;
        monthCardTextTimerWrapper.SetEndAt(
            end, [] { return false; }, TimerWrapper::ClockFormat);
    }
};
REGISTER_FORM(MiningPrivilegeCard);

}  // namespace
}  // namespace kelvrax
