// What the combat rules tell apart: kinds of fighters and of damage, the moments of an exchange, what is forbidden.
#pragma once

#include <cstdint>
#include <type_traits>

namespace kelvrax {

enum class EntityType { None, Hero, Alliance, Monster, Bullet, Other };

enum class ShieldType { Shield, PhysicShield, MagicShield, SkillShield };

// The kind of a hit, as its number shows it
enum class EnumAttackEnemy { ATTACK, CRITICAL, MISS, DEADHIT, DOUBLE_DAMAGE, NONE };

enum class DamageSource { Attack, Skill, Buff, Custom, CustomSkillCriticalStrike, SkillDeadHit, Splash, NewBuff };

enum class DamageType { Physic, Magic, Real };

enum class AttackTargetType { PrimaryTarget, SplashTarget, SplitTarget, Other };

// Whose area damage a shot brings along
enum class RangeDamageType { SSWynne, SSWater, SSJack, Count };

// What a fighter may not do, or what can't be done to it. Values are combined.
enum class ActionControlType : std::uint32_t {
    None = 0,
    MoveForbid = 2,
    SkillForbid = 4,
    AttackForbid = 8,
    MoveControl = 16,
    AttackControl = 32,
    HurtForbid = 64,
    TalentDeadHitForbid = 128,
    EquipDeadHitForbid = 256,
    ElementDeadHitForbid = 512,
    ImmuneControl = 1024,
    ImmuneWorld2 = 2048,
    ImmuneWorld5 = 4096,
    ImmuneAllEffect = 8192,
    ImmuneKnockBack = 16384,
    ImmuneDebuff = 32768
};

// The moments of an exchange that others hear of. A listener names one of them, or several combined.
enum class ActionPointType : std::uint32_t {
    None = 0,
    PreCauseDamage = 2,
    PreReceiveDamage = 4,
    PostCauseDamage = 8,
    PostReceiveDamage = 16,
    PostGiveCure = 32,
    PostReceiveCure = 64,
    AssignEffect = 128,
    ReceiveEffect = 256,
    PostGiveStatus = 512,
    PostReceiveStatus = 1024,
    PreGiveAttack = 2048,
    PostGiveAttack = 4096,
    PreReceiveAttack = 8192,
    PostReceiveAttack = 16384,
    PreJumpTo = 32768,
    PostJumpTo = 65536,
    PreSpell = 131072,
    PostSpell = 262144,
    PreGiveAttackEffect = 524288,
    PostGiveAttackEffect = 1048576,
    PreReceiveAttackEffect = 2097152,
    PostReceiveAttackEffect = 4194304,
    PostSlimeKillEnemy = 8388608,
    BuffAdd = 16777216,
    BuffRemove = 33554432,
    BuffRefresh = 67108864,  // of each buff in each frame
    BuffPerAdd = 134217728,
    Dead = 268435456
};

enum class ConditionEventType {
    WhenInTimeNoDamage,  // once nothing has hurt the fighter for that long; again after the next hit
    WhenIntervalTime     // each time
};

template <class T>
concept CombinedFlags = std::is_same_v<T, ActionControlType> || std::is_same_v<T, ActionPointType>;
template <CombinedFlags T>
constexpr T operator|(T a, T b) {
    return static_cast<T>(static_cast<std::uint32_t>(a) | static_cast<std::uint32_t>(b));
}
template <CombinedFlags T>
constexpr T& operator|=(T& a, T b) {
    return a = a | b;
}
template <CombinedFlags T>
constexpr T Without(T a, T b) {
    return static_cast<T>(static_cast<std::uint32_t>(a) & ~static_cast<std::uint32_t>(b));
}
template <CombinedFlags T>
constexpr bool Shares(T a, T b) {
    return (static_cast<std::uint32_t>(a) & static_cast<std::uint32_t>(b)) != 0;
}

}  // namespace kelvrax
