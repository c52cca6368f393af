// Base of the scenes in which a battle runs.
#pragma once

#include "app/scenes/SceneProcedure.h"
#include "battle/IProcedureSceneBase.h"

namespace kelvrax {

struct SceneData;

class BattleProcedure : public SceneProcedure, public IProcedureSceneBase {
public:
    GameMode GetGameMode() const override { return countsAs_; }
    LevelControl* GetLevelControl() const override { return level_.get(); }

protected:
    explicit BattleProcedure(GameMode mode) : BattleProcedure(mode, mode) {}
    BattleProcedure(GameMode mode, GameMode countsAs) : mode_(mode), countsAs_(countsAs) {}
    void OnEnter() override;
    void OnUpdate(engine::FrameTime frame) override;
    void OnLeave() override;
    void HandOver(const ChangeSceneEventArgs&, ProcedureData&) override {}

    virtual void Begin();  // throws when the battle can't
    virtual void Fight(engine::FrameTime frame);
    virtual void End() { level_.reset(); }
    virtual std::unique_ptr<LevelControl> MakeLevel(const SceneData& scene, const ProcedureData& data);
    virtual void OnGameOver(LevelControl& level);  // the player has had enough

private:
    void BeginAgain();

    const GameMode mode_, countsAs_;
    std::unique_ptr<LevelControl> level_;
    bool again_ = false;  // an auto battle goes on
};

}  // namespace kelvrax
