// Nyxarion scares enemies. Of those that fall, netherflames rise and burst upon the next one; they bless the team and
// gather for an inferno. When Nyxarion falls itself, it leaves its power to the others and calls back who has fallen.
#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/duel/Duel.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/perks/EntityOnField.h"
#include "battle/perks/SkillCounter.h"
#include "battle/shots/Flight.h"
#include "data/EnumEntity.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

// Ids given to See for what is shown at a flame's burst, over the road and on a tower called back.
constexpr int FlameHit = 80565, Inferno = 80566, Ritual = 80567;
const std::string HeldLately = "PureDomainCd";  // enemies with it can't be feared, nor sealed in crystal

bool IsSpecial(const EntityTower& tower) {
    return tower.Element() == EnumElement::Special;
}

// How long an enemy is left alone after it was held: a number of its owner's Unicorn, whose crystals count as well.
float PauseBetweenHolds(const BattleOwner& owner) {
    struct Numbers {
        float builtInCd = 0;
        FIELDS(builtInCd)
    };
    constexpr int Unicorn = 127, CrystalImprint = 12702;
    const bool newServer = SlimeLevelControl::IsNewServer();
    // Level and stars are those the owner has for the Unicorn, not Nyxarion's.
    const Loadout unicorn = owner.LoadoutOf(Unicorn);
    const SettingSkillData* skill = GetData<DataTower>().getSettingSkillData(CrystalImprint);
    const int level = SlimeLevelControl::GetSkillLevel(CrystalImprint, unicorn.level, unicorn.stars);
    // A skill without settings is looked up as 0, and a missing row gives a pause of 0, so neither
    // is an error here.
    const auto row = GetData<DataSkillConfig>().GetSkillLevel(skill ? skill->SkillId : 0, level, newServer);
    const float pause = row ? FlexibleJsonUtil::Deserialize<Numbers>(row->SkillParams).builtInCd : 0;
    // A pause of 0 falls back to 6 on new servers and 5 on others.
    return pause > 0 ? pause : newServer ? 6.f : 5.f;
}

class EntityNyxarionNetherflame final : public EntityOnField {  // flies to an enemy; bursts where that is gone, too
public:
    static constexpr EnumEntity Entity = EnumEntity::EntityNyxarionNetherflame;
    // Set by whoever summons the flame. The target is a Ref because it may be gone before the
    // flame arrives, and burst hands the place back to the skill that deals the damage.
    struct Numbers {
        engine::Ref<EntityEnemy> target;
        std::function<void(engine::Vec3 at)> burst;
    } numbers;

private:
    static constexpr float Speed = 10;

    void OnStart() override {
        // The lambda keeps the height of the target's harm point from one tick to the next. If the
        // target is gone, the last height still brings the burst down to the ground; if it was
        // never seen, the height is 0.
        Every(0, [this, high = 0.f]() mutable {  // over the ground, on which it bursts
            const EntityEnemy* target = numbers.target.Get();
            if (target) high = target->HarmPoint().WorldPosition().y - target->GetNode().WorldPosition().y;
            // It flies on only while the target lives and isn't reached yet. The step follows the
            // time passed: 10 * 0.02 is 0.2 for a tick of 0.02. Otherwise it bursts where it is,
            // once, and ends.
            if (target && !target->IsDead() &&
                !FlyTo(GetNode(), target->HarmPoint().WorldPosition(), Speed * Level().Now().dt))
                return;
            numbers.burst(GetNode().WorldPosition() - engine::Vec3{0, high});
            End();
        });
    }
};

