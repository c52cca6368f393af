#include "app/scenes/BattleProcedure.h"

namespace kelvrax {
namespace {

// A chapter. The home shows the world that was reached.
class ProcedureScene final : public BattleProcedure {
public:
    ProcedureScene() : BattleProcedure(GameMode::Normal) {}

private:
    void HandOver(const ChangeSceneEventArgs& to, ProcedureData& data) override {
        data.Reached(GameMode::Normal) = {to.CurrentWorldId, to.UnLockGameWorldFlag};
    }
};

// A chapter of the harder difficulties; for the homes they are one place.
template <GameMode Mode>
class MultiModeGameScene : public BattleProcedure {
public:
    MultiModeGameScene() : BattleProcedure(Mode) {}

private:
    void HandOver(const ChangeSceneEventArgs& to, ProcedureData& data) override {
        data.LastSceneName = "ProcedureMultiModeGameScene";
        data.Reached(Mode) = {to.CurrentWorldId, to.UnLockGameWorldFlag};
    }
};
using ProcedureHardModeGameScene = MultiModeGameScene<GameMode::Hard>;
using ProcedureHellModeGameScene = MultiModeGameScene<GameMode::Hell>;

template <GameMode Mode>
class Battle final : public BattleProcedure {
public:
    Battle() : BattleProcedure(Mode) {}
};
using ProcedureBossScene = Battle<GameMode::Normal>;
using ProcedureFbmGameScene = Battle<GameMode::Dungeons>;
using ProcedureLeagueGameScene = Battle<GameMode::Champion>;
using ProcedureRaidGameScene = Battle<GameMode::GuildRaid>;
using ProcedurePvpGameScene = Battle<GameMode::Pvp>;
using ProcedureGuildWarGameScene = Battle<GameMode::GuildWar>;

REGISTER_PROCEDURE(ProcedureScene);
REGISTER_PROCEDURE(ProcedureHardModeGameScene);
REGISTER_PROCEDURE(ProcedureHellModeGameScene);
REGISTER_PROCEDURE(ProcedureBossScene);
REGISTER_PROCEDURE(ProcedureFbmGameScene);
REGISTER_PROCEDURE(ProcedureLeagueGameScene);
REGISTER_PROCEDURE(ProcedureRaidGameScene);
REGISTER_PROCEDURE(ProcedurePvpGameScene);
REGISTER_PROCEDURE(ProcedureGuildWarGameScene);

}  // namespace
}  // namespace kelvrax
