/*
 * Grows, swaps and resets the talent trees and hands out the daily shards. What a node may do is
 * worked out on demand from the tower's level and the stored active talents; no node state is
 * stored. The same talent lives in two collections, the active tree and the plan in use, and the
 * two must stay equal: Put and Take write both, while Use rebuilds the active tree from a plan.
 * Actions that cost something check the state, wait for the payment, check again, and then write
 * records inside the payment's callback. Those that only give something back write inside a Grant.
 */
#include "data/player/town/ElementalEvolution.h"

#include <algorithm>

#include "data/player/Dots.h"
#include "data/player/MemberInfo.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/talents/FortressSource.h"
#include "data/player/town/SlimeTownService.h"
#include "data/tables/Cells.h"
#include "data/tables/enemies/EnemyData.h"
#include "engine/app/Events.h"
#include "engine/text/Texts.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

using Active = SlimeTownElementalsDto;
using Planned = SlimeTownElementalsPresetDto;
using Plan = SlimeTownElementalsPresetGroupDto;
using Row = DRTowerElementsTalents;

// LastLayer serves twice: it ends the raising of the tower in FillTo, and it is the number of
// entries a plan needs in CheckAllElementsHave90LayerPreset.
constexpr int Shard = 4017, ShardsOfGift = 3, LastLayer = 90;

// Where the member's record keeps which plan of an element is in use
const std::map<int, std::int32_t MemberInfoDto::*> PlanInUse{{4004, &MemberInfoDto::HuoElementalPresetId},
                                                             {4005, &MemberInfoDto::ShuiElementalPresetId},
                                                             {4006, &MemberInfoDto::FengElementalPresetId},
                                                             {4007, &MemberInfoDto::TuElementalPresetId},
                                                             {4008, &MemberInfoDto::TeshuElementalPresetId}};

const DataTowerElementsTalents& Trees() {
    return GetData<DataTowerElementsTalents>();
}
int TowerLevel() {
    return SlimeTownService::GetBuilding(ElementalEvolutionController::Tower).TownLv;
}

// Adds up the shards alone, also when the price lists them more than once. A price of 5 shards and
// 200 of another material gives 5, which is why refunds built on this never return the other
// material.
int ShardsOf(const Row& talent) {
    int shards = 0;
    for (const auto& [material, count] : RewardUtil::ParseRewards(talent.ConsumeMaterialIds))
        if (material == Shard) shards += count;
    return shards;
}
// What a whole plan has cost in shards, from today's table rows. An entry whose talent has no row
// counts as nothing, and so does an empty plan.
int ShardsOf(int materialId, int preSetId) {
    int shards = 0;
    for (const Planned& entry :
         ElementalEvolutionController::GetSlimeTownElementalsPreSetDateList(materialId, preSetId))
        if (const Row* talent = Trees().GetDRTowerElementsTalents(entry.towerElementsTalentsId))
            shards += ShardsOf(*talent);
    return shards;
}

// The highest opening level among the elements of PlanInUse; FillTo raises the tower at least this
// far.
int LastOpened() {  // the tower's level from which all trees are open
    int level = 0;
    for (const auto& [material, plan] : PlanInUse)
        level = std::max(level, ElementalEvolutionController::OpensAt(material));
    return level;
}

AppMetricaDataDto Metrica(const char* action, const char* item) {
    return {action, "elemental_evolution", "slime_town", item, "material"};
}

// The last step of a change to the trees. The dots' event waits for the commit, so its listeners
// read the records as they were stored and not a half-finished change.
void Changed() {
    TellOfStrength();
    DBComponent::AfterCommit([] { engine::Fire(DotsChanged{}); }, "elements");
}

