/*
 * Takes a launched game from scene to scene and checks what must hold on the way: what leaving a
 * battle asks, when it stands still, and which page opens on arrival. Cases fire the same events
 * as the game does, then let frames pass until a procedure or form is reached. Some break
 * something on purpose, such as a level that throws, a lost connection or a full disk, and expect
 * the player to get on all the same.
 */
#include <doctest/doctest.h>

#include "FaultyDisk.h"
#include "Launched.h"
#include "app/scenes/BattleProcedure.h"
#include "data/player/Worlds.h"
#include "data/player/boosts/AdventurePrivilege.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/store/AutoBattleCards.h"
#include "data/tables/GameTables.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "engine/base/Log.h"
#include "framework/events/BattleEvents.h"
#include "net/channel/DesktopChannel.h"
#include "net/store/SubscribeRemoteApi.h"
#include "store/AutoBattleCardController.h"
#include "ui/items/ShowQuest.h"

using namespace kelvrax;
using namespace kelvrax::engine;

namespace {

// Fails halfway: it throws only after it has fired a pause and an entity to show, so the way home
// must also cope with what a half-begun level leaves behind.
struct BrokenLevel final : LevelControl {
    void OnEnter() override {
        Fire(PauseEventArgs{});
        Fire(ShowEntityInLevelEventArgs{});
        throw std::runtime_error("there is no such world");
    }
    void Update(FrameTime) override {}
    void Pause() override {}
    void Resume() override {}
};
// Replaces nothing but the making of the level, so the failure runs through the ordinary code of a
// battle.
class BrokenBattle final : public BattleProcedure {
public:
    BrokenBattle() : BattleProcedure(GameMode::Normal) {}

private:
    std::unique_ptr<LevelControl> MakeLevel(const SceneData&, const ProcedureData&) override {
        return std::make_unique<BrokenLevel>();
    }
};
// Makes the class known under its name, by which Procedure::Change finds it below.
REGISTER_PROCEDURE(BrokenBattle);

}  // namespace

TEST_CASE("Who leaves a battle without any gold is asked, and keeps the waves") {
    Launched game;
    REQUIRE(game.Reaches("ProcedureScene"));
    LevelControl& level = *Procedure::CurrentAs<IProcedureSceneBase>()->GetLevelControl();
    level.CurrentWorldId = 1;
    level.Purse().CoinNum = 5;
    Fire(GameoverEventArgs{});
    // A form that opens late would be missed by an immediate check, so a few frames pass before
    // its absence counts.
    for (int i = 0; i < 3; ++i) App::Frame(0.05f);
    CHECK_FALSE(HasUIForm(EnumUIForm::BackToHome));
    level.Purse().CoinNum = 0;
    Fire(GameoverEventArgs{});
    CHECK(game.Comes([] { return HasUIForm(EnumUIForm::BackToHome); }));
}

TEST_CASE("Who enters a chapter only to leave it finds no treasure, also after a long battle") {
    Launched game;
    REQUIRE(game.Reaches("ProcedureScene"));
    // One frame of 121 seconds stands for the long battle, after which the home may offer
    // treasure.
    App::Frame(121);
    Fire(ChangeSceneEventArgs{.SceneId = 3});
    REQUIRE(game.Reaches("ProcedureHome"));
    CHECK(ProcedureData::Get().MayFindTreasure);
    Fire(ChangeSceneEventArgs{.SceneId = 1001, .CurrentWorldId = 1, .FightTowerIdList = {101}});
    REQUIRE(game.Reaches("ProcedureScene"));
    // The second battle is left as soon as it is reached. The answer was true after the first one,
    // so it has to be worked out again for each visit and not just left standing.
    Fire(ChangeSceneEventArgs{.SceneId = 3});
    REQUIRE(game.Reaches("ProcedureHome"));
    CHECK_FALSE(ProcedureData::Get().MayFindTreasure);
}

