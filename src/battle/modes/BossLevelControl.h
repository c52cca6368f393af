// The boss challenge: the player's slime alone against a giant, for 90 seconds. Each bar of its health that breaks pays
// at once. Only a kill is a victory.
#pragma once

#include "battle/modes/ModeLevel.h"
#include "battle/results/BossDrops.h"

namespace kelvrax {

class BossLevelControl final : public ModeLevel {
public:
    explicit BossLevelControl(const ProcedureData& data);

    int XuetiaoNum = 0;       // bars that were emptied
    int DiamondNum = 0;       // gems won
    int allTime = 90;         // seconds left
    std::string startType;    // how the attempt was paid: "free", "pass", "ad"
    engine::Vec3 boxCounter;  // where boxes fly to

    int Boss() const { return boss_; }
    int Bars() const;
    std::int64_t KillTime() const;   // ms; 0: it lives
    std::string RewardText() const;  // for the statistics
    std::string DropUniqCode() const { return drops_.UniqCode(); }

    // What the giant tells
    std::vector<BossDrops::Box> BreakBars(int upTo, std::vector<BossEnemyLevelData> bars);
    void Remember(double damage);
    void CountGiantAttack() const;

    void Gameover(EnumGameOverType how, bool pause) override;

private:
    void Begin() override;
    void Count(const BossDrops::Box& box);
    Spawns Wave(int) override { return {Spawn(boss_)}; }
    bool TeamWaits() const override { return !Clock().Runs(); }
    float Reach(float) const override { return Everywhere; }
    float HeroSize() const override { return 1.5f; }
    void OnSecond(int left) override;
    void Settle(EnumGameOverType how) override;
    EnumUIForm Result(EnumGameOverType how) const override;
    float Farewell(EnumGameOverType how) const override;

    static constexpr float Everywhere = 1000;
    const int boss_;
    BossDrops drops_;
    std::vector<BossEnemyLevelData> bars_;  // with what each one pays
    double damage_ = 0;
};

}  // namespace kelvrax