class TerrorStormSkillHandler final : public Perk {
    struct Numbers {
        float atkPercent = 0, maxHpDamage = 0, bossRate1 = 0, duration1 = 0, probability = 0;
        float attack1 = 0, hpRateMax1 = 0, damageincrease = 0, duration2 = 0;
        FIELDS(atkPercent, maxHpDamage, bossRate1, duration1, probability, attack1, hpRateMax1, damageincrease,
               duration2)
    };
    Params<Numbers> numbers_{*this};
    float pause_ = 0;
    Phase storm_{*this};
    PerEnemy<bool> struck_;   // by the last storm
    PerEnemy<bool> kindled_;  // since it fell: one flame a death
    static constexpr float StormLasts = 0.6f, BurstsAfter = 0.6f, Reach = 1.25f;

public:
    // Defined further down, since it tells two skills whose classes come after this one.
    void Kindle(EntityEnemy& dead);
    // The mark runs for the pause on top of the fear. With a pause of 5 and 2 seconds of fear it
    // lasts 7, which leaves the enemy alone for 5 if HeldByCaster keeps the 2. A fear of no length
    // returns first, so it doesn't use up the mark. The inferno frightens through here too and so
    // keeps to the same pause.
    void Fear(EntityEnemy& enemy, float seconds) {
        if (seconds <= 0 || enemy.Combat().HaveBuff(HeldLately)) return;
        Give(enemy, {.BuffName = HeldLately, .Duration = pause_ + seconds});
        Give(enemy, {.BuffName = "NyxarionFear", .Duration = HeldByCaster(seconds)});
    }

private:
    void OnStart() override { pause_ = PauseBetweenHolds(Level().Owner()); }
    void OnCast(EntityTower&, engine::Vec3) override {
        See(EnumEntity::EntityNyxarionDreadstormEffect, Road());
        // The phase and the emptied marks must be ready before the first hit, as OnKill asks for
        // both when a hit kills.
        storm_.Begin(StormLasts);
        struck_.Clear();
        EachEnemy([this](EntityEnemy& enemy) {
            // Marked before the hit, so that OnKill finds the mark if the enemy dies of it.
            struck_[enemy] = true;
            Hit(enemy, {numbers_->atkPercent, numbers_->maxHpDamage, numbers_->bossRate1}, SkillCritical());
            if (!enemy.IsDead()) Fear(enemy, numbers_->duration1);
        });
    }
    void OnEnemyDying(EntityEnemy& enemy) override {
        // The mark of an earlier death goes first. Otherwise an enemy that came back and dies
        // again could kindle no flame.
        kindled_.Forget(enemy);
        if (enemy.Combat().HaveBuff("NyxarionFear")) MayKindle(enemy);
    }
    // For those the storm kills outright, before they could be frightened: the time, the source of
    // the damage and the mark must fit together. An enemy already in fear may get a second chance
    // this way, but Kindle still lets only one flame rise for a death.
    void OnKill(EntityTower&, EntityEnemy& killed, DamageAction& hit) override {
        if (storm_.Running() && hit.DamageSource == DamageSource::CustomSkillCriticalStrike && struck_.Find(killed))
            MayKindle(killed);
    }
    void MayKindle(EntityEnemy& dead) {
        if (Evolved() && Chance(numbers_->probability)) Kindle(dead);
    }
    void Burst(engine::Vec3 at) {
        PlaySound(EnumSound::tf_Noxraithskill3);
        See(FlameHit, at);
        // Who is hit is decided after the delay, not when the flame arrives: enemies that have
        // left the circle escape, and those that came in are struck.
        After(BurstsAfter, [this, at] {
            EachEnemy(Within(at, Reach), [this](EntityEnemy& enemy) {
                Hit(enemy, {numbers_->attack1, numbers_->hpRateMax1, numbers_->bossRate1}, SkillCritical());
                if (AtItsBest() && !enemy.IsDead())
                    Give(enemy, {.BuffName = "NyxarionSpecialDamageTaken",
                                 .Value1 = numbers_->damageincrease,
                                 .Duration = numbers_->duration2});
            });
        });
    }
};
REGISTER_PERK(TerrorStormSkillHandler, Skill, 13101);

class UnderworldBlessingSkillHandler final : public Perk {
    struct Numbers {
        float probability = 0, duration1 = 0, attack1 = 0, attack2 = 0, param1 = 0, param2 = 0, attack = 0;
        int number = 0, stack = 0;
        FIELDS(probability, duration1, attack1, attack2, param1, param2, attack, number, stack)
    };
    Params<Numbers> numbers_{*this};
    int flames_ = 0;

public:
    // With number at 3 the third flame blesses and the count starts again from 0. Below 1 the
    // skill is off and doesn't count at all.
    void OnNetherflame() {
        if (numbers_->number < 1 || ++flames_ < numbers_->number) return;
        flames_ = 0;
        EachSlime([this](EntityTower& tower) { Bless(tower); });
    }

private:
    void OnStart() override { flames_ = 0; }
    void OnEnemyDying(EntityEnemy& enemy) override {
        // Goes straight to Kindle with a chance of its own, so neither fear nor the storm's
        // evolution is needed. Without the storm skill there is no flame.
        auto* storm = Other<TerrorStormSkillHandler>();
        if (storm && Chance(numbers_->probability)) storm->Kindle(enemy);
    }
    void Bless(EntityTower& tower) {
        const bool special = IsSpecial(tower), best = AtItsBest();
        // Special towers are blessed from the start, others only once the skill has evolved.
        if (numbers_->stack < 1 || (!special && !Evolved())) return;
        // Special towers take attack1 and param1, others attack2 and param2. The second value
        // comes only with the skill at its best, and so does the third, which goes to Nyxarion
        // alone.
        Give(tower, {.BuffName = "NyxarionUnderworldBlessing",
                     .Value1 = special ? numbers_->attack1 : numbers_->attack2,
                     .Duration = numbers_->duration1,
                     .CustomStackCount = numbers_->stack,
                     .Value2 = !best     ? 0
                               : special ? numbers_->param1
                                         : numbers_->param2,
                     .Value3 = best && &tower == &Tower() ? numbers_->attack * 100 : 0});
    }
};
REGISTER_PERK(UnderworldBlessingSkillHandler, Skill, 13102);