TEST_CASE("A battle waits while the player looks at the accounts, or is asked whether to quit") {
    Launched game;
    REQUIRE(game.Reaches("ProcedureScene"));
    const LevelControl& level = *Procedure::CurrentAs<IProcedureSceneBase>()->GetLevelControl();
    App::Frame(0.05f);
    for (const EnumUIForm form : {EnumUIForm::AccountPanel, EnumUIForm::SeetingTips}) {
        if (form == EnumUIForm::AccountPanel) DesktopChannel::ShowAccounts();
        // The first request alone isn't expected to open the question; it must be there after the
        // second.
        if (form == EnumUIForm::SeetingTips)
            for (int i = 0; i < 2; ++i) QuickEventHandle::Instance().RequestExit();
        REQUIRE(HasUIForm(form));
        const float before = level.LevelSpendTime;
        for (int i = 0; i < 3; ++i) App::Frame(0.05f);
        // Compared exactly: over three frames not even a little time may be added.
        CHECK(level.LevelSpendTime == before);
        CHECK(level.Now().dt == 0);  // shots in the air go by it
        GetUIForm(form)->Close();
        App::Frame(0.05f);
        // The battle has to go on once the form is closed. The second round depends on it too, as
        // a battle that still stood would pass its checks for the wrong reason.
        CHECK(level.LevelSpendTime > before);
    }
}

TEST_CASE("A battle that can't begin leads home") {
    Launched game;
    REQUIRE(game.ComesHome());
    // Changing the procedure directly goes past the event that normally carries the scene, so the
    // scene to load is set by hand.
    ProcedureData::Get().NextSceneId = 1001;
    Procedure::Change("BrokenBattle");
    REQUIRE(game.Reaches("ProcedureLoadingScene"));
    CHECK(game.Reaches("ProcedureHome"));
}

TEST_CASE("While the disk is full, who has auto-battles on and a card for them gets into a battle and home again") {
    // Declared before the game, so it is destroyed after it and covers the game to its end.
    FaultyDisk disk;
    Launched game;
    REQUIRE(game.ComesHome());
    // Switch and card are saved while the disk still works; from the line that sets it to Full on,
    // the game can't write them.
    AutoBattleCardController::SetAutoBattle(true);
    AutoBattleCardDataManager::UpdateCardStatus("9903", 1, {});
    TestServer::Ask(SubscribeRemoteApi::SelectSubscribeExpirationList);  // so it knows this version of the file
    disk.Set(FaultyDisk::Full);
    // Goes through the covering transition, as a player would, and passes the loading scene first.
    // At the end the cover must be gone: a failed write that stopped the change midway would leave
    // it over the screen.
    const auto go = [&](int scene, std::string_view procedure) {
        CATransition::Show(
            [scene] { Fire(ChangeSceneEventArgs{.SceneId = scene, .CurrentWorldId = 1, .FightTowerIdList = {101}}); });
        REQUIRE(game.Reaches("ProcedureLoadingScene"));
        REQUIRE(game.Reaches(procedure));
        CHECK(game.Comes([] { return !CATransition::IsShown(); }));
    };
    go(1001, "ProcedureScene");
    go(3, "ProcedureHome");
}

TEST_CASE("A page that was wanted once doesn't open with every later visit") {
    Launched game;
    REQUIRE(game.ComesHome());
    std::string opened;
    // The subscription lasts as long as this variable, so it has to be kept although it isn't used
    // again.
    const auto pages =
        Events::Subscribe<QuestGoToPagesEventArgs>([&](const auto& page) { opened += page.PageType + " "; });
    const int home = 3, town = 601;
    const auto go = [&](int scene, const char* procedure, const char* page) {
        Fire(ChangeSceneEventArgs{.SceneId = scene, .GoToPage = page});
        REQUIRE(game.Reaches("ProcedureLoadingScene"));
        REQUIRE(game.Reaches(procedure));
        // Gives a page that is opened after arrival the time to be noted; the visits without a
        // page rely on this to show that nothing comes.
        for (int i = 0; i < 3; ++i) App::Frame(0.05f);
    };
    go(town, "ProcedureSlimeTown", "Blacksmith");
    go(home, "ProcedureHome", "Equip");
    CHECK(opened == "Blacksmith Equip ");
    // The same two scenes without a page. Had the earlier wish been kept, Blacksmith and Equip
    // would be added a second time.
    go(town, "ProcedureSlimeTown", "");
    go(home, "ProcedureHome", "");
    CHECK(opened == "Blacksmith Equip ");
}

