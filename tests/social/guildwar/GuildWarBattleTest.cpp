/*
 * Plays one guild war challenge from sign-up to result in a launched game, with the connection
 * failing twice on the way. The first failure loses the answer to the paid challenge, and the
 * stored trade has to fetch it later. The second comes as the duel ends, so the result waits until
 * the player reconnects and confirms. The steps depend on their order: the sign-up happens at the
 * start of the week, the fight on a later day, and the attack that was paid for must be used up by
 * the second try.
 */
#include <doctest/doctest.h>

#include "Launched.h"
#include "UnreliableWay.h"
#include "battle/IProcedureSceneBase.h"
#include "battle/controls/TowerControl.h"
#include "battle/duel/Duel.h"
#include "data/player/MemberCoins.h"
#include "data/player/rewards/Trade.h"
#include "data/player/slimes/Slimes.h"
#include "net/guild/GuildApi.h"
#include "social/guildwar/GuildWarControl.h"

using namespace kelvrax;
using namespace kelvrax::engine;

TEST_CASE("A challenge of the guild war is fought, the server counts it once, and the war's home has the new points") {
    Launched game;
    game.server->SetTime(DateTimeUtility::Parse("2026-05-04 01:00:00"));
    REQUIRE(game.ComesHome());
    REQUIRE(TestServer::Ask(GuildApi::RandomJoinGuild));
    REQUIRE(TestServer::Ask(GuildWarApi::SignUpMember));
    // Signing up and fighting belong to different days, so the clock jumps from Monday to Friday
    // before the game is started again.
    game.server->SetTime(DateTimeUtility::Parse("2026-05-08 12:00:00"));
    ServerTimeComponent::Reset();  // the clock is read again
    game.Connect();
    game.Start();
    REQUIRE(game.Reaches("ProcedureHome"));
    MemberDataManager::SetTowerInfoById(104, [](TowerDataDto& slime) { slime.Unlock = true; });

    Fire(ChangeSceneEventArgs{.SceneId = 800});
    const GuildWarDataManage& war = GuildWarDataManage::Instance();
    REQUIRE(game.Comes([&] { return war.CurrentSeasonInfo.has_value(); }));
    const double before = war.Archive().warPoints;
    GuildWarDataManage::Instance().SetSlimeSelections({{{}, 101, 1, "GuildWar"}, {{}, 104, 2, "GuildWar"}});
    REQUIRE(game.Comes([] {
        const Node* open = App::Tree().Overlay().FindAnywhere("warBtn");
        return open && open->ActiveInTree();
    }));
    // Adds the difference to reach a known balance: with 200 coins it would add 1034. The label
    // can then be compared with a fixed text.
    MemberDataManager::AddMemberCoin(1234 - MemberDataManager::GetMemberCoin());
    REQUIRE(game.Tap("btnTournament"));
    REQUIRE(game.Comes([] {
        const Node* gold = App::Tree().Overlay().FindAnywhere("textGold");
        return gold && gold->Get<Label>()->Text() == "1234";
    }));
    const auto challenge = [&game] {
        for (const std::string button : {"btnChallenge", "btnStart"}) {
            CAPTURE(button);
            REQUIRE(game.Tap(button));
        }
    };
    {  // the answer gets lost on the way, and comes when nobody waits for it any more
        UnreliableWay way(game.server->Url());
        way.mood = UnreliableWay::LosesAnswers;
        Requests::SetBaseUrl(way.Url());
        challenge();
        // A request went out and the loading screen is gone, so the game has stopped waiting for
        // the answer.
        REQUIRE(game.Comes([&] { return way.requests > 0 && !HasUIForm(EnumUIForm::NetLoading); }));
        // Leads the game back to the real server before the proxy is destroyed at the end of this
        // block.
        game.Connect();
    }
    // Sends stored trades at each poll until the answer has arrived. With two attacks left, the
    // server has charged for one challenge although it was asked repeatedly.
    REQUIRE(game.Comes([&] {
        OpenTrades::SendAgain();
        return GuildWarControl::HasPaidBattle() && war.CurrentSeasonInfo->challengeInfo->attackerLeft == 2;
    }));
    challenge();  // it is still the player's
    REQUIRE(game.Reaches("ProcedureLoadingScene"));
    CHECK(GuildWarControl::HasPaidBattle());  // until there is something to see
    REQUIRE(game.Comes([] { return HasUIForm(EnumUIForm::GuildWarGameStart); }));
    CHECK_FALSE(GuildWarControl::HasPaidBattle());
    auto& side = static_cast<DuelSide&>(*Procedure::CurrentAs<IProcedureSceneBase>()->GetLevelControl());
    REQUIRE(game.Comes([&] { return side.GetDuel().Begun(); }));

    game.Disconnect();
    // The rival loses all slimes while the game is offline, so the duel is won at a moment when
    // the result can't be delivered.
    for (EntityTower* slime : side.Rival().Towers().All()) slime->OnDead(true);
    REQUIRE(game.Comes([] { return HasUIForm(EnumUIForm::Disconnect); }));
    game.Connect();
    REQUIRE(game.Tap("_btnConfirm"));
    REQUIRE(game.Comes([] { return HasUIForm(EnumUIForm::GuildWarGameOver); }));
    REQUIRE(game.Tap("btnClose"));
    REQUIRE(game.Comes([] { return HasUIForm(EnumUIForm::GuildWarHome); }));
    // Three points for one victory, even though its report needed a second attempt.
    CHECK(war.Archive().warPoints == before + 3);
    // Still 2 as before the fight: the second challenge used the battle already paid for.
    CHECK(war.CurrentSeasonInfo->challengeInfo->attackerLeft == 2);
}
