// One hero with Arp beside it, in an area where stars evolve skills, against guards that come again and again.
//   HeroTrial field(128, 10);                  they cast as soon as they can
//   HeroTrial field(128, 10, Casts::ByTest);   they cast when the test says so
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

inline bool Has(kelvrax::CombatBody& whom, const char* buff) {
    return whom.CombatSide()->HaveBuff(buff);
}

enum class Casts { ByThemselves, ByTest };

struct HeroTrial : LaterArea, EnemyField {
    HeroTrial(int hero, int stars, Casts casts = Casts::ByThemselves, std::vector<int> foes = std::vector<int>(6, 101),
              kelvrax::Trial::Numbered artifacts = {})
        : EnemyField(kelvrax::Trial{
              .team = {hero, 101}, .foes = std::move(foes), .stars = stars, .artifacts = std::move(artifacts)}) {
        kelvrax::Hear<kelvrax::SkillCounterEventArgs>(counting, *arena, [this](const auto& now) {
            const auto* row = kelvrax::GetData<kelvrax::DataTower>().getSettingSkillData(now.SkillId);
            counts[row && row->SkillId > 0 ? row->SkillId : now.SkillId] = now.Count;
        });
        if (casts == Casts::ByThemselves) return;
        for (const auto& cast : arena->Casts().Casts()) cast->SetSilence(true);
        Run(0.5f);
    }

    kelvrax::EntityTower& Arp() { return *arena->Towers().GetEntityTower(101); }
    void Cast(float seconds = 0.1f) {
        Hero().doSkill({0, 5});
        Run(seconds);
    }
    // How long it took; 0: it never came to that. With `slays`, whoever comes within reach falls, two a second.
    float Until(const std::function<bool()>& seen, bool slays = false, float most = 60) {
        for (float seconds = 0.1f; seconds < most; seconds += 0.1f) {
            Run(0.1f);
            if (seen()) return seconds;
            if (!slays || std::fmod(seconds, 0.5f) >= 0.1f) continue;
            for (auto* enemy : Hero().Nearest(1, Hero().InRange())) Hero().Hit(*enemy, 1e12f);
        }
        return 0;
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
    bool EnemyHas(const char* buff) {
        return std::ranges::any_of(Enemies(), [&](auto* enemy) { return Has(*enemy, buff); });
    }

    static int Brought() {  // what stands on the field because of the hero
        int count = 0;
        for (const auto* entity : kelvrax::engine::Stage::Entities().Root().GetAllInChildren<kelvrax::EntityOnField>())
            count += entity->Shown() && !dynamic_cast<const kelvrax::EntityFlameShroom*>(entity);  // the talents'
        return count;
    }

    void Fall() {
        Hero().OnDead(true);
        Run(0.1f);
    }
    void Rise() {
        Hero().ReviveTower(1);
        Hero().ResetOnRevive();
    }
    // What it brought has gone when it rises, and it gathers anew.
    void FallAndRise() {
        Fall();
        for (const auto& [skill, count] : counts) CHECK(count == 0);
        Hero().ReviveTower(1);
        CHECK(Brought() == 0);
        Hero().ResetOnRevive();
        CHECK(log == "");
    }

    std::map<int, int> counts;  // on the icons of skills
    kelvrax::engine::Scope counting;
};
