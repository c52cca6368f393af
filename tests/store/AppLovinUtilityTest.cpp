#include "store/AppLovinUtility.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/GameInfo.h"
#include "data/player/materials/MaterialDataManager.h"

using namespace kelvrax;

namespace {

engine::Task<> Watch(int* earned) {
    const bool done = co_await AppLovinUtility::PlayRewardAds("GameRevive");
    *earned += static_cast<int>(done);
}

}  // namespace

TEST_CASE("a ticket stands for an advert, the day's before the others, and nobody who bought them off needs one") {
    Player file;
    MaterialDataManager::AddMaterialCount(EnumMaterial::AdTicket, 1);
    MaterialDataManager::AddMaterialCount(EnumMaterial::AdTicketDaily, 1);
    int earned = 0;
    engine::Routines routines;
    for (const int left : {1, 0, 0}) {
        routines.Start(Watch(&earned));
        CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::AdTicketDaily) == 0);
        CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::AdTicket) == left);
    }
    CHECK(earned == 2);
    GameInfo::Change([](GameInfoDto& game) { game.HaveRemoveAdsGoods = true; });
    routines.Start(Watch(&earned));
    CHECK(earned == 3);
}
