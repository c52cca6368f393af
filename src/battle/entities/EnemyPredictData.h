// What is left of an enemy once all shots in flight have landed. Heroes don't aim at those who are as good as dead.
#pragma once

#include <algorithm>

namespace kelvrax {

class EnemyPredictData {
public:
    EnemyPredictData() = default;
    EnemyPredictData(float health, float shield) : predictHP_(health), predictSHP_(shield) {}

    void Reset(float health, float shield) {
        predictHP_ = health;
        predictSHP_ = shield;
        bulletCount_ = 0;
        isFeignDeath_ = false;
    }
    void Damage(float value, bool isDeadHit);
    void Cure(float value, float maximum) {
        isFeignDeath_ = false;
        predictHP_ = std::min(predictHP_ + value, maximum);
    }

    bool IsFeignDeath() const { return isFeignDeath_; }
    int BulletCount() const { return bulletCount_; }
    void AddBulletCount() { ++bulletCount_; }
    void ReduceBulletCount() { --bulletCount_; }

private:
    float predictHP_ = 0, predictSHP_ = 0;
    int bulletCount_ = 0;
    bool isFeignDeath_ = false;
};

// A shield that stops a whole shot counts as used up; one that breaks stops its share of the next shot as well.
inline void EnemyPredictData::Damage(float value, bool isDeadHit) {
    if (isDeadHit) {
        predictHP_ = 0;
    } else if (predictSHP_ > 0 && value <= predictSHP_) {
        predictSHP_ = 0;
        return;
    } else {
        predictHP_ -= value - std::max(predictSHP_, 0.f);
    }
    if (predictHP_ <= 0) isFeignDeath_ = true;
}

}  // namespace kelvrax
