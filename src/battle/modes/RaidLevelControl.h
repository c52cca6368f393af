// The raid of a guild: the player's team against its boss, for 60 seconds. All members share the boss's health, so what
// counts is the damage, which goes to whoever runs the raid:
//   const RaidHost guild{.takeKey = TakeSaveKey, .save = SaveRaidInfo, .refused = TellRefusal};
//   RaidHost::Current = &guild;
#pragma once

#include "battle/modes/ModeLevel.h"
#include "engine/motion/Task.h"
#include "net/Endpoint.h"
#include "net/guild/RaidRecords.h"

namespace kelvrax {

struct RaidHost {
    static inline const RaidHost* Current = nullptr;  // none: it is a trial
    std::int64_t (*takeKey)() = nullptr;              // of this attempt; there is none for a second battle
    engine::Task<Reply<SaveRaidInfoRespDto>> (*save)(SaveRaidInfoReqDto result) = nullptr;
    void (*refused)(int code) = nullptr;  // tells the player what the battle itself has no words for
};

class RaidLevelControl final : public ModeLevel {
public:
    explicit RaidLevelControl(const ProcedureData& data);

    const RaidGameConfig& GameConfig() const { return *config_; }
    void StandUp(EntityEnemy& boss);  // as it comes: skills may strike it in the same moment
    EntityEnemy* GetBossEnemy() const;
    std::int64_t CurrentBossHp() const;
    std::int64_t Dealt() const;  // in this battle

    void Update(engine::FrameTime frame) override;
    void Gameover(EnumGameOverType how, bool pause) override;

private:
    Spawns Wave(int) override;
    float Reach(float) const override { return Everywhere; }
    float HeroSize() const override { return 1.4f; }
    bool Counts(FortressLayer layer) const override;
    EnumUIForm Result(EnumGameOverType) const override { return EnumUIForm::GuildRaidGameOverSuccess; }
    void OnTimeUp() override;
    bool Fell() const;  // the boss
    SaveRaidInfoReqDto ResultOf(bool killed) const;
    engine::Task<> TrySaveRaidInfo(SaveRaidInfoReqDto result);

    static constexpr float Everywhere = 1000;
    const std::shared_ptr<const RaidGameConfig> config_;
    engine::Ref<EntityEnemy> boss_;
    double fullHp_ = 0;  // as the boss has it, who knows no numbers as exact as the server's
    double leftHp_ = 0;
};

}  // namespace kelvrax
