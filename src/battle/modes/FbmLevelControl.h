// The dragon's lair: the player's slime walks from hall to hall, and in each of them a wave waits for it. The clock
// stands while it walks. Only a win takes an attempt, and opens the next difficulty.
#pragma once

#include "battle/modes/HallPlaces.h"
#include "battle/modes/ModeLevel.h"
#include "data/player/rewards/RewardsDto.h"
#include "data/tables/rows/DungeonRows.h"

namespace kelvrax {

class EntityOnField;

enum class DungeonsGameState { Combat, Waiting, Searching, GameOver };

class FbmLevelControl final : public ModeLevel {
public:
    explicit FbmLevelControl(const ProcedureData& data);
    void Update(engine::FrameTime frame) override;
    void Resume() override;
    Spawns Wave(int index) override;
    int WaveCount() const override;
    std::vector<engine::Vec3> Seats(std::size_t heroes) const override;  // in the first hall

    const int DungeonsId, Difficulty;
    DungeonsGameState State() const { return state_; }
    const std::vector<RewardsDto>& Rewards() const { return rewards_; }  // of the win

    // What its waves ask and tell
    engine::Vec3 PlaceOf(const EnemySpawnTimeData& enemy, int wave) const;
    void BeginSearching(int wave);  // its enemies stand in their hall: there the slime goes

private:
    void InitControl() override;
    void Begin() override;
    float HeroSize() const override { return scene_.SlimeScale; }
    void StartCombat();
    void Freeze();
    void TakeAlong();
    void OnWaveWon(int wave) override;
    bool TeamWaits() const override { return state_ != DungeonsGameState::Combat; }
    bool AllWait() const override { return TeamWaits(); }
    void MoveTowers(float x) override;
    void OnWalked() override { Show("daiji"); }
    void Show(const char* clip);
    engine::Rect Hall(int wave) const;
    void Settle(EnumGameOverType how) override;
    EnumUIForm Result(EnumGameOverType how) const override;
    float Farewell(EnumGameOverType) const override { return 1; }

    const DRSettingFbmScene& scene_;
    engine::Rect hall_;  // the first one
    DungeonsGameState state_ = DungeonsGameState::Waiting;
    std::vector<engine::Ref<EntityOnField>> taken_;  // what the slime has brought onto the field, while it walks
    std::vector<RewardsDto> rewards_;
};

}  // namespace kelvrax
