// What the worlds' own effects do in their hard form; names that begin with Hell_ belong to the hell form.
#pragma once

namespace kelvrax {

// Two scales stand side by side: UpPercent is the fraction 0.2, while Hell_probability is written
// as 40, not 0.4. Code that uses both must not treat them alike.
struct WorldHard1Variable {
    static constexpr float UpPercent = 0.2f, MissPercent = 0.3f, Hell_curePercent = 0.05f, Hell_probability = 40,
                           Hell_time = 5;
    static constexpr int Hell_stacks = 5;
};

// Both forms have their own UpPercent, 0.2 and 0.12, so a change to one does not reach the other.
// Hell_curePercent is 0.12 here but 0.05 in WorldHard1Variable.
struct WorldHard2Variable {
    static constexpr float UpPercent = 0.2f, Hell_UpPercent = 0.12f, Hell_curePercent = 0.12f, Hell_probability = 40,
                           Hell_time = 5;
    static constexpr int Hell_stacks = 5;
};

// Hell_reduceNum is the plain number 10, although Hell_reducePercent1 beside it is a fraction.
struct WorldHard5Variable {
    static constexpr float AttackSpeedAndDodgeAdd = 0.15f, HitAdd = 0.2f, DurationTime = 15, MoveSpeedAdd = 1.0f,
                           Hell_reducePercent1 = 0.2f, Hell_reduceNum = 10, Hell_probability = 40, Hell_time = 5;
    static constexpr int Hell_stacks = 5;
};

// ReceiveDamageAddMax is four times ReceiveDamageAdd, 4 x 0.2 = 0.8; whoever changes one should
// look at the other.
struct WorldHard6Variable {
    static constexpr float FinalDamageAdd = 0.5f, FinalDamageReduce = 0.5f, WaveTime = 20, ReceiveDamageAdd = 0.2f,
                           ReceiveDamageAddMax = 0.8f, Hell_curePercent = 0.05f, Hell_avoRate = 0.05f,
                           Hell_probability = 40, Hell_time = 5;
    static constexpr int Hell_stacks = 5;
};

// The shield rate differs between the forms, 0.6 and 0.4 for Hell_, so the two names cannot stand
// in for each other.
struct WorldHard7Variable {
    static constexpr float SlimeHitRate = 0.4f, SlimeShieldRate = 0.6f, Hell_SlimeShieldRate = 0.4f,
                           VenueSlimeAtk = 0.05f, VenueSlimeHitRate = 0.05f, VenueSlimeSp = 0.05f, VenueEnemyAtk = 0.3f,
                           VenueEnemySpeed = 0.5f, VenueEnemyCritical = 1.0f, Hell_reduceAttackRange = 0.02f,
                           Hell_reduceRangeDamageMultiplier = 0.4f, Hell_probability = 40, Hell_time = 5;
    static constexpr int Hell_stacks = 5;
};

// From here on the shared names are Hell_Probability, Hell_Time and Hell_Stacks; the structs above
// write them with a small letter after Hell_. A template over these structs would have to cope
// with both spellings.
struct WorldHard10Variable {
    static constexpr float WorldEffectFinalDamageIncrease = 0.6f, WorldEffectAddAvo = 0.2f,
                           WorldEffectAddATKRate = 1.0f, WorldEffectAddMaxHPRate = 1.0f,
                           WorldEffectSuperEnemyRate = 0.3f, WorldEffectEnemyAddATKRate = 0.4f,
                           WorldEffectEnemyAddMaxHPRate = 0.4f, WorldEffectEnemyScaleRate = 1.5f, Hell_AvoRate = 0.05f,
                           Hell_DodgeRate = 0.05f, Hell_CritResistance = 0.05f, Hell_Probability = 40, Hell_Time = 5;
    static constexpr int Hell_Stacks = 5;
};

// The increase and the reduction are both a positive 0.5, so the sign is up to the code that
// applies them.
struct WorldHard11Variable {
    static constexpr float WorldEffectFinalDamageIncrease = 0.5f, WorldEffectFinalDamageReduce = 0.5f,
                           WorldEffectResurrectionProbability = 0.5f, Hell_AttackSpeedRate = 0.05f,
                           Hell_CurePercent = 0.05f, Hell_TenacityRate = 0.05f, Hell_Probability = 40, Hell_Time = 5;
    static constexpr int Hell_Stacks = 5;
};

struct WorldHard12Variable {
    static constexpr float AddCure = 1.0f, AddDamage = 0.6f, AddMoveSpeed = 0.05f, Hell_RangeDamageIncreaseRate = 0.4f,
                           Hell_MultiTargetRate = 0.05f, Hell_SplashRate = 0.05f, Hell_Probability = 40, Hell_Time = 5;
    // TimeIterValCount is a whole number and therefore stands with the int constants.
    static constexpr int TimeIterValCount = 60, Hell_Stacks = 5;
};

// WorldEffectCriticalDamageIncrease is 0.5, while the two CriticalDamageAdd values are 0.6: three
// separate constants with similar names.
struct WorldHard13Variable {
    static constexpr float WorldEffectFinalDamageIncrease = 0.5f, WorldEffectCriticalDamageIncrease = 0.5f,
                           WorldEffectCriticalDamageAddSlime = 0.6f, WorldEffectCriticalDamageAddEnemy = 0.6f,
                           Hell_CritRate = 0.2f, Hell_CriticalMultiplierRate = 1.0f, Hell_CritResistance = 0.05f,
                           Hell_Probability = 40, Hell_Time = 5;
    static constexpr int Hell_Stacks = 5;
};

}  // namespace kelvrax
