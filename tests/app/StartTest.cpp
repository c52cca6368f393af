#include <doctest/doctest.h>

#include "FaultyDisk.h"
#include "Launched.h"
#include "UnreliableWay.h"
#include "data/CommonConfig.h"
#include "data/player/AccountDataManager.h"
#include "data/player/GameInfo.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/Trade.h"
#include "engine/ui/Pointer.h"
#include "framework/AppMetricaUtility.h"
#include "framework/PlayerWork.h"
#include "home/AnnouncementController.h"
#include "minigames/hunt/TreasureHunt.h"
#include "net/channel/DesktopChannel.h"
#include "net/guild/GuildApi.h"
#include "net/store/ValorShopApi.h"
#include "ui/Ask.h"

using namespace kelvrax;
using namespace kelvrax::engine;

TEST_CASE("A new player begins in a battle, comes home, and finds everything again after a new start") {
    Launched game;
    REQUIRE(game.Reaches("ProcedureScene"));
    REQUIRE(game.ComesHome());
    MemberDataManager::AddMemberCoin(500);

    game.Start();
    REQUIRE(game.Reaches("ProcedureHome"));
    const auto shown = [] { return GetUIForm(EnumUIForm::HomeTopGold)->Find<Label>("txtGold")->Text(); };
    CHECK(game.Comes([&] { return shown() == "500"; }));
    CHECK_FALSE(UILoadingFormCNS::Get().Shown());
}

