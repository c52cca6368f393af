// The auto-battle cards as goods. The server gives their tickets each day.
#include "data/player/store/AutoBattleCards.h"
#include "data/player/store/Card.h"
#include "framework/ServerTimeComponent.h"
#include "store/AutoBattleCardController.h"
#include "store/SellCard.h"

namespace kelvrax {
namespace {

// Puts a subscription behind the same interface as the other cards. It holds no state of its own:
// whether it runs is the controller's answer, and a purchase or an end changes the stored status.
class SubscribedCard final : public Card {
public:
    SubscribedCard(const AutoBattleCard& card, int material)
        : Card({.store = static_cast<EnumStore>(std::atoi(card.ProductId.data())),
                .material = material,
                .source = "auto_battle_card"}),
          card_(card) {}

    bool Runs() const override { return AutoBattleCardController::GetCardStatus(Product()) > 0; }
    void Buy(Grant& grant, const Order& order) const override {
        grant.Add(EnumMaterial::gem, card_.Gems);
        // The order's expiry is in milliseconds, hence the division. The status is 1 only if that
        // moment is still ahead, but the stored end gets ten minutes more: an order that ran out a
        // minute ago is stored with status 0 and an end nine minutes away.
        grant.With([this, expires = DateTimeUtility::FromUnixTimeSeconds(order.expires / 1000)] {
            AutoBattleCardDataManager::UpdateCardStatus(
                Product(), expires > ServerTimeComponent::GetServerTime() ? 1 : 0,
                {.reset = true, .endTime = expires + std::chrono::minutes(10), .payFlag = "Google"});
            TakeTickets();
        });
    }
    void End(const Order&) const override {
        AutoBattleCardController::DisableCards(Product());
        TakeTickets();
    }

private:
    std::string Product() const { return std::string(card_.ProductId); }
    static void TakeTickets() {
        // The request starts only after the commit, so it isn't sent for a change that hasn't been
        // saved.
        DBComponent::AfterCommit([] { AutoBattleCardController::RequestSubscribePurchases().Start(); });
    }

    const AutoBattleCard& card_;
};

const SubscribedCard regular(AutoBattleCardDataManager::Cards[0], EnumMaterial::AutoBattleCardRegular),
    honor(AutoBattleCardDataManager::Cards[1], EnumMaterial::AutoBattleCardHonor),
    supreme(AutoBattleCardDataManager::Cards[2], EnumMaterial::AutoBattleCardSupreme);

REGISTER_CARD(AutoBattleCard);

}  // namespace
}  // namespace kelvrax
