// Haku is master of two schools, and his skill changes from one to the other: with taijutsu he dodges and lives long,
// with ninjutsu his shots burst and enemies can't hide. He remembers which one the player chose last.
#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/GameSkillCastControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/perks/EntityOnField.h"
#include "battle/shots/EntityThrown.h"
#include "data/EnumEntity.h"
#include "data/EnumItem.h"
#include "framework/RandomUtils.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

// The order counts, because the value itself is kept with the player's data and read back as a
// number. New schools belong at the end, or a remembered choice would mean another one.
enum HakuCombatMode { Taijutsu, Ninjutsu };

HakuCombatMode LastSchool(const EntityTower& haku) {
    return static_cast<HakuCombatMode>(haku.Level().Owner().FormOf(haku.towerId));
}

// Base of what belongs to one of the schools. It is taken up when the battle begins or he rises, and at each change.
class HakuArt : public Perk {
public:
    explicit HakuArt(HakuCombatMode school) : school_(school) {}
    // The phase ends first in any case, even when the school stays the same, so what Practise gave
    // is gone before it is given again. For the other school nothing more happens.
    void Change(HakuCombatMode to) {
        art_.End();
        if (to != school_) return;
        art_.Begin();
        Practise(art_);
    }

protected:
    bool Practised() const { return art_.Running(); }
    virtual void Practise(Phase&) {}  // what begins in it ends with the school

private:
    // Each art asks for the remembered school itself, so it doesn't matter which perk starts
    // first.
    void OnStart() override { Change(LastSchool(Tower())); }

    const HakuCombatMode school_;
    // It begins without a duration and runs until the next Change, so its running is what tells
    // whether the school is practised.
    Phase art_{*this};
};

// Although this belongs to ninjutsu, it works with both schools: the criticals need it practised,
// and the shared healing needs it not practised.
class HakuBreak final : public HakuArt {
public:
    HakuBreak() : HakuArt(Ninjutsu) {}

private:
    struct Numbers {
        float chance = 0, param1 = 0, max = 0;
        FIELDS(chance, param1, max)
    };
    Params<Numbers> numbers_{*this};

    // With ninjutsu the whole team's criticals grow with the time since an enemy was first hit.
    Hears Whom() const override { return Hears::Always; }
    void OnBullet(EntityTower&, EntityEnemy&, BulletAttribute& bullet) override {
        if (!Practised()) return;
        bullet.needCriticalDamageByTime = true;
        bullet.criticalDamageByTimeRate = numbers_->param1;
        bullet.criticalDamageByTimeMaxRate = numbers_->max;
    }
    // With taijutsu somebody else is healed along with him.
    void OnCure(EntityTower& tower, float amount) override {
        // Not practised means taijutsu here, as this art is of ninjutsu. Only his own healing is
        // passed on, so what another slime receives from him doesn't travel any further.
        if (&tower != &Tower() || amount <= 0 || Practised() || !Chance(numbers_->chance)) return;
        std::vector<EntityTower*> others;
        EachSlime([&](EntityTower& other) {
            if (&other != &tower) others.push_back(&other);
        });
        // The index runs from 0 to one less than the count, so an empty list has to be ruled out
        // first.
        if (!others.empty()) others[RandomUtils::Next(static_cast<int>(others.size()))]->Combat().AddHP(amount);
    }
};
REGISTER_PERK(HakuBreak, Level150, 117);

class UltimateSwitchSkillHandler final : public Perk {
    struct Numbers {
        float param1 = 0, param2 = 0, duration1 = 0, duration2 = 0, lifesteal = 0, crit = 0;
        FIELDS(param1, param2, duration1, duration2, lifesteal, crit)
    };
    Params<Numbers> numbers_{*this};

