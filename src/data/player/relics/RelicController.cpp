#include "data/player/relics/RelicController.h"

#include "data/player/Dots.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/relics/NatureGrimoire.h"
#include "data/player/relics/Relics.h"
#include "data/player/talents/Loadout.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/relics/DataRelicLoader.h"
#include "engine/base/Log.h"
#include "framework/text/FlexibleJsonUtil.h"

namespace kelvrax {
namespace {

const DataRelicLoader& Tables() {
    return GetData<DataRelicLoader>();
}

RelicCardDto CardOf(const DRRelicBaseConfig& relic, bool asOwned = true) {
    const MemberRelicInfo* owned = asOwned ? MemberRelics::Get(relic.RelicId) : nullptr;
    return {.RelicId = relic.RelicId,
            .Quality = relic.Quality,
            .Owned = owned != nullptr,
            .Star = owned ? owned->Star : 0,
            .MaxStar = Tables().GetMaxStar(),
            .RelicName = relic.RelicName,
            .FragmentMaterialId = relic.FragmentMaterialId,
            .CurrentFragment = MaterialDataManager::GetMaterialCount(relic.FragmentMaterialId),
            .NextUpgradeCost =
                owned ? Tables().GetNextUpgradeCost(relic.Quality, owned->Star) : Tables().GetUnlockCost(relic.Quality),
            .Sequence = relic.Sequence};
}

RelicAffixDto AffixOf(const DRRelicAffixConfig& affix, bool unlocked) {
    return {affix.UnlockStar, unlocked, affix.AffixDesc, affix.StarParams};
}

UpgradeRelicSuccessDto Raise(const DRRelicBaseConfig& relic) {
    RelicDataManager::RaiseStar(relic.RelicId);
    const int star = MemberRelics::Find(relic.RelicId).Star;
    const auto [attackBefore, healthBefore] = Tables().GetBaseAtkAndHp(relic.Quality, star - 1);
    const auto [attack, health] = Tables().GetBaseAtkAndHp(relic.Quality, star);
    UpgradeRelicSuccessDto risen{star, attackBefore, healthBefore, attack, health, {}};
    for (const DRRelicAffixConfig* affix : Tables().GetRelicAffixConfigs(relic.RelicId))
        if (affix->UnlockStar == star) risen.NewAffix = AffixOf(*affix, true);
    return risen;
}

// What the Nature Grimoire has gathered so far is told along with its rules.
std::string ParametersOf(const DRRelicSetEffectConfig& effect) {
    const auto bonus = NatureGrimoire::GetBonusOf(effect, NatureGrimoire::Battles.Get());
    if (!bonus) return effect.EffectParamJson;
    auto values = FlexibleJsonUtil::Deserialize<std::map<std::string, double>>(effect.EffectParamJson);
    values["atkCurrent"] = bonus->AtkBonus;
    values["hpCurrent"] = bonus->HpBonus;
    values["atkMax"] = bonus->AtkMaxBonus;
    values["hpMax"] = bonus->HpMaxBonus;
    return rec::ToJson(values);
}

RelicSetDto SetOf(const DRRelicSetConfig& row) {
    RelicSetDto set{.SetId = row.SetId, .SetName = row.RelicSetName, .SetRelics = {}, .SetEffectList = {}};
    for (const DRRelicBaseConfig* relic : Tables().GetRelicBaseConfigsBySetId(row.SetId))
        set.SetRelics.push_back(CardOf(*relic));
    std::ranges::stable_sort(set.SetRelics, {},
                             [](const RelicCardDto& card) { return std::pair(card.Quality, card.Sequence); });
    const bool complete = std::ranges::all_of(set.SetRelics, &RelicCardDto::Owned);
    const int lowest = complete ? std::ranges::min(set.SetRelics, {}, &RelicCardDto::Star).Star : -1;
    for (const DRRelicSetEffectConfig* effect : Tables().GetRelicSetEffectConfigs(row.SetId)) {
        const bool reached = effect->RequiredAllStar <= lowest;
        if (reached && !set.SetEffectList.empty()) set.SetEffectList.back().state = RelicSetEffectDto::Surpassed;
        set.SetEffectList.push_back({reached ? RelicSetEffectDto::Active : RelicSetEffectDto::Locked,
                                     effect->RequiredAllStar, effect->EffectDesc, ParametersOf(*effect)});
    }
    return set;
}

const Dot scrolls("relicChest", RelicController::CanGachaRelicRedTips);

}  // namespace

std::optional<RelicCardDto> RelicController::GetRelicCardById(int relicId) {
    const DRRelicBaseConfig* relic = Tables().GetRelicBaseConfigById(relicId);
    return relic ? std::optional(CardOf(*relic)) : std::nullopt;
}

std::optional<RelicDetailDto> RelicController::GetRelicDetail(int relicId, bool forceUnacquiredPreview) {
    const DRRelicBaseConfig* relic = Tables().GetRelicBaseConfigById(relicId);
    if (!relic) return {};
    RelicDetailDto detail{
        .Card = CardOf(*relic, !forceUnacquiredPreview), .RelicDesc = relic->RelicDesc, .AffixList = {}};
    std::tie(detail.BaseAtk, detail.BaseHp) = Tables().GetBaseAtkAndHp(relic->Quality, detail.Card.Star);
    for (const DRRelicAffixConfig* affix : Tables().GetRelicAffixConfigs(relicId))
        detail.AffixList.push_back(AffixOf(*affix, detail.Card.Owned && detail.Card.Star >= affix->UnlockStar));
    return detail;
}

std::vector<RelicCardDto> RelicController::GetRelicAtlasList(bool onlyUpgradable) {
    std::vector<RelicCardDto> cards;
    for (const DRRelicBaseConfig& relic : Tables().GetRelicBaseConfigs()) cards.push_back(CardOf(relic));
    if (onlyUpgradable) std::erase_if(cards, [](const RelicCardDto& card) { return !card.CanPay(); });
    std::ranges::stable_sort(cards, std::greater(), [](const RelicCardDto& card) {
        return std::tuple(card.Owned, card.Quality, card.Sequence);
    });
    return cards;
}

std::vector<RelicSetDto> RelicController::GetRelicSetList() {
    std::vector<const DRRelicSetConfig*> rows;
    for (const DRRelicSetConfig& row : Tables().GetRelicSetConfigs()) rows.push_back(&row);
    std::ranges::stable_sort(rows, {}, &DRRelicSetConfig::Sequence);
    std::vector<RelicSetDto> sets;
    for (const DRRelicSetConfig* row : rows)
        if (auto set = GetRelicSetDto(row->SetId)) sets.push_back(std::move(*set));
    return sets;
}

std::optional<RelicSetDto> RelicController::GetRelicSetDto(int setId) {
    const DRRelicSetConfig* row = Tables().GetRelicSetConfigById(setId);
    if (row && !Tables().GetRelicBaseConfigsBySetId(setId).empty()) return SetOf(*row);
    engine::Log::Error("Relic set config not found for setId {}", setId);
    return {};
}

bool RelicController::CanShowRedTips() {
    return !GetRelicAtlasList(true).empty();
}

bool RelicController::CanGachaRelicRedTips() {
    return MemberDataManager::IsUnlocked("Relic") && Wallet::Balance(EnumMaterial::RelicScroll) > 0;
}

namespace {

engine::Task<Payment> PayFor(RelicCardDto card, const char* source) {
    const AppMetricaDataDto from{"change", "relic_window", source, card.RelicName, "material"};
    return Wallet::Pay(card.FragmentMaterialId, card.NextUpgradeCost, from);
}

}  // namespace

engine::Task<std::optional<UpgradeRelicSuccessDto>> RelicController::UpgradeRelic(int relicId) {
    const DRRelicBaseConfig* relic = Tables().GetRelicBaseConfigById(relicId);
    const auto before = GetRelicCardById(relicId);
    if (!before || !before->Owned || !before->CanPay()) co_return std::nullopt;
    Payment paid = co_await PayFor(*before, "starup_relic");
    if (!paid || MemberRelics::Find(relicId).Star != before->Star) co_return std::nullopt;
    UpgradeRelicSuccessDto risen;
    paid.Use([&] { risen = Raise(*relic); });
    co_return risen;
}

engine::Task<bool> RelicController::UnlockRelic(int relicId) {
    const auto before = GetRelicCardById(relicId);
    if (!before || before->Owned || !before->CanPay()) co_return false;
    Payment paid = co_await PayFor(*before, "craftable_relic");
    if (!paid || MemberRelics::Has(relicId)) co_return false;
    paid.Use([relicId] { RelicDataManager::UnlockRelic(relicId); });
    co_return true;
}

}  // namespace kelvrax
