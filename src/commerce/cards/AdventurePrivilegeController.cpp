/*
 * Sells the adventure cards and fetches the daily tickets of the normal one. A table ties each
 * product id to its store row, gems, speed and the saved fields for expiry, last claim and order;
 * the card objects write those fields on purchase or end, and the controller's methods find the
 * same table row by product id to answer the views. Once a purchase or an end is committed, events
 * go out and today's tickets are asked for, as they also are at start and on a change of day.
 */
#include "commerce/cards/AdventurePrivilegeController.h"

#include <cmath>

#include "data/player/MemberInfo.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialGrantApi.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/store/Card.h"
#include "data/player/store/OrderDataManager.h"
#include "data/tables/store/DataStore.h"
#include "engine/app/Events.h"
#include "engine/text/Texts.h"
#include "framework/CrossDayComponent.h"
#include "framework/ServerTimeComponent.h"
#include "framework/StartStep.h"
#include "framework/events/CountEvents.h"
#include "framework/events/PurchaseEvents.h"
#include "store/SellCard.h"

namespace kelvrax {
namespace {

using engine::Task;
using engine::Texts;
using Tier = EnumAdventurePrivilege;

// The days apply to the normal card alone, as the other tiers have no counted term. The ticket
// number is both what is asked for each day and the most that is taken back when a purchase ends.
constexpr int Days = 30, DailyTickets = 10;

// The last three members point to fields of the saved info, so one piece of code can write the
// expiry, claim date and order of whichever tier it serves. The number in speed is what a purchase
// writes to the member; shownSpeed is only the text for the shop.
struct TierOfCard {
    Tier tier;
    EnumStore store;
    int material;
    const char* product;
    int gems, speed;
    const char* shownSpeed;
    const char* title;
    std::string AdventurePrivilegeInfo::*expires;
    std::string AdventurePrivilegeInfo::*claimed;
    std::string AdventurePrivilegeInfo::*order;
};
using Info = AdventurePrivilegeInfo;
// The card objects further down pick their rows by index and keep references to them, so the order
// of the rows matters. The super row has no title because GetAdCardTitleByProductId takes that one
// from GetSuperAdCardTitle.
const TierOfCard Tiers[] = {
    {Tier::Nomal, EnumStore::AdventurePrivilege_Nomal, EnumMaterial::NomalAdventureCard, "13007", 600, 3, "3x",
     "Shop/Normal Adventure Card (#number# Days)", &Info::NomalExpiryDate, &Info::NomalLastClaimDate,
     &Info::NomalOrderId},
    {Tier::Medium, EnumStore::AdventurePrivilege_Medium, EnumMaterial::MediumAdventureCard, "13008", 1500, 5, "4x",
     "Shop/Medium Adventure Card (#number# Days)", &Info::MediumExpiryDate, &Info::MediumLastClaimDate,
     &Info::MediumOrderId},
    {Tier::Super, EnumStore::AdventurePrivilege_Super, EnumMaterial::SuperAdventureCard, "13009", 2500, 5, "5x", "",
     &Info::SuperExpiryDate, &Info::SuperLastClaimDate, &Info::SuperOrderId}};

// Gives null for an unknown product id. The callers each choose their own fallback: blocked, no
// end, 0 gems, "1x", "0" tickets or an empty title.
const TierOfCard* FindTier(const std::string& productId) {
    for (const TierOfCard& tier : Tiers)
        if (tier.product == productId) return &tier;
    return nullptr;
}

std::string Filled(const char* term, const std::string& value) {
    const std::string values[] = {value};
    return Texts::Fill(Texts::Get(term), values);
}

void TellAdTickets(CountChange change) {
    Fire(AdTicketEventArgs{change, MaterialDataManager::GetAllAdTicketMaterialCount()});
}

class AdventureCard final : public Card {
public:
    explicit AdventureCard(const TierOfCard& tier)
        : Card({.store = tier.store, .material = tier.material, .source = "adventure_privilege_card"}), tier_(tier) {}

