// Bullets, missiles, grenades and cannon balls
#include "battle/LevelControl.h"
#include "battle/shots/LobbedShot.h"

namespace kelvrax {
namespace {

// It strikes once, however strong its shooter's attacks are.
template <class Flight>
class SingleShot : public Flight {
    bool StrikesTwice() const override { return false; }
    bool Explodes() const override { return true; }
};

class EntityEnemyGunnerProjectile final : public SingleShot<EntityEnemyShot> {
    float ArrowSpeed() const override { return 24; }
};
REGISTER_ITEM(EntityEnemyGunnerProjectile);

// What burns comes on top of the hit.
template <class Flight>
class WarShot final : public Flight {
    bool Explodes() const override { return true; }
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
class EntityCannonBullet final : public SingleShot<LobbedShot> {
    float Seconds() const override { return 1.5f; }
    void Strike(const EntityDataEnemyShot& data, bool again) override {
        EntityDataEnemyShot drawn = data;
        drawn.Target = data.LevelControl->Towers().getTargetTower();
        LobbedShot::Strike(drawn, again);
    }
};
REGISTER_ITEM(EntityCannonBullet);

// Guilds' bosses let it fall on their target from above.
class EntityEnemyAlchemicalMissile final : public SingleShot<EntityEnemyShot> {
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
