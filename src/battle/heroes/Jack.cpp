// Jack the magician: boxes that scare whoever touches them, knives that burst among the weakened, a die for the whole
// team, and a finale after which the weak are gone.
#include <algorithm>
#include <array>
#include <cmath>

#include "battle/LevelControl.h"
#include "battle/buffs/BuffAbility.h"
#include "battle/buffs/StatusAbility.h"
#include "battle/buffs/StatusComponent.h"
#include "battle/controls/AllianceControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/gear/artifacts/ArtifactNightmare.h"
#include "battle/perks/AreaDamage.h"
#include "battle/zones/Traps.h"
#include "framework/RandomUtils.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

// OnStart sets the clock, GetDiceNum draws a face and Play turns it into buffs for each slime.
class JackBreak final : public Perk {  // the higher the throw, the harder all of them hit
    struct Numbers {
        float SkillCD = 0, param1 = 0, param2 = 0;
        int max = 0;
        FIELDS(SkillCD, param1, param2, max)
    };
    Params<Numbers> numbers_{*this};
    static constexpr int Faces = 6;

    bool EvenSealed() const override { return false; }
    void OnStart() override {
        if (numbers_->SkillCD > 0) Every(numbers_->SkillCD, [this] { Play(GetDiceNum()); });
    }
    void Play(int thrown) {
        EachSlime([&](EntityTower& tower) {
            Stack(tower, {.BuffName = "JackFinalDamageAdd", .Value1 = numbers_->param1}, thrown);
            // max is the lowest throw that adds critical damage: with 5, a throw of 5 counts once
            // and a 6 twice. A lower throw takes away what an earlier one left.
            const auto above = static_cast<float>(thrown - numbers_->max + 1);
            if (above > 0)
                Renew(tower, {.BuffName = "JackCriticalMultiplier", .Value1 = numbers_->param2 * above});
            else
                tower.Combat().RemoveBuff("JackCriticalMultiplier");
        });
    }
    // Great guilds load the die: its lowest faces lose to those above them.
    int GetDiceNum() const {
        constexpr int Fair = 4, Best = 8;
        constexpr float ALevel = 0.08f;
        std::array<float, Faces> chances;
        chances.fill(1.f / Faces);
        // Up to guild level 4 nothing moves, level 6 moves 0.16 of the probability, and from level
        // 8 on it stays at 0.32.
        float moved = static_cast<float>(std::clamp(Level().Owner().GuildLevel(), Fair, Best) - Fair) * ALevel;
        // A face gives up at most what it holds, and those above share it evenly, so the sum stays
        // 1. With 0.32 the first face loses its whole 1/6 and the others rise to 0.2; the
        // remaining 0.153 leaves the second at about 0.047 and the last four at 0.238. The last
        // face is left out, as none above it could take its share.
        for (int face = 0; moved > 0 && face < Faces - 1; ++face) {
            const float taken = std::min(moved, chances[face]);
            moved -= taken;
            chances[face] -= taken;
            for (int above = face + 1; above < Faces; ++above)
                chances[above] += taken / static_cast<float>(Faces - 1 - face);
        }
        float drawn = RandomUtils::NextFloat();
        for (int face = 0; face < Faces; ++face)
            if ((drawn -= chances[face]) < 0) return face + 1;
        // Rounding can leave the sum a little below 1; a draw that falls into that gap counts as
        // the highest face.
        return Faces;
    }
};
REGISTER_PERK(JackBreak, Level150, 122);

// Encore answers the box perk at a burst with the number of boxes to add, and Prepare starts the
// wait before it can do so again.
class CelebrationStageSkillHandler final : public Perk {  // a box that bursts may be followed by more
    struct Numbers {
        float chance = 0, cd = 0, attack = 0;
        int param1 = 0;
        FIELDS(chance, cd, attack, param1)
    };
    Params<Numbers> numbers_{*this};
    bool ready_ = false;