// Both the active tree and the plan in use hold it.
void Put(const Row& talent) {
    // No check is made here for a talent already on this layer. Callers see to it: Activate by
    // requiring Next, Replace by calling Take first, FillTo by skipping layers up to the depth.
    Collection<Active>::Add({.materialId = talent.MaterialId, .towerElementsTalentsId = talent.Id});
    Collection<Planned>::Add({.materialId = talent.MaterialId,
                              .towerElementsTalentsId = talent.Id,
                              .preSetId = ElementalEvolutionController::GetPreSetIdByMaterialId(talent.MaterialId)});
}
// The active tree holds one plan's talents, so the id is enough there. Another plan may hold the
// same talent, so the planned entry must match the plan in use as well, or the other plans would
// lose it too.
void Take(const Row& talent) {
    const int plan = ElementalEvolutionController::GetPreSetIdByMaterialId(talent.MaterialId);
    Collection<Active>::RemoveIf([&](const Active& one) { return one.towerElementsTalentsId == talent.Id; });
    Collection<Planned>::RemoveIf(
        [&](const Planned& one) { return one.towerElementsTalentsId == talent.Id && one.preSetId == plan; });
}

// Changes the plan's record, or makes one when it has none. Plans that were never named or paid
// for have no record, and readers get defaults from GetPresetGroupByMaterialId.
template <class F>
void ChangePlan(int materialId, int preSetId, F change) {
    // Returning with the change ends the loop, so it doesn't go on over a collection that was just
    // altered.
    for (const auto& [id, plan] : Collection<Plan>::All())
        if (plan.materialId == materialId && plan.preSetId == preSetId) return Collection<Plan>::Change(id, change);
    Plan plan{.materialId = materialId, .preSetId = preSetId};
    change(plan);
    Collection<Plan>::Add(std::move(plan));
}

// The row lists every talent of the layer below that leads here, and one of them being active is
// enough. With 11 and 12 listed for a talent of layer 3, it is reached when layer 2 has 11 or 12,
// but not 13. Layer 1 needs nothing.
bool IsReached(const Row& talent) {  // from the layer before
    if (talent.LayerNum == 1) return true;
    const Row* before = ElementalEvolutionController::ActiveOn(talent.MaterialId, talent.LayerNum - 1);
    return before && std::ranges::count(Numbers(talent.PreviousLayerIds), before->Id) > 0;
}

// Makes a plan the one in use and copies its entries into the active tree. The old active entries
// go first, or talents of both plans would be active together. With an empty plan the tree is left
// bare, which Reset relies on. It writes several records, so callers run it inside a payment's or
// a Grant's callback.
void Use(int materialId, int preSetId) {
    MemberInfo::Change([&](MemberInfoDto& member) { member.*PlanInUse.at(materialId) = preSetId; });
    Collection<Active>::RemoveIf([&](const Active& one) { return one.materialId == materialId; });
    for (const Planned& one : ElementalEvolutionController::GetSlimeTownElementalsPreSetDateList(materialId, preSetId))
        Collection<Active>::Add({.materialId = materialId, .towerElementsTalentsId = one.towerElementsTalentsId});
    Changed();
}

const Dot elements("town.elements", ElementalEvolutionController::GetElementalEvolutionRedPointState);

}  // namespace

