// The player's two currencies: coins, which the device keeps, and diamonds, which are a material that the server keeps.
#pragma once

#include "data/player/AppMetricaDataDto.h"
#include "data/player/MemberInfo.h"

namespace kelvrax::MemberDataManager {

inline std::int64_t GetMemberCoin() {
    return MemberInfo::Get().CoinsRes;
}
void AddMemberCoin(std::int64_t coin, const AppMetricaDataDto& metrica = {});
void GiveBackCoin(std::int64_t coin, const AppMetricaDataDto& metrica);             // that was earned before
void SubtractMemberCoin(std::int64_t coin, const AppMetricaDataDto& metrica = {});  // may go below zero

int GetMemberDiamond();
void AddMemberDiamond(int diamond, const std::string& uniqCode, const AppMetricaDataDto& metrica = {});
void CountDiamonds(std::int64_t change);  // part of every change: totals, quests, screens

}  // namespace kelvrax::MemberDataManager
