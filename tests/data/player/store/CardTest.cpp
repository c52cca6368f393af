/*
 * Checks that two cards bought through DeliverGoods pay gems at once and then once a day, by
 * moving the server time through 60 days and claiming on each.
 */
#include "data/player/store/Card.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/offers/MonthlyCards.h"
#include "framework/ServerTimeComponent.h"
#include "store/DeliverGoodsUtility.h"

using namespace kelvrax;

namespace {

int Gems() {
    return MaterialDataManager::GetMaterialCount(EnumMaterial::gem);
}
void SetNow(DateTime time) {
    ServerTimeComponent::SetServerTime(time);
}

}  // namespace

TEST_CASE("cards give at once, and then each of their days once") {
    const Player player;
    const DateTime start = DateTimeUtility::Parse("2024-05-01 10:00:00");
    SetNow(start);
    CHECK(Card::HasRewards());  // there is a gift for everybody
    REQUIRE(DeliverGoodsUtility::DeliverGoods("60", "order"));
    REQUIRE(DeliverGoodsUtility::DeliverGoods("16690", "order 2"));
    int gems = 300 + 5400;
    CHECK(Gems() == gems);
    for (int day = 0; day < 60; ++day) {
        CAPTURE(day);
        SetNow(start + std::chrono::days(day));
        CHECK(Card::Find(60)->HasReward() == (day < 30));
        // Counts on below zero after the end: 29 on the first day, 0 on the last and -30 at day
        // 59.
        CHECK(MemberDataManager::GetMonthlyCardExpireDays(60) == 29 - day);
        Card::ClaimAll();
        // The second claim of a day must add nothing. Each day brings 890 gems while card 60 runs,
        // and 810 from day 30 on.
        Card::ClaimAll();
        gems += (day < 30 ? 80 : 0) + 800 + 10;
        CHECK(Gems() == gems);
    }
}