namespace ElementalEvolutionController {

// Takes the greatest value among the rows at or below the level, so the order of rows doesn't
// matter. If level 1 allows 10 layers and level 2 allows 20, a tower of level 2 gets 20.
int GetMaxLayerNumByElementsTownLv(int towerLevel) {
    int layers = 0;
    for (const DRTowerElementsLevel& row : Trees().Levels())
        if (row.TowerElementsLevel <= towerLevel) layers = std::max(layers, row.MaxTalentLayerNum);
    return layers;
}
// The first row that names the element decides. One that no row names gets the greatest int, which
// keeps its tree closed.
int OpensAt(int materialId) {
    for (const DRTowerElementsLevel& row : Trees().Levels())
        if (std::ranges::count(Numbers(row.MaterialIds), materialId) > 0) return row.TowerElementsLevel;
    return std::numeric_limits<int>::max();
}
bool IsOpen(int materialId) {
    return TowerLevel() >= OpensAt(materialId);
}

// Gives the table's own row, not a copy, since StateOf compares addresses. Active entries without
// a row are passed over.
const Row* ActiveOn(int materialId, int layer) {
    for (const auto& [id, one] : Collection<Active>::All()) {
        const Row* talent = Trees().GetDRTowerElementsTalents(one.towerElementsTalentsId);
        if (talent && talent->MaterialId == materialId && talent->LayerNum == layer) return talent;
    }
    return nullptr;
}
// CanGrow and FillTo take this count for the number of the top layer. That holds while layers are
// filled from 1 without gaps, as Activate does by asking for the layer before.
int Depth(int materialId) {
    return static_cast<int>(ActiveTalents(materialId).size());
}
std::vector<int> ActiveTalents(int materialId) {
    std::vector<int> talents;
    for (const auto& [id, one] : Collection<Active>::All())
        if (one.materialId == materialId && Trees().GetDRTowerElementsTalents(one.towerElementsTalentsId))
            talents.push_back(one.towerElementsTalentsId);
    return talents;
}

// The tower is asked first: a closed tree or a layer above its limit is Locked, even if a talent
// is active there. With layers 1 to 4 filled, a talent of layer 5 is Next if the one on layer 4
// leads to it, and a talent of layer 6 is Locked.
NodeState StateOf(const Row& talent) {
    if (!IsOpen(talent.MaterialId) || talent.LayerNum > GetMaxLayerNumByElementsTownLv(TowerLevel()))
        return NodeState::Locked;
    const Row* there = ActiveOn(talent.MaterialId, talent.LayerNum);
    if (there == &talent) return NodeState::Active;
    // On a filled layer another talent needs both the table's permission and a way from the layer
    // below.
    if (there) return talent.CanReplace == 1 && IsReached(talent) ? NodeState::Replaces : NodeState::Locked;
    return IsReached(talent) ? NodeState::Next : NodeState::Locked;
}

// Shards are asked for each time, because leaving or resetting a plan gives them back. The rest is
// asked only above the plan's paidLayers: with 12 paid, layer 12 costs shards alone and layer 13
// the full price.
std::vector<Price> PriceOf(const Row& talent) {
    const int plan = GetPreSetIdByMaterialId(talent.MaterialId);
    const bool paid = GetPresetGroupByMaterialId(talent.MaterialId, plan).paidLayers >= talent.LayerNum;
    std::vector<Price> prices;
    for (const auto& [material, count] : RewardUtil::ParseRewards(talent.ConsumeMaterialIds))
        if (material == Shard || !paid) prices.push_back({material, count});
    return prices;
}

// Fills the next layer. The state is checked again after the payment, since it may have changed
// while this coroutine was suspended, for instance by a second call for the same layer.
engine::Task<bool> Activate(int talentId) {
    const Row* talent = Trees().GetDRTowerElementsTalents(talentId);
    if (!talent || StateOf(*talent) != NodeState::Next) co_return false;
    const AppMetricaDataDto from = Metrica("upgrade", "elemental_evolution");
    auto paid = co_await PayAll(PriceOf(*talent), from);
    if (!paid || StateOf(*talent) != NodeState::Next) co_return false;
    paid.Use([&] {
        Put(*talent);
        // The mark only rises. After a reset at 30 paid layers, filling layer 1 again leaves it at
        // 30, so layers 2 to 30 still cost shards alone.
        ChangePlan(talent->MaterialId, GetPreSetIdByMaterialId(talent->MaterialId),
                   [&](Plan& plan) { plan.paidLayers = std::max(plan.paidLayers, talent->LayerNum); });
        Changed();
    });
    co_return true;
}

// Swaps the talent of a filled layer for gems. No shards are charged or returned here, and
// paidLayers stays, since the layer was already filled.
engine::Task<bool> Replace(int talentId) {
    const Row* talent = Trees().GetDRTowerElementsTalents(talentId);
    if (!talent || StateOf(*talent) != NodeState::Replaces) co_return false;
    const AppMetricaDataDto from = Metrica("change", "elemental_evolution_change");
    auto paid = co_await Wallet::Pay(EnumMaterial::gem, ReplacePrice, from);
    if (!paid || StateOf(*talent) != NodeState::Replaces) co_return false;
    paid.Use([&] {
        // The old talent must go before the new one is put: afterwards the layer would hold two
        // and ActiveOn could find the wrong one. It can't be null here, because Replaces is
        // answered only for a filled layer.
        Take(*ActiveOn(talent->MaterialId, talent->LayerNum));
        Put(*talent);
        Changed();
    });
    co_return true;
}

// Settles just the difference in shards between the two plans. From a plan of 80 to one of 120 the
// player pays 40; from 80 to 50 the player gets 30 back.
engine::Task<bool> SwitchPlan(int materialId, int preSetId) {
    const auto missing = [=] {
        return ShardsOf(materialId, preSetId) - ShardsOf(materialId, GetPreSetIdByMaterialId(materialId));
    };
    const int shards = missing();
    if (shards > 0) {
        const AppMetricaDataDto from = Metrica("change", "elemental_evolution_change");
        auto paid = co_await Wallet::Pay(Shard, shards, from);
        // If either plan changed during the payment, the amount no longer fits and the switch is
        // given up.
        if (!paid || missing() != shards) co_return false;
        paid.Use([=] { Use(materialId, preSetId); });
        co_return true;
    }
    // Nothing to pay, so nothing to wait for. An equal amount passes here too, with no shards
    // added, so that the switch is still committed.
    Grant back(Metrica("change", "elemental_evolution_change"));
    if (shards < 0) back.Add(Shard, -shards);
    back.With([=] { Use(materialId, preSetId); });
    back.Commit();
    co_return true;
}

// An empty list, not a reward of zero, when the plan holds no shards.
std::vector<RewardsDto> ReturnedByReset(int materialId) {
    const int shards = ShardsOf(materialId, GetPreSetIdByMaterialId(materialId));
    if (shards == 0) return {};
    return {RewardUtil::GetMaterialReward(Shard, shards)};
}
// Empties the plan in use and returns its shards. Other plans and this plan's paidLayers stay as
// they are, so growing it again up to that mark costs shards alone.
void Reset(int materialId) {
    const int plan = GetPreSetIdByMaterialId(materialId);
    Grant back(Metrica("reset", "elemental_evolution_reset"));
    // Counted while the entries still exist; once they are removed the sum would be zero.
    back.Add(ReturnedByReset(materialId));
    back.With([=] {
        Collection<Planned>::RemoveIf(
            [=](const Planned& one) { return one.materialId == materialId && one.preSetId == plan; });
        MemberInfo::Change([](MemberInfoDto& member) { ++member.ElementalEvolutionResetCount; });
        Use(materialId, plan);
    });
    back.Commit();
}

// A stored time that can't be parsed, such as an empty one, counts as never taken. Without a tower
// there is no gift.
bool HasGift() {
    DateTime taken;
    const bool ever = DateTimeUtility::TryParse(SlimeTownAdInfo::Get().ElementsFreeGetTime, taken);
    return TowerLevel() > 0 && !(ever && taken >= ServerTimeComponent::GetServerDate());
}
// Asks HasGift itself, so a second call on the same day gives an empty list. The time is stored in
// the same Grant as the shards, so neither can be there without the other.
std::vector<RewardsDto> TakeGift() {
    if (!HasGift()) return {};
    Grant gift(Metrica("get", "elemental_shard"));
    gift.Add(Shard, ShardsOfGift);
    gift.With([] {
        SlimeTownAdInfo::Change(
            [](SlimeTownAdInfoDto& info) { info.ElementsFreeGetTime = ServerTimeComponent::GetServerTimeStr(); });
        Changed();
    });
    return gift.Commit();
}

// An element that PlanInUse doesn't know makes at() throw.
int GetPreSetIdByMaterialId(int materialId) {
    return MemberInfo::Get().*PlanInUse.at(materialId);
}
std::string GetDefaultPlanName(int plan) {
    return engine::Texts::Fill(engine::Texts::Get("预设 {0}"), std::vector{std::to_string(plan)});
}
// Works for a plan without a record too: no layers paid and a default name. The name is filled in
// only on the returned copy; index 0 is shown as number 1.
Plan GetPresetGroupByMaterialId(int materialId, int preSetId) {
    Plan found{.materialId = materialId, .preSetId = preSetId};
    for (const auto& [id, plan] : Collection<Plan>::All())
        if (plan.materialId == materialId && plan.preSetId == preSetId) found = plan;
    if (found.preSetName.empty()) found.preSetName = GetDefaultPlanName(preSetId + 1);
    return found;
}
std::vector<Plan> GetPresetGroupListByMaterialId(int materialId) {
    std::vector<Plan> plans;
    for (int plan = 0; plan < Plans; ++plan) plans.push_back(GetPresetGroupByMaterialId(materialId, plan));
    return plans;
}
// Gives copies, so callers may change the collection while they walk through the result.
std::vector<Planned> GetSlimeTownElementalsPreSetDateList(int materialId, int preSetId) {
    std::vector<Planned> entries;
    for (const auto& [id, entry] : Collection<Planned>::All())
        if (entry.materialId == materialId && entry.preSetId == preSetId) entries.push_back(entry);
    return entries;
}
// Only the name is taken from the argument; its paidLayers is ignored. Storing an empty name
// brings the default one back.
void ChangePlanName(const Plan& plan) {
    DBComponent::Together([&] {
        ChangePlan(plan.materialId, plan.preSetId, [&](Plan& changed) { changed.preSetName = plan.preSetName; });
        Changed();
    });
}
// Each element needs one plan with at least 90 entries, and it may be a different plan for each.
bool CheckAllElementsHave90LayerPreset() {
    return std::ranges::all_of(PlanInUse, [](const auto& element) {
        for (int plan = 0; plan < Plans; ++plan)
            if (GetSlimeTownElementalsPreSetDateList(element.first, plan).size() >= LastLayer) return true;
        return false;
    });
}

// Looks at the layer above the depth only; the talent must be reachable and its whole price
// covered.
bool CanGrow(int materialId) {
    const int next = Depth(materialId) + 1;
    return std::ranges::any_of(Trees().GetTowerElementsTalentsList(materialId), [&](const Row* talent) {
        return talent->LayerNum == next && StateOf(*talent) == NodeState::Next && Covers(PriceOf(*talent));
    });
}
bool GetElementalEvolutionRedPointState() {
    return HasGift() || std::ranges::any_of(PlanInUse, [](const auto& element) { return CanGrow(element.first); });
}

// Takes no payment and leaves paidLayers alone, so a later reset returns shards that were never
// spent, and coins still count as unpaid.
void FillTo(int layer) {
    DBComponent::Together([&] {
        SlimeTownInfoDto tower{.SlimeTownId = Tower, .TownStatus = SlimeTownStatusEnum::UNLOCK};
        if (const SlimeTownInfoDto* stands = MemberDataManager::GetSlimeTownById(Tower)) tower = *stands;
        // Raises the tower until all trees are open and the layer is allowed, and never lowers it.
        // A wish for layer 200 counts as 90 here, since no end would be found for a layer that no
        // level grants.
        while (tower.TownLv < LastOpened() ||
               (GetMaxLayerNumByElementsTownLv(tower.TownLv) < std::min(layer, LastLayer)))
            ++tower.TownLv;
        MemberDataManager::SetOneSlimeTown(tower);
        for (const auto& [material, plan] : PlanInUse) {
            // Read once before the loop, because each Put makes the tree deeper. Layers that are
            // already filled keep their talent.
            const int depth = Depth(material);
            for (const int id : Trees().LastOfLayers(material, layer)) {
                const Row& talent = *Trees().GetDRTowerElementsTalents(id);
                if (talent.LayerNum > depth) Put(talent);
            }
        }
        Changed();
    });
}

}  // namespace ElementalEvolutionController
}  // namespace kelvrax
