// One attribute of a fighter: a base, and bonuses in layers on top of it. Value is always up to date.
//   Value = (100 + finalPctAdd) % of (finalAdd + (100 + pctAdd) % of (baseValue + add))
#pragma once

#include <memory>
#include <utility>
#include <vector>

namespace kelvrax {

enum class ModifierType { Add, PctAdd, FinalAdd, FinalPctAdd, FinalAdd4EntityRaidBoss9 };

// A bonus that several numerics may share; UpdateModifier tells them that it has changed.
struct FloatModifier {
    float Value = 0;
};

class FloatNumeric {
public:
    float Value = 0;

    float BaseValue() const { return baseValue_; }
    float FinalAdd() const { return finalAdd_; }
    float FinalPctAdd() const { return finalPctAdd_; }
    float Lowered() const;  // by so much, 0 or less: the sum of all that is added and below 0
    float SetBase(double value);
    float SetBase4Delta(double value);  // of hit points so many that single hits would vanish in rounding
    float AddBase(double value, double cap);
    float MinusBase(float value);  // never below 0

    void AddModifier(ModifierType type, std::shared_ptr<FloatModifier> modifier);
    void RemoveModifier(ModifierType type, const std::shared_ptr<FloatModifier>& modifier);
    void UpdateModifier(ModifierType type);

    void SetFinalAdd(double value);
    void SetFinalPctAdd(double value);
    void SetFinalSpecialAdd(double value);
    void SetFinalAdd4EntityRaidBoss9(double value);
    void SetValueForceZero() { Value = 0; }  // until the next change
    float Delta() const { return delta_; }
    static float GetFloatEpsilon(float value);  // the distance to the next number

private:
    void Recompute();

    float baseValue_ = 0, add_ = 0, pctAdd_ = 0, finalAdd_ = 0, finalPctAdd_ = 0, finalSpecialPctAdd_ = 0;
    float finalAdd4EntityRaidBoss9_ = 0, delta_ = 0, mergeThreshold_ = 0;
    std::vector<std::pair<ModifierType, std::shared_ptr<FloatModifier>>> modifiers_;
};

}  // namespace kelvrax