    void OnStart() override {
        Prepare();
        if (Level().GetGameMode() != GameMode::GuildRaid || !Evolved()) return;
        Set(Tower(), &CombatTraits::addDamageRate, numbers_->attack * (IsOld() ? 1 : Level().Owner().GuildLevel() + 1));
    }
    void Prepare() {
        ready_ = false;
        // In dungeons no timer is set, so ready_ stays false and Encore returns 0 there.
        if (Level().GetGameMode() != GameMode::Dungeons) After(numbers_->cd, [this] { ready_ = true; });
    }

public:
    int Encore() {
        // A failed roll leaves ready_ as it was, so the next burst may try again at once; only
        // success starts the wait.
        if (!ready_ || !Chance(IsOld() ? 1 : numbers_->chance)) return 0;
        Prepare();
        return numbers_->param1;
    }
};
REGISTER_PERK(CelebrationStageSkillHandler, Skill, 12204);

// Boxes are laid by the clock, after a burst, or where the finale has executed somebody. Each of
// these ways asks Free() first, and a box comes back to Burst through its harm callback.
class ScareMagicBoxSkillHandler final : public Perk {
    struct Numbers {
        float cd = 0, attack = 0, time = 0, damageincrease = 0, dodge = 0;
        int param1 = 0, max = 0;
        FIELDS(cd, attack, time, damageincrease, dodge, param1, max)
    };
    Params<Numbers> numbers_{*this};
    static constexpr float Radius = 1.6f;

    void OnStart() override {
        if (numbers_->cd <= 0 || Level().GetGameMode() == GameMode::BossChallenge) return;
        WheneverReady(numbers_->cd, [this] {
            const int count = std::min(Free(), numbers_->param1);
            if (count > 0) Lay(Level().Allies().GetTrapPos(count));
            return count > 0;
        });
    }
    // Guild level 3 and a max of 2 allow five boxes; with four standing, one is free. The size is
    // cast because in unsigned arithmetic a result below zero would wrap to a huge number.
    int Free() const {
        return Level().Owner().GuildLevel() + numbers_->max -
               static_cast<int>(Level().Allies().Zones<EntityJackMagicBoxc>().size());
    }
    void Lay(const std::vector<engine::Vec3>& places) {
        if (!Tower().Stands()) return;  // those that he has laid still burst
        for (const engine::Vec3 place : places)
            Tower().Lasting().Summon<EntityJackMagicBoxc>(place, {.harm = [this](engine::Vec3 at) { Burst(at); }});
    }
    void Burst(engine::Vec3 place) {
        if (auto* nightmare = Other<ArtifactNightmare>()) nightmare->ResetSkillCd();
        EachEnemy(Within(place, Radius), [this](EntityEnemy& enemy) {
            enemy.ReceiveShare(ByCaster(Attack() * numbers_->attack), false);
            if (enemy.IsDead()) return;
            Give(enemy, {.BuffName = "FlameImpactVertigo", .Duration = HeldByCaster(numbers_->time)});
            Give(enemy, {.BuffName = "JackZengshangDodge",
                         .Value1 = -numbers_->damageincrease,
                         .Duration = numbers_->time,
                         .Value2 = -numbers_->dodge});
        });
        auto* stage = Other<CelebrationStageSkillHandler>();
        // With a limit of five and all five standing, Free() is 0 and one box may follow, even if
        // Encore offers two.
        const int more = stage ? std::min(stage->Encore(), Free() + 1) : 0;  // the burst one counts until it is gone
        if (more > 0) Lay(Level().Allies().GetTrapPosByPos(place, more));
    }

public:
    void LayFor(engine::Vec3 fallen) {  // where somebody has been executed
        const AllianceControl& allies = Level().Allies();
        if (Free() > 0) Lay(allies.posIsOk(fallen) ? std::vector{fallen} : allies.GetTrapPosByPos(fallen, 1));
    }
};
REGISTER_PERK(ScareMagicBoxSkillHandler, Skill, 12202);

