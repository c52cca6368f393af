// One wave: who is still to come, who is on the field, what they have thrown and dropped. Heroes, skills and allies ask
// it for targets. It is over when nobody is left and nothing lies there any more.
#pragma once

#include <deque>

#include "battle/enemies/EntityEnemy.h"
#include "battle/perks/FieldClock.h"
#include "battle/records/SpawnData.h"
#include "battle/waves/WaveDrops.h"

namespace kelvrax {

class WorldWaveControl;

class WaveEnemyControl : public engine::Scope {
public:
    WaveEnemyControl(LevelControl& level, WorldWaveControl& waves, int waveIndex, std::vector<EnemySpawnTimeData> rows);
    virtual ~WaveEnemyControl() = default;

    virtual void Update(const BattleTime& time);
    void UpdateEnemies(const BattleTime& time);  // without new ones
    int WaveIndex() const { return waveIndex_; }
    int EnemyCount() const { return static_cast<int>(total_); }

    // Who fights: they are aimed at, and hold the wave open. In order of arrival; gone ones are left out.
    std::vector<EntityEnemy*> Enemies() const { return Present(enemies_); }
    std::vector<EntityEnemy*> GetAliveEnemies(const Where& where = {}) const;
    std::vector<EntityEnemy*> Specials() const { return Present(specials_); }  // beside others, never aimed at
    EntityEnemy* GetBoss() const;
    int GetMinionEnemyCount() const;
    EntityEnemy* GetNearTarget(engine::Vec3 place, float range) const;  // of an ally, ahead of it
    std::vector<EntityEnemy*> GetSplashTargets(const EntityEnemy& main, int most, float range) const;
    EntityEnemy* GetMaxHpTargetInAttackRange() const;
    EntityEnemy* GetChainLightningAttackNextTarget(const std::vector<int>& hit, engine::Vec3 place) const;
    int GetEnemyMinWaveIndex() const;

    // An enemy comes: of this wave's rows, called by another, or beside it.
    EntityEnemy* CreateEnemy(EnemyElement element);  // at the edge of the field
    EntityEnemy* CreateEnemy(EnemyElement element, engine::Vec3 place, EntityEnemy* parent = nullptr,
                             engine::Vec3 scale = {1, 1, 1});
    EntityEnemy* CreateSpecialEnemy(EnemyElement element, engine::Vec3 place, EntityEnemy& parent);
    void AddProjectile(EntityLogicEx& shot) { projectiles_.push_back(shot); }

    // What enemies tell
    virtual void EnemyDeadCallback(EntityEnemy& enemy);              // it has just died
    void CreateDropCoin(EntityEnemy& enemy) { drops_.Drop(enemy); }  // a moment later
    void EnemyDisappearedCallback(EntityEnemy& enemy);               // its body leaves after a kill, which counts now

    void ClearCurrenWaveEnemyAndNoDrop();      // before a revival
    void CollectDrops() { drops_.Collect(); }  // what is still in the air counts
    void doNextWave() { queue_.clear(); }

    int ResurrectingEnemyCount = 0;

protected:
    void Plan(int waveIndex, std::vector<EnemySpawnTimeData> rows);  // whoever is on the field stays
    void Arrive(const BattleTime& time);                             // whoever is due
    virtual engine::Vec3 Entrance(const EnemyElement& enemy) const;  // at the edge of the field
    virtual void OnCame() {}                                         // one of its rows is on the field
    virtual void CheckWaveFinish();
    virtual bool IsOver() const;  // nobody and nothing is left of it
    bool AllCame() const { return queue_.empty() && announced_ == 0; }
    void ShowLeft() const;
    int left_ = 0;  // of its rows

    LevelControl& level_;
    WorldWaveControl& waves_;

private:
    using List = std::vector<engine::Ref<EntityEnemy>>;
    static std::vector<EntityEnemy*> Present(const List& list);
    void Spawn(EnemyElement element);
    void Come(EnemyElement element);
    EntityEnemy* Show(EnemyElement element, engine::Vec3 place, EntityEnemy* parent, engine::Vec3 scale);
    void Announce(EnemyElement boss);

    engine::Trackable alive_;
    int waveIndex_ = 0;
    std::size_t total_ = 0;
    std::deque<EnemyElement> queue_;
    List enemies_, specials_;
    std::vector<engine::Ref<EntityLogicEx>> projectiles_;
    WaveDrops drops_{level_};
    int announced_ = 0;
    float timer_ = 0;
    bool finished_ = false;
};

}  // namespace kelvrax
