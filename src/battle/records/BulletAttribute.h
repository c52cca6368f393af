// What a shot carries from the moment it is fired: its damage is rolled already, and read once when it lands. The
// shooter's combat entity keeps the records of its shots in flight.
#pragma once

#include <algorithm>
#include <memory>
#include <utility>
#include <vector>

#include "battle/combat/CombatEnums.h"

namespace kelvrax {

struct BulletAttribute {
    float multiple = 1;  // of all its damage
    double damage = 0;   // before the target's defences
    bool isMainBullet = false;
    bool attack = false;
    bool critical = false;
    bool deadHit = false;            // kills at once, except bosses
    bool deadHitExcutioner = false;  // only those that are marked for it
    bool deadHitByNyx = false;
    bool isDodge = false;
    bool isSplash = false;
    bool isJump = false;
    double criticalMultiplier = 0;
    double criticalResistance = 0;
    double generalAttackDamage = 0;
    float hitRate = 0;  // 0: that of the shooter

    double doubleAttackDamage = 0;
    double doubleAttackDamagePercent = 0;
    double rangeDamageMultiplier = 0;
    double rangeDamage = 0;  // more for more distance
    std::vector<double> splashModels;
    double suckBlood = 0;
    double damageReturn = 0;
    bool isReturnDamage = false;  // the target reflects nothing more
    double damageResistance = 0;
    bool canPassiveSkill = false;
    double passiveSkillDamage = 0;

    double knockBackNum = 0;
    double knockBackNumAddate = 0;
    double stunNum = 0;
    double slowNum = 0;
    double elementsStunTime = 0;
    bool useTenacity = false;
    double criticalTenacityReductionRate = 0;  // shares of the target's tenacity that don't count
    double slowTenacityReductionRate = 0;
    double knockBackTenacityReductionRate = 0;
    double stunTenacityReductionRate = 0;

    bool needCriticalDamageByTime = false;  // criticals grow with the time since the target was first hit
    float criticalDamageByTimeRate = 0;
    float criticalDamageByTimeMaxRate = 0;
    float criticalDamageByEquipSet = 0;

    // Area damage
    bool needDianRangeDamage = false;
    double dianRangeDamageValue = 0;
    bool needSSWaterAOERangeDamage = false;
    double aoeRangeDamageValue = 0;
    bool needSSJackAOERangeDamage = false;
    float aoeSSJackRangeDamage = 0;
    int needEquipRangeDamageType = 0;  // 1: that of the starlight set

    bool KillsAtOnce() const { return deadHit || deadHitExcutioner; }
    EnumAttackEnemy HurtType() const {
        if (deadHit) return EnumAttackEnemy::DEADHIT;
        if (critical) return EnumAttackEnemy::CRITICAL;
        return !attack && doubleAttackDamage > 0 && damage == 0 ? EnumAttackEnemy::DOUBLE_DAMAGE
                                                                : EnumAttackEnemy::ATTACK;
    }
};

// The shots that leave at once; the first is the main one.
struct BulletAttributeDto {
    std::vector<std::shared_ptr<BulletAttribute>> BulletAttributes;
};

// A projectile, and which of its attacks this is
struct ShotId {
    int entity = 0;
    int attack = 0;
    friend bool operator==(const ShotId&, const ShotId&) = default;
};

class BulletAttributeCompoent {
    // Between the registering of a shot and its hit there are hardly ever others.
    static auto Find(auto& shots, ShotId shot) {
        return std::find_if(shots.begin(), shots.end(), [&](const auto& entry) { return entry.first == shot; });
    }

public:
    void AddBulletAttribute(ShotId shot, std::shared_ptr<BulletAttribute> record) {
        shots_.emplace_back(shot, std::move(record));
    }
    std::shared_ptr<BulletAttribute> GetBulletAttribute(ShotId shot) const {
        const auto found = Find(shots_, shot);
        return found == shots_.end() ? nullptr : found->second;
    }
    std::shared_ptr<BulletAttribute> TakeBulletAttribute(ShotId shot) {
        const auto found = Find(shots_, shot);
        if (found == shots_.end()) return nullptr;
        auto record = std::move(found->second);
        shots_.erase(found);
        return record;
    }
    void RemoveBulletAttribute(ShotId shot) {
        const auto found = Find(shots_, shot);
        if (found != shots_.end()) shots_.erase(found);
    }
    void RemoveAllBulletAttribute() { shots_.clear(); }

private:
    std::vector<std::pair<ShotId, std::shared_ptr<BulletAttribute>>> shots_;
};

}  // namespace kelvrax
