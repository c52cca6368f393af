/*
 * Checks a forge from being enabled to its last level: what it can make, what that costs, what it
 * learns and how its output is spread. Smith gives the player the exact price of a number of
 * pieces at the current level, or sets the experience directly. Forging spends materials and adds
 * experience up to what the level needs; Upgrade then spends coins and starts the next level from
 * 0. EnableForge comes first, as both helpers work on the current level.
 */
#include "data/player/equipment/EquipForgeController.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/EnumMaterial.h"
#include "data/player/MemberCoins.h"
#include "data/player/boosts/PrivilegeSource.h"
#include "data/player/equipment/Equips.h"
#include "data/player/equipment/InscriptionController.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/Wallet.h"
#include "data/tables/equipment/DataSettingEquipmentQuality.h"

using namespace kelvrax;
using Controller = EquipForgeController;
using enum EquipPartEnum;

namespace {

struct Smith : Player {
    Smith() { MaterialDataManager::InitMaterial(); }

    // Reads the price of the current level when called, so it has to be called again after an
    // upgrade. It pays in the material for TOUKUI, which is why other parts cannot be forged with
    // it.
    static void PayFor(int pieces) {
        const EquipForgeConsumedDto& cost = Controller::GetCurrentLvSetting()->ForgeConsumed;
        MemberDataManager::AddMemberCoin(cost.Coin * pieces);
        MaterialDataManager::AddMaterialCount(EnumMaterial::TKMaterial, cost.Material * pieces);
        MaterialDataManager::AddMaterialCount(EnumMaterial::EquipPiece, cost.Fragment * pieces);
    }
    // Sets the experience of the current level and leaves TotalExp alone, which the checks of the
    // total rely on.
    static void Learned(std::int64_t exp) {
        Collection<MemberEquipForgeLvDo>::Change(Controller::GetCurrentLv()->_id,
                                                 [=](MemberEquipForgeLvDo& forge) { forge.Exp = exp; });
    }
};

}  // namespace

TEST_CASE("a forge makes as many pieces of a part as the player can pay, and learns from them") {
    Smith smith;
    CHECK(Controller::GetMaxForgeCount(TOUKUI) == 0);
    CHECK_FALSE(Controller::CanUpgrade(false));
    CHECK_FALSE(InscriptionController::Enabled());
    Controller::EnableForge();
    // A second call must not create a second forge or start the first one over.
    Controller::EnableForge();
    CHECK(Collection<MemberEquipForgeLvDo>::All().size() == 1);
    CHECK(InscriptionController::Enabled());

    Smith::PayFor(7);
    CHECK(Controller::GetMaxForgeCount(TOUKUI) == 7);
    CHECK(Controller::GetMaxForgeCount(WUQI) == 0);  // of another material
    // A request for more than can be paid is refused as a whole and not cut down to 7. It also
    // costs nothing, as the seven pieces can still be paid for afterwards.
    CHECK(Controller::ForgeEquips(TOUKUI, 8).empty());
    const EquipList forged = Controller::ForgeEquips(TOUKUI, 7);
    REQUIRE(forged.size() == 7);
    CHECK(MemberDataManager::Equips::All().size() == 7);
    for (const auto& piece : forged) {
        CHECK(piece->EquipmentPartId == 13);
        CHECK(piece->SuperLevel < 2);
        CHECK(MemberDataManager::Equips::Has(piece->BackEquipId));
    }
    for (const int material : {EnumMaterial::gold, EnumMaterial::TKMaterial, EnumMaterial::EquipPiece})
        CHECK(Wallet::Balance(material) == 0);
    CHECK(Controller::GetCurrentLv()->Exp == 7);

    const SettingEquipForgeLvDto& level = *Controller::GetCurrentLvSetting();
    Smith::Learned(level.UpgradeExp - 1);
    Smith::PayFor(150);
    // Materials for 150 are there, but one call makes 100 at the most.
    CHECK(Controller::GetMaxForgeCount(TOUKUI) == 100);
    CHECK(Controller::ForgeEquips(TOUKUI, 3).size() == 3);
    CHECK(Controller::GetCurrentLv()->Exp == level.UpgradeExp);  // no more than it needs
    // Three pieces were made with room for one more point, so the total grows by that one: 7 + 1 =
    // 8.
    CHECK(Controller::GetCurrentLv()->TotalExp == 8);
}