    bool CastsItself() const override { return false; }
    // The arts aren't told here, as each takes up its school in its own OnStart. The buffs of the
    // school are given at the start just as after a change.
    void OnStart() override { TakeUp(LastSchool(Tower())); }
    // The new school is stored before anything else happens, so whoever asks LastSchool from here
    // on gets the new one.
    void OnCast(EntityTower& tower, engine::Vec3) override {
        const auto next = LastSchool(tower) == Taijutsu ? Ninjutsu : Taijutsu;
        Level().Owner().KeepForm(tower.towerId, next);
        SoundExtension::PlaySound(EnumSound::tf_Ninjatrans);
        TakeUp(next);
        // Arts are found by their type, so a new one is reached without being listed here. Perks
        // that belong to neither school are passed over.
        for (const auto& perk : tower.Perks())
            if (auto* art = dynamic_cast<HakuArt*>(perk.get())) art->Change(next);
    }
    void TakeUp(HakuCombatMode mode) {
        // These are the numbers under which the four arts below are registered. Another art has to
        // be added to its list, or its button won't follow the change.
        const std::vector<int> bodyArts{11702, 11703}, ninjaArts{11704, 11705};
        const bool ninja = mode == Ninjutsu;
        Level().Casts().DoShowAndHidePassiveSkillBtns(ninja ? bodyArts : ninjaArts, ninja ? ninjaArts : bodyArts);
        Tower().TakeForm(ninja ? "ninjutsu" : "");
        // Normally ninjutsu brings the strike and taijutsu the dodge. The newest form gets both at
        // every change, each with its own duration.
        if (ninja || Newest()) Strike();
        if (!ninja || Newest()) Dodge();
    }
    void Strike() {
        Give(Tower(), {.BuffName = "HukaFinalDamageAdd",
                       .Value1 = ByCaster(numbers_->param2),
                       .Duration = numbers_->duration2,
                       .Value2 = ByStars() ? numbers_->crit : 0});
    }
    void Dodge() {
        Give(Tower(), {.BuffName = "HukaDodge",
                       .Value1 = numbers_->param1,
                       .Duration = numbers_->duration1,
                       .Value2 = ByStars() ? numbers_->lifesteal : 0});
    }
};
REGISTER_PERK(UltimateSwitchSkillHandler, Skill, 11701);

// Who falls makes him nimbler. Nimble enough, he is charged with thunder, which saves him once from falling.
class TWindThunderBodySkillHandler final : public HakuArt {
public:
    TWindThunderBodySkillHandler() : HakuArt(Taijutsu) {}

private:
    struct Numbers {
        float chance = 0, duration1 = 0, param1 = 0, param2 = 0, AllyHP = 0, cd = 0, Invincible = 0;
        FIELDS(chance, duration1, param1, param2, AllyHP, cd, Invincible)
    };
    Params<Numbers> numbers_{*this};
    // The first phase carries the thunder buff for as long as he is charged. The second runs for
    // cd after a rescue and keeps him from being charged meanwhile.
    Phase charged_{*this}, spent_{*this};
    static constexpr int Enough = 3;

    // Summoned enemies don't count, and neither do deaths while he practises ninjutsu.
    void OnEnemyDying(EntityEnemy& enemy) override {
        if (!enemy.isSummon && Practised() && Chance(numbers_->chance))
            Give(Tower(), {.BuffName = "SSHukaBodyDodge",
                           .Value1 = numbers_->param2,
                           .Duration = numbers_->duration1,
                           .Value2 = numbers_->param1 * 100});
    }
    // Stacks can run out by themselves, so they are looked at on every frame: the third charges
    // him, and falling back to 2 ends the charge. The school isn't asked here but in Rescue.
    void OnFrame(float) override {
        const bool nimble = Tower().Combat().GetBuffStackCount("SSHukaBodyDodge") >= Enough;
        const bool charged = Evolved() && nimble && !spent_.Running();
        // Without this return the phase would be ended and begun anew on each frame.
        if (charged == charged_.Running()) return;
        charged_.End();
        if (!charged) return;
        charged_.Begin();
        charged_.Give(Tower(), {.BuffName = "SSHukaThunderBody"});
    }
    // The charge is spent and the wait begins before he is healed. He still has his stacks, so
    // without spent_ the next frame would charge him again at once.
    bool Rescue(EntityTower& tower) override {
        if (!Practised() || !charged_.Running()) return false;
        charged_.End();
        spent_.Begin(numbers_->cd);
        if (Newest())
            Give(tower,
                 {.BuffName = "SSHukaInvincible", .Value1 = numbers_->Invincible, .Duration = numbers_->Invincible});
        tower.Combat().DoHPFull(numbers_->AllyHP);
        return true;
    }
};
REGISTER_PERK(TWindThunderBodySkillHandler, Skill, 11702);

