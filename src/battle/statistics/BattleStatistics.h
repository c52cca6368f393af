// What a fight comes to: damage dealt and taken, and healing. The battle screen asks once a second of game time and
// gets the last second and the average since the beginning. Late battles go far beyond what 64 bits hold.
#pragma once

#include <cmath>
#include <cstdint>

#include "battle/combat/CombatAction.h"
#include "engine/app/Session.h"

namespace kelvrax {

class CombatEntity;
class DamageAction;

// Sums of one kind, in whole points
class PeriodSum {
public:
    void Add(double amount) {  // what isn't a number, or endless, doesn't count
        constexpr double NoFractions = 1LL << 53;
        if (std::abs(amount) < NoFractions)
            running_ += static_cast<double>(static_cast<std::int64_t>(amount));
        else if (std::isfinite(amount))
            running_ += amount;
    }
    void Reset() { *this = {}; }
    void Close();  // the second is over

    double Last() const { return last_; }
    double PerSecond() const;

private:
    double running_ = 0, last_ = 0, total_ = 0;
    int periods_ = 0;
};

struct GameDataNormalInfo {
    double Dps = 0, CritDps = 0, Td = 0, Regen = 0;
    double DpsPerSecond = 0, CritDpsPerSecond = 0, TdPerSecond = 0, RegenPerSecond = 0;
};

class GameDataNormalController : public engine::Singleton<GameDataNormalController> {
public:
    void InitGameDataInfo();  // a battle begins
    void AddNormalDamage(double damage) { damage_.Add(damage); }
    void AddCritDamage(double damage) { critDamage_.Add(damage); }
    void AddTd(double damage) { taken_.Add(damage); }
    void AddCure(const CombatAction* action);
    GameDataNormalInfo GetAndRefreshGameData();  // closes a second

private:
    PeriodSum damage_, critDamage_, taken_, cured_;
};

struct BattleStatistics {
    static double CuredBy(const CombatAction* action);

    // What somebody on the field is about to take, for the training ground or for the battle
    static void Report(CombatEntity& receiver, const DamageAction& damage);
    static void Report(double damage);
    // What a hero has taken, and what it got back
    static void ReportTaken(double damage);
    static void ReportCure(const CombatAction* action);
};

// Where a battle begins that skips its first waves
class FastTravelController {
public:
    static int FastTravelWaveIndex() { return waveIndex_ > 0 ? waveIndex_ : 0; }
    static void SetFastTravelWaveIndex(int index) { waveIndex_ = index; }
    static inline int FastTravelStartSliverNum = 50;
    static inline bool IsTraining = false;  // on the training ground

private:
    static inline int waveIndex_ = 0;
};

}  // namespace kelvrax