TEST_CASE("Every kind of scene can be entered from home, and left again") {
    Launched game;
    REQUIRE(game.ComesHome());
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
    REQUIRE(game.ComesHome());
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

TEST_CASE("Whose disk is full reads so, not that the network is gone, and goes on once there is space") {
    FaultyDisk disk;
    Launched game;
    REQUIRE(game.ComesHome());
    const std::string trouble = Texts::Get("common.file.trouble");
    Subscription signedIn;
    const std::filesystem::path beside = SaveFolder::Get() / "beside", inTheWay = SaveFolder::Get() / "accounts.new";
    SUBCASE("where the accounts are the first that find no room") {
        create_directory(inTheWay);
    }
    SUBCASE("before the sign-in") {
        disk.Set(FaultyDisk::Full);
        Routines running;
        running.Start([]() -> Task<> { co_await Ask(GuildApi::RandomJoinGuild()); }());
        REQUIRE(game.Comes([] { return HasUIForm(EnumUIForm::UITip); }));
        CHECK(GetUIForm(EnumUIForm::UITip)->Find<Label>("_textTip")->Text() == trouble);
    }
    SUBCASE("after it") {
        signedIn = Events::Subscribe<LoginEventArgs>([&](const LoginEventArgs&) { disk.Set(FaultyDisk::Full); });
    }
    SUBCASE("or their file is read-only when it is opened") {
        signedIn = Events::Subscribe<LoginEventArgs>([&](const LoginEventArgs&) {
            disk.Set(FaultyDisk::ReadOnly);
            std::ofstream(beside) << "x";
            permissions(beside, std::filesystem::perms::owner_read);
        });
    }
    bool isReadOnly = false;
    SUBCASE("or the files are read-only") {
        isReadOnly = true;
    }
    game.Start();
    if (isReadOnly) {
        REQUIRE(game.Reaches("ProcedureCheckDataVersion"));
        disk.Set(FaultyDisk::ReadOnly);
    }
    REQUIRE(game.Comes([] { return HasUIForm(EnumUIForm::Disconnect); }));
    UIForm& dialog = *GetUIForm(EnumUIForm::Disconnect);
    CHECK(dialog.Find<Label>("_textContent")->Text() == trouble);
    CHECK_FALSE(dialog.Find<Button>("_btnCancel")->GetNode().ActiveInTree());  // the file is in order, and stays
    signedIn = {};
    disk.Set(FaultyDisk::None);
    remove(inTheWay);
    REQUIRE(game.Tap("_btnConfirm"));
    CHECK(game.Reaches("ProcedureHome"));
    CHECK(status(beside).permissions() != std::filesystem::perms::owner_read);
}

namespace {

FaultyDisk* startsFull = nullptr;
bool isTapped = false;

Task<> MeetFullDisk() {
    co_await Frames();
    startsFull->Set(FaultyDisk::Full);
    DBComponent::DoSaveInTrans([] {});
    startsFull->Set(FaultyDisk::None);
    const auto isAnswered = [] { return isTapped && Http::Running() == 0; };
    co_await Until(isAnswered);
}

}  // namespace

TEST_CASE("What was paid for before the start comes once all is there that it needs") {
    FaultyDisk disk;
    startsFull = &disk;
    isTapped = false;
    Launched game;
    REQUIRE(game.ComesHome());
    MaterialDataManager::AddMaterialCount(EnumMaterial::MedalOfValor, 10'000);
    HttpPeer::Settle();
    const auto shop = TestServer::Ask(ValorShopApi::GetExchangeShopsConfig);
    OpenTrades::Open(ValorShopApi::ExchangeShops.path, rec::ToJson(ExchangeShopsReqDto{shop->list.front().id, 1}));

    std::optional<StartStep> full;
    const UnreliableWay way(game.server->Url());  // one answer after the other
    Requests::SetBaseUrl(way.Url());
    SUBCASE("though the disk is full meanwhile, and the player taps on Retry") {
        full.emplace(StartTurn::Settling, "a full disk", MeetFullDisk);
    }
    SUBCASE("though the server has yet to hear of hits in the claw machine") {
        Single<TreasureHuntSessionData>::Change([](TreasureHuntSessionData& hunt) { hunt.isUntold = true; });
        OpenTrades::Open(MiniGameApi::SyncTreasureHuntProgress.path, rec::ToJson(TreasureHuntProgress{}));
    }
    PlayerWork::Stop();  // a new launch
    game.Start();
    if (full) REQUIRE(game.Tap("_btnConfirm"));
    isTapped = true;
    REQUIRE(game.Reaches("ProcedureHome"));
    OpenTrades::SendAgain();  // as happens by itself
    CHECK(game.Comes([] { return Collection<OpenTradeDto>::All().empty(); }));
    game.Connect();
}

TEST_CASE("Two players in turn have nothing of each other") {
    int inTime = 0;  // answers that still reached Ann: leaving takes some frames
    Launched game;
    const auto signInAs = [](const char* name) {
        AppUtility::Logout([name] {
            QuickEventHandle::Instance().PrepareForRelogin();
            ChannelAccounts::Use(ChannelAccounts::Named(name).uid);
        });
        REQUIRE(Launched::Comes([name] { return CurrentUserInfoManager::Instance().NickName == name; }));
    };
    REQUIRE(game.Reaches("ProcedureScene"));
    signInAs("Ann");
    REQUIRE(game.ComesHome());
    MemberDataManager::AddMemberCoin(500);
    GameSettingDto chosen{{}, "English"};
    DBComponent::Upsert(chosen);
    Texts::SetLanguage("English");
    engine::Preferences::Set("language", "English");  // as choosing it does
    GetUserType.Send({}, [&](const auto&) {
        ++inTime;
        MemberDataManager::AddMemberCoin(1);
    });

    signInAs("Bob");
    REQUIRE(game.Reaches("ProcedureScene"));
    CHECK(MemberInfo::Get().Name == "Bob");
    CHECK(MemberDataManager::GetMemberCoin() == 0);
    CHECK_FALSE(HasUIForm(EnumUIForm::HomeTopGold));
    CHECK(Texts::Language() == "English");  // a new player can't choose another before the castle

    signInAs("Ann");
    REQUIRE(game.Reaches("ProcedureHome"));
    CHECK(MemberDataManager::GetMemberCoin() == 500 + inTime);
    CHECK(Texts::Language() == "English");

    Texts::SetLanguage("Chinese");  // as in a new process
    game.Disconnect();
    game.Start();
    REQUIRE(game.Comes([] { return HasUIForm(EnumUIForm::Disconnect); }));
    CHECK(Texts::Language() == "English");
}

TEST_CASE("However late the server answers, the player comes home with everything that is theirs") {
    Launched game;
    REQUIRE(game.ComesHome());
    MemberDataManager::AddMemberCoin(500);
    UnreliableWay way(game.server->Url());
    way.delay = 60;  // some seconds of the game, in which a test runs much faster
    Requests::SetBaseUrl(way.Url());
    ServerTimeComponent::SetServerURL(way.Url() + "/gameApi");
    game.Start();
    REQUIRE(game.Reaches("ProcedureHome"));
    CHECK(MemberDataManager::GetMemberCoin() == 500);
    game.Connect();
}

TEST_CASE("A store channel that stays silent can be asked again") {
    Launched game;
    DesktopChannel::SetListener(nullptr);
    game.Start();
    REQUIRE(game.Comes([] { return HasUIForm(EnumUIForm::Disconnect); }));
    CHECK(Procedure::CurrentName() == "ProcedureLogin");
    DesktopChannel::SetListener(&QuickEventHandle::Instance());
    REQUIRE(game.Tap("_btnConfirm"));
    CHECK(game.Reaches("ProcedureScene"));
}

TEST_CASE("A new player sees how it all began, and may skip it") {
    Launched game;
    const Node& loading = UILoadingFormCNS::Get().GetNode();
    REQUIRE(game.Comes([&] { return loading.FindAnywhere("skipAniBtn")->ActiveInTree(); }));
    const Node& covered = *loading.FindAnywhere("ageBtn");
    const PointerTarget* met = Pointer(App::Tree()).TargetUnder(covered.WorldMatrix() * covered.LocalRect().Center());
    CHECK(met != covered.Get<PointerTarget>());
    REQUIRE(game.Tap("skipAniBtn"));
    CHECK(game.Comes([] { return Procedure::CurrentName() == "ProcedureScene"; }));
    CHECK_FALSE(UILoadingFormCNS::Get().Shown());
}

TEST_CASE("The statistics hear of each step of the start, but not before the player agrees") {
    Launched game;
    std::vector<std::string> steps;
    AppMetricaUtility::SetReceiver([&](const std::string& event, const auto& parameters, bool) {
        if (event == "technical") steps.push_back(*parameters[0].second.template Get<std::string>());
    });
    Preferences::Set("qs_privacy_agreed", 0);
    game.Start();
    REQUIRE(game.Comes([] { return HasUIForm(EnumUIForm::PrivacyConsent); }));
    CHECK(steps.empty());
    REQUIRE(game.Tap("_btnConfirm"));
    CHECK(game.Reaches("ProcedureScene"));
    AppMetricaUtility::SetReceiver(nullptr);
    CHECK(steps == std::vector<std::string>{"02_proceduregdpr", "04_procedureinitresources", "05_procedurepreload",
                                            "11_procedurepreloadfunctiontable", "03_proceduresplash",
                                            "06_procedurelogin", "07_proceduregetservertime",
                                            "09_procedurecheckdataversion", "12_procedureinitplayerdata"});
}

TEST_CASE("Who writes to the support while the game loads isn't interrupted, where there is somebody to write to") {
    Launched game;
    REQUIRE(game.Comes([] { return UILoadingFormCNS::Get().Shown(); }));
    const Node& button = *UILoadingFormCNS::Get().GetNode().FindAnywhere("btn_support");
    CHECK_FALSE(button.ActiveInTree());
    Deployment::Set("SupportContact", "help@example.org");
    game.Start();
    REQUIRE(game.Tap("btn_support"));
    REQUIRE(game.Reaches("ProcedureInitPlayerData"));
    CHECK(game.Comes([] { return MemberDataManager::IsInitPlayerDataComplete; }));
    for (int i = 0; i < 50; ++i) App::Frame(0.05f);
    CHECK_FALSE(UILoadingFormCNS::Get().GetNode().FindAnywhere("videoRawImage")->ActiveInTree());
    engine::UIForm* support = GetUIForm(EnumUIForm::UISupport);
    REQUIRE(support);
    support->Find<Button>("_btnCopy")->Click();
    CHECK(Device::ClipboardText() == "help@example.org");
    support->Close();
    Deployment::Set("SupportContact", "");
    CHECK(game.Reaches("ProcedureScene"));
}

TEST_CASE("What the loading screen opens can be read, and isn't below it") {
    Launched game;
    const UILoadingFormCNS& loading = UILoadingFormCNS::Get();
    REQUIRE(game.Comes([&] { return loading.Shown(); }));
    OpenUIForm(EnumUIForm::LoginAnnouncement, LoginAnnouncement{.id = 7, .title = "News", .content = "A new chapter"});
    OpenUIForm(EnumUIForm::UISupport);
    for (const EnumUIForm form : {EnumUIForm::LoginAnnouncement, EnumUIForm::UISupport})
        CHECK(GetUIForm(form)->GetNode().Order() > loading.GetNode().Order());
    engine::UIForms::CloseAll();
}