class TEightGatesEscapeSkillHandler final : public HakuArt {  // more health, and later his shots draw on it
public:
    TEightGatesEscapeSkillHandler() : HakuArt(Taijutsu) {}

private:
    struct Numbers {
        float param1 = 0, param2 = 0, aoeAttack = 0;
        FIELDS(param1, param2, aoeAttack)
    };
    Params<Numbers> numbers_{*this};

    // The buff is given through the phase, so the added health goes when he changes to the other
    // school. With param1 0.3 it is 30 percent.
    void Practise(Phase& art) override {
        art.Give(Tower(), {.BuffName = "HukaEightGatesEscapeHp",
                           .Value1 = numbers_->param1 * 100,
                           .Value2 = Evolved() ? numbers_->param2 : 0});
    }
    void OnBullet(EntityTower& tower, EntityEnemy&, BulletAttribute& bullet) override {
        // The damage is added to what other perks have put on the bullet, and it follows his
        // maximum health at the shot: 5000 with aoeAttack 0.02 makes 100 before ByCaster.
        if (Newest() && Practised()) bullet.passiveSkillDamage += ByCaster(tower.MaxHp() * numbers_->aoeAttack);
    }
};
REGISTER_PERK(TEightGatesEscapeSkillHandler, Skill, 11703);

class NShadowPrisonFormationSkillHandler final : public HakuArt {  // his shots burst, and later they split as well
public:
    NShadowPrisonFormationSkillHandler() : HakuArt(Ninjutsu) {}

private:
    struct Numbers {
        float param1 = 0, param2 = 0;
        int number = 0;
        FIELDS(param1, param2, number)
    };
    Params<Numbers> numbers_{*this};
    // Reach is how far a burst strikes around the enemy, and SplitSpeed is how fast the split
    // shots fly.
    static constexpr float Reach = 1.8f, SplitSpeed = 18;

    void OnHit(EntityTower& haku, EntityEnemy& enemy, DamageAction& hit) override {
        const BulletAttribute* shot = hit.slimeBulletAttribute();
        if (!Practised() || !shot || !shot->isMainBullet || shot->KillsAtOnce()) return;  // that has no share
        const float damage = ByCaster(hit.DamageValue);
        const bool spreads = Evolved() && Level().GetGameMode() != GameMode::GuildRaid;  // there is nobody else there
        // Where the burst doesn't spread, nobody fits: the splash is still set off but strikes no
        // one, and the enemy gets its share from the direct hit below instead.
        const Where reached = [&](EntityEnemy& other) { return spreads && Within(enemy, Reach).Fits(other); };
        // This multiplies the splash: with damage 1000, param1 0.3 and a multiplier of 0.5, it is
        // 450 for a critical shot and 300 otherwise.
        const float critical = hit.IsCritical ? 1 + haku.Combat().SkillCriticalMultiplier() : 1;
        Splash(enemy, damage * numbers_->param1 * critical, reached, EnumItem::SSHakuAOE, hit.IsCritical);
        if (!spreads && !enemy.IsDead()) Hit(enemy, damage * numbers_->param1);
        if (Newest()) Split(enemy, damage * numbers_->param2);
    }
    void Split(EntityEnemy& from, float damage) {
        // The enemy just struck counts as searched already, so the split shots look for others.
        std::set<int> searched{from.Id()};
        TowerAttribute& aim = *Level().Towers().GetTowerAttribute(Tower().towerId);
        for (EntityEnemy* enemy : aim.GetMultipleTargets(searched, numbers_->number)) {
            // The shot lands later, when the perk may be gone or silenced, so it holds a reference
            // that can be asked and not a bare pointer. The damage is fixed at the moment of
            // splitting.
            const auto land = [damage, us = engine::Ref<NShadowPrisonFormationSkillHandler>(this)](EntityEnemy& hit) {
                if (us && !us->Silent()) us->Hit(hit, damage);
            };
            Level().ShowEntity<EntityThrown>(
                EnumEntity::EntityProjectileHitscanHaku,
                EntityDataThrown(from.HarmPoint().WorldPosition(), Level(), *enemy, SplitSpeed, land));
        }
    }
};
REGISTER_PERK(NShadowPrisonFormationSkillHandler, Skill, 11704);

