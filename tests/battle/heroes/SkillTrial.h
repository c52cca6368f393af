// One hero with its skills beside Arp, before guards whom nothing kills unless the test does. Its stars evolve them.
#pragma once

#include <doctest/doctest.h>

#include <map>

#include "../enemies/EnemyField.h"
#include "battle/controls/GameSkillCastControl.h"
#include "battle/perks/EntityOnField.h"
#include "battle/zones/Traps.h"
#include "data/tables/heroes/DataTower.h"
#include "engine/app/Stage.h"
#include "framework/events/BattleEvents.h"

struct LaterArea {
    LaterArea() {
        LoadGameTables();
        kelvrax::GetData<kelvrax::DataTower>().InitServerType(2);
    }
    ~LaterArea() { kelvrax::GetData<kelvrax::DataTower>().InitServerType(1); }
};

inline int IconOf(int settingSkill) {  // the skill that stands on it
    const auto* row = kelvrax::GetData<kelvrax::DataTower>().getSettingSkillData(settingSkill);
    return row ? row->SkillId : 0;
}

struct SkillTrial : LaterArea, EnemyField {
    SkillTrial(int hero, int stars, std::vector<int> foes = {101, 101, 101, 101},
               kelvrax::Trial::Numbered artifacts = {})
        : EnemyField(kelvrax::Trial{
              .team = {hero, 101}, .foes = std::move(foes), .stars = stars, .artifacts = std::move(artifacts)}) {
        counting.On<kelvrax::SkillCounterEventArgs>(
            [this](const auto& now) { counts[IconOf(now.SkillId)] = now.Count; });
        for (const auto& cast : arena->Casts().Casts()) cast->SetSilence(true);  // the test casts
        Run(0.5f);
    }

    kelvrax::EntityTower& Arp() { return *arena->Towers().GetEntityTower(101); }
    void Cast(float seconds = 0.1f) {
        Hero().doSkill({0, 5});
        Run(seconds);
    }
    // Hardened, and within reach
    kelvrax::EntityEnemy& Bring(float x = -1, float y = 5.4f) { return Add(101, {x, y}); }
    void Strike(kelvrax::EntityTower& whom, float share = 0.001f) {
        arena->Towers().EnemyAttackTower(Bring(), &whom, {.value = share * whom.MaxHp(), .ignoreDodge = true});
    }
    // So many enemies come and fall to the hero, never the last of them.
    void Slay(int enemies, const std::function<void(kelvrax::EntityEnemy&)>& before = {}) {
        Bring(2);
        for (; enemies > 0; --enemies) {
            kelvrax::EntityEnemy& enemy = Bring(0);
            if (before) before(enemy);
            enemy.Combat().Attributes()->DeathResistance().SetBase(0);
            Hero().Hit(enemy, 1e15f);
            Run(0.1f);
        }
    }

    static std::string BuffsOf(kelvrax::CombatBody& whom) {
        std::string names;
        for (const std::string& name : whom.CombatSide()->Buffs()->GetOwnBuffNames()) names += name + " ";
        return names;
    }
    static int OnField() {
        int count = 0;
        for (const auto* entity : kelvrax::engine::Stage::Entities().Root().GetAllInChildren<kelvrax::EntityOnField>())
            count += entity->Shown() && !dynamic_cast<const kelvrax::EntityFlameShroom*>(entity);  // the talents'
        return count;
    }
    // The hero falls, and what it brought goes with it but for a last gift; then it rises.
    void FallAndRise(const std::string& gift = "") {
        Hero().OnDead(true);
        CHECK(OnField() == 0);
        Run(0.1f);
        CHECK(BuffsOf(Arp()) == gift);
        for (const auto& [skill, count] : counts) CHECK(count == 0);
        Hero().ReviveTower(1);
        Hero().ResetOnRevive();
        CHECK(log == "");
    }

    std::map<int, int> counts;  // on the icons of skills
    kelvrax::engine::Scope counting;
};

inline bool Has(kelvrax::CombatBody& whom, const char* buff) {
    return whom.CombatSide()->HaveBuff(buff);
}
