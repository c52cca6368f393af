// The whole game but its window, in one test: its server, a folder of its own, and everything from the launch on.
#pragma once

#include "TestServer.h"
#include "app/start/UILoadingFormCNS.h"
#include "data/player/MemberCoins.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/assets/DataScene.h"
#include "engine/app/App.h"
#include "engine/app/Procedure.h"
#include "engine/base/Deployment.h"
#include "engine/base/SaveFolder.h"
#include "engine/device/Http.h"
#include "engine/device/Preferences.h"
#include "framework/AppUtility.h"
#include "framework/ServerTimeComponent.h"
#include "framework/StartStep.h"
#include "framework/events/NavigationEvents.h"
#include "framework/storage/DBComponent.h"
#include "net/CommonConfigApi.h"
#include "net/channel/ChannelAccounts.h"
#include "net/login/QuickEventHandle.h"
#include "ui/CATransition.h"
#include "ui/OpenUIForm.h"

// Its player has agreed to the terms.
class Launched {
public:
    Launched() {
        kelvrax::engine::SaveFolder::Set(folder_.Path());
        kelvrax::engine::Deployment::Set("DatabasePassword", "x'" + std::string(64, 'a') + "'");
        kelvrax::engine::Preferences::Set("qs_privacy_agreed", 1);
        Connect();
        Start();
    }
    ~Launched() {
        End();
        kelvrax::Texts::SetLanguage(language_);
    }
    void Start() {
        End();
        kelvrax::engine::Procedure::Change("ProcedureLaunch");
    }
    void Connect() {
        kelvrax::Requests::SetBaseUrl(server->Url());
        kelvrax::ServerTimeComponent::SetServerURL(server->Url() + "/gameApi");
    }
    void Disconnect() {
        kelvrax::Requests::SetBaseUrl("http://127.0.0.1:1");
        kelvrax::ServerTimeComponent::SetServerURL("http://127.0.0.1:1");
    }

    // As if the game had just been installed.
    void ForgetPlayers() {
        End();
        for (const auto& file : std::filesystem::directory_iterator(folder_.Path()))
            if (file.path().filename().string().starts_with("kelvrax_")) std::filesystem::remove(file);
    }

    static bool Comes(const std::function<bool()>& condition) {
        const auto end = std::chrono::steady_clock::now() + HttpPeer::Patience;
        while (std::chrono::steady_clock::now() < end) {
            if (condition()) return true;
            // Game time mustn't run out while a busy machine's server still answers.
            kelvrax::engine::App::Frame(kelvrax::engine::Http::Running() ? 0.002f : 0.05f);
            kelvrax::engine::App::FrameEnd();
            usleep(1000);
        }
        return false;
    }
    static bool Reaches(std::string_view procedure) {
        return Comes([&] { return kelvrax::engine::Procedure::CurrentName() == procedure; });
    }
    static bool Tap(std::string_view button) {  // as soon as it is there
        kelvrax::engine::Node* found = nullptr;
        const auto shows = [&] {
            found = kelvrax::engine::App::Tree().Overlay().FindAnywhere(button);
            return found && found->ActiveInTree();
        };
        if (!Comes(shows)) return false;
        found->Get<kelvrax::Button>()->Click();
        return true;
    }

    // Leaves the first battle, as somebody who needs no guide any more.
    static bool ComesHome() {
        if (!Tap("popSetBtn") || !Tap("btnSetting") || !Tap("btnLevel") || !Tap("btnConfirm")) return false;
        kelvrax::MemberDataManager::SetGameGuideCompleted();
        return Reaches("ProcedureHome");
    }

    TestServer server;

private:
    static void End() {
        kelvrax::engine::App::EndSession();
        kelvrax::QuickEventHandle::Instance().PrepareForRelogin();
        kelvrax::CATransition::ForceHide();
        kelvrax::UILoadingFormCNS::Get().Close();
        kelvrax::DBComponent::Close();
    }
    TemporaryFolder folder_;
    std::string language_ = kelvrax::Texts::Language();
};

// What the features do for a player who has signed in.
inline void RunStartSteps() {
    struct : kelvrax::engine::Procedure {
    } start;
    kelvrax::engine::Routines running;
    running.Start(kelvrax::StartStep::RunAll(start));
    REQUIRE(Launched::Comes([&] { return running.Empty(); }));
}
