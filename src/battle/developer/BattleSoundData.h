// How loud heroes are, and how long they pause.
#pragma once

#include "data/player/Records.h"

namespace kelvrax {

// Developers try these numbers out in a battle and keep them. The first digit is how many heroes stand, the second
// which of them shoots. Pauses are in milliseconds.
struct BattleSoundData : StoredRecord {
    static constexpr const char* Stored = "Vantor_BattleSoundData";
    std::int32_t TowerCoolDown11 = 160;
    float TowerBattleVolume11 = 0.8f, TowerSkillVolume1 = 0.6f;
    std::int32_t TowerCoolDown21 = 210;
    float TowerBattleVolume21 = 0.6f;
    std::int32_t TowerCoolDown22 = 240;
    float TowerBattleVolume22 = 0.6f, TowerSkillVolume2 = 0.5f;
    std::int32_t TowerCoolDown31 = 210;
    float TowerBattleVolume31 = 0.6f;
    std::int32_t TowerCoolDown32 = 240;
    float TowerBattleVolume32 = 0.6f;
    std::int32_t TowerCoolDown33 = 270;
    float TowerBattleVolume33 = 0.6f, TowerSkillVolume3 = 0.5f;
    FIELDS_AFTER(StoredRecord, TowerCoolDown11, TowerBattleVolume11, TowerSkillVolume1, TowerCoolDown21,
                 TowerBattleVolume21, TowerCoolDown22, TowerBattleVolume22, TowerSkillVolume2, TowerCoolDown31,
                 TowerBattleVolume31, TowerCoolDown32, TowerBattleVolume32, TowerCoolDown33, TowerBattleVolume33,
                 TowerSkillVolume3)
};
using SoundTestController = Single<BattleSoundData>;

}  // namespace kelvrax