    bool Runs() const override { return RunsAdventurePrivilege(tier_.tier); }
    // The expiry is worked out when Buy is called, not when the grant runs the callback. The claim
    // date is reset so that a card bought on a day already claimed gets its tickets asked for
    // again, now under the new order id.
    void Buy(Grant& grant, const Order& order) const override {
        grant.Add(EnumMaterial::gem, tier_.gems);
        grant.With([this, order, expires = Expiry(Days)] {
            AdventurePrivilege.Change([&](Info& info) {
                info.*tier_.expires = expires;
                info.*tier_.claimed = "";
                info.*tier_.order = order.id;
            });
            MemberInfo::Change([this](MemberInfoDto& member) { member.GameSpeed = tier_.speed; });
            Tell();
        });
    }
    // Takes back one purchase. A tier without a term is kept while more than one order for it
    // still stands, whereas the normal card just loses the 30 days of that order. The gems and the
    // game speed are left as they are.
    void End(const Order&) const override {
        const StoreData& sold = *GetData<DataStore>().GetData(tier_.store);
        if (tier_.tier != Tier::Nomal && OrderDataManager::GetStanding(sold.ProductId).size() > 1)
            return;  // paid twice
        AdventurePrivilege.Change([this, expires = Expiry(-Days)](Info& info) { info.*tier_.expires = expires; });
        if (tier_.tier == Tier::Nomal)
            MaterialDataManager::SubtractMaterialCount(
                EnumMaterial::AdTicketDaily,
                std::min(DailyTickets, MaterialDataManager::GetMaterialCount(EnumMaterial::AdTicketDaily)));
        Tell();
    }
    std::vector<RewardsDto> ComesByItself() const override {
        if (tier_.tier != Tier::Nomal) return {};
        return {RewardUtil::GetMaterialReward(EnumMaterial::AdTicketDaily, DailyTickets)};
    }

private:
    // A positive number of days means a purchase, a negative one its end. For the normal card the
    // days are added to the present end, or to today if there is none: with 12 days left, buying
    // gives 42 and ending that order gives 12 again. An end that isn't after today is stored as an
    // empty text. The other tiers only look at the sign and get a far date or an empty text.
    std::string Expiry(int days) const {
        const DateTime today = ServerTimeComponent::GetServerDate();
        if (tier_.tier != Tier::Nomal) return days > 0 ? "9999-12-31" : "";
        const DateTime end = GetAdventurePrivilegeEnd(tier_.tier).value_or(today) + std::chrono::days(days);
        return end > today ? DateTimeUtility::Format(end, DateTimeUtility::DateFormatter) : "";
    }
    static void Tell() {
        // Waits for the commit so that listeners read the saved state, and so that the ticket
        // check sees the new expiry and order id.
        DBComponent::AfterCommit([] {
            Fire(PurchaseAdventurePrivilegeCardEventArgs{});
            TellAdTickets(CountChange::Subtract);
            AdventurePrivilegeController::CheckAutoClaimTodayTicket().Start();
        });
    }

