/*
 * Adds up an attribute's layers of bonuses and recomputes Value after each change. Modifiers are
 * summed by kind into one field per layer, which the direct setters write too, so the last writer
 * of a layer counts. For very large bases, losses too small for a float to show are collected
 * until they can be taken off.
 */
#include "battle/combat/FloatNumeric.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace kelvrax {

float FloatNumeric::Lowered() const {
    float sum = std::min(baseValue_, 0.f);
    // Each modifier counts by itself: -30 and +50 give -30, not 0. What SetFinalAdd wrote is no
    // modifier and isn't counted.
    for (const auto& [kind, modifier] : modifiers_)
        if (kind == ModifierType::Add || kind == ModifierType::FinalAdd) sum += std::min(modifier->Value, 0.f);
    return sum;
}
float FloatNumeric::SetBase(double value) {
    constexpr double Largest = std::numeric_limits<float>::max();
    if (std::isnan(value)) return baseValue_;  // hit points that are no number, or endless, could never run out
    baseValue_ = static_cast<float>(std::clamp(value, -Largest, Largest));
    Recompute();
    return baseValue_;
}
float FloatNumeric::SetBase4Delta(double value) {
    SetBase(value);
    // The step stays as it is while the base falls. Smaller numbers lie closer together, so it can
    // still be shown.
    mergeThreshold_ = GetFloatEpsilon(baseValue_);
    return baseValue_;
}
float FloatNumeric::AddBase(double value, double cap) {
    // A base that is already above the cap falls to it.
    return SetBase(std::min(baseValue_ + static_cast<float>(value), static_cast<float>(cap)));
}
float FloatNumeric::MinusBase(float value) {
    if (mergeThreshold_ > 0) {  // what the base can't show is kept until it can
        const double all = static_cast<double>(delta_) + value;
        // Only whole steps are taken off. At a base of 33554432 the step is 4: a first hit of 3
        // takes nothing and leaves 3 in delta_, a second makes 6, takes 4 and leaves 2.
        value = static_cast<float>(std::trunc(all / mergeThreshold_) * mergeThreshold_);
        delta_ = static_cast<float>(all - value);
    }
    return SetBase(std::max(baseValue_ - value, 0.f));
}

void FloatNumeric::AddModifier(ModifierType type, std::shared_ptr<FloatModifier> modifier) {
    modifiers_.emplace_back(type, std::move(modifier));
    UpdateModifier(type);
}
void FloatNumeric::RemoveModifier(ModifierType type, const std::shared_ptr<FloatModifier>& modifier) {
    // Compares the pointer, not the number in it; one that was added twice stays once.
    const auto found = std::find(modifiers_.begin(), modifiers_.end(), std::pair(type, modifier));
    if (found != modifiers_.end()) modifiers_.erase(found);
    UpdateModifier(type);
}
void FloatNumeric::UpdateModifier(ModifierType type) {
    float total = 0;
    for (const auto& [kind, modifier] : modifiers_)
        if (kind == type) total += modifier->Value;
    switch (type) {
        case ModifierType::Add:
            add_ = total;
            break;
        case ModifierType::PctAdd:
            pctAdd_ = total;
            break;
        case ModifierType::FinalAdd:
            finalAdd_ = total;
            break;
        case ModifierType::FinalPctAdd:
            finalPctAdd_ = total + finalSpecialPctAdd_;
            break;
        case ModifierType::FinalAdd4EntityRaidBoss9:
            break;  // only ever set directly
    }
    Recompute();
}

void FloatNumeric::SetFinalAdd(double value) {
    finalAdd_ = static_cast<float>(value);
    Recompute();
}
void FloatNumeric::SetFinalPctAdd(double value) {
    finalPctAdd_ = static_cast<float>(value);
    Recompute();
}
void FloatNumeric::SetFinalSpecialAdd(double value) {
    // Swaps the old special share for the new one: 30 with 10 special in it becomes 45 when
    // special is set to 25.
    finalPctAdd_ += static_cast<float>(value) - finalSpecialPctAdd_;
    finalSpecialPctAdd_ = static_cast<float>(value);
    Recompute();
}
void FloatNumeric::SetFinalAdd4EntityRaidBoss9(double value) {
    finalAdd4EntityRaidBoss9_ = static_cast<float>(value);
    Recompute();
}

float FloatNumeric::GetFloatEpsilon(float value) {
    if (value == 0) return std::numeric_limits<float>::denorm_min();
    // A float has 23 bits after its leading one, so the gap is the value's power of two shifted
    // down by 23.
    return std::ldexp(1.f, std::ilogb(value) - 23);
}

// Most have no bonuses: then huge hit points don't overflow on the way, and two divisions are saved.
void FloatNumeric::Recompute() {
    Value = baseValue_;
    if (add_ == 0 && pctAdd_ == 0 && finalAdd_ == 0 && finalPctAdd_ == 0 && finalAdd4EntityRaidBoss9_ == 0) return;
    // Base 200, add 50, pctAdd 20, finalAdd 10 and finalPctAdd 50: 250 becomes 300, then 310, then
    // 465.
    float sum = (add_ + baseValue_) * (pctAdd_ + 100) / 100;
    sum = finalAdd4EntityRaidBoss9_ + (finalAdd_ + sum);
    Value = (finalPctAdd_ + 100) * sum / 100;
}

}  // namespace kelvrax
