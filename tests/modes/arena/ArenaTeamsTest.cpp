/*
 * Checks that ArenaTeams::Prepare leaves a defence on the server that is made of the player's own
 * slime, talents plan, gear and rune. All of these are set up before Prepare starts, and the
 * server is then asked until the defence appears. After that PlayerWork is run by hand to see the
 * defence's power follow the player's talents, first with the arena's archive at hand and then
 * with an empty one.
 */
#include "modes/arena/ArenaTeams.h"

#include <doctest/doctest.h>

#include "TestServer.h"
#include "battle/duel/Preset.h"
#include "data/player/MemberInfo.h"
#include "data/player/equipment/Equips.h"
#include "data/player/equipment/MemberInscriptionDo.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/talents/Talents.h"
#include "data/tables/GameTables.h"
#include "framework/PlayerWork.h"
#include "framework/ServerTimeComponent.h"
#include "modes/arena/ArenaSeason.h"

using namespace kelvrax;

TEST_CASE("Whoever comes to the arena leaves a defence there, and it grows with them") {
    LoadGameTables();
    PlayerFile file;
    TestServer server;
    server->SetTime(DateTimeUtility::Parse("2026-05-06 12:00:00"));
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2026-05-06 12:00:00"));
    const std::int64_t me = TestServer::SignIn("ann").memberId;
    // Asks the server at each call instead of looking at the game's copy. Without an answer it
    // gives an empty defence, so it can be polled while the upload is still under way.
    const auto defence = [me] {
        const auto told = TestServer::Ask(PvpGameApi::GetPvpMemberInfo, {me});
        return told && *told ? (*told)->Defence() : PresetDataDto();
    };
    MemberDataManager::SetTowerInfoById(101, [](TowerDataDto& arp) {
        arp.Unlock = arp.Equip = true;
        arp.CurrentLevel = 7;
    });
    MemberDataManager::CompleteTalents();
    // This id counts from 0 and the defence's presetId from 1, so the 1 set here is expected as 2
    // below.
    MemberInfo::Change([](MemberInfoDto& ann) { ann.ShuiElementalPresetId = 1; });  // the second plan of arp's element
    // The owned and the worn piece share the id "blade". The key "11" is the part on which it is
    // worn, and the rune below names the same part.
    MemberDataManager::SetMemberOwnEquips({{{}, "blade", 10211, 1, 1021104}});
    MemberEquipDataManager::SetMemberWearEquips({{{}, "11", "blade", 10211, 1, 1021104}});
    MemberInscriptionDo rune;
    rune.InscriptionId = 16;
    rune.EquipPartId = 11;
    rune.EquipSocketId = 2;
    rune.IsEquipped = true;
    Collection<MemberInscriptionDo>::Add(rune);
    // The archive has to be cached before Prepare starts.
    ArenaSeason::Instance().SetCachedUserArchive(**TestServer::Ask(PvpGameApi::InitUserArchive));
    // The task is only started, not awaited, hence the polling on the next line.
    ArenaTeams::Prepare().Start();
    REQUIRE(HttpPeer::WaitFor([&] { return defence().presetSlimeDefender.size() == 1; }));
    CHECK(defence().presetSlimeDefender.front().level == 7);
    CHECK(defence().presetSlimeDefender.front().elementData->presetId == 2);
    CHECK(defence().presetCombatPower > 0);
    CHECK(defence().presetEquipDefender.presetId == 1);  // what is worn became the first plan
    REQUIRE(defence().presetRuneDefender.inscriptionDatas->size() == 1);
    CHECK(defence().presetRuneDefender.inscriptionDatas->front().equipSocketId == 2);

    // The old power is read before the talent changes, and then 35 steps of 0.1 s let 3.5 s of
    // player time go by. Each call needs a higher talent than the one before, as with 40 and then
    // 80, or the power wouldn't rise.
    const auto growsWith = [&](int talent) {
        const std::int64_t before = defence().presetCombatPower;
        MemberDataManager::SetTalent(1001, talent);
        for (int i = 0; i < 35; ++i) PlayerWork::Run({.dt = 0.1f, .real = 0.1f});
        return HttpPeer::WaitFor([&] { return defence().presetCombatPower > before; });
    };
    PlayerWork::Start();
    CHECK(growsWith(40));
    // The game's own copy has to come to the same power as the server's.
    CHECK(HttpPeer::WaitFor(
        [&] { return ArenaSeason::Instance().Defence().presetCombatPower == defence().presetCombatPower; }));

    ArenaSeason::Instance().SetCachedUserArchive({});  // another start, and the player stays at home
    ArenaSeason::Instance().SetSeason(**TestServer::Ask(PvpGameApi::GetCurrentSeasonInfo));
    CHECK(growsWith(80));
    PlayerWork::Stop();
}
