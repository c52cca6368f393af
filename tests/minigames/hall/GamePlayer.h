// Somebody who plays mini-games at a server of their own. On 2026-05-01 golf is open; from May 4 on bingo, the dragon
// nest and the island follow, a week each.
#pragma once

#include <doctest/doctest.h>

#include "minigames/hall/MiniGameController.h"
#include "store/GiftShop.h"

struct GamePlayer : GiftShop {
    explicit GamePlayer(const std::string& time = "2026-05-01 12:00:00") { At(time); }

    // The game and its server, and what they know of the runs.
    void At(const std::string& time) {
        (*this)->SetTime(kelvrax::DateTimeUtility::Parse(time));
        kelvrax::ServerTimeComponent::SetServerTime(kelvrax::DateTimeUtility::Parse(time));
        AskForRuns();
    }
    static void AskForRuns() { Run(Finish(kelvrax::MiniGameController::InitMiniGameBaseInfo())); }
    static void Enter(const char* game) {
        Run(Finish(kelvrax::MiniGameController::Load(kelvrax::MiniGame::Get(game))));
    }
    static kelvrax::engine::Task<> Finish(kelvrax::engine::Task<bool> work) {
        const bool done = co_await std::move(work);
        CHECK(done);
    }
    // What the server answers a task or a request with: 0, or why not.
    template <class F>
    static int Code(F request) {
        int code = -1;
        const auto run = [](F what, int* to) -> kelvrax::engine::Task<> {
            const auto answer = co_await what();
            if constexpr (std::is_same_v<std::remove_cvref_t<decltype(answer)>, int>)
                *to = answer;
            else
                *to = answer.Code();
        };
        Run(run(request, &code));
        return code;
    }
    static void Own(int material, int count) {
        kelvrax::MaterialDataManager::AddMaterialCount(material, count);
        HttpPeer::Settle();
    }
};
