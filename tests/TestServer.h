// The game server for one test, with its state in a folder of its own, and a player who signs in there.
#pragma once

#include "HttpPeer.h"
#include "PlayerFile.h"
#include "data/player/CurrentUserInfoManager.h"
#include "engine/app/Session.h"
#include "framework/ServerTimeComponent.h"
#include "net/MemberDataApi.h"
#include "net/QuickStartApi.h"
#include "server/GameServer.h"
#include "server/people/Snapshots.h"

class TestServer {
public:
    TestServer() {
        kelvrax::Requests::SetBaseUrl(server_->Url());
        kelvrax::ServerTimeComponent::Reset();  // an earlier test may have set another day
    }
    ~TestServer() { kelvrax::engine::Session::End(); }

    // Ends the earlier player's session. The channel's token of a user is always the same.
    static kelvrax::CheckUserInfoRespDto SignIn(const std::string& user) {
        using namespace kelvrax;
        engine::Session::End();
        const auto answer =
            Ask(CheckUserInfo, {.uid = user, .userName = user, .token = "token of " + user, .channel = 7});
        auto& current = CurrentUserInfoManager::Instance();
        current.UserId = user;
        current.Channel = "7";
        current.MemberId = answer->memberId;
        current.AccessToken = answer->accessToken;
        return *answer;
    }

    template <class A, class B>
    static kelvrax::Reply<B> Ask(kelvrax::Endpoint<A, B> endpoint, const A& ask = {}) {
        endpoint.timeout = HttpPeer::Patience.count();  // players don't wait that long; on a busy machine a test does
        std::optional<kelvrax::Reply<B>> reply;
        endpoint.Send(ask, [&](const kelvrax::Reply<B>& answer) { reply = answer; });
        if (!HttpPeer::WaitFor([&] { return reply.has_value(); })) throw std::runtime_error("no answer");
        return *reply;
    }

    static void Tell(const kelvrax::server::Snapshot& player) {
        using namespace kelvrax;
        if (!Ask(Endpoint<server::Snapshot>{MemberDataApi::ToData}, player)) throw std::runtime_error("refused");
    }

    void Restart(const std::function<void(const std::filesystem::path&)>& meanwhile = {}) {
        server_.reset();
        if (meanwhile) meanwhile(folder_ / "server.db");
        server_.emplace(folder_ / "server.db");
        kelvrax::Requests::SetBaseUrl(server_->Url());
    }

    kelvrax::server::GameServer* operator->() { return &*server_; }

private:
    const std::string key_ = UseReadyKey();
    TemporaryFolder folder_;
    std::optional<kelvrax::server::GameServer> server_{std::in_place, folder_ / "server.db"};
};
