#include "battle/worldeffects/WorldEffectBase.h"

#include <algorithm>
#include <cmath>

#include "battle/LevelControl.h"
#include "data/tables/heroes/DataTower.h"

namespace kelvrax {
namespace {

std::map<int, WorldEffectFactory::Make>& Makers() {
    static std::map<int, WorldEffectFactory::Make> makers;
    return makers;
}
std::string Percent(float share) {
    return fmt::format("{}%", std::lround(std::abs(share) * 100));
}

}  // namespace

WorldEffectRow::Number Up(float share) {
    return {Percent(share) + "↑", true};
}
WorldEffectRow::Number Down(float share) {
    return {Percent(share) + "↓", false};
}

int TeamElements::Count(EnumElement element) const {
    return static_cast<int>(std::ranges::count_if(team_, [element](int towerId) {
        const TowerData* tower = GetData<DataTower>().GetTowerData(towerId);
        return tower && tower->ElementMaterialId == static_cast<int>(element);
    }));
}

TeamElements WorldEffectBase::Team() const {
    return TeamElements(Level().Team().TowerIdList());
}

bool WorldEffectFactory::Add(int worldId, Make make) {
    return Makers().emplace(worldId, make).second;
}
std::unique_ptr<WorldEffectBase> WorldEffectFactory::CreateWorldEffect(int worldId, LevelControl& level) {
    const auto make = Makers().find(worldId);
    auto effect = make == Makers().end() ? std::make_unique<WorldEffectBase>() : make->second();
    effect->Bind(level);
    return effect;
}

}  // namespace kelvrax
