#include "data/player/relics/NatureGrimoire.h"

#include "data/player/relics/Relics.h"
#include "data/player/talents/FortressSource.h"
#include "data/tables/relics/DataRelicLoader.h"
#include "framework/text/FlexibleJsonUtil.h"

namespace kelvrax::NatureGrimoire {
namespace {

constexpr int Set = 201;

struct Numbers {
    int chapterCount = 0, atkAdd = 0, atkMaxStack = 0, hpAdd = 0, hpMaxStack = 0;
    FIELDS(chapterCount, atkAdd, atkMaxStack, hpAdd, hpMaxStack)

    bool Valid() const { return chapterCount > 0 && atkMaxStack > 0 && hpMaxStack > 0; }
};

Numbers Of(const Loadout& loadout) {
    const DRRelicSetEffectConfig* effect = RelicDataManager::GetActiveSetEffect(loadout, Set);
    const auto numbers = effect ? FlexibleJsonUtil::Deserialize<Numbers>(effect->EffectParamJson) : Numbers();
    return numbers.Valid() ? numbers : Numbers();
}

const bool known = engine::Registry<FortressSource>::Add(
    "nature grimoire", {FortressLayer::Chapters, [](MemberFortressDto& fortress, const Loadout& loadout) {
                            const Bonus bonus = GetBonus(loadout);
                            fortress.attack += bonus.AtkBonus;
                            fortress.health += bonus.HpBonus;
                        }});

}  // namespace

Bonus GetBonus(const Loadout& loadout) {
    const Numbers numbers = Of(loadout);
    if (!numbers.Valid()) return {};
    const int stacks = std::max(loadout.grimoireBattles, 0) / numbers.chapterCount;
    return {.AtkBonus = numbers.atkAdd * std::min(numbers.atkMaxStack, stacks),
            .HpBonus = numbers.hpAdd * std::min(numbers.hpMaxStack, stacks),
            .AtkMaxBonus = numbers.atkAdd * numbers.atkMaxStack,
            .HpMaxBonus = numbers.hpAdd * numbers.hpMaxStack};
}

bool TryIncreaseBattleCount(const Loadout& loadout) {
    if (!Of(loadout).Valid()) return false;
    Battles.Change([](int& battles) { ++battles; });
    return true;
}

}  // namespace kelvrax::NatureGrimoire
