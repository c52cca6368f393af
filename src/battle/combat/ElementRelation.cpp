/*
 * Keeps for each battle area two sets of element multipliers, one for towers and one for everyone
 * else, and the damage reductions by element. The setters fill an area's entry, the getters look
 * it up without creating one, and a pair of elements becomes a signed rate. An unknown area, or
 * one without a matching set, yields 0: the element changes nothing.
 */
#include "battle/combat/ElementRelation.h"

#include <algorithm>
#include <utility>

#include "data/tables/enemies/EnemyData.h"

namespace kelvrax {
namespace {

bool Beats(EnumElement a, EnumElement b) {
    using enum EnumElement;
    return (a == Water && b == Fire) || (a == Fire && b == Earth) || (a == Earth && b == Wind) ||
           (a == Wind && b == Water);
}

}  // namespace

ElementRelationConfig* ElementRelationHandler::GetElementRelationConfig(const std::string& area, bool isTower) {
    const auto found = areas_.find(area);
    if (found == areas_.end()) return nullptr;
    auto& config = isTower ? found->second.ofTowers : found->second.ofOthers;
    return config ? &*config : nullptr;
}
void ElementRelationHandler::SetElementRelationConfig(const std::string& area, const ElementRelationConfig& config) {
    SetElementRelationConfig(area, config, true);
    SetElementRelationConfig(area, config, false);
}
void ElementRelationHandler::SetElementRelationConfig(const std::string& area, const ElementRelationConfig& config,
                                                      bool isTower) {
    // An empty name would make an entry that stands for no area.
    if (!area.empty()) (isTower ? areas_[area].ofTowers : areas_[area].ofOthers) = config;
}

float ElementRelationHandler::GetElementRelationMultiplier(const std::string& area, EnumElement attacker,
                                                           EnumElement defender, bool isTower) {
    if (attacker == EnumElement::None || defender == EnumElement::None) return 0;
    const ElementRelationConfig* config = GetElementRelationConfig(area, isTower);
    if (!config) return 0;
    // Reversed, the loser of a pair gets the advantage: fire against water is looked up as water
    // against fire. Special is settled before the swap, since Beats knows no pair with it.
    if (config->ReverseElementRelation) {
        if (attacker == EnumElement::Special || defender == EnumElement::Special)
            return config->SpecialElementMultiplier;
        std::swap(attacker, defender);
    }
    if (Beats(attacker, defender)) return config->AdvantageMultiplier;
    // The multiplier is configured as a positive number and returned negative, 0.25 as -0.25; one
    // below 0 counts as 0, so a disadvantage can't turn into a gain.
    return Beats(defender, attacker) ? -std::max(config->DisadvantageMultiplier, 0.f) : 0;
}

float ElementRelationHandler::GetSlimeElementDamageReductionRate(const std::string& area, EnumElement attacker) const {
    const auto found = areas_.find(area);
    if (found == areas_.end()) return 0;
    const auto rate = found->second.reductions.find(attacker);
    return rate == found->second.reductions.end() ? 0 : -rate->second;
}
void ElementRelationHandler::SetSlimeElementDamageReductionRates(const std::string& area,
                                                                 const std::map<EnumElement, float>& rates) {
    if (area.empty()) return;
    auto& reductions = areas_[area].reductions;
    reductions.clear();
    // Kept between 0 and 1 and negated only when read, so no reduction goes beyond the whole hit.
    for (const auto& [element, rate] : rates)
        if (rate > 0 && element != EnumElement::None) reductions[element] = std::min(rate, 1.f);
}

}  // namespace kelvrax
