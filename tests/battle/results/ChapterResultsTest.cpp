#include <doctest/doctest.h>

#include "FaultyDisk.h"
#include "Launched.h"
#include "Told.h"
#include "battle/results/AutoBattle.h"
#include "data/EnumMaterial.h"
#include "data/player/GameInfo.h"
#include "data/player/Worlds.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/store/AutoBattleCards.h"
#include "data/player/town/SlimeTown.h"
#include "data/player/unlocks/UnlockModelIds.h"
#include "engine/app/List.h"
#include "engine/draw/Bar.h"
#include "store/AutoBattleCardController.h"
#include "tools/chapters/Chapter.h"
#include "ui/params/BattleParams.h"

using namespace kelvrax;
using namespace kelvrax::engine;

namespace {

struct InGame {
    Launched game;
    InGame() {
        REQUIRE(game.Reaches("ProcedureScene"));
        MemberDataManager::SetGameGuideCompleted();
    }
};
LevelControl& Level() {
    return *Chapter::Level();
}
List<RewardsDto>& LootList(UIForm& result) {
    return *result.Find<List<RewardsDto>>("rewardList");
}
std::vector<std::string> Shown(UIForm& result) {  // "1002x7+": marked as something on top
    std::vector<std::string> loot;
    for (const View* row : LootList(result).Views()) {
        const RewardsDto& reward = LootList(result).RecordOf(*row);
        loot.push_back(fmt::format("{}x{}{}", reward.PropCode, reward.GetCount(),
                                   reward.ExtraReward == 1 || reward.BonusReward ? "+" : ""));
    }
    return loot;
}

// Somebody whose team may rise again; a ticket stands for the advert
struct Fallen : InGame {
    Fallen() {
        MemberDataManager::SetMaxMave(1, 30);
        MaterialDataManager::AddMaterialCount(EnumMaterial::AdTicket, 1);
        battle.emplace(1, std::vector{101}, 3);
        Level().Gameover(EnumGameOverType::Fail, true);
        offer = GetUIForm(EnumUIForm::GameRevive);
        REQUIRE(offer);
    }
    std::optional<Chapter> battle;
    Ref<UIForm> offer;
};

}  // namespace

TEST_CASE("Who still buys power when the team falls neither pays for its revival nor gives it up") {
    const Fallen player;
    for (int tap = 0; tap < 5; ++tap) {
        for (const char* button : {"reviveBtn", "closeBtn"}) player.offer->Find<Button>(button)->Click();
        App::Frame(0.45f);
    }
    CHECK(MaterialDataManager::HasAdTicketMaterial());
    REQUIRE(player.offer->Shown());
    CHECK(player.offer->Find<Bar>("countdownImg")->Value() > 0.9f);  // the time to choose begins only now
    player.offer->Find<Button>("reviveBtn")->Click();
    CHECK_FALSE(MaterialDataManager::HasAdTicketMaterial());
}

TEST_CASE("A revival that is chosen in the last moment comes") {
    const Fallen player;
    while (player.offer->Find<Bar>("countdownImg")->Value() > 0.03f) App::Frame(0.05f);
    player.offer->Find<Button>("reviveBtn")->Click();
    REQUIRE_FALSE(MaterialDataManager::HasAdTicketMaterial());
    REQUIRE(player.game.Comes([&] { return !player.offer; }));
    CHECK_FALSE(Level().IsGameOver());
    CHECK_FALSE(HasUIForm(EnumUIForm::GameOver));
}

TEST_CASE("A defeat shows its loot in order, and an advert brings half of the gold before it flies") {
    const InGame player;
    MemberUnlockModelRecord::Change("9", [](auto&) {});
    MaterialDataManager::AddMaterialCount(EnumMaterial::AdTicket, 1);
    const Chapter battle(1, {101}, 3);
    Level().Purse().CoinNum = 7;
    Level().Purse().MonthlyCardCoinNum = 2;
    Level().Won().Materials = {{4004, 1}, {4003, 3}};
    Level().Gameover(EnumGameOverType::Fail, true);

    UIForm* result = GetUIForm(EnumUIForm::GameOver);
    REQUIRE(result);
    REQUIRE(player.game.Comes([&] { return LootList(*result).Count() == 4; }));
    CHECK(Shown(*result) == std::vector<std::string>{"1002x7", "1002x2+", "4003x3", "4004x1"});

    const std::int64_t before = MemberDataManager::GetMemberCoin();
    REQUIRE(player.game.Tap("btnDouble"));
    CHECK(MemberDataManager::GetMemberCoin() == before + 3);
    CHECK_FALSE(MaterialDataManager::HasAdTicketMaterial());
    REQUIRE(player.game.Reaches("ProcedureHome"));
    CHECK(MemberDataManager::GetMemberCoin() == before + 3);
}

TEST_CASE("Adverts after battles that ended at once bring the royal institute's tokens in hard worlds alone") {
    const InGame player;
    MemberDataManager::SetOneSlimeTown({.SlimeTownId = 105, .TownLv = 1, .TownStatus = SlimeTownStatusEnum::BUILDING});
    for (const auto& [world, earns] : {std::pair(1, false), {101, true}}) {
        MaterialDataManager::AddMaterialCount(EnumMaterial::AdTicket, 1);
        const Chapter battle(world, {101}, 3);
        Level().Purse().CoinNum = 7;
        Level().Gameover(EnumGameOverType::Leave, false);
        const ::Told told;
        const int before = MaterialDataManager::GetMaterialCount(EnumMaterial::AdToken);
        REQUIRE(player.game.Tap("btnDouble"));
        CHECK((MaterialDataManager::GetMaterialCount(EnumMaterial::AdToken) > before) == earns);
        Events::Dispatch();
        CHECK(told.Last("item_get").Text("source_type") == "ad");
    }
}

