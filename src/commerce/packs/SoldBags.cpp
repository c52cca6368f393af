// Bags of gift activities for real money, and activities that are bought as a whole.
#include "store/DeliverGoodsUtility.h"
#include "store/GiftGrants.h"

namespace kelvrax {
namespace {

REGISTER_GOODS(GiftBag, GiftGrants::GrantReward4Buy, GiftGrants::TakeBack);
REGISTER_GOODS(ArtifactChestGrowth, GiftGrants::GrantReward4Buy, GiftGrants::TakeBack);
REGISTER_GOODS(Celebration300WPack, GiftGrants::GrantReward4Buy, GiftGrants::TakeBack);
REGISTER_GOODS(Celebration500WPack, GiftGrants::GrantReward4Buy, GiftGrants::TakeBack);

}  // namespace
}  // namespace kelvrax
