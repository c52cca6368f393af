// Missiles, grenades and cannon balls
#include "battle/LevelControl.h"
#include "battle/shots/LobbedShot.h"

namespace kelvrax {
namespace {

// What burns comes on top of the hit.
template <class Flight>
class WarShot final : public Flight {
    static constexpr const char* Burns = "AlchemicalWarZhuosao";
    void Strike(const EntityDataEnemyShot& data, bool again) override {
        EntityDataEnemyShot rest = data;
        std::erase_if(rest.Hit.buffs, [&](const BuffInfo& buff) {
            if (buff.BuffKind != Burns) return false;
            if (!again) Flight::Burn(data, buff);
            return true;
        });
        Flight::Strike(rest, again);
    }
};
using EntityEnemyWarMissile = WarShot<EntityEnemyShot>;
using EntityEnemyWarGrenade = WarShot<LobbedShot>;
REGISTER_ITEM(EntityEnemyWarMissile);
REGISTER_ITEM(EntityEnemyWarGrenade);

// Whom it hits turns out where it lands.
class EntityCannonBullet final : public LobbedShot {
    float Seconds() const override { return 1.5f; }
    void Strike(const EntityDataEnemyShot& data, bool again) override {
        EntityDataEnemyShot drawn = data;
        drawn.Target = data.LevelControl->Towers().getTargetTower();
        LobbedShot::Strike(drawn, again);
    }
};
REGISTER_ITEM(EntityCannonBullet);

// Guilds' bosses let it fall on their target from above.
class EntityEnemyAlchemicalMissile final : public EntityEnemyShot {
    float ArrowSpeed() const override { return 45; }
    bool Fly(const EntityDataEnemyShot& data, float seconds) override {
        if (data.LevelControl->GetGameMode() != GameMode::GuildRaid || !data.Target)
            return EntityEnemyShot::Fly(data, seconds);
        engine::Vec3 here = GetNode().WorldPosition();
        here.y -= ArrowSpeed() * seconds / TowerControl::YardsMultiple;
        GetNode().SetWorldPosition(here);
        return here.y <= data.Target->GetNode().WorldPosition().y;
    }
};
REGISTER_ITEM(EntityEnemyAlchemicalMissile);

}  // namespace
}  // namespace kelvrax