TEST_CASE("Who leaves without gold is asked first, and the battle waits for the answer") {
    const InGame player;
    const Chapter battle(1, {101}, 3);
    const auto ask = [] {
        OpenUIForm(EnumUIForm::BackToHome, UIGameOverFormOpenParam{.UnLock = true, .levelControl = Ref(Level())});
    };
    ask();
    CHECK(Level().Paused());
    REQUIRE(player.game.Tap("btnCancel"));
    CHECK_FALSE(Level().Paused());
    ask();
    REQUIRE(player.game.Tap("btnConfirm"));
    CHECK(player.game.Reaches("ProcedureHome"));
}

TEST_CASE("An auto battle takes a ticket, keeps what comes on top for the home, and begins anew") {
    const InGame player;
    const Chapter battle(1, {101}, 3);
    Level().Won().Materials = {{4003, 3}, {50121, 1}};
    UIGameOverFormOpenParam result{.CoinNum = 9, .levelControl = Ref(Level())};
    const auto process = [&] {
        const auto ask = [](UIGameOverFormOpenParam open, Completion<UIGameOverFormOpenParam> done) -> Task<> {
            auto saved = co_await ProcessAutoBattleRewards(std::move(open));
            done.Set(saved);
        };
        const Completion<UIGameOverFormOpenParam> done;
        ask(result, done).Start();
        return done;
    };
    auto played = process();
    REQUIRE(player.game.Comes([&] { return played.Done(); }));
    auto read = [](Completion<UIGameOverFormOpenParam> from, UIGameOverFormOpenParam& to) -> Task<> {
        to = co_await from;
    };
    UIGameOverFormOpenParam saved;
    read(played, saved).Start();
    CHECK_FALSE(saved.AutoBattle);  // without a ticket the player goes on by hand

    MaterialDataManager::AddMaterialCount(EnumMaterial::AutoGrindTicket, 2);
    GameInfo::Change([](GameInfoDto& game) { game.HaveRemoveAdsGoods = true; });
    AutoBattleCardDataManager::UpdateCardStatus("9902", 1, {});
    played = process();
    REQUIRE(player.game.Comes([&] { return played.Done(); }));
    read(played, saved).Start();
    REQUIRE(saved.AutoBattle);
    CHECK(saved.ExtraReward->CoinNum == 13);  // half for the adverts, all for the card
    CHECK(saved.ExtraReward->Materials == std::map<int, int>{{4003, 3}});
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::AutoGrindTicket) == 1);
    REQUIRE(AutoBattleCardDataManager::GetToClaimRewards().size() == 1);

    Level().Purse().SilverNum = 900;
    UIForm* form = OpenUIForm(EnumUIForm::GameOver, saved).Get();
    REQUIRE(form);
    const Ref<const LevelControl> gone(Level());
    REQUIRE(player.game.Comes([&] { return !gone; }));
    CHECK(Chapter::Level());
    CHECK(Level().Purse().SilverNum == Purse::StartSilver);
    CHECK_FALSE(GetUIForm(EnumUIForm::GameOver));
}

TEST_CASE("Auto battles go on over midnight, with the new day's tickets") {
    InGame player;
    MemberUnlockModelRecord::Change("59", [](auto&) {});
    const Chapter battle(1, {101}, 3);
    AutoBattleCardController::SetAutoBattle(true);
    const DateTime midnight = std::chrono::ceil<std::chrono::days>(player.game.server->Now());
    player.game.server->SetTime(midnight);
    ServerTimeComponent::SetServerTime(midnight);  // yesterday's tickets are gone
    const Ref<const LevelControl> gone(Level());
    Level().Gameover(EnumGameOverType::Fail, true);
    REQUIRE(player.game.Comes([&] { return !gone; }));
    CHECK(Chapter::Level());
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::AutoGrindTicket) == 4);
}

TEST_CASE("Whose auto battle ends after midnight while the disk is full goes on by hand") {
    FaultyDisk disk;
    InGame player;
    const Chapter battle(1, {101}, 3);
    AutoBattleCardController::SetAutoBattle(true);
    const DateTime midnight = std::chrono::ceil<std::chrono::days>(player.game.server->Now());
    player.game.server->SetTime(midnight);
    ServerTimeComponent::SetServerTime(midnight);
    disk.Set(FaultyDisk::Full);
    Level().Gameover(EnumGameOverType::Fail, true);
    CHECK(player.game.Comes([] { return HasUIForm(EnumUIForm::GameOver); }));
    disk.Set(FaultyDisk::None);
}

TEST_CASE("Statistics hear of a chapter's first victory alone") {
    const InGame player;
    const ::Told told;
    for (int victory = 0; victory < 2; ++victory) {
        const Chapter battle(1, {101}, 3);
        Level().CompleteWaveEndCallback(Level().Waves().WaveCount() - 1);
    }
    CHECK(told.All("$CompleteSection").size() == 1);
}
