// How fast heroes shoot, and at how many at once, when developers want it otherwise than it would be. The device keeps
// it; it counts only with --dev.
#pragma once

#include "engine/device/Device.h"
#include "engine/device/Preferences.h"

namespace kelvrax {

struct ForcedAttack {
    static float Speed(float usual) { return Or(SpeedKey, usual); }
    static int Targets(int usual) { return Or(TargetsKey, usual); }
    static void Set(float speed, int targets) {  // 0: as usual
        Store(SpeedKey, speed);
        Store(TargetsKey, targets);
    }

private:
    static constexpr const char *SpeedKey = "ChangeTalent-AttackSpeed", *TargetsKey = "ChangeTalent-MultiAttackTarget";

    template <class T>
    static void Store(const char* key, T forced) {
        forced > 0 ? engine::Preferences::Set(key, forced) : engine::Preferences::Delete(key);
    }
    template <class T>
    static T Or(const char* key, T usual) {
        const T forced = engine::Device::DevelopmentBuild() ? engine::Preferences::Get<T>(key) : T();
        return forced > 0 ? forced : usual;
    }
};

}  // namespace kelvrax
