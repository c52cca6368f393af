// What is in a letter, and how the player gets it. Goods of the shop are given by whoever sells them, as if the order
// were the letter: "mail." and its id.
#pragma once

#include "data/player/rewards/Grant.h"
#include "net/MailApi.h"

namespace kelvrax {

class MailGoods {
public:
    static inline const AppMetricaDataDto Metrica{
        .Action = "get", .Screen = "mail_window", .Source = "mail", .ItemId = "mail", .Type = "material"};

    static std::vector<RewardsDto> CoverReward(const MailItemDto& mail);  // to show; sorted
    static bool CanBeGiven(const MailItemDto& mail);  // false: a later version of the game will know what it is
    static void Give(const MailItemDto& mail, Grant& grant);
};

}  // namespace kelvrax
