// The player can't pay for something: a tip says what is missing, and where to get it.
//   if (const Price* missing = FindMissing(costs)) return TellMissing(missing->material);
//   if (!paid) co_return TellUnpaid(paid);     after Wallet::Pay: the server may also have given no answer
#pragma once

#include <string>

namespace kelvrax {

class Payment;

void TellMissing(int material);
void TellUnpaid(const Payment& payment, std::string noAnswer = "Network Anomaly");

}  // namespace kelvrax
