/*
 * Fills a player's file with worlds, a slime, equipment and inscriptions, and checks the summary
 * that GetPlayerInfo draws from it.
 */
#include "net/archive/PlayerInfoService.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/Worlds.h"
#include "data/player/equipment/EquipController.h"
#include "data/player/equipment/Equips.h"
#include "data/player/slimes/Slimes.h"
#include "engine/record/Json.h"

using namespace kelvrax;
using namespace kelvrax::MemberDataManager;

TEST_CASE("the server hears how far a player is and what they wear") {
    const Player player;
    UnLockWorld(3);
    SetMaxMave(3, 21);
    SetTowerInfoById(101, [](TowerDataDto& slime) { slime.CurrentLevel = 8; });
    MemberOwnEquip blade = NewEquip(10111, 1011101), lost = NewEquip(10112, 1011203);
    // Only the blade is owned, though both pieces are worn below. The lost one therefore doesn't
    // count: EquipNum is 1 and YiFuId stays 0.
    SetBatchMemberOwnEquips({blade}, {});
    MemberEquipDataManager::SetMemberWearEquips(
        {{{}, "11", blade.BackEquipId, 10111, 1, 1011101}, {{}, "12", lost.BackEquipId, 10112, 1, 1011203}});
    // Level 25 is saved, yet the summary gives 20 for this blade, so the saved number isn't passed
    // on as it is.
    EquipController::SaveEquipPartLevel(11, 25);
    // Two inscriptions on the same part, of which only number 7 is worn and may be listed.
    for (const bool worn : {true, false}) {
        MemberInscriptionDo rune;
        rune.InscriptionId = worn ? 7 : 8;
        rune.EquipPartId = 11;
        rune.IsEquipped = worn;
        Collection<MemberInscriptionDo>::Add(rune);
    }

    const PlayerInfoDto info = PlayerInfoService::GetPlayerInfo();
    CHECK(info.World == 3);
    CHECK(info.Wave == 21);
    CHECK(info.HardWorld == 0);
    CHECK(info.SlimeId == 101);
    CHECK(info.SlimeLv == 8);
    CHECK(info.EquipNum == 1);
    CHECK(info.WuQiId == 1011101);
    CHECK(info.WuQiLv == 20);
    CHECK(info.YiFuId == 0);
    REQUIRE(info.Inscription.size() == 1);
    REQUIRE(info.Inscription.at(11).size() == 1);
    CHECK(info.Inscription.at(11)[0].InscriptionId == 7);
    // JSON names are text, so the part's number 11 has to become "11".
    CHECK(rec::ToJson(info).find("\"Inscription\":{\"11\":[{") != std::string::npos);
}
