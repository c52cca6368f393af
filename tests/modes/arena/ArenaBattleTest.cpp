#include <doctest/doctest.h>

#include "Launched.h"
#include "battle/IProcedureSceneBase.h"
#include "battle/controls/TowerControl.h"
#include "battle/duel/Duel.h"
#include "modes/arena/ArenaSeason.h"
#include "modes/arena/ArenaTeams.h"

using namespace kelvrax;
using namespace kelvrax::engine;

TEST_CASE("A challenge is fought, the server counts it once, both players see their points, and home is the arena") {
    Launched game;
    game.server->SetTime(DateTimeUtility::Parse("2026-05-06 12:00:00"));
    REQUIRE(game.ComesHome());
    ArenaSeason& arena = ArenaSeason::Instance();
    arena.SetCachedUserArchive(**TestServer::Ask(PvpGameApi::InitUserArchive));
    const auto offered = TestServer::Ask(PvpGameApi::GetMatchablePlayers);
    REQUIRE_FALSE(offered->empty());
    const PresetDataDto team = ArenaTeams::Attack({101});
    const auto answer = TestServer::Ask(
        PvpGameApi::Challenge,
        {.defenderMemberId = offered->front().memberId, .presetAttacker = team.ToPresetAllDataDto()});
    REQUIRE(answer);
    const auto config = std::make_shared<PvpGameConfig>(answer->ToPvpGameConfig(
        team, {{.presetMode = PresetMode::Attack, .name = "Ann"}, {.presetMode = PresetMode::Defense, .name = "Bob"}}));

    Fire(ChangeSceneEventArgs{.SceneId = 900});
    REQUIRE(game.Reaches("ProcedurePvpHome"));
    Fire(ChangeSceneEventArgs{.SceneId = 901, .pvpGameConfig = config});
    REQUIRE(game.Reaches("ProcedurePvpGameScene"));
    REQUIRE(game.Comes([] { return HasUIForm(EnumUIForm::PVPGameStart); }));
    auto& side = static_cast<DuelSide&>(*Procedure::CurrentAs<IProcedureSceneBase>()->GetLevelControl());
    CHECK_FALSE(side.GetDuel().Begun());
    REQUIRE(game.Comes([&] { return side.GetDuel().Begun(); }));

    game.Disconnect();
    for (EntityTower* slime : side.Rival().Towers().All()) slime->OnDead(true);
    REQUIRE(game.Comes([] { return HasUIForm(EnumUIForm::Disconnect); }));
    game.Connect();
    REQUIRE(game.Tap("_btnConfirm"));
    REQUIRE(game.Comes([] { return HasUIForm(EnumUIForm::PVPGameOver); }));
    CHECK(arena.CurrentPoints() == offered->front().victoryPoints);
    REQUIRE(game.Tap("btnClose"));
    CHECK(game.Reaches("ProcedurePvpHome"));
}
