// Sells cards for real money: REGISTER_CARD(MiningMonthlyCard) for each Type of the store whose rows are a Card.
#pragma once

#include "store/DeliverGoodsUtility.h"

namespace kelvrax {

void GiveCard(const PaidGoods& goods);  // the player sees it with what came along
void EndCard(const PaidGoods& goods);

#define REGISTER_CARD(Type) REGISTER_GOODS(Type, ::kelvrax::GiveCard, ::kelvrax::EndCard)

}  // namespace kelvrax