class NFuhmaShurikenSkillHandler final : public HakuArt {  // enemies dodge less and suffer more
public:
    NFuhmaShurikenSkillHandler() : HakuArt(Ninjutsu) {}

private:
    struct Numbers {
        float param1 = 0, param2 = 0, hitrate = 0;
        FIELDS(param1, param2, hitrate)
    };
    Params<Numbers> numbers_{*this};

    // Both the sight on the road and the weakening hang on the phase, so a change to taijutsu ends
    // them without further code.
    void Practise(Phase& art) override {
        art.See(EnumEntity::renzheYyz, Road());
        // Only the first value is in percent: param1 0.2 gives -20, while hitrate 0.1 stays -0.1.
        art.Lend({.buff = {.BuffName = "HukaShadowPFReduceDodge",
                           .Value1 = Evolved() ? numbers_->param1 * -100 : 0,
                           .Value2 = numbers_->param2,
                           .Value3 = Newest() ? -numbers_->hitrate : 0}});
    }
};
REGISTER_PERK(NFuhmaShurikenSkillHandler, Skill, 11705);

class RaitonThunderMaelstromSkillHandler final : public Perk {  // with either school
    struct Numbers {
        float param1 = 0, time = 0, cd = 0;
        FIELDS(param1, time, cd)
    };
    Params<Numbers> numbers_{*this};
    static constexpr float Seen = 1.5f;
    Phase seen_{*this};

    void OnStart() override {
        // A cd of 0, the default, would make a repetition without any pause, so then nothing is
        // scheduled.
        if (numbers_->cd > 0) Every(numbers_->cd, [this] { Strike(); });
    }
    void Strike() {
        // The schedule goes on while he is down. He misses those turns and strikes again at the
        // first one after he rises.
        if (!Tower().Stands()) return;
        SoundExtension::PlaySound(EnumSound::tf_Ninja200skill);
        seen_.Begin(Seen);
        seen_.See(EnumEntity::Level200Renzhe, Road());
        // One roll serves the whole strike, so it is critical for all enemies or for none.
        const bool critical = SkillCritical();
        const bool holds = Evolved() && Level().GetGameMode() != GameMode::BossChallenge;
        EachEnemy([&](EntityEnemy& enemy) {
            Hit(enemy, {.attack = numbers_->param1}, critical);
            // The damage comes first and may kill, so only those who survive it are paralysed.
            if (holds && !enemy.IsDead())
                Give(enemy, {.BuffName = "SSHukaLeijieParalysis", .Duration = HeldByCaster(numbers_->time)});
        });
    }
};
REGISTER_PERK(RaitonThunderMaelstromSkillHandler, Skill, 11706);

}  // namespace
}  // namespace kelvrax
