// An enemy that may suddenly stand closer to the wall, until it has struck for the first time. It leaps by itself, or
// somebody of its people sends it forward. On the way it neither acts nor can be aimed at.
//   class Poison : public Leaping {};
//   class EntityPoisonMasterEnemy final : public SendsForward<Poison, 6> {};
#pragma once

#include "battle/enemies/EntityEnemy.h"
#include "battle/perks/EntityOnField.h"
#include "data/EnumEntity.h"

namespace kelvrax {

class Leaping : public EntityEnemy {
public:
    bool HasAttack = false;
    bool CanChuanSong(float distance) const;  // in fifths of a unit
    void DoChuanSong(float distance);

    bool StandsStill() const override { return leaping_; }
    bool CanAttacked() const override { return !leaping_ && EntityEnemy::CanAttacked(); }
    void OnStart() override;
    void OnFall() override { GetNode().SetActive(true); }

protected:
    void Strike() override {
        EntityEnemy::Strike();
        HasAttack = true;
    }

private:
    void Land(float distance);
    void ShowPuff();

    bool leaping_ = false;
};

// From time to time it sends the newest of its people forward who can leap that far.
template <class People, int Usually>
class SendsForward : public People {
    static constexpr float First = 0.9f, Casts = 0.2f, Rests = 0.5f;
    struct Numbers {
        float Time = 4, Distance = Usually;
        FIELDS(Time, Distance)
    };
    Params<Numbers> numbers_{*this};
    float untilReady_ = 0;

    People* Candidate() {
        const std::vector<EntityEnemy*> wave = this->Enemies();
        for (auto enemy = wave.rbegin(); enemy != wave.rend(); ++enemy)
            if (auto* one = dynamic_cast<People*>(*enemy); one && one->CanChuanSong(numbers_->Distance)) return one;
        return nullptr;
    }

protected:
    void OnStart() override {
        People::OnStart();
        untilReady_ = First;
    }
    void OnExecute(float seconds) override {
        People::OnExecute(seconds);
        untilReady_ -= seconds;
        People* sent = untilReady_ <= 0 ? Candidate() : nullptr;
        if (!sent) return;
        untilReady_ = numbers_->Time + Rests;
        this->Cast("fuhuo", Casts);
        this->StrikeAtOnce();
        sent->DoChuanSong(numbers_->Distance);
    }
    void AttackTower() override {
        this->See(EnumEntity::Leve200LeiShotEffect, this->ShotsFrom());
        People::AttackTower();
    }
};

}  // namespace kelvrax
