// The boss of a world: it enters untouchable, grows furious at half its health, and ends the team if it isn't killed in
// time. A boss fills in what it does at each of these moments; what it put on the field goes with it.
#pragma once

#include "battle/enemies/EntityEnemy.h"
#include "battle/enemies/TimedBoss.h"

namespace kelvrax {

template <class Family>
class WorldBoss : public Family, public TimedBoss {
public:
    int CountdownTimer() const override { return countdown_; }
    bool HasLimit() const override {  // also while it explodes
        return CountdownTimer() > 0 || (GetCourse().countdown > 0 && GetCourse().explodes > 0);
    }
    bool SecondStage() const { return second_; }
    bool CanAttacked() const override { return ready_ && Family::CanAttacked(); }
    bool StandsStill() const override { return !ready_; }
    void OnKnockBackByWaveGround(float distance) override {
        if (ready_) Family::OnKnockBackByWaveGround(distance);
    }

protected:
    struct Course {
        float entrance = 2, change = 1.5f;  // seconds of the entrance, and of growing furious; 0: it doesn't
        int countdown = 30;                 // 0: it doesn't rage
        bool hurries = false;               // its time runs on while it enters and grows furious
        float explodes = 1.3f;              // seconds from the rage to its end; 0: it fights on
        float furious = 0.5f;               // the share of its health below which it grows furious
    };
    virtual Course GetCourse() const { return {}; }
    virtual void Enter() {}        // it can be fought now
    virtual void SecondPhase() {}  // it is about to grow furious
    virtual void Rage() {          // time is over: nobody of the team is left
        this->EachSlime([](EntityTower& tower) { tower.OnDead(true); });
    }

    void OnStart() override {
        Family::OnStart();
        ready_ = second_ = false;
        countdown_ = GetCourse().countdown;
        if (GetCourse().hurries) this->Every(1, [this] { CountDown(); });
        BeUntouchable("chuxian", GetCourse().entrance, [this] {
            if (!GetCourse().hurries)
                this->Every(1, [this] {
                    if (!StandsStill()) CountDown();
                });
            Enter();
        });
    }
    void Damage(EnumAttackEnemy state, float value, const DamageAction* hit) override {
        Family::Damage(state, value, hit);
        if (second_ || GetCourse().change <= 0 || this->HP() <= 0) return;
        if (this->HP() >= this->MaxHP() * GetCourse().furious) return;
        second_ = true;
        SecondPhase();
        BeUntouchable("zhuanchang", GetCourse().change);
    }
    void ResistAll() {  // from now on nothing holds or weakens it
        this->Combat().AddActionControl("ResistAll", ActionControlType::ImmuneControl |
                                                         ActionControlType::ImmuneWorld2 |
                                                         ActionControlType::ImmuneAllEffect);
    }

private:
    static constexpr const char* Own = "WorldBoss";
    void BeUntouchable(const char* clip, float seconds, Acts::Call then = {}) {
        ready_ = false;
        this->Combat().AddActionControl(
            Own, ActionControlType::ImmuneControl | ActionControlType::ImmuneWorld2 | ActionControlType::HurtForbid);
        this->Play(clip);
        this->After(seconds, [this, then = std::move(then)] {
            this->Combat().RemoveActionControl(Own);
            ready_ = true;
            this->Play("walk", true);
            if (then) then();
        });
    }
    void CountDown() {
        if (countdown_ <= 0 || --countdown_ > 0) return;
        if (GetCourse().explodes <= 0) return Rage();
        BeUntouchable("dead", GetCourse().explodes, [this] {  // too late to kill it
            Rage();
            this->DieNow();
        });
    }

    bool ready_ = false, second_ = false;
    int countdown_ = 0;
};

}  // namespace kelvrax
