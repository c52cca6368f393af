// Enemies of events and leagues. Nothing kills them at once.
#include "battle/LevelControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/enemies/Heard.h"
#include "battle/waves/WaveEnemyControl.h"

namespace kelvrax {
namespace {

template <class Family>
class Persistent : public Family {
protected:
    void OnStart() override {
        this->Combat().ActionControlTypeByDeadHit |= ActionControlType::TalentDeadHitForbid |
                                                     ActionControlType::EquipDeadHitForbid |
                                                     ActionControlType::ElementDeadHitForbid;
    }
};

class EntityGalaEnemy final : public Persistent<HeardMaster> {  // so many of them crash the party each day
    void OnStart() override {
        Persistent::OnStart();
        Level().Owner().Received(EnemyId());
    }
};
REGISTER_FOES(EntityGalaEnemy, "EntityGalaEnemy");

// The last of its kind that is ready calls a fallen one back, and needs a while until it can do so again.
class EntityLeagueSkullWarriorEnemy final : public Persistent<EntityEnemy> {
    static constexpr float Rises = 0.7f, Calls = 0.1f;  // seconds
    struct Numbers {
        float cd = 5;
        FIELDS(cd)
    };
    Params<Numbers> numbers_{*this};
    Phase calls_{*this};
    float rests_ = 0;  // seconds until it can call; it doesn't rest while it lies there
    bool rising_ = false, risen_ = false;

    bool CanDropItem() const override { return !risen_; }
    bool StandsStill() const override { return calls_.Running(); }
    void OnShow() override {
        risen_ = rising_ = false;
        rests_ = 0;
        Persistent::OnShow();
    }
    void OnExecute(float seconds) override { rests_ -= seconds; }

    void OnGone() override {
        if (std::exchange(rising_, false)) {
            if (Wave()) ++Wave()->ResurrectingEnemyCount;
            return Rise(1);
        }
        if (clearWaveFlag || !IsCalledBack()) return;
        rising_ = risen_ = true;
        Play("chuxian");
        LieOn(Rises);
    }
    bool IsCalledBack() {
        const std::vector<EntityEnemy*> others = Enemies();
        for (auto other = others.rbegin(); other != others.rend(); ++other)
            if (auto* warrior = dynamic_cast<EntityLeagueSkullWarriorEnemy*>(*other); warrior && warrior->CallBack())
                return true;
        return false;
    }
    bool CallBack() {
        if (IsDead() || rests_ > 0) return false;
        rests_ = numbers_->cd;
        calls_.Begin(Calls);
        return true;
    }
};
REGISTER_FOES(EntityLeagueSkullWarriorEnemy, "EntityLeagueSkullWarriorEnemy");

}  // namespace
}  // namespace kelvrax
