// A battle that is no chapter. A mode says who comes, how long it may last, what it changes in the player's file and
// which form tells of it; battle/modes/BossLevelControl.h is a short one.
//   REGISTER_MODE_LEVEL(BossLevelControl, GameMode::BossChallenge);      its scenes are those with this GameMode
#pragma once

#include "battle/LevelControl.h"
#include "battle/modes/TimeControl.h"
#include "battle/perks/Phase.h"
#include "data/tables/enemies/EnemyData.h"
#include "framework/ProcedureData.h"
#include "ui/EnumUIForm.h"

namespace kelvrax {

class ModeLevel : public LevelControl {
public:
    using Spawns = std::vector<EnemySpawnTimeData>;

    // `area`: the layout "BattleArea.Giant" has its places; empty: the chapters' own, with their wall.
    ModeLevel(const ProcedureData& data, GameMode mode, float seconds = 0, std::string area = "Giant");
    void Update(engine::FrameTime frame) override;
    GameMode GetGameMode() const final { return mode_; }

    bool HasWall() const override { return BattleAreaName().empty(); }
    std::vector<engine::Vec3> Seats(std::size_t heroes) const override;  // the area's seat0, seat1 …
    bool AnnouncesBosses() const override { return false; }

    TimeControl& Clock() { return clock_; }
    const TimeControl& Clock() const { return clock_; }
    EnumUIForm Screen() const override { return EnumUIForm::GiantSceneView; }

    // Who comes with a wave. When it is over, WaveCount tells whether there is another one.
    virtual Spawns Wave(int index) = 0;
    virtual int WaveCount() const { return 1; }

    // Nobody revives here. All that the mode pays and records is stored in one transaction before anything is shown or,
    // where the disk refuses it, as soon as it doesn't.
    void Gameover(EnumGameOverType how, bool pause) override;

protected:
    void Begin() override;                                        // the first wave comes, and the clock runs
    void BeginAfter(float seconds, std::function<void()> start);  // it comes, but clock and team wait for `start`
    virtual float HeroSize() const { return 1; }
    virtual void OnSecond(int /*left*/) {}                        // the clock shows another one
    virtual void OnTimeUp();                                      // lost, unless the mode knows better
    virtual void Settle(EnumGameOverType) {}                      // with StoreNowOrLater
    virtual EnumUIForm Result(EnumGameOverType how) const = 0;    // opened with a ModeResult
    virtual float Farewell(EnumGameOverType) const { return 0; }  // seconds until then: the field is still seen

    // An enemy as strong as its level says, from the first moment on
    static EnemySpawnTimeData Spawn(int enemy, int level = 1);
    int GoldWithGear();  // the purse's, with what heroes and their gear add

private:
    const GameMode mode_;
    TimeControl clock_;
    Phase opening_{Lasting(), Phase::GoesOn};
    int shown_ = 0;  // seconds
};

// What a form is opened with that tells how a battle ended
struct ModeResult {
    EnumGameOverType how;
    engine::Ref<ModeLevel> level;
};

using ModeLevelMaker = std::unique_ptr<LevelControl> (*)(const ProcedureData& data);
bool AddModeLevel(GameMode mode, ModeLevelMaker make);
std::unique_ptr<LevelControl> MakeModeLevel(GameMode mode, const ProcedureData& data);  // none: the mode has none

#define REGISTER_MODE_LEVEL(Class, Mode)                                                             \
    static const bool modeLevel##Class = ::kelvrax::AddModeLevel(                                    \
        Mode, [](const ::kelvrax::ProcedureData& data) -> std::unique_ptr<::kelvrax::LevelControl> { \
            return std::make_unique<Class>(data);                                                    \
        })

}  // namespace kelvrax