class NetherInfernoSkillHandler final : public Perk {  // for few enemies: it waits until the crowd has thinned
    struct Numbers {
        int max = 0, number = 0, num2 = 0, param1 = 0, enemyNumber = 0;
        float atkPercent = 0, AllyHP = 0, bossRate1 = 0, damageincrease = 0, duration1 = 0, duration2 = 0;
        FIELDS(max, number, num2, param1, enemyNumber, atkPercent, AllyHP, bossRate1, damageincrease, duration1,
               duration2)
    };
    Params<Numbers> numbers_{*this};
    SkillCounter gathered_{*this};

public:
    void OnNetherflame() {
        // Flames gather up to max, or up to number if there is no max. With more room than one
        // inferno costs, some can be left for the next.
        gathered_.Add(numbers_->param1, numbers_->max > 0 ? numbers_->max : numbers_->number);
        const int enemies = static_cast<int>(Enemies().size());
        // What has gathered is kept while the crowd is too large or the road is empty, and is
        // looked at again only when another flame rises. With enemyNumber at 5 it burns for 1 to 4
        // enemies.
        if (gathered_.Count() < numbers_->number || enemies == 0 || enemies >= numbers_->enemyNumber) return;
        // The price may differ from the threshold: with number at 10 and num2 at 6, ten flames set
        // it off and 4 remain. Without num2 the whole threshold is paid.
        if (gathered_.Spend(numbers_->num2 > 0 ? numbers_->num2 : numbers_->number)) Burn();
    }

private:
    void Burn() {
        PlaySound(EnumSound::tf_Noxraithskill2);
        See(Inferno, Road());
        EachEnemy([this](EntityEnemy& enemy) {
            Hit(enemy, {numbers_->atkPercent, numbers_->AllyHP, numbers_->bossRate1}, SkillCritical());
            if (enemy.IsDead() || !Evolved()) return;
            Give(enemy, {.BuffName = "NyxarionSpecialDamageTaken",
                         .Value1 = numbers_->damageincrease,
                         .Duration = numbers_->duration2});
            auto* storm = Other<TerrorStormSkillHandler>();
            if (storm && AtItsBest()) storm->Fear(enemy, numbers_->duration1);
        });
    }
};
REGISTER_PERK(NetherInfernoSkillHandler, Skill, 13103);

// From whoever dies last there is nobody to fly to, and no flame.
void TerrorStormSkillHandler::Kindle(EntityEnemy& dead) {
    const engine::Vec3 from = dead.HarmPoint().WorldPosition();
    const auto others = Enemies([&](EntityEnemy& enemy) { return &enemy != &dead; });
    // The test for others comes first, so a death with nobody to fly to leaves no mark. The
    // exchange sets the mark and reads the old one in a single step, before the skills below can
    // cause further deaths.
    if (others.empty() || std::exchange(kindled_[dead], true)) return;
    const auto away = [&](const EntityEnemy* enemy) { return (enemy->HarmPoint().WorldPosition() - from).Length(); };
    const engine::Ref<EntityEnemy> next = **std::ranges::min_element(others, {}, away);
    // Both skills count the flame as it rises, not when it bursts. The inferno may burn at once
    // and kill the chosen target; the flame then bursts where it rose.
    if (auto* blessing = Other<UnderworldBlessingSkillHandler>()) blessing->OnNetherflame();
    if (auto* inferno = Other<NetherInfernoSkillHandler>()) inferno->OnNetherflame();
    Summon<EntityNyxarionNetherflame>(from, {.target = next, .burst = [this](engine::Vec3 at) { Burst(at); }});
}

