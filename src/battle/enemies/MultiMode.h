// What foot soldiers and archers can do more in the harder worlds, whatever their family: the soldiers grow with the
// number of their kind, the archers may shoot at two heroes at once.
//   REGISTER_FOES(MultiModeInfantry<Night>, "MMEntityNightInfantryEnemy");
#pragma once

#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/shots/EntityEnemyShot.h"
#include "battle/waves/WaveEnemyControl.h"

namespace kelvrax {

// OnExecute compares the wave's minion count with the last one it saw and rewrites three modifiers
// when it differs, so the bonus follows the count down as well as up.
template <class Family = EntityEnemy>
class MultiModeInfantry : public Family {
    struct Numbers {
        float attackAdd = 0, hpAdd = 0, moveSpeedAdd = 0, attackMaxAdd = 0, hpMaxAdd = 0, moveSpeedMaxAdd = 0;
        FIELDS(attackAdd, hpAdd, moveSpeedAdd, attackMaxAdd, hpMaxAdd, moveSpeedMaxAdd)
    };
    Params<Numbers> numbers_{*this};
    // For attack, full health and speed, in this order. The attributes are given the same
    // pointers, so a new Value is followed by UpdateModifier.
    std::array<std::shared_ptr<FloatModifier>, 3> more_;
    int minions_ = 0;

protected:
    void OnStart() override {
        Family::OnStart();
        // With 0 as the last count, the first minion seen counts as a change.
        minions_ = 0;
        for (auto& modifier : more_) modifier = std::make_shared<FloatModifier>();
        AttributeComponent& own = *this->Combat().Attributes();
        own.Attack().AddModifier(ModifierType::FinalPctAdd, more_[0]);
        own.HealthPointMax().AddModifier(ModifierType::FinalPctAdd, more_[1]);
        own.MoveSpeed().AddModifier(ModifierType::FinalPctAdd, more_[2]);
        // Takes back the very pointers added above, so more_ must not be refilled before this has
        // run.
        this->AtEnd([this] {
            AttributeComponent& own = *this->Combat().Attributes();
            own.Attack().RemoveModifier(ModifierType::FinalPctAdd, more_[0]);
            own.HealthPointMax().RemoveModifier(ModifierType::FinalPctAdd, more_[1]);
            own.MoveSpeed().RemoveModifier(ModifierType::FinalPctAdd, more_[2]);
        });
    }
    void OnExecute(float seconds) override {
        Family::OnExecute(seconds);
        const int minions = this->Wave() ? this->Wave()->GetMinionEnemyCount() : 0;
        if (!numbers_ || minions == minions_) return;
        minions_ = minions;
        AttributeComponent& own = *this->Combat().Attributes();
        // Read before the modifiers change, as the gain in full health is worked out from it
        // below.
        const float health = this->MaxHP();
        // Capped as a share, then turned into percent: 0.02 for each of 8 minions is 0.16, a cap
        // of 0.1 leaves 0.1, and Value becomes 10.
        more_[0]->Value = std::min(numbers_->attackAdd * minions, numbers_->attackMaxAdd) * 100;
        more_[1]->Value = std::min(numbers_->hpAdd * minions, numbers_->hpMaxAdd) * 100;
        more_[2]->Value = std::min(numbers_->moveSpeedAdd * minions, numbers_->moveSpeedMaxAdd) * 100;
        own.Attack().UpdateModifier(ModifierType::FinalPctAdd);
        own.HealthPointMax().UpdateModifier(ModifierType::FinalPctAdd);
        own.MoveSpeed().UpdateModifier(ModifierType::FinalPctAdd);
        // Full health that rises from 100 to 110 also gives 10 to the current health; when it
        // falls, nothing is added. MaxHP() is the new one only after the updates above.
        own.HealthPoint().AddBase(std::max(this->MaxHP() - health, 0.f), this->MaxHP());
        this->UpdateHealth();
    }
};

// By chance an attack is split between two heroes: a direct blow on one, a weaker or stronger
// arrow, as damage says, at the other. Otherwise the family's own attack runs.
template <class Family = EntityEnemy>
class MultiModeArcher : public Family {
    static constexpr float Below = -0.115f;  // the second arrow flies under the first
    struct Numbers {
        float probability = 0, damage = 0;  // percent; of the second arrow
        FIELDS(probability, damage)
    };
    Params<Numbers> numbers_{*this};

protected:
    void AttackTower() override {
        std::vector<EntityTower*> towers = this->Level().Towers().All();
        // The fallen must go before the count: if one of two heroes has fallen, there is no second
        // target.
        std::erase_if(towers, [](const EntityTower* tower) { return !tower->Stands(); });
        if (this->FacesAlly() || towers.size() < 2 || !this->Chance(numbers_->probability / 100))
            return Family::AttackTower();
        // Only the first two left in the list can be struck; the coin decides which of them takes
        // the full blow.
        const int first = this->Chance(0.5f) ? 0 : 1;
        this->Blow(*towers[first], this->FinalDamage(towers[first]), this->BuffGroup(towers[first]));
        // This arrow takes no BuffGroup along; the buffs go with the first blow alone.
        EntityEnemyShot::Shoot(*this, *towers[1 - first],
                               {.value = this->FinalDamage(towers[1 - first]) * numbers_->damage, .ignoreDodge = true},
                               {.offset = {0, Below}});
    }
};

}  // namespace kelvrax
