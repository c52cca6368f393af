// A battle between two players: two fields, one above the other, and the same enemies before both walls. Whom one side
// defeats gets up before the other, a level stronger. Who has no slime left has lost, and after two minutes the one
// with more enemies; if both have as many, the challenger.
//   class ArenaDuel final : public Duel { … };      REGISTER_DUEL(ArenaDuel, GameMode::Pvp);
#pragma once

#include "battle/duel/DuelEnemies.h"
#include "battle/duel/DuelSide.h"
#include "battle/modes/TimeControl.h"
#include "framework/ProcedureData.h"

namespace kelvrax {

enum class EnumUIForm;
enum class DuelResult { Won = 1, Lost, Left };  // by the challenger; servers count so

class Duel : public engine::Scope, public engine::Trackable {
public:
    // The talents are those of both guilds, in a war.
    Duel(std::shared_ptr<const DuelConfig> config, GameMode mode, GuildTalents attacker = {},
         GuildTalents defender = {});
    ~Duel();

    void OnEnter();  // both teams stand
    void Begin();    // the enemies come, and the clock runs
    void Update(engine::FrameTime frame);
    void Pause();
    void Resume();
    void Gameover(EnumGameOverType how);  // as the challenger sees it

    bool Begun() const { return clock_.Runs() || over_; }
    bool IsGameOver() const { return over_; }
    GameMode Mode() const { return mode_; }
    const DuelConfig& Config() const { return *config_; }
    const DuelEnemies& Enemies() const { return enemies_; }
    EnumWeather Weather() const { return weather_; }
    const WeatherSystemData& WeatherSystem() const { return weatherSystem_; }
    const TimeControl& Clock() const { return clock_; }
    DuelSide& Attacker() const { return *attacker_; }
    DuelSide& Defender() const { return *defender_; }
    DuelSide& RivalOf(const DuelSide& side) const { return &side == attacker_.get() ? *defender_ : *attacker_; }

    void Defeated(DuelSide& side, const EntityEnemy& enemy);  // it gets up over there
    bool HasGoneOver(const EntityEnemy& enemy) const;         // it got up where it is now
    void KeepDown(const EntityEnemy& enemy);                  // it falls for good

    struct Forms {                        // each is opened with a Ref<Duel>
        EnumUIForm screen, start, pause;  // start shows both players, and then calls Begin
    };
    Forms GetForms() const;

protected:
    // While the wall cracks the server counts the result. Without an answer it is asked as often as the player wants;
    // after a refusal, or when they give up, the way leads home.
    enum class Sent { Counted, Refused, Lost };
    virtual void Settle(DuelResult result);
    virtual engine::Task<Sent> Send(DuelResult) { co_return Sent::Refused; }
    virtual void ShowResult() {}
    virtual int Home() const = 0;  // its scene
    void GoHome() const;

private:
    DuelResult ResultOf(EnumGameOverType how) const;
    engine::Task<> Report(DuelResult result);

    const std::shared_ptr<const DuelConfig> config_;
    const GameMode mode_;
    const DuelEnemies enemies_{*config_};
    const EnumWeather weather_;
    const WeatherSystemData weatherSystem_;
    TimeControl clock_;
    std::unique_ptr<DuelSide> attacker_, defender_;
    std::set<int> risen_, kept_;  // enemies, by their ids
    bool paused_ = false, over_ = false;
};

using DuelMaker = std::unique_ptr<Duel> (*)(const ProcedureData& data);
bool AddDuel(GameMode mode, DuelMaker make);
std::unique_ptr<Duel> MakeDuel(GameMode mode, const ProcedureData& data);

#define REGISTER_DUEL(Class, Mode)                                                                              \
    static const bool duel##Class =                                                                             \
        ::kelvrax::AddDuel(Mode, [](const ::kelvrax::ProcedureData& data) -> std::unique_ptr<::kelvrax::Duel> { \
            return std::make_unique<Class>(data);                                                               \
        })

}  // namespace kelvrax
