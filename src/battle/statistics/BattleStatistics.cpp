#include "battle/statistics/BattleStatistics.h"

#include <cmath>

#include "battle/combat/CureAction.h"
#include "battle/combat/DamageAction.h"

namespace kelvrax {

void PeriodSum::Add(double amount) {
    if (std::isfinite(amount)) running_ += std::trunc(amount);
}
void PeriodSum::Close() {
    total_ += running_;
    last_ = running_;
    running_ = 0;
    ++periods_;
}
double PeriodSum::PerSecond() const {
    return periods_ > 0 ? std::trunc(total_ / periods_) : 0;
}

void GameDataNormalController::InitGameDataInfo() {
    for (PeriodSum* sum : {&damage_, &critDamage_, &taken_, &cured_}) sum->Reset();
}
void GameDataNormalController::AddCure(const CombatAction* action) {
    if (const auto* hit = dynamic_cast<const DamageAction*>(action)) cured_.Add(hit->BloodValue);
    const auto* cure = dynamic_cast<const CureAction*>(action);
    if (cure && cure->CureType == CureType::All) cured_.Add(cure->CureValue);
}
GameDataNormalInfo GameDataNormalController::GetAndRefreshGameData() {
    for (PeriodSum* sum : {&damage_, &critDamage_, &taken_, &cured_}) sum->Close();
    return {damage_.Last(),      critDamage_.Last(),      taken_.Last(),      cured_.Last(),
            damage_.PerSecond(), critDamage_.PerSecond(), taken_.PerSecond(), cured_.PerSecond()};
}

}  // namespace kelvrax
