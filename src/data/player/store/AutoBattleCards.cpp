/*
 * Works out what the cards are worth today from their stored records and the fixed table Cards.
 * Time is applied by Renew: CardInfo does so on copies and stores nothing, while UpdateCardStatus
 * does so on the record before it compares and overwrites. The rewards of auto-battles are kept
 * apart from the cards and are filtered both when added and when read.
 */
#include "data/player/store/AutoBattleCards.h"

#include "data/EnumMaterial.h"
#include "data/tables/Cells.h"
#include "engine/app/Events.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/PurchaseEvents.h"

namespace kelvrax {
namespace {

using OwnCards = Records<&AutoBattleCardDto::ProductId>;
using ToClaims = Collection<AutoBattleToClaimDto>;

// Ids outside the table give null, and each caller then has its own fallback: 5 tickets a day, a
// drop rate of 0, a boost of 1.
const AutoBattleCard* Find(std::string_view productId) {
    for (const AutoBattleCard& card : AutoBattleCardDataManager::Cards)
        if (card.ProductId == productId) return &card;
    return nullptr;
}

int DailyCount(std::string_view productId) {
    const AutoBattleCard* card = Find(productId);
    return card ? card->DailyCount : AutoBattleCardDataManager::FreeDailyCount;
}

bool IsEnded(const AutoBattleCardDto& card) {
    // A card without an end time never ends; one whose end is this very moment has ended.
    return card.EndTime && *card.EndTime <= ServerTimeComponent::GetServerTime();
}

bool IsOfToday(const AutoBattleCardDto& card) {
    // UsedDate may hold a time of day, as it does after a purchase, so it is cut down to its day
    // first.
    return std::chrono::floor<std::chrono::days>(card.UsedDate) == ServerTimeComponent::GetServerDate();
}

void Renew(AutoBattleCardDto& card) {
    // Taken from the table each time, so a changed number of tickets reaches cards bought earlier.
    card.DailyCount = DailyCount(card.ProductId);
    if (IsEnded(card)) {
        card.Status = 0;
    } else if (!IsOfToday(card)) {
        card.UsedDate = ServerTimeComponent::GetServerDate();
        card.UsedCount = 0;
    }
}

// The game has no magic crystals any more.
std::string WithoutMagicCrystals(const std::string& rewards) {
    std::string rest;
    for (const std::string_view item : Pieces(rewards, '#')) {
        // An item starts with its id, up to the '&'; without one the whole item is compared.
        if (item.substr(0, item.find('&')) == std::to_string(EnumMaterial::MagicCrystal)) continue;
        // The separator goes before every kept item but the first, so dropping the first or last
        // item leaves no stray '#'.
        if (!rest.empty()) rest += '#';
        rest += item;
    }
    return rest;
}

bool KeepWhatExists(AutoBattleToClaimDto& toClaim) {  // false: nothing
    toClaim.Rewards = WithoutMagicCrystals(toClaim.Rewards);
    toClaim.Extra = WithoutMagicCrystals(toClaim.Extra);
    return !toClaim.Rewards.empty() || !toClaim.Extra.empty();
}

}  // namespace

bool AutoBattleCardDataManager::IsNoLongerSubscribable(std::string_view productId) {
    const AutoBattleCard* card = Find(productId);
    return card && !card->Subscribable;
}

float AutoBattleCardDataManager::GetDropRateByProductId(std::string_view productId) {
    const AutoBattleCard* card = Find(productId);
    return card ? card->DropRate : 0;
}

int AutoBattleCardDataManager::GetMaxBoostByProductId(std::string_view productId) {
    const AutoBattleCard* card = Find(productId);
    return card ? card->MaxBoost : 1;
}

std::vector<AutoBattleCardDto> AutoBattleCardDataManager::CardInfo() {
    std::vector<AutoBattleCardDto> cards;
    for (const auto& [id, stored] : OwnCards::All()) {
        cards.push_back(stored);
        // Changes the copy in the list only. Cards with status 0 have ended and stay as stored.
        if (stored.Status != 0) Renew(cards.back());
    }
    return cards;
}

bool AutoBattleCardDataManager::MayBeRenewed() {
    constexpr int Renews = 1;
    // Looks at the stored cards, because CardInfo would already have set an ended card to 0 and
    // none would match.
    return std::ranges::any_of(OwnCards::All(), [](const auto& stored) {
        const AutoBattleCardDto& card = stored.second;
        return card.Status == Renews && !card.FromMail && IsEnded(card);
    });
}

float AutoBattleCardDataManager::GetDropMultiple() {
    float multiple = 1;
    // The rates are added, not multiplied: with 9902 and 9903 running it is 1 + 0.05 + 0.1 = 1.15.
    for (const AutoBattleCardDto& card : CardInfo())
        if (card.Status > 0) multiple += GetDropRateByProductId(card.ProductId);
    return multiple;
}

bool AutoBattleCardDataManager::UpdateCardStatus(const std::string& productId, int status, const Update& update) {
    // Has to be asked before Change, whose function gets a card to fill in either case.
    const bool isNew = !OwnCards::Has(productId);
    bool changed = false;
    OwnCards::Change(productId, [&](AutoBattleCardDto& card) {
        if (isNew) {
            // Differs from the default of 0, so that a new card counts as changed even when its
            // status is to be 0.
            card.Status = -1;
            card.BuyTime = card.UsedDate = update.buyTime.value_or(ServerTimeComponent::GetServerTime());
            card.DailyCount = DailyCount(productId);
        } else if (card.Status != 0) {
            // Judges by the old end time, so it must come before that is overwritten. A card
            // stored with status 1 that has run out counts as 0 here: hearing 0 with the same end
            // is no change, hearing 1 is one.
            Renew(card);
        }
        if (update.reset) {
            card.UsedCount = 0;
            card.UsedDate = ServerTimeComponent::GetServerDate();
        }
        changed = card.Status != status || card.EndTime != update.endTime;
        card.Status = status;
        // Overwritten even when the update has none, and the card then has no end. buyTime and
        // payFlag keep their old values instead.
        card.EndTime = update.endTime;
        card.FromMail = false;
        card.BuyTime = update.buyTime.value_or(card.BuyTime);
        card.payFlag = update.payFlag.value_or(card.payFlag);
    });
    // Fired also when nothing changed; only the result tells the difference.
    DBComponent::AfterCommit([] { engine::Fire(PurchaseAutoBattleCardEventArgs{}); });
    return changed;
}

void AutoBattleCardDataManager::RemoveCard(const std::string& productId) {
    if (!OwnCards::Remove(productId)) return;
    DBComponent::AfterCommit([] { engine::Fire(PurchaseAutoBattleCardEventArgs{}); });
}

std::vector<AutoBattleToClaimDto> AutoBattleCardDataManager::GetToClaimRewards() {
    std::vector<AutoBattleToClaimDto> toClaims;
    for (const auto& [id, stored] : ToClaims::All()) {
        AutoBattleToClaimDto toClaim = stored;
        // Entries with nothing left are skipped here but stay stored until ClaimAll.
        if (KeepWhatExists(toClaim)) toClaims.push_back(std::move(toClaim));
    }
    return toClaims;
}

void AutoBattleCardDataManager::AddToClaims(AutoBattleToClaimDto toClaim) {
    if (KeepWhatExists(toClaim)) ToClaims::Add(std::move(toClaim));
}

std::vector<AutoBattleToClaimDto> AutoBattleCardDataManager::ClaimAll() {
    // Read before the removal, which also clears the entries that were skipped.
    std::vector<AutoBattleToClaimDto> toClaims = GetToClaimRewards();
    ToClaims::RemoveIf([](const AutoBattleToClaimDto&) { return true; });
    return toClaims;
}

}  // namespace kelvrax