TEST_CASE("what a guild adds to the forge's experience also comes to who makes one piece at a time") {
    const Smith smith;
    const PrivilegeSource guild("GuildPrivilege", [](const DRSettingPrivilege& row) { return row.Id == 7; });
    Controller::EnableForge();
    // The guild adds less than one point per piece. Rounding at each call would lose it and end at
    // 10, so the fractions have to be carried over from call to call.
    for (int piece = 0; piece < 10; ++piece) {
        Smith::PayFor(1);
        Controller::ForgeEquips(TOUKUI, 1);
    }
    CHECK(Controller::GetCurrentLv()->TotalExp == 11);
}

TEST_CASE("a forge that has learned enough is raised for coins, up to its last level") {
    Smith smith;
    Controller::EnableForge();
    const SettingEquipForgeLvDto& first = *Controller::GetCurrentLvSetting();
    MemberDataManager::AddMemberCoin(first.UpgradeCoin - 1);
    CHECK_FALSE(Controller::CanUpgrade(false));
    Smith::Learned(first.UpgradeExp + 2);
    // With false the coins are left out of the question: one is still missing here, and Upgrade
    // refuses for that reason.
    CHECK(Controller::CanUpgrade(false));
    CHECK_FALSE(Controller::Upgrade());
    MemberDataManager::AddMemberCoin(1);
    CHECK(Controller::Upgrade());
    CHECK(Wallet::Balance(EnumMaterial::gold) == 0);
    CHECK(Controller::GetCurrentLv()->Lv == 2);
    // The two points above the need are not taken along to the next level.
    CHECK(Controller::GetCurrentLv()->Exp == 0);

    MemberDataManager::AddMemberCoin(1'000'000'000);
    while (const SettingEquipForgeLvDto* next = Controller::GetNextLvSetting()) {
        Smith::Learned(Controller::GetCurrentLvSetting()->UpgradeExp);
        // Has to stop the case on failure, because without a new level GetNextLvSetting would give
        // the same row again and the loop would not end.
        REQUIRE(Controller::Upgrade());
        CHECK(Controller::GetCurrentLvSetting() == next);
    }
    CHECK(Controller::GetCurrentLv()->Lv == Controller::GetForgeMaxLv());
    CHECK_FALSE(Controller::CanUpgrade(false));
}

TEST_CASE("what a forge makes is as good as its level promises") {
    Smith smith;
    Controller::EnableForge();
    Collection<MemberEquipForgeLvDo>::Change(Controller::GetCurrentLv()->_id,
                                             [](MemberEquipForgeLvDo& forge) { forge.Lv = 10; });
    std::map<std::pair<EquipmentQualityEnum, int>, double> made;
    constexpr int Times = 20;
    // Makes 2000 pieces in lots of 100, the most that one call allows. A piece adds 1/2000 to its
    // outcome, so the sums can be compared with the rates directly.
    for (int i = 0; i < Times; ++i) {
        Smith::PayFor(100);
        for (const auto& piece : Controller::ForgeEquips(TOUKUI, 100))
            made[{static_cast<EquipmentQualityEnum>(piece->EquipmentQualityId % 100), piece->SuperLevel}] +=
                1.0 / (100 * Times);
    }
    double all = 0;
    for (const auto& [quality, super, rate] : Controller::GetCurrentLvSetting()->Output) {
        CAPTURE(rec::NameOf(quality));
        // doctest multiplies epsilon by 1 plus the larger value, so this is close to an absolute
        // margin: for a rate of 0.2 it is 0.03 * 1.2 = 0.036.
        CHECK(made[{quality, static_cast<int>(super)}] == doctest::Approx(rate).epsilon(0.03));
        all += rate;
    }
    CHECK(all == doctest::Approx(1));
}
