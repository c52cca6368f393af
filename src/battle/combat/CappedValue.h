// Hit points and shields: an attribute and the one that limits it, seen as one.
#pragma once

#include <algorithm>

#include "battle/combat/AttributeComponent.h"

namespace kelvrax {

class CappedValue {
public:
    CappedValue(FloatNumeric& value, FloatNumeric& maximum) : value_(value), maximum_(maximum) {}

    float Value() const { return value_.Value; }
    float Base() const { return value_.BaseValue(); }
    float MaxValue() const { return std::max(maximum_.Value, 0.f); }
    float Percent() const { return Value() / MaxValue(); }
    int PercentHealth(float share) const { return static_cast<int>(MaxValue() * share); }
    bool IsFull() const { return Value() >= MaxValue(); }

    void Reset() { value_.SetBase(MaxValue()); }
    void SetMaxValue(float value) { maximum_.SetBase(value); }
    void Minus(float value) { value_.MinusBase(value); }
    void Add(float value) { Add(value, MaxValue()); }
    void Add(float value, float cap) { value_.AddBase(value, cap); }

private:
    FloatNumeric& value_;
    FloatNumeric& maximum_;
};

class HealthPoint : public CappedValue {
public:
    explicit HealthPoint(AttributeComponent& attributes)
        : CappedValue(attributes.HealthPoint(), attributes.HealthPointMax()), attributes_(attributes) {}

    float MaxHpRateByCure() const { return attributes_.HealthPointMaxHpRateByCure().Value; }  // 0.2: cured up to 120 %
    bool IsFull() const { return Value() >= MaxValue() * (1 + MaxHpRateByCure()); }

private:
    AttributeComponent& attributes_;
};

}  // namespace kelvrax
