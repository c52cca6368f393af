#include "town/buildings/BuildingForms.h"

#include <doctest/doctest.h>

#include "data/player/materials/MaterialSync.h"
#include "data/player/town/SlimeTownService.h"
#include "engine/app/App.h"
#include "store/GiftShop.h"

using namespace kelvrax;

namespace {

constexpr int Vein = SlimeTownId::CrystalVein;

void TapUpgrade() {
    OpenUIForm(EnumUIForm::CommonBuildingUpgrade, BuildingFormParam{.BuildingId = Vein});
    GetUIForm(EnumUIForm::CommonBuildingUpgrade)->Find<Button>("btnUpgradeNow")->Click();
    HttpPeer::Settle();
    engine::App::Frame(0.1f);
}

}  // namespace

TEST_CASE("whenever the game ends, a building is paid and raised, or neither") {
    GiftShop game;
    SlimeTownInfoDto vein;
    vein.SlimeTownId = Vein;
    vein.TownLv = 1;
    vein.TownStatus = SlimeTownStatusEnum::UNLOCK;
    MemberDataManager::SetOneSlimeTown(vein);
    const std::vector<Price> cost = SlimeTownService::GetUpgradeCost(Vein);
    REQUIRE(cost.size() > 1);
    for (const Price& price : cost) {
        if (price.material == EnumMaterial::gold)
            MemberDataManager::AddMemberCoin(price.count);
        else
            MaterialDataManager::AddMaterialCount(price.material, price.count);
    }
    HttpPeer::Settle();
    const auto isRaised = [] { return SlimeTownService::GetBuilding(Vein).TownLv == 2; };
    const auto isPaid = [](const Price& price) { return Wallet::Balance(price.material) == 0; };
    int write = 0;
    while (!isRaised()) {
        CHECK(Covers(cost));
        REQUIRE(write < 100);
        GiftShop::EndAtWrite(++write);
        try {
            TapUpgrade();
        } catch (const std::exception&) {  // the game has ended
        }
        GiftShop::EndAtWrite(0);
        game.Restart();
        MaterialSync::Instance().OnTick();
        HttpPeer::Settle();
    }
    CHECK(write > 3);
    CHECK(std::ranges::all_of(cost, isPaid));
}
