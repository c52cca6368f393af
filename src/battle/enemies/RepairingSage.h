// A sage that repairs the badly wounded around it, every few seconds:
//   REGISTER_FOES(RepairingSage<>, "EntityEternalSageEnemy");
#pragma once

#include "battle/enemies/EntityEnemy.h"
#include "battle/enemies/Heard.h"

namespace kelvrax {

// Each round looks at the enemies anew and gives the repair buff to those Needs lets through; who
// is wounded in between waits for the next round.
template <class Family = EntityEnemy>
class RepairingSage final : public Heard<EnumSound::tf_Master, Family> {
    static constexpr const char* Repair = "AlchemicalSageRepair";
    struct Numbers {
        float time = 3, rate = 0.3f, healRate = 0.1f, cd = 5;
        FIELDS(time, rate, healRate, cd)
    };
    Params<Numbers> numbers_{*this};

    bool Needs(EntityEnemy& other) const {
        // The test for the buff keeps two sages from repairing the same one together. With rate
        // 0.3, one of 200 full health qualifies below 60.
        return &other != this && !other.IsBoss() && !other.Combat().HaveBuff(Repair) &&
               other.HP() < other.MaxHP() * numbers_->rate;
    }
    void OnStart() override {
        Family::OnStart();
        this->Every(numbers_->cd, [this] {
            this->EachEnemy([this](EntityEnemy& other) { return Needs(other); },
                            [this](EntityEnemy& other) {
                                // Value1 depends on the receiver's full health, not on what it
                                // lacks: 20 for one of 200 at healRate 0.1.
                                this->Give(other, {.BuffName = Repair,
                                                   .Value1 = other.MaxHP() * numbers_->healRate,
                                                   .Duration = numbers_->time,
                                                   .Interval1 = 1});
                            });
        });
    }
};

}  // namespace kelvrax