TEST_CASE("Whoever comes home gets the adventure card's tickets of the day, should they still be missing") {
    Launched game;
    REQUIRE(game.ComesHome());
    // The card is put in while the player is already at home, so the tickets are missing until the
    // scene is entered again.
    AdventurePrivilege.Set({.NomalExpiryDate = "9999-12-31", .NomalOrderId = "1"});
    Fire(ChangeSceneEventArgs{.SceneId = 3});
    CHECK(game.Comes([] { return MaterialDataManager::GetMaterialCount(EnumMaterial::AdTicketDaily) == 10; }));
}

TEST_CASE("A quest of the guild leads home to its page, or tells what that waits for") {
    Launched game;
    REQUIRE(game.ComesHome());
    const int guild = 800, shop = GetData<DataSettingUnlockModel>().GetUnlockModelIdByName("Shop");
    Fire(ChangeSceneEventArgs{.SceneId = guild});
    REQUIRE(game.Reaches("ProcedureGuildHome"));
    GoToQuest({.GoNowCategory = "Shop"});
    // The shop is still locked, so the quest opens a tip with the condition for it. Once the
    // record below unlocks it, the same quest leads out of the guild to the shop.
    REQUIRE(HasUIForm(EnumUIForm::UITip));
    CHECK(GetUIForm(EnumUIForm::UITip)->Find<Label>("_textTip")->Text() ==
          GetData<DataSettingUnlockModel>().findDesc(shop));
    MemberDataManager::AddMemberUnlockModelRecord(std::to_string(shop));
    GoToQuest({.GoNowCategory = "Shop"});
    CHECK(game.Comes([] { return HasUIForm(EnumUIForm::HomeShop); }));
}

TEST_CASE("A quest of the guild leads through the home to the scene of a mode") {
    Launched game;
    REQUIRE(game.ComesHome());
    constexpr int Guild = 800;
    Fire(ChangeSceneEventArgs{.SceneId = Guild});
    REQUIRE(game.Reaches("ProcedureGuildHome"));
    const int league = GetData<DataSettingUnlockModel>().GetUnlockModelIdByName("League");
    MemberDataManager::AddMemberUnlockModelRecord(std::to_string(league));
    GoToQuest({.GoNowCategory = "Champion"});
    // The league is two changes of scene away from the guild, so the goal of the quest must
    // survive the arrival at home.
    CHECK(game.Reaches("ProcedureLeagueHome"));
}

TEST_CASE("Who leaves between two scenes can touch what the login asks") {
    Launched game;
    REQUIRE(game.ComesHome());
    // The cover is shown without a change of scene behind it, which leaves the game between two
    // scenes when the connection is lost.
    CATransition::Show({});
    const Node& cover = *App::Tree().Overlay().FindAnywhere("CATransition");
    REQUIRE(cover.ActiveInTree());
    game.Disconnect();
    AppUtility::Logout([] { QuickEventHandle::Instance().PrepareForRelogin(); });
    REQUIRE(game.Comes([] { return HasUIForm(EnumUIForm::Disconnect); }));
    // A cover that stayed would lie over the login's question and take its touches.
    CHECK_FALSE(cover.ActiveInTree());
}

TEST_CASE("The first look at a page shows it whole, also while the player's file can't be written") {
    const TestServer server;
    FaultyDisk disk;  // of the player's file alone
    const PlayerFile file;
    LoadGameTables();
    TestServer::SignIn("ann");
    MaterialDataManager::InitMaterial();
    std::string troubles;
    // Collects what is logged with OnShow in it while the pages open, since an error there is
    // reported in the log and wouldn't fail the case by itself.
    const Log::Listening listening([&](LogLevel, std::string_view text) {
        if (text.find("OnShow") != text.npos) troubles += text;
    });
    disk.Set(FaultyDisk::Full);
    for (const auto page : {EnumUIForm::DailyShopNew, EnumUIForm::DailyPackCustomized, EnumUIForm::HomeShop,
                            EnumUIForm::HomeQuickEarnings, EnumUIForm::MiningClickerGameSceneView,
                            EnumUIForm::MiningPackage, EnumUIForm::MiningDispatch}) {
        OpenUIForm(page);
        App::Frame(0.05f);
        // Each page is closed before the next, so that it is opened and shown on its own.
        UIForms::CloseAll();
    }
    // Shows that a write has really failed; without that the case would prove nothing about a full
    // disk.
    CHECK(disk.Happened());
    disk.Set(FaultyDisk::None);
    // Compared with an empty text instead of calling empty(), so that a failure prints the
    // troubles themselves.
    CHECK(troubles == "");
}