class RitualOfDeathSkillHandler final : public Perk {
    struct Numbers {
        int stack = 0;
        float chance = 0, attack = 0, AllyHP = 0, param1 = 0;
        FIELDS(stack, chance, attack, AllyHP, param1)
    };
    Params<Numbers> numbers_{*this};
    SkillCounter spirits_{*this};
    bool called_ = false;  // once in a battle

    void OnEnemyDying(EntityEnemy& enemy) override {
        // Outside a duel the cast gives null and this is skipped. The draw that keeps an enemy
        // down is separate from the one for a spirit below.
        const auto* side = dynamic_cast<const DuelSide*>(&Level());  // who came over from the rival may fall for good
        if (side && side->GetDuel().HasGoneOver(enemy) && Chance(numbers_->chance)) side->GetDuel().KeepDown(enemy);
        // With the stacks full there is no draw and no new buff.
        if (spirits_.Count() >= numbers_->stack || !Chance(numbers_->chance)) return;
        spirits_.Add(1, numbers_->stack);
        Give(Tower(), {.BuffName = "NyxarionSpiritPower",
                       .Value1 = numbers_->attack,
                       .CustomStackCount = numbers_->stack,
                       .Value2 = numbers_->AllyHP * 100});
    }
    void OnFall(EntityTower& nyxarion) override {
        if (!Evolved()) return;
        // The others are strengthened at each fall once the skill has evolved, while calling back
        // happens once.
        EachSlime([&](EntityTower& tower) {
            if (&tower != &nyxarion) Strengthen(tower);
        });
        if (!called_) CallBack();
    }
    void Strengthen(EntityTower& tower) {  // it outlasts who gave it
        const float health = static_cast<float>(Tower().Numbers().health) * numbers_->param1;
        Level().Lasting().Give(tower, {.BuffName = "NyxarionRitualSacrifice",
                                       .Value1 = static_cast<float>(Tower().Numbers().attack) * numbers_->param1,
                                       .Value2 = health});
        // The same amount goes into the buff and into the current health: 1000 health with param1
        // at 0.2 gives 200 to both.
        tower.Combat().CurrentHealth().Add(health);
    }
    void CallBack() {
        TowerControl& towers = Level().Towers();
        std::vector<EntityTower*> fallen = towers.All();
        std::erase_if(fallen, [this](const EntityTower* tower) { return tower == &Tower() || !tower->IsDead(); });
        // With nobody to call back the one chance isn't used up, and a later fall may still take
        // it.
        if (fallen.empty()) return;
        called_ = true;
        for (EntityTower* tower : fallen) {
            towers.GetTowerAttribute(tower->towerId)->ClearAttackEnemy();
            tower->ReviveTower(1);
            tower->ResetOnRevive();
            tower->See(Ritual, tower->GetNode().WorldPosition());
        }
        // A loop of its own, after everyone has risen, so that the health is filled up only when
        // the skills of those revived are back as well.
        for (EntityTower* tower : fallen) tower->Combat().CurrentHealth().Reset();  // also what skills add to it
        towers.ClearProjectile();
    }
};
REGISTER_PERK(RitualOfDeathSkillHandler, Skill, 13104);

class NyxarionMechanic150 final : public Perk {  // each storm strengthens the team, and Nyxarion doesn't miss
    struct Numbers {
        float atk = 0, HPScale = 0, Time = 0;
        FIELDS(atk, HPScale, Time)
    };
    Params<Numbers> numbers_{*this};
    Phase sure_{*this};

    void OnCast(EntityTower& nyxarion, engine::Vec3) override {
        // Special towers get attack as the first value, others health as the second, and the
        // unused one stays 0. An atk of 0.15 is passed as 15.
        EachSlime([this](EntityTower& tower) {
            Give(tower, {.BuffName = "NyxarionSoulEmpowerment",
                         .Value1 = IsSpecial(tower) ? numbers_->atk * 100 : 0,
                         .Duration = numbers_->Time,
                         .Value2 = IsSpecial(tower) ? 0 : numbers_->HPScale * 100});
        });
        // Lasts as long as the buff, so Nyxarion's sure aim and the team's strength end together
        // unless something changes the buff's length.
        sure_.Begin(numbers_->Time);
        sure_.NeverMiss(nyxarion);
    }
};
REGISTER_PERK(NyxarionMechanic150, Level150, 131);

}  // namespace
}  // namespace kelvrax
