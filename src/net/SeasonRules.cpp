#include "net/SeasonRules.h"

#include <algorithm>

namespace kelvrax {

bool ChosenSlimesDto::Has(int tower, int element) const {
    return std::ranges::count(TowerIds, tower) > 0 || std::ranges::count(ElementIds, element) > 0;
}

// Every rule begins with its switch, so one that is added later counts by itself.
bool ChampionWorldEffectConfig::HasEnabledEffect() const {
    return std::ranges::any_of(rec::TypeOf<ChampionWorldEffectConfig>().fields, [this](const rec::Field& field) {
        if (field.type->kind != rec::Kind::Optional) return false;
        const void* rule = field.type->Optional().get(field.In(this));
        return rule && static_cast<const WorldEffectBaseDto*>(rule)->IsEnabled;
    });
}

}  // namespace kelvrax
