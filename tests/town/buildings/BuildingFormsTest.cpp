#include "town/buildings/BuildingForms.h"

#include <doctest/doctest.h>

#include "data/player/materials/MaterialSync.h"
#include "data/player/town/SlimeTownService.h"
#include "engine/app/App.h"
#include "store/GiftShop.h"

using namespace kelvrax;

namespace {

constexpr int Vein = SlimeTownId::CrystalVein;

void KnowTime() {
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2026-05-04 12:00:00"));
}
void Tap(EnumUIForm form, const char* button) {
    GetUIForm(form)->Find<Button>(button)->Click();
    HttpPeer::Settle();
    engine::App::Frame(0.1f);
}
void TapUpgrade() {
    OpenUIForm(EnumUIForm::CommonBuildingUpgrade, BuildingFormParam{.BuildingId = Vein});
    Tap(EnumUIForm::CommonBuildingUpgrade, "btnUpgradeNow");
}

struct Town : GiftShop {
    Town() {
        SlimeTownInfoDto vein;
        vein.SlimeTownId = Vein;
        vein.TownLv = 1;
        vein.TownStatus = SlimeTownStatusEnum::UNLOCK;
        MemberDataManager::SetOneSlimeTown(vein);
        cost = SlimeTownService::GetUpgradeCost(Vein);
        for (const Price& price : cost) {
            if (price.material == EnumMaterial::gold)
                MemberDataManager::AddMemberCoin(price.count);
            else
                MaterialDataManager::AddMaterialCount(price.material, price.count);
        }
        HttpPeer::Settle();
    }
    static bool IsRaised() { return SlimeTownService::GetBuilding(Vein).TownLv == 2; }

    std::vector<Price> cost;
};

}  // namespace

TEST_CASE("whenever the game ends, a building is paid and raised, or neither") {
    Town town;
    REQUIRE(town.cost.size() > 1);
    const auto isPaid = [](const Price& price) { return Wallet::Balance(price.material) == 0; };
    int write = 0;
    while (!Town::IsRaised()) {
        CHECK(Covers(town.cost));
        REQUIRE(write < 100);
        Town::EndAtWrite(++write);
        KnowTime();
        try {
            TapUpgrade();
        } catch (const std::exception&) {  // the game has ended
        }
        Town::EndAtWrite(0);
        town.Restart();
        MaterialSync::Instance().OnTick();
        HttpPeer::Settle();
    }
    CHECK(write > 3);
    CHECK(std::ranges::all_of(town.cost, isPaid));
}

TEST_CASE("without the server's clock nothing is built, until the player tries again") {
    const Town town;
    ServerTimeComponent::Reset();
    ServerTimeComponent::SetServerURL("http://127.0.0.1:1");
    TapUpgrade();
    REQUIRE(HasUIForm(EnumUIForm::GetTimeFailed));
    CHECK_FALSE(Town::IsRaised());
    KnowTime();
    Tap(EnumUIForm::GetTimeFailed, "_btnConfirm");
    CHECK(Town::IsRaised());
}
