// The weather of a duel makes slimes of some elements stronger and others weaker, and relics change by how much.
#include "battle/controls/TowerControl.h"
#include "battle/duel/DuelPerk.h"
#include "battle/worldeffects/WorldEffectBase.h"

namespace kelvrax {
namespace {

class DuelWeather final : public WorldEffectBase {
    void WorldAttributeToSlime(EntityTower& tower) override {
        const auto& side = static_cast<const DuelSide&>(Level());
        const WeatherSystemData& weather = side.GetDuel().WeatherSystem();
        float stronger = weather.DamageBoost ? weather.DamageBoost->BoostValue : 0;
        float weaker = weather.DamageReduce ? weather.DamageReduce->ReduceValue : 0;
        EachDuelPerk(side, [&](DuelPerk& relic) { relic.OnWeather(stronger, weaker); });
        const auto change = [&tower](const auto& whose, float share) {
            if (whose && whose->IsEnabled && whose->Has(tower.towerId, static_cast<int>(tower.Element())))
                tower.Combat().ResetBuffValue({.BuffName = "FinalDamageIncrease", .Value1 = share});
        };
        change(weather.DamageBoost, stronger);
        change(weather.DamageReduce, -weaker);
    }
};
REGISTER_WORLD_EFFECT(802, DuelWeather);
REGISTER_WORLD_EFFECT(901, DuelWeather);

}  // namespace
}  // namespace kelvrax
