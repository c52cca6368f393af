// Octopus Abyss
#include "battle/enemies/Abyss.h"
#include "battle/enemies/MultiMode.h"
#include "data/EnumSound.h"

namespace kelvrax {
namespace {

using Abyss = EntityAbyssBase;
REGISTER_FOES(Abyss, "EntityAbyssInfantryEnemy", "EntityAbyssArcherEnemy", "EntityAbyssFeudalLordEnemy");
REGISTER_FOES(MultiModeInfantry<Abyss>, "MMEntityAbyssInfantryEnemy");
REGISTER_FOES(MultiModeArcher<Abyss>, "MMEntityAbyssArcherEnemy");

class EntityAbyssMasterEnemy final : public Abyss {  // puts a bubble around others near it
    static constexpr float Casts = 0.67f;
    struct Numbers {
        float damagereduce = 0.1f, Time = 0, cd = 3;
        FIELDS(damagereduce, Time, cd)
    };
    Params<Numbers> numbers_{*this};

    void OnStart() override {
        Give(*this, {.BuffName = Bubble, .Value1 = numbers_->damagereduce});
        WheneverReady(0, numbers_->cd + Casts, [this] { return CastBubble(); });  // held, it gets ready, too
    }
    bool CastBubble() {
        if (!Combat().CanMove()) return false;
        const Where near = Near(2);
        const auto drawn = Some(1, [&](EntityEnemy& other) { return !other.IsMaster() && near.Fits(other); });
        if (drawn.empty()) return false;
        Cast("shifa", Casts);
        EntityEnemy& other = *drawn.front();
        if (!other.Combat().HaveBuff(Bubble) && numbers_->Time > 0)
            Give(other, {.BuffName = Bubble, .Value1 = numbers_->damagereduce, .Duration = numbers_->Time});
        RemoveAllDeBuff(other);
        return true;
    }
    void OnFall() override {
        EachEnemy([](EntityEnemy& other) {
            if (!other.IsMaster()) other.Combat().RemoveBuff(Bubble);
        });
    }
};
REGISTER_FOES(EntityAbyssMasterEnemy, "EntityAbyssMasterEnemy");

class EntityAbyssAttackBoatEnemy final : public Abyss {  // some of its shots are followed by torpedoes
    static constexpr float Between = 0.2f;
    struct Numbers {
        float probability = 20, damage = 1;
        int number = 2;
        FIELDS(probability, damage, number)
    };
    Params<Numbers> numbers_{*this};
    bool torpedoes_ = false;
    float share_ = 1;  // of its attack, for what it shoots now

    EnumSound StrikeSound() const override { return EnumSound::tf_Master; }
    float FinalDamage(EntityTower*) override { return Attack() * share_; }
    void Strike() override {
        torpedoes_ = Chance(numbers_->probability / 100);
        SetStrikeClip(torpedoes_ ? 1 : 0);
        Abyss::Strike();
    }
    void AttackTower() override {
        Abyss::AttackTower();
        for (int i = 1; torpedoes_ && i <= numbers_->number; ++i)
            After(Between * static_cast<float>(i), [this] {
                share_ = numbers_->damage;
                Abyss::AttackTower();
                share_ = 1;
            });
    }
};
REGISTER_FOES(EntityAbyssAttackBoatEnemy, "EntityAbyssAttackBoatEnemy");

}  // namespace
}  // namespace kelvrax
