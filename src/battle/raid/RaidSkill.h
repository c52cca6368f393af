// A skill that a raid boss casts again and again, and that grows with each cast:
//   RaidSkill hail_{*this};
//   hail_.Begin({.lasts = 3}, [this](Phase& storm) {
//       storm.See(EnumEntity::GuildRaidWorld4IceDrop, Road());
//       storm.Every(0.5f, [this] { … Attack() * hail_.Grown(numbers_->damageIncreas) … });
//   });
// What a cast begins in its phase ends with it; what the boss itself begins goes on.
#pragma once

#include "battle/perks/Phase.h"

namespace kelvrax {

class EntityRaidBossBase;

class RaidSkill {
public:
    struct Course {
        float below = 1;               // the share of its health at which the boss begins with it
        float first = 10, pause = 10;  // seconds until the first cast, and from the end of one to the next
        bool early = false;            // the time to the first one passes also before that
        float lasts = 0;               // seconds of a cast; 0: its phase goes on until the next one
        const char* clip = "";         // the boss finishes its blow, plays this, and does nothing else meanwhile
        bool thenStrikes = false;      // at once, however short ago its last blow was
    };
    using Cast = std::function<void(Phase& cast)>;

    explicit RaidSkill(EntityRaidBossBase& boss);
    void Begin(const Course& course, Cast cast);  // with each life
    bool Running() const { return cast_.Running(); }
    int Before() const { return before_; }  // casts before this one
    float Grown(float increase) const { return 1 + increase * static_cast<float>(before_); }

private:
    void Look(const Course& course, const Cast& cast);

    EntityRaidBossBase& boss_;
    Phase cast_;
    int before_ = 0, casts_ = 0;
    bool reached_ = false;
    float left_ = 0;
};

}  // namespace kelvrax