class FinaleSaluteSkillHandler final : public Perk {
    struct Numbers {
        float AllyHP = 0, param1 = 0, chance = 0, hp = 0;
        FIELDS(AllyHP, param1, chance, hp)
    };
    Params<Numbers> numbers_{*this};
    static constexpr float Bangs = 0.25f;  // seconds after the cast

    void OnCast(EntityTower&, engine::Vec3) override {
        PlaySound(EnumSound::tf_silasskill1);
        if (AgainstGiant()) return;
        // The enemies are gathered when the bang comes, not at the cast, so whoever appears in
        // between is struck too.
        After(Bangs, [this] {
            EachEnemy(&EntityEnemy::CanAttacked, [this](EntityEnemy& enemy) {
                if (!enemy.IsBoss()) Salute(enemy);
            });
        });
    }
    void Salute(EntityEnemy& enemy) {
        const float health = enemy.HP() / enemy.MaxHP();
        // With param1 0.1, hp 0.5 and chance 0.2, an enemy at 5 percent is executed, one at 30
        // percent is only hit, and one at 80 percent is executed in one case of five.
        if (health <= numbers_->param1 || (health > numbers_->hp && Chance(numbers_->chance))) return Execute(enemy);
        Hit(enemy, ByCaster(enemy.PartOfHealth(numbers_->AllyHP)));
    }
    void Execute(EntityEnemy& enemy) {
        // Read before the deadly blow, since the box is to lie where the enemy stood.
        const engine::Vec3 place = enemy.GetNode().WorldPosition();
        DamageActionEx::Create(Actor(), &enemy.Combat(), DamageAction::Deadly, DamageSource::SkillDeadHit)
            .ApplyDamage();
        auto* boxes = Other<ScareMagicBoxSkillHandler>();
        if (boxes && Evolved()) boxes->LayFor(place);
    }
};
REGISTER_PERK(FinaleSaluteSkillHandler, Skill, 12201);

// OnAttack loads the volley with what a lucky knife carries; OnHit takes the area damage back out
// of the hit and splashes it.
class AceThrowingKnifeSkillHandler final : public Perk {  // thrown at who is weakened
    struct Numbers {
        float chance = 0, param1 = 0, aoeAttack = 0, hitrate = 0;
        FIELDS(chance, param1, aoeAttack, hitrate)
    };
    Params<Numbers> numbers_{*this};
    static constexpr float Radius = 1.8f;

    // A weakness can sit in either of two places, and an entity may lack one or both, hence the
    // null checks.
    static bool Weakened(CombatEntity& enemy) {
        const bool buffs = enemy.Buffs() && enemy.Buffs()->HasDeBuff();
        return buffs || (enemy.Statuses() && std::ranges::any_of(enemy.Statuses()->All(), &StatusAbility::IsDebuff));
    }
    void OnAttack(EntityTower& tower, EntityEnemy& enemy, Volley& volley) override {
        if (!Weakened(enemy.Combat()) || !Chance(IsOld() ? 1 : numbers_->chance)) return;
        const bool champion = Level().GetGameMode() == GameMode::Champion;
        volley.criticalChance += numbers_->param1;
        // Guild level 3 multiplies by 4, in Champion by 3. The floor of 1 keeps level 0 there from
        // wiping out the damage.
        volley.areaDamage =
            ByCaster(Attack() * numbers_->aoeAttack) * std::max(Level().Owner().GuildLevel() + !champion, 1);
        // Set to the tower's own rate plus the bonus, not to the bonus alone; without a bonus the
        // volley's value is left untouched.
        if (numbers_->hitrate > 0) volley.hitRate = tower.Attribute(AttributeType::HitRate) + numbers_->hitrate;
    }
    void OnHit(EntityTower&, EntityEnemy& enemy, DamageAction& hit) override {
        const float damage = AreaDamage(hit, RangeDamageType::SSJack);
        if (damage > 0) Splash(enemy, damage, Within(enemy, Radius), EnumItem::SSJackAOE, hit.rangDamageCritical);
    }
};
REGISTER_PERK(AceThrowingKnifeSkillHandler, Skill, 12203);

}  // namespace
}  // namespace kelvrax
