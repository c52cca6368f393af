/*
 * Gives a card that was paid for or came as a gift, shows the player what came with it, and ends
 * it when the order is taken back. Both ways look up the card by the id of the store's row.
 */
#include "store/SellCard.h"

#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/Card.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

const Card& CardOf(const PaidGoods& goods) {
    // GiveCard asks for the card before it makes a grant, so an unknown id throws before anything
    // is given.
    if (const Card* card = Card::Find(goods.row.Id)) return *card;
    throw std::invalid_argument(fmt::format("There is no card {}", goods.row.Id));
}

}  // namespace

void GiveCard(const PaidGoods& goods) {
    const Card& card = CardOf(goods);
    AppMetricaDataDto from = goods.gift.value_or(card.FromPurchase());
    from.ItemId = card.FromPurchase().ItemId;  // a letter doesn't name it
    Grant grant(std::move(from), fmt::format("{}.{}", goods.row.Type, goods.orderId));
    card.Buy(grant, {goods.orderId, goods.expires, goods.chosen});
    std::vector<RewardsDto> shown = grant.Commit();
    // Takes the card out wherever the grant lists it, so that it appears once, at the front.
    std::erase_if(shown, [&](const RewardsDto& reward) { return reward.Id() == card.Material(); });
    shown.insert(shown.begin(), RewardUtil::GetMaterialReward(card.Material(), 1));
    std::ranges::move(card.ComesByItself(), std::back_inserter(shown));
    DBComponent::AfterCommit([shown] { ShowRewards(shown); });
}

void EndCard(const PaidGoods& goods) {
    CardOf(goods).End({goods.orderId, goods.expires});
}

}  // namespace kelvrax
