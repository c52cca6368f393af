// A running battle: its world, its fighters, its waves. The scene's procedure owns it and drives it. What it shows and
// begins ends with it.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "battle/shown/DamageTips.h"
#include "engine/app/Scope.h"
#include "engine/base/Clock.h"
#include "framework/GameMode.h"

namespace kelvrax {

enum class EnumGameOverType : std::uint8_t;
class EntityTargetable;

class LevelControl : public engine::Scope, public engine::Trackable {
public:
    static std::unique_ptr<LevelControl> Create(int worldId, const std::vector<int>& fightTowerIds);
    explicit LevelControl(std::string battleAreaName = "") : battleAreaName_(std::move(battleAreaName)) {}
    virtual ~LevelControl() = default;

    virtual void OnEnter() = 0;
    virtual void Update(engine::FrameTime frame) = 0;
    virtual void Pause() = 0;
    virtual void Resume() = 0;
    virtual void Gameover(EnumGameOverType, bool /*pause*/) {}  // settles the battle and shows its result
    virtual int CurrentWaveIndex() const { return 0; }

    int CurrentWorldId = 0, BestIdLast = 0;   // the world's best wave before this battle
    int CoinNum = 0, MonthlyCardCoinNum = 0;  // gold earned in it, and what monthly cards have added
    virtual GameMode GetGameMode() const { return GameMode::Normal; }
    virtual float GetSepecailScaleX() const { return 1; }  // -1: this side of the field is mirrored

    virtual void EachEnemy(const std::function<void(EntityTargetable&)>& /*action*/) {}  // of the current wave
    virtual void CreateTrainingEnemy(const char* /*type*/, engine::RowId /*entity*/, int /*levelRow*/) {}
    virtual float StarMainDamageRate() const { return 0; }  // of a hit that the starlight set repeats on its target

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

private:
    const std::string battleAreaName_;
    DamageTips tips_;
};

}  // namespace kelvrax
