/*
 * Maps world ids to rule objects and holds what those rules share. Static initialisers fill the
 * map through Add; New then finds a maker, falls back to a plain base object and attaches the
 * curse. CreateWorldEffect also ties the object to its level, which must happen before any hook
 * that uses Level().
 */
#include "battle/worldeffects/WorldEffectBase.h"

#include <algorithm>
#include <array>

#include "battle/LevelControl.h"
#include "data/tables/heroes/DataTower.h"

namespace kelvrax {
namespace {

std::map<int, WorldEffectFactory::Make>& Makers() {
    // Made on the first call, so registrations from other files can come in any order during
    // static initialisation.
    static std::map<int, WorldEffectFactory::Make> makers;
    return makers;
}
constexpr int FirstOfHell = 201, LastOfHell = 220, HardBeforeHell = 100;

}  // namespace

int TeamElements::Count(EnumElement element) const {
    return static_cast<int>(std::ranges::count_if(team_, [element](int towerId) {
        const TowerData* tower = GetData<DataTower>().GetTowerData(towerId);
        // Ids without tower data are not counted.
        return tower && tower->ElementMaterialId == static_cast<int>(element);
    }));
}

int TeamElements::Different() const {
    using enum EnumElement;
    return static_cast<int>(std::ranges::count_if(std::array{Fire, Water, Wind, Earth, Special},
                                                  [this](EnumElement element) { return Has(element); }));
}

TeamElements WorldEffectBase::Team() const {
    // TeamElements keeps a reference to this list, so the result must not outlive it.
    return TeamElements(Level().Team().TowerIdList());
}
void WorldEffectBase::ForbidInstantKills(EntityEnemy& enemy) {
    enemy.Combat().ActionControlTypeByDeadHit |= ActionControlType::TalentDeadHitForbid |
                                                 ActionControlType::EquipDeadHitForbid |
                                                 ActionControlType::ElementDeadHitForbid;
}

void WorldEffectBase::WorldAttributeWhenSlimeBeHarmed(DamageAction& hit, EntityTower& tower) {
    // The world's own rule comes before the curse; derived classes override OnSlimeHarmed, so they
    // can't lose the curse by accident.
    OnSlimeHarmed(hit, tower);
    if (curse_) curse_->Strike(hit, tower);
}
WorldEffectRows WorldEffectBase::Rows() const {
    WorldEffectRows rows;
    Describe(rows);
    if (curse_) curse_->Describe(rows);
    return rows;
}

bool WorldEffectFactory::Add(int worldId, Make make) {
    return Makers().emplace(worldId, make).second;
}
std::unique_ptr<WorldEffectBase> WorldEffectFactory::New(int worldId) {
    const bool hell = worldId >= FirstOfHell && worldId <= LastOfHell;
    // World 205 takes the maker of 105, while the curse below is still looked up by 205.
    const auto make = Makers().find(hell ? worldId - HardBeforeHell : worldId);
    auto effect = make == Makers().end() ? std::make_unique<WorldEffectBase>() : make->second();
    effect->curse_ = HellCurse::Of(worldId);
    return effect;
}
std::unique_ptr<WorldEffectBase> WorldEffectFactory::CreateWorldEffect(int worldId, LevelControl& level) {
    auto effect = New(worldId);
    effect->SetLevel(level);
    return effect;
}
WorldEffectRows WorldEffectFactory::Describe(int worldId) {
    // No level is set here, so a Describe override that called Level() would follow a null
    // pointer.
    return New(worldId)->Rows();
}

}  // namespace kelvrax
