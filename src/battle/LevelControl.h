// A running battle: its world, its fighters, its waves, and what was earned. The scene's procedure owns it and drives
// it; a new battle is a new object. Screens read and call it and hear its events, but it runs without any.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "battle/level/BattleOwner.h"
#include "battle/level/FightSlimeControl.h"
#include "battle/level/Purse.h"
#include "battle/perks/FieldClock.h"
#include "battle/results/BattleReport.h"
#include "battle/shown/DamageTips.h"
#include "engine/app/Scope.h"
#include "engine/base/Clock.h"
#include "framework/GameMode.h"
#include "framework/events/BattleEvents.h"

namespace kelvrax {

enum class EnumGameOverType : std::uint8_t;
class Acts;
class AllianceControl;
class BattleAreaControl;
class EntityTargetable;
class GameSkillCastControl;
class GameTalentControl;
class Phase;
class TowerControl;
class WorldEffectBase;
class WorldWaveControl;
class EntityEnemy;
enum class EnumUIForm;
enum class FortressLayer;
struct AppMetricaDataDto;

// What one battle tells those who watch it, and nobody else: Level().Tell(event), and Hear<Event> of its panels
template <class E>
struct Told {
    const LevelControl* battle;
    const E& event;
};
template <class E, class F>
void Hear(engine::Scope& listener, const LevelControl& battle, F handler) {
    listener.On<Told<E>>([of = &battle, handler = std::move(handler)](const Told<E>& told) mutable {
        if (told.battle == of) handler(told.event);
    });
}

class LevelControl : public engine::Scope, public engine::Trackable {
public:
    explicit LevelControl(std::string battleAreaName = "");
    LevelControl(int worldId, const std::vector<int>& team, std::string battleAreaName = "");
    virtual ~LevelControl();

    virtual void OnEnter();
    virtual void Update(engine::FrameTime frame);
    virtual void Pause();
    virtual void Resume();
    bool Paused() const { return paused_; }

    virtual BattleOwner& Owner() const { return *owner_; }  // each mode says whose it is; else the player's
    template <class E>
    void Tell(const E& event) const {
        engine::FireNow(Told<E>{this, event});
    }

    // The end. Each kind of battle settles it and shows its result.
    virtual void Gameover(EnumGameOverType type, bool pause);
    virtual void CompleteWaveEndCallback(int waveIndex);  // the last one was won
    virtual void Leave();                                 // the player has had enough
    bool IsGameOver() const { return over_; }
    int reviveCount = 0;  // offers that were made

    // What its waves tell it
    virtual void OnKilled(const EntityEnemy&) {}
    virtual void OnWaveWon(int /*waveIndex*/) {}

    int CurrentWaveIndex() const;
    int CurrentWorldId = 0;
    int RealWorldId = 0;                          // its chapter within the difficulty
    float WaveSpendTime = 0, LevelSpendTime = 0;  // seconds

    // Its parts, which are always there
    TowerControl& Towers() const { return *towers_; }
    WorldWaveControl& Waves() const { return *waves_; }
    AllianceControl& Allies() const { return *allies_; }
    GameTalentControl& Talents() const { return *talents_; }
    WorldEffectBase& World() const { return *world_; }
    GameSkillCastControl& Casts() const { return *casts_; }
    const BattleAreaControl& Area() const { return *area_; }
    const FightSlimeControl& Team() const { return team_; }
    kelvrax::Purse& Purse() { return purse_; }
    const kelvrax::Purse& Purse() const { return purse_; }
    BattleReport& Report() { return report_; }
    BattleRewardItem& Won() { return won_; }  // for good; the gold is the purse's
    const BattleRewardItem& Won() const { return won_; }
    const DropRates& Rates() const { return rates_; }
    AppMetricaDataDto Source(const char* name) const;  // of what is won here
    Phase& Lasting() const { return *lasting_; }       // what outlasts the hero that brought it
    FieldClock& Time() { return time_; }
    const BattleTime& Now() const { return now_; }  // of this frame

    // A skill stops time for everybody but who is immune.
    bool GetTimeSpacePause() const;
    void DoSkillTimeSpacePause();
    void DoSkillTimeSpaceResume();
    virtual GameMode GetGameMode() const { return CurrentGameMode; }
    virtual float GetSepecailScaleX() const { return 1; }  // -1: this side of the field is mirrored
    virtual EnumUIForm Screen() const;                     // that lies over the field

    // Where the team stands; without a wall on the open ground, and perhaps with arms that reach everywhere
    virtual std::vector<engine::Vec3> Seats(std::size_t heroes) const;
    virtual bool HasWall() const { return true; }
    virtual engine::RowId Wall() const;               // the entity
    virtual bool AnnouncesBosses() const;             // with a banner, for which they wait
    virtual bool TeamWaits() const { return false; }  // for what comes, or for a place to stand
    virtual bool AllWait() const { return false; }    // for each other: what skills have begun stands still, too
    virtual float Reach(float attackRange) const { return attackRange; }
    virtual bool Counts(FortressLayer) const { return true; }  // false: that doesn't strengthen heroes here

    virtual void EachEnemy(const std::function<void(EntityTargetable&)>& action);  // of the current wave

    // In battles that go from place to place
    virtual void MoveTowers(float /*x*/) {}  // they walk with the player
    virtual void OnWalked() {}               // they have arrived and stand still
    virtual void OnPlaceShown() {}           // and the camera, too: skills aim here from now on

    // Two battles may run in one scene; each side of an arena is an area of its own.
    const std::string& BattleAreaName() const { return battleAreaName_; }

    template <class T>
    engine::Ref<T> ShowDamageEntity(engine::RowId entity, EntityHurtData data) {
        if (!ShowsNumber(entity)) return {};
        data.SpecialScaleX = GetSepecailScaleX();
        return tips_.Show<T>(*this, entity, std::move(data), GetGameMode() != GameMode::Dungeons);
    }
    void ResetActiveDamageTipCountForWaveEnd() { tips_.ResetForWaveEnd(); }

protected:
    virtual void InitControl() {}                    // what differs between modes
    virtual void Begin();                            // the team stands: the first wave comes
    void Finish(EnumGameOverType type, bool pause);  // nobody acts any more, and its gold is paid

    std::unique_ptr<TowerControl> towers_;
    std::unique_ptr<WorldWaveControl> waves_;
    std::unique_ptr<WorldEffectBase> world_;

private:
    bool ShowsNumber(engine::RowId entity) const;
    std::vector<Loadout> Loadouts() const;

    const std::string battleAreaName_;
    std::unique_ptr<BattleOwner> owner_;
    DamageTips tips_;
    FightSlimeControl team_;
    kelvrax::Purse purse_{*this};
    BattleReport report_{*this};
    BattleRewardItem won_;
    DropRates rates_;
    FieldClock time_;
    BattleTime now_;
    std::unique_ptr<GameTalentControl> talents_;
    std::unique_ptr<AllianceControl> allies_;
    std::unique_ptr<Acts> root_;
    std::unique_ptr<Phase> lasting_;
    bool paused_ = false, over_ = false;
    std::unique_ptr<BattleAreaControl> area_;
    std::unique_ptr<GameSkillCastControl> casts_;
};

}  // namespace kelvrax
