/*
 * Follows one chain of packs by reading its next pack after claims, deliveries and refunds. The
 * chain rests on state that the controller and the data managers share, so each test calls
 * Update() before it first reads the activity, and reads it afresh after a change. An order goes
 * through Pay, Deliver and then PayBack, and the chain has to move on with the purchase and back
 * with the refund.
 */
#include <doctest/doctest.h>

#include "commerce/offers/TravelPackageEventController.h"
#include "data/player/MemberInfo.h"
#include "data/player/equipment/Equips.h"
#include "data/player/gifts/GiftPlayer.h"
#include "data/player/gifts/OptionalRewardBuilder.h"
#include "data/player/offers/OfferRecords.h"
#include "data/player/rewards/RewardUtil.h"
#include "store/GiftBagController.h"
#include "store/GiftShop.h"

using namespace kelvrax;
using Controller = TravelPackageEventController;

namespace {

// Dereferences without a check, so the chain must still have a pack to offer.
const GiftBagVo& Next(const GiftActivityVo& chain) {
    return *chain.Next();
}

}  // namespace

TEST_CASE("packs of the travel package come one after the other, the free ones with a dot, until its days are over") {
    const GiftPlayer player;
    Controller::Update();
    CHECK(Controller::GetActivity().Bags.size() == 8);
    CHECK(Controller::CheckHomeBtnHasRedPonit());
    Controller::DoSaveTravelPackageRewardRecord(1);  // of another group, by letter
    CHECK(Controller::CheckHomeBtnHasRedPonit());
    Controller::DoSaveTravelPackageRewardRecord(Next(Controller::GetActivity()).Id);
    CHECK_FALSE(Controller::CheckHomeBtnHasRedPonit());
    CHECK_FALSE(Next(Controller::GetActivity()).IsFree());
    // The activity is over by the clock alone, before Update() has run. State 4 isn't final: with
    // the clock set back, Update() opens the activity again.
    GiftPlayer::Pass(std::chrono::days(7));
    CHECK_FALSE(Controller::GetActivity().Enabled);
    Controller::Update();
    CHECK(MemberInfo::Get().TravelPackageState == 4);
    GiftPlayer::Pass(-std::chrono::days(7));  // only the clock was ahead
    Controller::Update();
    CHECK(Controller::GetActivity().Enabled);
}

TEST_CASE("who buys a pack of equipment gets the very piece, and a refund offers the pack again") {
    GiftShop shop;
    Controller::Update();
    Controller::DoSaveTravelPackageRewardRecord(37);
    const GiftBagVo pack = Next(Controller::GetActivity());
    const RewardsDto piece = OptionalRewardBuilder::ChoicesOf(pack).front().Options.back();
    // The choice travels with the order, as the config text of a list with one reward.
    const std::string chosen = RewardUtil::ToConfigStr({piece});
    GiftShop::Pay("0", pack.ProductId, chosen);
    GiftShop::Deliver();
    CHECK(std::ranges::any_of(Collection<MemberOwnEquip>::All(),
                              [&](const auto& own) { return own.second.EquipmentQualityId == piece.Id(); }));
    CHECK(Next(Controller::GetActivity()).Id == pack.Id + 1);
    GiftShop::PayBack("0");
    CHECK(Next(Controller::GetActivity()).Id == pack.Id);
}

TEST_CASE("a refund of an earlier travel package doesn't hold up the one that runs") {
    const GiftShop shop;
    const auto travel = [](const char* order) {
        MemberDataManager::ResetTravelPackage();
        Controller::Update();
        Controller::DoSaveTravelPackageRewardRecord(Next(Controller::GetActivity()).Id);
        GiftShop::Pay(order, Next(Controller::GetActivity()).ProductId);
        GiftShop::Deliver();
    };
    travel("1");
    ServerTimeComponent::SetServerTime(ServerTimeComponent::GetServerTime() + std::chrono::days(20));
    travel("2");
    const int next = Next(Controller::GetActivity()).Id;
    // Order 1 belongs to the package before the reset, so its refund must leave this chain where
    // it is.
    GiftShop::PayBack("1");
    CHECK(Next(Controller::GetActivity()).Id == next);
    // Orders 2 and 3 now stand for the same pack, so it's offered again only once both are
    // refunded.
    GiftShop::Pay("3",
                  OrderDataManager::GetOrderRecord("2")->ProductId);  // once more, as after an answer that was lost
    GiftShop::Deliver();
    GiftShop::PayBack("2");
    CHECK(Next(Controller::GetActivity()).Id == next);
    GiftShop::PayBack("3");
    CHECK(Next(Controller::GetActivity()).Id != next);
}
