// What developers switch off in a running battle, to see what is left without it. It counts only with --dev, and each
// member is a row of their panel by itself.
#pragma once

#include "engine/device/Device.h"
#include "engine/record/Record.h"

namespace kelvrax {

struct GameTestData {
    bool isTowerAttack1 = true, isTowerAttack2 = true, isTowerAttack3 = true;  // who fires, by the place in the team
    bool isEnemyAttack = true;                                                 // they strike and shoot
    bool isTowerCombat = true, isEnemyCombat = true;                           // their hits land
    bool isTowerAttackZero = false, isEnemyAttackZero = false;  // hits on heroes, or on enemies, land and take nothing
    bool isTowerDamageTips = true, isEnemyDamageTips = true;    // the numbers over them
    bool isEnemyShowBuff = true;                                // enemies show what has come over them
    FIELDS(isTowerAttack1, isTowerAttack2, isTowerAttack3, isEnemyAttack, isTowerCombat, isEnemyCombat,
           isTowerAttackZero, isEnemyAttackZero, isTowerDamageTips, isEnemyDamageTips, isEnemyShowBuff)

    static GameTestData& GetInstance() {
        static GameTestData data;
        return data;
    }
    static const GameTestData& Now() {  // for battles
        static const GameTestData usual;
        return engine::Device::DevelopmentBuild() ? GetInstance() : usual;
    }
    bool IsTowerAttack(std::size_t place) const {
        return place == 0 ? isTowerAttack1 : place == 1 ? isTowerAttack2 : isTowerAttack3;
    }
};

}  // namespace kelvrax
