// A running battle: its world, its fighters, its waves, and what was earned. The scene's procedure owns it and drives
// it; a new battle is a new object. Screens read and call it and hear its events, but it runs without any.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "battle/level/BattleReport.h"
#include "battle/level/BattleRewardItem.h"
#include "battle/level/BattleTasks.h"
#include "battle/level/FightSlimeControl.h"
#include "battle/level/Purse.h"
#include "battle/perks/FieldClock.h"
#include "battle/shown/DamageTips.h"
#include "engine/app/Scope.h"
#include "engine/base/Clock.h"
#include "framework/GameMode.h"

namespace kelvrax {

enum class EnumGameOverType : std::uint8_t;
class Acts;
class AllianceControl;
class EntityTargetable;
class GameTalentControl;
class Phase;
class TowerControl;
class WorldEffectBase;
class WorldWaveControl;
struct AppMetricaDataDto;
struct Loadout;

// By which share guild, cards and blessings raise what enemies drop
struct DropRates {
    float materials = 0, equipment = 0, gold = 0;
};

class LevelControl : public engine::Scope, public engine::Trackable {
public:
    static std::unique_ptr<LevelControl> Create(int worldId, const std::vector<int>& fightTowerIds);
    explicit LevelControl(std::string battleAreaName = "");
    LevelControl(int worldId, const std::vector<int>& team, std::string battleAreaName = "");
    virtual ~LevelControl();

    virtual void OnEnter();
    virtual void Update(engine::FrameTime frame);
    virtual void Pause();
    virtual void Resume();
    bool Paused() const { return paused_; }

    // Settles the battle and shows its result. A defeat may offer one revival first; the battle waits for it.
    virtual void Gameover(EnumGameOverType type, bool pause);
    void CompleteWaveEndCallback(int waveIndex);  // the last one: the world is won
    // Of the offer one is called, once; both go on with the battle.
    void ReviveSlime(bool paid);  // with all hit points, or half of them; the wave begins anew
    void DeclineRevival();
    int RevivalSilver(bool paid) const;  // that comes with it
    bool IsGameOver() const { return over_; }
    int reviveCount = 0;  // offers that were made

    int CurrentWaveIndex() const;
    int CurrentWorldId = 0, BestIdLast = 0;       // the world's best wave before this battle
    int RealWorldId = 0;                          // its chapter within the difficulty
    float WaveSpendTime = 0, LevelSpendTime = 0;  // seconds

    // Its parts, which are always there
    TowerControl& Towers() const { return *towers_; }
    WorldWaveControl& Waves() const { return *waves_; }
    AllianceControl& Allies() const { return *allies_; }
    GameTalentControl& Talents() const { return *talents_; }
    WorldEffectBase& World() const { return *world_; }
    const FightSlimeControl& Team() const { return team_; }
    kelvrax::Purse& Purse() { return purse_; }
    BattleTasks& Tasks() { return tasks_; }
    BattleReport& Report() { return report_; }
    BattleRewardItem& Won() { return won_; }  // for good; the gold is the purse's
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

    virtual void EachEnemy(const std::function<void(EntityTargetable&)>& action);  // of the current wave
    virtual void CreateTrainingEnemy(const char* /*type*/, engine::RowId /*entity*/, int /*levelRow*/) {}

    // In battles that go from place to place
    virtual void MoveTowers(float /*x*/) {}  // they walk with the player
    virtual void OnWalked() {}               // they have arrived and stand still
    virtual void OnPlaceShown() {}           // and the camera, too: skills aim here from now on

    // Two battles may run in one scene; each side of an arena is an area of its own.
    const std::string& BattleAreaName() const { return battleAreaName_; }

    template <class T>
    engine::Ref<T> ShowDamageEntity(engine::RowId entity, EntityHurtData data) {
        data.SpecialScaleX = GetSepecailScaleX();
        return tips_.Show<T>(*this, entity, std::move(data));
    }
    void ResetActiveDamageTipCountForWaveEnd() { tips_.ResetForWaveEnd(); }

protected:
    virtual Loadout LoadoutOf(int towerId) const;  // what its heroes fight with
    virtual void InitControl();                    // what differs between modes
    virtual void Win(bool unlocked);               // unlocked: the next world was open before
    virtual bool CheckCanRevive() const;

    std::unique_ptr<TowerControl> towers_;
    std::unique_ptr<WorldWaveControl> waves_;
    std::unique_ptr<WorldEffectBase> world_;

private:
    void Finish(EnumGameOverType type, bool pause);
    void TellEnd(EnumGameOverType type);
    void ShowResult(EnumGameOverType type, bool unlocked, bool won);

    const std::string battleAreaName_;
    DamageTips tips_;
    FightSlimeControl team_;
    kelvrax::Purse purse_{*this};
    BattleTasks tasks_{*this};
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
};

}  // namespace kelvrax
