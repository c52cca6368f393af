// The cards of the home's shop.
#include "store/SellCard.h"

namespace kelvrax {
namespace {

REGISTER_CARD(MonthlyCard);
REGISTER_CARD(LifetimeSupplyCard);

}  // namespace
}  // namespace kelvrax
