/*
 * Checks what taking equipment apart yields, both as an estimate and for real, and that forging
 * and dismantling in turn cannot produce fragments. The first case sends the same ids through
 * Estimate4Dismantle and Dismantle and compares the result with the wallet and the stored runes.
 * The others look at the tables' numbers and at the merging of runes on their own.
 */
#include "data/player/equipment/EquipDismantleController.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/EnumMaterial.h"
#include "data/player/equipment/Equips.h"
#include "data/player/equipment/InscriptionDataManager.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/Wallet.h"
#include "data/tables/equipment/DataSettingEquipForgeLoader.h"

using namespace kelvrax;

TEST_CASE("dismantled pieces become fragments and runes, many of which become few better ones") {
    const Player player;
    MaterialDataManager::InitMaterial();
    std::vector<MemberOwnEquip> pieces;
    std::vector<std::string> ids;
    for (int i = 0; i < 60; ++i) {
        ids.push_back(std::to_string(i));
        pieces.push_back({{}, ids.back(), 10111, 1, 1011104});
    }
    pieces.push_back({{}, "best", 10111, 1, 1011110});  // nobody takes it apart
    MemberDataManager::SetMemberOwnEquips(pieces);
    ids.push_back("best");

    const auto estimate = EquipDismantleController::Estimate4Dismantle(ids);
    // The list also names the piece that cannot be taken apart; it adds nothing, so 60 pieces at
    // 16 fragments make 960.
    CHECK(estimate.FragmentCount == 60 * 16);
    using enum InscriptionQualityEnum;
    CHECK(estimate.InsPossibleQualities == std::vector{Good, Rare, Epic});

    const auto result = EquipDismantleController::Dismantle(ids);
    CHECK(result.FragmentCount == estimate.FragmentCount);
    CHECK(Wallet::Balance(EnumMaterial::EquipPiece) == estimate.FragmentCount);
    CHECK(result.Inscriptions.size() > 30);  // of 60 draws 1 in 20 gives nothing
    CHECK(Collection<MemberInscriptionDo>::All().size() == result.Inscriptions.size());
    CHECK(MemberDataManager::Equips::All().size() == 1);
    // The 60 pieces are gone and the last one is still refused, so sending the same ids again
    // gives no second reward.
    CHECK(EquipDismantleController::Dismantle(ids).Inscriptions.empty());
}

TEST_CASE("whoever takes apart all that a forge makes has fewer fragments than before") {
    constexpr double Blessed = 0.8;
    const auto& forge = GetData<DataSettingEquipForgeLoader>();
    const auto& dismantled = GetData<DataSettingEquipDismantleLoader>();
    for (int lv = 1; lv <= forge.MaxLv(); ++lv) {
        CAPTURE(lv);
        const SettingEquipForgeLvDto& level = *forge.GetForgeLv(lv);
        double back = 0;
        // Adds up the average return of one forged piece: the chance of an outcome times the
        // fragments it gives back. It has to stay below even 0.8 of the fragment price, so a
        // lowered price leaves no profit either.
        for (const auto& [quality, super, rate] : level.Output)
            back += rate * dismantled.GetSettingByQuality(quality, super)->FragmentCount;
        CHECK(back < Blessed * static_cast<double>(level.ForgeConsumed.Fragment));
    }
}

TEST_CASE("poor runes of many pieces merge upwards") {
    const Player player;
    using enum InscriptionQualityEnum;
    std::map<InscriptionQualityEnum, int> counts;
    for (const auto* rune : InscriptionService::GenFromPool({}, std::vector(13, Common), EquipmentQualityEnum::LEGEND))
        ++counts[rune->Quality];
    // Comparing the whole map also catches leftovers of other qualities: one Good rune that was
    // not merged would add a key and fail the check.
    CHECK(counts == std::map<InscriptionQualityEnum, int>{{Common, 1}, {Rare, 1}});  // 13: 4 good ones, and these one
}
