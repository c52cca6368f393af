/*
 * Keeps a list of all living cards, sorted by store id: constructing a card enters it and
 * destroying it takes it out. Claims go through a Grant that carries the daily goods together with
 * the mark that they were claimed.
 */
#include "data/player/store/Card.h"

#include <algorithm>

#include "data/player/analytics/ReportText.h"
#include "data/player/mine/MiningClickerControl.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/app/Events.h"
#include "framework/events/ShopEvents.h"
#include "framework/storage/DBComponent.h"

namespace kelvrax {
namespace {

// Made at first use, since cards can be static objects of other sources, constructed in no fixed
// order. It is complete before the first card is, and so outlives static cards.
std::vector<const Card*>& Cards() {
    static std::vector<const Card*> cards;
    return cards;
}

}  // namespace

Card::Card(Names names) : names_(std::move(names)) {
    // StoreId reads names_, which is set by now. Of equal ids the earlier card stays in front, and
    // Find returns that one.
    const auto after = std::ranges::upper_bound(Cards(), StoreId(), {}, &Card::StoreId);
    Cards().insert(after, this);
}
Card::~Card() {
    std::erase(Cards(), this);
}

const std::vector<const Card*>& Card::All() {
    return Cards();
}

const Card* Card::Find(int storeId) {
    const auto found = std::ranges::find(Cards(), storeId, &Card::StoreId);
    return found == Cards().end() ? nullptr : *found;
}

bool Card::HasRewards() {
    return std::ranges::any_of(Cards(), &Card::HasReward);
}

std::vector<RewardsDto> Card::ClaimAll() {
    std::vector<RewardsDto> claimed;
    DBComponent::Transaction([&] {
        for (const Card* card : Cards()) std::ranges::move(card->Claim(), std::back_inserter(claimed));
    });
    return claimed;
}

AppMetricaDataDto Card::From(const char* action) const {
    const StoreData* row = names_.item.empty() ? GetData<DataStore>().GetData(StoreId()) : nullptr;
    return {action, names_.screen, names_.source, row ? ReportText::Name(row->Name) : names_.item, "material"};
}

std::vector<RewardsDto> Card::Claim() const {
    if (!HasReward()) return {};
    MiningClickerControl::GrantElapsedIronPickaxeRecovery();  // none are made beside those that a card brings
    Grant grant(From("claim"), RewardUtil::GetUniqCode(names_.code));
    grant.Add(Daily());
    // Marks the card within the grant, so the goods and the mark belong together; the event waits
    // for the commit.
    grant.With([this] {
        SetClaimed();
        DBComponent::AfterCommit([] { Fire(BoosterClaimRefreshEventArgs{}); }, "cards claimed");
    });
    return grant.Commit();
}

}  // namespace kelvrax
