#include <doctest/doctest.h>

#include "TestServer.h"
#include "app/start/UILoadingFormCNS.h"
#include "data/player/MemberCoins.h"
#include "data/tables/assets/DataScene.h"
#include "engine/app/App.h"
#include "engine/app/Procedure.h"
#include "engine/base/Deployment.h"
#include "engine/base/SaveFolder.h"
#include "engine/device/Preferences.h"
#include "framework/AppUtility.h"
#include "framework/DBComponent.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/NavigationEvents.h"
#include "net/CommonConfigApi.h"
#include "net/channel/ChannelAccounts.h"
#include "net/login/QuickEventHandle.h"
#include "ui/CATransition.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;
using namespace kelvrax::engine;

namespace {

// The whole game but its window, for a player who has agreed to the terms.
class Launched {
public:
    Launched() {
        SaveFolder::Set(folder_.Path());
        Deployment::Set("DatabasePassword", "x'" + std::string(64, 'a') + "'");
        Preferences::Set("qs_privacy_agreed", 1);
        Connect();
        Start();
    }
    ~Launched() {
        End();
        Texts::SetLanguage(language_);
    }
    void Start() {
        End();
        Procedure::Change("ProcedureLaunch");
    }
    void Connect() {
        Requests::SetBaseUrl(server->Url());
        ServerTimeComponent::SetServerURL(server->Url() + "/gameApi");
    }
    void Disconnect() {
        Requests::SetBaseUrl("http://127.0.0.1:1");
        ServerTimeComponent::SetServerURL("http://127.0.0.1:1");
    }

    static bool Comes(const std::function<bool()>& condition) {
        for (int i = 0; i < 3000; ++i) {
            if (condition()) return true;
            App::Frame(0.05f);
            App::FrameEnd();
            usleep(1000);
        }
        return false;
    }
    static bool Reaches(std::string_view procedure) {
        return Comes([&] { return Procedure::CurrentName() == procedure; });
    }
    static bool Tap(std::string_view button) {  // as soon as it is there
        Node* found = nullptr;
        const auto shows = [&] {
            found = App::Tree().Overlay().FindAnywhere(button);
            return found && found->ActiveInTree();
        };
        if (!Comes(shows)) return false;
        found->Get<Button>()->Click();
        return true;
    }

    TestServer server;

private:
    static void End() {
        App::EndSession();
        QuickEventHandle::Instance().PrepareForRelogin();
        CATransition::ForceHide();
        UILoadingFormCNS::Get().Close();
        DBComponent::Close();
    }
    TemporaryFolder folder_;
    std::string language_ = Texts::Language();
};

}  // namespace

TEST_CASE("A new player begins in a battle, comes home, and finds everything again after a new start") {
    Launched game;
    REQUIRE(game.Reaches("ProcedureScene"));
    REQUIRE(game.Tap("btnHome"));
    REQUIRE(game.Reaches("ProcedureHome"));
    MemberDataManager::AddMemberCoin(500);

    game.Start();
    REQUIRE(game.Reaches("ProcedureHome"));
    const auto shown = [] { return GetUIForm(EnumUIForm::HomeTopGold)->Find<Label>("txtGold")->Text(); };
    CHECK(game.Comes([&] { return shown() == "500"; }));
    CHECK_FALSE(UILoadingFormCNS::Get().Shown());
}

TEST_CASE("Every kind of scene can be entered from home, and left again") {
    Launched game;
    REQUIRE(game.Tap("btnHome"));
    REQUIRE(game.Reaches("ProcedureHome"));
    std::set<std::string> seen{"ProcedureHome"};
    for (const SceneData& scene : GetData<DataScene>().GetAllSceneData()) {
        if (!seen.insert(scene.Procedure).second) continue;
        CAPTURE(scene.Procedure);
        Fire(ChangeSceneEventArgs{.SceneId = scene.Id, .FightTowerIdList = {101}});
        REQUIRE(game.Reaches(scene.Procedure));
        CHECK(Procedure::CurrentAs<IProcedureLoginBase>());
        Fire(ChangeSceneEventArgs{.SceneId = 3, .CurrentWorldId = 1});
        REQUIRE(game.Reaches("ProcedureHome"));
    }
}

TEST_CASE("A scene that isn't there leads home") {
    Launched game;
    REQUIRE(game.Tap("btnHome"));
    REQUIRE(game.Reaches("ProcedureHome"));
    Fire(ChangeSceneEventArgs{.SceneId = 4711});
    REQUIRE(game.Reaches("ProcedureLoadingScene"));
    CHECK(game.Reaches("ProcedureHome"));
}

TEST_CASE("Without the server the player is asked to try again, and goes on when it is back") {
    Launched game;
    game.Disconnect();
    game.Start();
    REQUIRE(game.Comes([] { return HasUIForm(EnumUIForm::Disconnect); }));
    CHECK_FALSE(Procedure::CurrentName() == "ProcedureInitPlayerData");
    game.Connect();
    REQUIRE(game.Tap("_btnConfirm"));
    CHECK(game.Reaches("ProcedureScene"));
}

TEST_CASE("Two players in turn have nothing of each other") {
    Launched game;
    const auto signInAs = [](const char* name) {
        AppUtility::Logout([name] {
            QuickEventHandle::Instance().PrepareForRelogin();
            ChannelAccounts::Use(ChannelAccounts::Named(name).uid);
        });
        REQUIRE(Launched::Reaches("ProcedureGetServerTime"));
    };
    REQUIRE(game.Reaches("ProcedureScene"));
    signInAs("Ann");
    REQUIRE(game.Tap("btnHome"));
    REQUIRE(game.Reaches("ProcedureHome"));
    MemberDataManager::AddMemberCoin(500);
    CommonConfigApi::GetUserType.Send({}, [](const auto&) { MemberDataManager::AddMemberCoin(1); });

    signInAs("Bob");
    REQUIRE(game.Reaches("ProcedureScene"));
    CHECK(MemberInfo::Get().Name == "Bob");
    CHECK(MemberDataManager::GetMemberCoin() == 0);
    CHECK_FALSE(HasUIForm(EnumUIForm::HomeTopGold));

    signInAs("Ann");
    REQUIRE(game.Reaches("ProcedureHome"));
    CHECK(MemberDataManager::GetMemberCoin() == 500);
}
