// One hero with Arp beside it, in an area where stars evolve skills, against guards that come again and again.
#pragma once

#include "../enemies/EnemyField.h"
#include "battle/perks/EntityOnField.h"
#include "battle/zones/Traps.h"
#include "data/tables/heroes/DataTower.h"
#include "engine/app/Stage.h"

struct LaterArea {
    LaterArea() {
        LoadGameTables();
        kelvrax::GetData<kelvrax::DataTower>().InitServerType(2);
    }
    ~LaterArea() { kelvrax::GetData<kelvrax::DataTower>().InitServerType(1); }
};

struct StarField : LaterArea, EnemyField {
    StarField(int hero, int stars)
        : EnemyField(kelvrax::Trial{.team = {hero, 101}, .foes = std::vector<int>(6, 101), .stars = stars}) {}

    kelvrax::EntityTower& Arp() { return *arena->Towers().GetEntityTower(101); }
    // How long it took; 0: it never came to that. With `slays`, somebody falls to the hero twice a second.
    float Until(const std::function<bool()>& seen, bool slays = false, float most = 60) {
        for (float seconds = 0.1f; seconds < most; seconds += 0.1f) {
            Run(0.1f);
            if (seen()) return seconds;
            if (slays && std::fmod(seconds, 0.5f) < 0.1f && !Enemies().empty()) Hero().Hit(First(), 1e12f);
        }
        return 0;
    }
    bool EnemyHas(const char* buff) {
        return std::ranges::any_of(Enemies(), [&](auto* enemy) { return enemy->Combat().HaveBuff(buff); });
    }
    int Brought() const {  // what stands on the field because of the hero
        int count = 0;
        for (const auto* entity : kelvrax::engine::Stage::Entities().Root().GetAllInChildren<kelvrax::EntityOnField>())
            count += entity->Shown() && !dynamic_cast<const kelvrax::EntityFlameShroom*>(entity);  // of the talents
        return count;
    }
    void Fall() {
        Hero().OnDead(true);
        Run(0.1f);
    }
    void Rise() {
        Hero().ReviveTower(1);
        Hero().ResetOnRevive();
        Run(0.1f);
    }
};
