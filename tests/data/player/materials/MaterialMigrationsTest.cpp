/*
 * Puts old balances into the local save, runs the start steps without and then with a server, and
 * compares what is left on both sides.
 */
#include "data/player/materials/MaterialMigrations.h"

#include <doctest/doctest.h>

#include "Launched.h"
#include "Player.h"
#include "data/player/Records.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialRemoteApi.h"

using namespace kelvrax;
using namespace kelvrax::EnumMaterial;

namespace {

// Writes the record itself and bypasses the manager, so that the count exists only in the save, as
// an old one would.
void StoreOld(int material, int count) {
    Records<&MaterialDto::materialId>::Change(std::to_string(material), [=](MaterialDto& old) { old.count = count; });
}

}  // namespace

TEST_CASE("old balances go over to the server once, and stay while it doesn't answer") {
    const Player file;
    TestServer server;
    server.SignIn("ann");
    StoreOld(HeartofCrystalOld, 7);
    StoreOld(MiningPickaxe, 3);
    StoreOld(MagicCrystal, 2);
    const std::string url = Requests::BaseUrl();
    // Nothing answers at this address, so the start steps fail to hand anything over and the old
    // counts must survive.
    Requests::SetBaseUrl("http://127.0.0.1:1");
    RunStartSteps();
    CHECK(MaterialDataManager::GetMaterialCount(HeartofCrystalOld) == 7);
    CHECK(MaterialDataManager::GetMaterialCount(MagicCrystal) == 2);

    Requests::SetBaseUrl(url);
    // The second start would show a repeated transfer: the 7 hearts would become 14.
    for (int start = 0; start < 2; ++start) {
        RunStartSteps();
        for (const int old : {HeartofCrystalOld, MiningPickaxe, MagicCrystal})
            CHECK(MaterialDataManager::GetMaterialCount(old) == 0);
        CHECK(MaterialDataManager::GetMaterialCount(HeartofCrystal) == 7);
    }
    const std::string pickaxes = MaterialDataManager::AssetCode(OreIronPickaxe);
    const AssetGetReq ask{"7", {pickaxes}};
    // Asks the server itself, not the local count. The 3 old pickaxes have become 45, so 15 for
    // each, and only once.
    CHECK(server.Ask(MaterialRemoteApi::Gets, ask)->at(0).leftCount == 45);
}
