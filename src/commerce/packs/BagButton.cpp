/*
 * Holds one bag with its way of paying and draws a button from them. Show stores both, then
 * ShowPrice picks the text by bag type and CanBeHad decides the grey mark. A tap runs Take, which
 * reads the same two fields again, so Show has to come before the first tap.
 */
#include "commerce/packs/BagButton.h"

#include "commerce/packs/RewardChoice.h"
#include "data/EnumMaterial.h"
#include "store/MyIAPManager.h"
#include "ui/AdButtonWrapper.h"
#include "ui/PriceButton.h"

namespace kelvrax {

void BagButton::OnInit() {
    Click(*GetNode().Get<Button>(), &BagButton::Take);
}

void BagButton::Show(GiftBagVo bag, GiftBagController::How how) {
    bag_ = std::move(bag);
    how_ = std::move(how);
    GetNode().SetActive(true);
    ShowPrice();
    Markup::Set(GetNode(), "grey", CanBeHad() ? "0" : "1");
}

void BagButton::ShowFor(const GiftBagVo& bag, GiftBagType type, const GiftBagController::How& how) {
    if (bag.BagType == static_cast<int>(type)) return Show(bag, how);
    GetNode().SetActive(false);
    HideTickets();
}
void BagButton::HideTickets() {
    if (auto* tickets = GetNode().Get<AdButtonWrapper>()) tickets->ShowTickets(false);
}

// An Activity bag also needs CanClaim. An ActivityId of 0 skips the question whether the activity
// is enabled.
bool BagButton::CanBeHad() const {
    if (bag_.Left() == 0 || (bag_.BagType == static_cast<int>(GiftBagType::Activity) && !bag_.CanClaim)) return false;
    return bag_.ActivityId == 0 || GiftBagController::IsEnabled(bag_.ActivityId);
}

void BagButton::ShowPrice() {
    auto* price = GetNode().GetInChildren<Label>(true);
    const auto type = static_cast<GiftBagType>(bag_.BagType);
    GetNode().Get<Button>()->SetCosts(type == GiftBagType::DiamondExchange);
    if (type == GiftBagType::Buy) {
        // Without a product the label is emptied, so the price of an earlier bag doesn't stay.
        const IAPSkuItem* product = MyIAPManager::GetProduct(bag_.ProductId);
        price->SetText(product ? product->formatPrice : "");
    } else if (type == GiftBagType::Activity) {
        price->SetTerm("word.claim");
    } else if (bag_.IsFree()) {
        price->SetTerm("Shop/Free");
        if (type != GiftBagType::AdExchange) return;
        auto& tickets = GetNode().GetOrAdd<AdButtonWrapper>();
        tickets.hideForAllBuy = false;
        tickets.SetClaimed(bag_.Left() == 0);
    } else {
        const int material = GiftBagController::MaterialOf(bag_);
        const auto cost = GiftBagController::CostOf(bag_, how_);
        GetNode().GetOrAdd<PriceButton>().Set(material, cost);
        if (Node* icon = Markup::Find(GetNode(), "priceIcon"))
            Markup::Set(*icon, "src", fmt::format("item.{}", material));
    }
}

// Nobody chooses something that can't be had.
Task<> BagButton::Take() {
    if (!GiftBagController::MayTake(bag_, how_.count)) co_return;
    // No value stops the take. An empty list goes on, and how then keeps what Show was given.
    auto chosen = RewardChoice::ChosenOf(bag_);
    if (!chosen) co_return;
    // A copy, so that the choice counts for this take alone and how_ stays as it was shown.
    GiftBagController::How how = how_;
    if (!chosen->empty()) how.chosen = std::move(*chosen);
    co_await GiftBagController::Take(bag_, how);
}

}  // namespace kelvrax
