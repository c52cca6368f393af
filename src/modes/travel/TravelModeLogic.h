// The travel: slimes walk through a chapter that was won and battle on their own, while the player is at home, in other
// modes or away from his screen. A run takes 12 seconds for each of the chapter's waves, by the server's clock. What it
// has brought is rolled at its end, together with the tickets that it costs; who cancels keeps these. It lives as long
// as the game: after a restart nobody travels. Whatever changes here fires TravelIconRefreshEventArgs.
#pragma once

#include "data/tables/worlds/DataGameWorld.h"
#include "engine/app/Session.h"
#include "engine/motion/Task.h"
#include "framework/GameMode.h"

namespace kelvrax {

class TravelModeLogic final : public engine::Singleton<TravelModeLogic>, public engine::Trackable {
public:
    static constexpr int RestartSec = 3;
    static constexpr double WaveSec = 12;

    void Init(int selectedWorld);  // its page opens, with the world that the home shows; 0: none
    engine::Task<> BeginRefreshTickets();

    // Where they go
    int CurSelectedWorldId() const { return world_; }
    const GameWorldData* World() const { return GetData<DataGameWorld>().getGameWorldData(world_); }
    GameMode CurDifficultyMode() const { return mode_; }
    int GetWaveCount() const;
    double OneTravelTime() const { return WaveSec * GetWaveCount(); }
    bool CheckCanTravel() const;  // tells why not

    // How many tickets at once
    int BoostMultiple() const { return boost_; }
    static int GetMaxBoost();               // that the player's cards allow
    void ChangeBoostTicket(bool increase);  // by one step
    bool CheckEnoughTicket() const;         // tells when there aren't
    void RefreshBoostChange();              // there are more or less of them

    void OnStartClick();
    void CancelFight();
    bool Fighting() const { return state_ != State::Idle; }
    bool CheckCanFight() const;  // in a chapter, meanwhile; tells why not
    double TravelTimer() const;  // seconds left of the run
    double RestartIn() const;    // seconds until the next one; 0: it isn't about to begin

    bool AutoRestart() const { return autoRestart_; }
    void TrySetAutoFight(bool autoFight);

    void Tick();

private:
    enum class State { Idle, Running, Settling, Countdown };
    void Enter(State state, double seconds = 0);
    double Left() const;
    void Begin();
    engine::Task<> Settle();
    void Check4Restart();
    void SetBoost(int boost);

    GameMode mode_ = GameMode::Normal;
    int world_ = 0;
    bool canTravel_ = false;
    int boost_ = 1, fightingBoost_ = 1;  // the one chosen, and that of the run
    bool autoRestart_ = false;
    State state_ = State::Idle;
    double until_ = 0;  // the server's seconds; of a run or a countdown
    engine::Routines settling_;
};

}  // namespace kelvrax
