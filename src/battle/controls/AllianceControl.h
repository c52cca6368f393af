// Whoever fights beside the heroes on the field, and what they have laid there. They come by Summon; enemies find them
// here. The flame shrooms that talents let grow are its own.
#pragma once

#include "battle/allies/EntityAllianceBase.h"

namespace kelvrax {

class AllianceControl : public engine::Scope {
public:
    explicit AllianceControl(LevelControl& level) : level_(level) {}

    void Join(EntityAllianceBase& ally) { allies_.push_back(ally); }
    void Join(EntityOnField& zone) { zones_.push_back(zone); }                                      // or a trap
    std::vector<EntityAllianceBase*> Allies() const { return Among<EntityAllianceBase>(allies_); }  // by arrival
    template <class T>
    std::vector<T*> Allies() const {  // those of one kind
        return Among<T>(allies_);
    }
    template <class T>
    std::vector<T*> Zones() const {
        return Among<T>(zones_);
    }
    bool HaveAlliance(AllianceType type) const;

    // Where they stand: flowers beside the wall and puppets before it, each in another row; traps apart from each
    // other, within reach of the heroes' shots, or near a place.
    engine::Vec3 GetMagicFlowerPos();
    engine::Vec3 GetElementalPuppetPos(float range);
    std::vector<engine::Vec3> GetTrapPos(int count) const;
    std::vector<engine::Vec3> GetTrapPosByPos(engine::Vec3 place, int count) const;
    bool posIsOk(engine::Vec3 place, int attempt = 0, const std::vector<engine::Vec3>& taken = {}) const;

    void Update(const BattleTime& time);
    void ClearAlliance();  // the team rises and the wave begins anew
    static void EnemyAttackAlly(CombatEntity& enemy, EntityAllianceBase& ally, float damage);

private:
    template <class T, class Known>
    static std::vector<T*> Among(const std::vector<engine::Ref<Known>>& known) {
        std::vector<T*> kind;
        for (const auto& one : known)
            if (auto* found = dynamic_cast<T*>(one.Get())) kind.push_back(found);
        return kind;
    }
    struct Area {
        float left, right, down, up;
    };
    Area Reach() const;
    std::vector<engine::Vec3> Free(const Area& area, int count) const;
    void GrowShrooms(float seconds);

    LevelControl& level_;
    std::vector<engine::Ref<EntityAllianceBase>> allies_;
    std::vector<engine::Ref<EntityOnField>> zones_;
    int flowers_ = 0, puppets_ = 0, grownShrooms_ = 0;
    float sinceShroom_ = 0;
};

}  // namespace kelvrax
