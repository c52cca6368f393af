/*
 * Finds an enemy's values by group, and lists them for the record system under the names that they
 * are sent with. Both work by position in groups.
 */
#include "net/MonsterAttirbute.h"

#include <fmt/format.h>

namespace kelvrax {
namespace {

// Follows the order of AttributeGroup, though some names differ, as "Toughness" for Tenacity.
// Moving an entry in just one of the two would attach values to the wrong attribute.
constexpr std::array<std::string_view, 18> SentAs{"HP",
                                                  "ATK",
                                                  "CoinDrop",
                                                  "AttackSpeed",
                                                  "AttackRange",
                                                  "MoveSpeed",
                                                  "CritRate",
                                                  "CritDamageMultiplier",
                                                  "CriticalResistance",
                                                  "DodgeRate",
                                                  "HitRate",
                                                  "Toughness",
                                                  "DeathResistance",
                                                  "HardenedSkin",
                                                  "ArmorPenetration",
                                                  "SkillLevel",
                                                  "SplashRate",
                                                  "SplashDamageMultiplier"};

}  // namespace

const MonsterAttirbute::Values& MonsterAttirbute::GetAttributeGroupValues(AttributeGroup group) const {
    // A negative group becomes a huge index here, so the one comparison below catches both ends.
    const auto index = static_cast<std::size_t>(group);
    if (index >= groups.size()) throw std::out_of_range("group");
    return groups[index];
}

void MonsterAttirbute::ListFields(rec::Fields& fields) const {
    for (std::size_t i = 0; i < groups.size(); ++i) {
        const auto& [initial, waves, increase, cap] = groups[i];
        // The names pair with the four values by position, so both lists must keep the same order.
        // For i = 1 they are InitialATK, WavesToIncreaseATK, ATKIncrease and MaxATK.
        fields.Add(fmt::format("Initial{0}, WavesToIncrease{0}, {0}Increase, Max{0}", SentAs[i]),
                   {initial, waves, increase, cap});
    }
}

}  // namespace kelvrax
