/*
 * Keeps what the island's screens share: a ladder measured in points, the daily quests, and a shop
 * whose tiers open by shells spent. The shop reports its sales through AddSpentShellCoins, and
 * GetUnlockedTier works the open tier out of that sum, so no tier is stored. An open tier lights
 * the shop's dot until MarkShopTierSeen is called for it.
 */
#include "events/gala/GalaIslandController.h"

#include <charconv>

#include "data/EnumMaterial.h"
#include "data/player/Dots.h"
#include "data/player/Value.h"
#include "data/player/gifts/GiftBags.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/tasks/QuestGate.h"
#include "data/tables/events/DataGala.h"
#include "engine/app/Events.h"
#include "framework/storage/StoreNowOrLater.h"
#include "store/GiftBagController.h"

namespace kelvrax {
namespace {

const Value<int> SpentCoins{"galaIsland.55.spentCoins"};
const Value<bool> TierSeen{"galaIsland.55.shopTierSeen."};
// Has to rise from 0, since GetUnlockedTier walks down from the top and stops at the first tier
// that is paid for. With 6000 spent it passes 16000 and 8000 and stops at 5000, which is tier 3.
constexpr int Thresholds[GalaIslandController::Tiers] = {0, 2000, 5000, 8000, 16000};

std::vector<LadderStep> IslandSteps() {
    std::vector<LadderStep> steps;
    for (const DRSettingGalaIslandPoint* row : GetData<DataSettingGalaIslandPoint>().GetAllOrdered())
        steps.push_back({row->Id, row->RequiredPoints, {row->Rewards}});
    return steps;
}

std::int64_t IslandPoints() {
    return MaterialDataManager::GetMaterialCount(EnumMaterial::GalaIslandActive);
}

const QuestGate gate("GalaIsland", GalaIslandController::Event, QuestGate::EachDay);

const Dot islands("gala.island.islands", [] { return GalaIslandController::Islands.HasReward(); });
const Dot quests("gala.island.quests", [] {
    return QuestController::HasReward(GalaIslandController::Quests) ||
           GiftBagController::HasFreeReward(GalaIslandController::ActId);
});
const Dot shop("gala.island.shop", GalaIslandController::HasUnseenShopTier);

}  // namespace

// Steps and points are given as functions, so the table is read when the ladder is asked and not
// at the program's start.
const Ladder GalaIslandController::Islands{
    .key = "galaIsland.milestone", .run = Event, .steps = IslandSteps, .reached = IslandPoints};
const QuestList GalaIslandController::Quests{.category = "GalaIsland", .run = Event};

int GalaIslandController::GetTotalSpentShellCoins() {
    return SpentCoins.Get();
}
void GalaIslandController::AddSpentShellCoins(int amount) {
    SpentCoins.Set(SpentCoins.Get() + amount);
}

int GalaIslandController::GetUnlockedTier() {
    const int spent = GetTotalSpentShellCoins();
    int tier = Tiers;
    while (tier > 1 && spent < GetTierThreshold(tier)) --tier;
    return tier;
}

int GalaIslandController::GetTierThreshold(int tier) {
    return tier >= 1 && tier <= Tiers ? Thresholds[tier - 1] : 0;
}

// The first one is open from the beginning.
bool GalaIslandController::HasUnseenShopTier() {
    for (int tier = 2; tier <= GetUnlockedTier(); ++tier)
        if (!TierSeen.Get(tier)) return true;
    return false;
}
void GalaIslandController::MarkShopTierSeen(int tier) {
    // The shop calls this for its open tiers at each refresh; leaving early for a seen one saves
    // the write and the event.
    if (tier < 2 || TierSeen.Get(tier)) return;
    StoreNowOrLater([tier] {
        TierSeen.Set(tier, true);
        // Fired after the commit, so that dots asked again find the flag already stored.
        DBComponent::AfterCommit([] { engine::Fire(DotsChanged{}); });
    });
}

std::map<int, std::vector<GiftBagVo>> GalaIslandController::GetBagsGroupedBySection() {
    std::map<int, std::vector<GiftBagVo>> sections;
    const auto activity = GiftBagController::GetActivity(ActId, true);
    if (!activity) return sections;
    for (const GiftBagVo& bag : activity->Bags) {
        if (bag.BagType == static_cast<int>(GiftBagType::DiamondExchange)) sections[0].push_back(bag);
        if (bag.BagType != EnumMaterial::GalaShellCoin) continue;
        const DRSettingGiftBag* row = GiftBags::Find(bag.Id);
        // For shells, BagType is the material's number itself. A bag without a table row goes to
        // tier 1.
        sections[row ? ParseTierFromUniqueCode(row->UniqueCode) : 1].push_back(bag);
    }
    return sections;
}

int GalaIslandController::ParseTierFromUniqueCode(const std::string& uniqueCode) {
    constexpr std::string_view prefix = "GalaIslandTier";
    // Stays 1 when the prefix is absent or no digit follows it. Reading stops at the first
    // character that is no digit, so GalaIslandTier3b gives 3.
    int tier = 1;
    if (uniqueCode.starts_with(prefix))
        std::from_chars(uniqueCode.data() + prefix.size(), uniqueCode.data() + uniqueCode.size(), tier);
    return tier;
}

}  // namespace kelvrax