    const TierOfCard& tier_;
};
const AdventureCard nomal(Tiers[0]), medium(Tiers[1]), best(Tiers[2]);
REGISTER_CARD(AdventurePrivilegeCard);

// Battles are no longer played four times as fast.
void RaiseSpeed() {
    // The speed is compared with a tolerance, so 3.995 still counts as 4 while 3 and 5 are left
    // alone. Players below the medium tier keep what they have.
    if (GetEnumAdventurePrivilege() < Tier::Medium || std::abs(MemberInfo::Get().GameSpeed - 4) > 0.01) return;
    MemberInfo::Change([](MemberInfoDto& member) { member.GameSpeed = 5; });
}

// The change-of-day action is added before the first check, and that check is returned as the
// step's own task, so the step lasts until it is done.
Task<> Begin() {
    RaiseSpeed();
    CrossDayComponent::Instance().AddCrossDayAction(
        "AdventurePrivilege", [] { AdventurePrivilegeController::CheckAutoClaimTodayTicket().Start(); });
    return AdventurePrivilegeController::CheckAutoClaimTodayTicket();
}
const StartStep tickets(StartTurn::Loads, "the tickets of the adventure card", Begin);

}  // namespace

// The medium card is never buyable: it is owned while it runs and blocked otherwise. With only the
// normal card running, normal is owned and super can still be bought. With super running, super is
// owned and normal is blocked. With only medium running, both others are blocked.
AdventurePrivilegeController::Status AdventurePrivilegeController::GetCardStatus(const std::string& productId) {
    const TierOfCard* tier = FindTier(productId);
    if (!tier) return Blocked;
    const Tier highest = GetEnumAdventurePrivilege();
    if (tier->tier == Tier::Medium) return RunsAdventurePrivilege(Tier::Medium) ? Owned : Blocked;
    if (highest >= Tier::Medium)
        return tier->tier == Tier::Super && RunsAdventurePrivilege(Tier::Super) ? Owned : Blocked;
    return tier->tier == highest ? Owned : Buyable;
}

bool AdventurePrivilegeController::ShouldShowAdventureCardEntryAsOwned() {
    return GetEnumAdventurePrivilege() >= Tier::Medium;
}
bool AdventurePrivilegeController::IsSuperPermanentActive() {
    return RunsAdventurePrivilege(Tier::Super) && !GetAdventurePrivilegeEnd(Tier::Super);
}

std::optional<DateTime> AdventurePrivilegeController::GetEndTimeByProductId(const std::string& productId) {
    const TierOfCard* tier = FindTier(productId);
    return tier ? GetAdventurePrivilegeEnd(tier->tier) : std::nullopt;
}
std::optional<DateTime> AdventurePrivilegeController::GetMaxEndTime() {
    // A running medium or super card hides the end of a normal card that may still be counting, so
    // the shop entry shows no countdown for it.
    return ShouldShowAdventureCardEntryAsOwned() ? std::nullopt : GetAdventurePrivilegeEnd(Tier::Nomal);
}

int AdventurePrivilegeController::GetGems(const std::string& productId) {
    const TierOfCard* tier = FindTier(productId);
    return tier ? tier->gems : 0;
}

std::string AdventurePrivilegeController::GetGameSpeedByProductId(const std::string& productId) {
    const TierOfCard* tier = FindTier(productId);
    return tier ? tier->shownSpeed : "1x";
}

std::string AdventurePrivilegeController::GetClaimAdTicketsTextByProductId(const std::string& productId) {
    const TierOfCard* tier = FindTier(productId);
    if (tier && tier->tier == Tier::Super) return Texts::Get("shops.adventure.noads");
    // The tier's number is the index, so the values of the enum must stay in step with these
    // texts; 0 serves unknown products. Super has to return before this, as the array has no text
    // for it.
    constexpr const char* shown[] = {"0", "10", "20"};
    return Filled("Shop/Obtain #number# Skip Ad Tickets Daily", shown[tier ? static_cast<int>(tier->tier) : 0]);
}

std::string AdventurePrivilegeController::GetAdCardTitleByProductId(const std::string& productId) {
    const TierOfCard* tier = FindTier(productId);
    if (!tier) return "";
    return tier->tier == Tier::Super ? GetSuperAdCardTitle() : Filled(tier->title, std::to_string(Days));
}
std::string AdventurePrivilegeController::GetSuperAdCardTitle() {
    return Texts::Get("shops.adventure.super");
}

// Asks the server only while the normal card is the highest one running and today isn't marked as
// claimed. The info is a copy and the date is read before the wait, so the day that gets marked is
// the day the request was made for, even if midnight passes meanwhile.
Task<> AdventurePrivilegeController::CheckAutoClaimTodayTicket() {
    const Info info = AdventurePrivilege.Get();
    const std::string today = ServerTimeComponent::GetServerDateStr();
    if (GetEnumAdventurePrivilege() != Tier::Nomal || info.NomalLastClaimDate == today) co_return;
    const GrantAdTiacketDailyAutoReq ask{DailyTickets, info.NomalOrderId};
    const auto balance = co_await MaterialRemoteApi::GetAdventurePrivilegeDailyTickets(ask);
    if (!balance) co_return;  // the next home asks again
    // The count and the claim date are saved together; otherwise a claim could be marked without
    // its tickets or asked for again after they came. The reply is the new total, so it is set,
    // not added.
    DBComponent::Transaction([&] {
        MaterialDataManager::SetMaterialCount(EnumMaterial::AdTicketDaily, *balance, false);
        AdventurePrivilege.Change([&](Info& changed) { changed.NomalLastClaimDate = today; });
    });
    TellAdTickets(CountChange::Add);
}

}  // namespace kelvrax
