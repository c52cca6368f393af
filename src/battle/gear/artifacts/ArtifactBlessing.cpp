// Neprus's: two sprites of water shoot rays across the field, and as a crab it stays one the longer the more it kills.
#include <cmath>

#include "battle/LevelControl.h"
#include "battle/controls/BattleAreaControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/Gear.h"
#include "battle/perks/EntityOnField.h"
#include "battle/shown/EntityLineRenderer.h"
#include "battle/towers/EntityTower.h"
#include "data/EnumEntity.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

constexpr int DestructiveTurbulence = 5011, EverChanging = 5012;
const std::string Form = "SSWaterAttackAdd";  // as long as it is a crab
constexpr engine::Vec3 Beside[] = {{0.55f, 0.83f}, {0.55f, -0.83f}};

// It shoots a ray at somebody and holds it there. Whoever walks through the ray suffers.
class EntityWaterSprite final : public EntityOnField {
public:
    static constexpr EnumEntity Entity = EnumEntity::BlessingOfPuritySprite;
    struct Numbers {
        float pause = 0, seconds = 0;
        float maxHp = 0, forBosses = 1;  // a share of their health each second, and a factor
    } numbers;

private:
    static constexpr float Length = 14, HalfWidth = 0.4f, Fades = 0.5f;
    static constexpr engine::Color Water{0.3f, 0.7f, 1, 0.7f}, Foam{0.9f, 1, 1, 0.9f};
    engine::Node& end_ = Bind<engine::Node>("end");
    Phase ray_{*this};

    void OnStart() override { Wait(numbers.pause); }
    void Wait(float seconds) {
        After(seconds, [this] {
            const auto seen = Some(1);
            if (!seen.empty()) Shoot(seen.front()->HarmPoint().WorldPosition());
            Wait(seen.empty() ? 0 : numbers.seconds + Fades + numbers.pause);  // it rests when the ray has closed
        });
    }
    void Shoot(engine::Vec3 at) {
        const engine::Vec3 from = GetNode().WorldPosition(), way = (at - from).Flat();
        if (way.Length() <= 0) return;
        const engine::Vec3 along = way * (1 / way.Length());
        const float length = Reach(from, along);
        ray_.Begin(numbers.seconds + Fades);
        end_.SetWorldPosition(from + along * length);
        for (const auto& [color, width] : {std::pair(Water, HalfWidth), {Foam, HalfWidth / 3}}) {
            EntityDataLine line(GetNode(), end_);
            line.Color = color;
            line.Width = width;
            ray_.ShowEntity<EntityLineRenderer>(EntityDataLine::Soul, std::move(line));
        }
        ray_.AtEnd([sound = PlaySound(EnumSound::tf_MythNeprusskill)] { SoundExtension::StopSound(sound); });
        ray_.Lend({.buff = {.BuffName = "WaterRay"},
                   .where =
                       [=](EntityEnemy& enemy) {
                           const engine::Vec3 there = (enemy.HarmPoint().WorldPosition() - from).Flat();
                           const float far = there.x * along.x + there.y * along.y;
                           const float aside = there.x * along.y - there.y * along.x;
                           return far >= 0 && far <= length && std::abs(aside) <= HalfWidth;
                       },
                   .make = [this](EntityEnemy& enemy) { return Wash(enemy); }});
    }
    // In the arena the ray ends with the field, since the other side's begins there.
    float Reach(engine::Vec3 from, engine::Vec3 along) const {
        const GameMode mode = Level().GetGameMode();
        if (mode != GameMode::Pvp && mode != GameMode::GuildWar) return Length;
        const float degrees = std::atan2(along.y, along.x) * 57.29578f;
        const float edge = Level().Area().GetRayIntersectionDistance(from, degrees);
        return edge > 0 ? edge : Length;
    }
    StatusConfigDto Wash(const EntityEnemy& enemy) const {
        const float share = numbers.maxHp * (enemy.IsBoss() && !enemy.isSummon ? numbers.forBosses : 1);
        return {.BuffName = "WaterRay", .Value1 = enemy.PartOfHealth(share), .Interval1 = 1};
    }
};

class ArtifactBlessing final : public Perk {
    struct Numbers {
        float Cd = 0, Time = 0, MaxHpDamage = 0, BossDamagePer = 0;
        int Num = 0;
        float DelayTime = 0, MaxDelayTime = 0;
        FIELDS(Cd, Time, MaxHpDamage, BossDamagePer, Num, DelayTime, MaxDelayTime)
    };
    Params<Numbers> numbers_{*this};
    int kills_ = 0;  // in this form
    float left_ = 0;

    void OnStart() override {
        if (numbers_->Cd <= 0 || numbers_->Time <= 0) return;
        if (!GetArtifactSkillIsEffective(*this, DestructiveTurbulence)) return;
        for (const engine::Vec3 beside : Beside)
            Summon<EntityWaterSprite>(Tower().GetNode().WorldPosition() + beside,
                                      {.pause = numbers_->Cd,
                                       .seconds = numbers_->Time,
                                       .maxHp = numbers_->MaxHpDamage,
                                       .forBosses = numbers_->BossDamagePer});
    }
    void OnCast(EntityTower&, engine::Vec3) override {
        kills_ = 0;
        left_ = numbers_->MaxDelayTime;
    }
    void OnKill(EntityTower& neprus, EntityEnemy&, DamageAction&) override {
        if (left_ <= 0 || numbers_->Num < 1 || !neprus.Combat().HaveBuff(Form)) return;
        if (!GetArtifactSkillIsEffective(*this, EverChanging) || ++kills_ % numbers_->Num != 0) return;
        left_ -= numbers_->DelayTime;
        neprus.Combat().AddBuffDuration(Form, numbers_->DelayTime);
    }
};
REGISTER_PERK(ArtifactBlessing, Artifact, 100011);

}  // namespace
}  // namespace kelvrax
