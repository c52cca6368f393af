#include "battle/statistics/BattleStatistics.h"

#include "battle/combat/CombatEntity.h"
#include "battle/combat/CureAction.h"
#include "battle/combat/DamageAction.h"
#include "battle/statistics/GameDataController.h"

namespace kelvrax {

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
    cured_.Add(BattleStatistics::CuredBy(action));
}
GameDataNormalInfo GameDataNormalController::GetAndRefreshGameData() {
    for (PeriodSum* sum : {&damage_, &critDamage_, &taken_, &cured_}) sum->Close();
    return {damage_.Last(),      critDamage_.Last(),      taken_.Last(),      cured_.Last(),
            damage_.PerSecond(), critDamage_.PerSecond(), taken_.PerSecond(), cured_.PerSecond()};
}

double BattleStatistics::CuredBy(const CombatAction* action) {
    if (const auto* hit = dynamic_cast<const DamageAction*>(action)) return hit->BloodValue;
    const auto* cure = dynamic_cast<const CureAction*>(action);
    return cure && cure->CureType == CureType::All ? cure->CureValue : 0;
}

void BattleStatistics::Report(CombatEntity& receiver, const DamageAction& damage) {
    if (!receiver.IsMonster()) return;
    const bool deadHit = damage.HurtType == EnumAttackEnemy::DEADHIT;
    if (FastTravelController::IsTraining)
        return Report(deadHit ? receiver.CurrentHealth().Value() : damage.DamageValue);
    if (damage.HurtType == EnumAttackEnemy::ATTACK || damage.HurtType == EnumAttackEnemy::DOUBLE_DAMAGE)
        Report(damage.DamageValue);
    if (damage.HurtType == EnumAttackEnemy::CRITICAL)
        GameDataNormalController::Instance().AddCritDamage(damage.DamageValue);
}
void BattleStatistics::Report(double damage) {
    if (FastTravelController::IsTraining)
        GameDataController::Instance().AddDamage(damage);
    else
        GameDataNormalController::Instance().AddNormalDamage(damage);
}
void BattleStatistics::ReportTaken(double damage) {
    if (FastTravelController::IsTraining)
        GameDataController::Instance().AddTd(damage);
    else
        GameDataNormalController::Instance().AddTd(damage);
}
void BattleStatistics::ReportCure(const CombatAction* action) {
    if (FastTravelController::IsTraining)
        GameDataController::Instance().AddCure(action);
    else
        GameDataNormalController::Instance().AddCure(action);
}

}  // namespace kelvrax
