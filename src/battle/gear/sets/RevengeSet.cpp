// Revenge: the first hero's shots release swords that pierce all in their way, and every blow that the team takes makes
// them stronger. With four pieces more of them follow, at several enemies.
#include <cmath>

#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/Gear.h"
#include "data/EnumEntity.h"

namespace kelvrax {
namespace {

constexpr float Pace = 0.3f, LockedPace = 0.1f;  // seconds between two swords
const std::string Stacks = "RevengeHitDamage";

struct EntityDataSword : EntityData {
    EntityDataSword(engine::Vec3 from, engine::Vec3 target, Acts& owner, std::function<void(EntityEnemy&)> strike)
        : EntityData(from), Target(target), Owner(owner), Strike(std::move(strike)) {}
    engine::Vec3 Target;
    Acts& Owner;
    std::function<void(EntityEnemy&)> Strike;
};

// It flies on past its target, and hits everybody once; in guild raids only the first.
class EntitySwordProjectile final : public EntityLogicEx {
    static constexpr float Speed = 12, Life = 1.5f, Reach = 0.6f;

    void OnShow() override {
        EntityLogicEx::OnShow();
        left_ = Life;
        hit_.clear();
    }
    void OnUpdate(engine::FrameTime frame) override {
        EntityLogicEx::OnUpdate(frame);
        const auto& data = *GetUserData().Get<EntityDataSword>();
        LevelControl& level = data.Owner.Level();
        if (level.Paused()) return;
        const float seconds = level.Now().dt;
        if ((left_ -= seconds) <= 0) return Hide();
        const engine::Vec3 way = data.Target - data.Position;
        const float length = std::max(std::hypot(way.x, way.y), 0.01f), step = Speed * seconds;
        const engine::Vec3 from = GetNode().WorldPosition(), along{way.x / length, way.y / length};
        GetNode().SetWorldPosition(from + along * step);
        GetNode().SetWorldAngle(std::atan2(way.y, way.x) * 57.29578f);
        const bool onlyFirst = level.GetGameMode() == GameMode::GuildRaid;
        const auto pierced = [&](EntityEnemy& enemy) {  // in a fast battle a step is longer than it reaches
            const engine::Vec3 there = enemy.HarmPoint().WorldPosition() - from;
            const float nearest = std::clamp(there.x * along.x + there.y * along.y, 0.f, step);
            return (there - along * nearest).Length() <= Reach;
        };
        data.Owner.EachEnemy(pierced, [&](EntityEnemy& enemy) {
            if ((!onlyFirst || hit_.empty()) && hit_.insert(enemy.Id()).second) data.Strike(enemy);
        });
    }

    float left_ = 0;
    std::set<int> hit_;
};

class RevengeSet final : public TeamPerk {
    struct Two {
        float param1 = 0, cd = 0;  // of the hero's attack
        int number = 0;
        float hit = 0, max = 0, damage = 0;  // blows for a stack; what each adds
        FIELDS(param1, cd, number, hit, max, damage)
    };
    struct Four {
        int number = 0;
        float hit = 0;  // the most targets
        FIELDS(number, hit)
    };
    Params<Two> two_{*this, 2};
    Params<Four> four_{*this, 4};
    PerTower<int> hits_;
    Phase wait_{*this};

    void OnRise(EntityTower&) override { hits_.Clear(); }
    void OnHurt(EntityTower& tower, DamageAction& hit) override {
        if (!two_ || hit.DamageValue <= 0 || hit.DamageSource != DamageSource::Attack) return;
        const int often = static_cast<int>(std::round(two_->hit));
        if (often < 1 || ++hits_[tower] < often) return;
        hits_[tower] = 0;
        Give(tower,
             {.BuffName = Stacks, .Value1 = two_->damage, .CustomStackCount = static_cast<int>(std::round(two_->max))});
    }

    void OnAttack(EntityTower& tower, EntityEnemy& enemy, Volley&) override {
        if (!two_ || two_->number < 1 || wait_.Running() || &tower != Level().Towers().MainEntityTower()) return;
        wait_.Begin(two_->cd);
        const engine::Vec3 place = enemy.HarmPoint().WorldPosition();
        DoSwordProject({place}, two_->number, Pace, 0);
        OnLockTarget(place);
    }
    void OnLockTarget(engine::Vec3 first) {
        const int most = static_cast<int>(std::round(four_->hit));
        if (!four_ || four_->number < 1 || most < 1) return;
        std::vector<engine::Vec3> places;
        std::set<int> chosen;
        if (Mode() != GameMode::BossChallenge)
            for (const EntityEnemy* enemy : Level().Towers().Slots().front()->GetMultipleTargets(chosen, most))
                places.push_back(enemy->HarmPoint().WorldPosition());
        if (places.empty()) places.push_back(first);
        DoSwordProject(places, four_->number, LockedPace, Pace * static_cast<float>(two_->number));
    }
    void DoSwordProject(const std::vector<engine::Vec3>& places, int count, float pace, float delay) {
        const float damage = Damage();
        for (int i = 0; i < count; ++i)
            After(delay + static_cast<float>(i) * pace,
                  [this, damage, place = places[i % places.size()]] { Release(place, damage); });
    }
    void Release(engine::Vec3 place, float damage) {
        Level().ShowEntity<EntitySwordProjectile>(
            EnumEntity::EntitySwordProjectile,
            EntityDataSword(ShotsFrom(), place, Level().Lasting(),
                            [damage, self = engine::Ref<RevengeSet>(*this)](EntityEnemy& enemy) {
                                if (self) self->Hit(enemy, damage, self->SkillCritical());
                            }));
    }
    float Damage() const {
        int stacks = 0;
        for (const EntityTower* tower : Level().Towers().All()) stacks += tower->Combat().GetBuffStackCount(Stacks);
        return two_->param1 * Attack() * (1 + static_cast<float>(stacks) * two_->damage);
    }
};
REGISTER_PERK(RevengeSet, Set, 114);

}  // namespace
}  // namespace kelvrax
