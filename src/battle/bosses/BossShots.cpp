// What challenge bosses shoot: fast, and straight at the hero that they mean, wherever it stands.
#include "battle/LevelControl.h"
#include "battle/shots/EntityEnemyShot.h"
#include "battle/shots/Flight.h"
#include "data/EnumSound.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

template <EnumSound Lands>
class BossShot final : public EntityEnemyShot {
    static constexpr float Speed = 12;  // units a second

    bool Fly(const EntityDataEnemyShot& data, float seconds) override {
        return !data.Target || FlyTo(GetNode(), data.Target->HitPoint().WorldPosition(), Speed * seconds);
    }
    void Strike(const EntityDataEnemyShot& data, bool again) override {
        SoundExtension::PlaySound(Lands);
        EntityEnemyShot::Strike(data, again);
    }
};
using WaterShot = BossShot<EnumSound::tf_bossclg2attack_hit>;
using DragonShot = BossShot<EnumSound::tf_Izatrisattack_hit>;
REGISTER_ITEM(WaterShot, "EntityEnemyAquivarProjectile");
REGISTER_ITEM(DragonShot, "EntityEnemyHizatrisProjectile");

}  // namespace
}  // namespace kelvrax
