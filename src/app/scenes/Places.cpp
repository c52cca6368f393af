#include "app/scenes/SceneProcedure.h"
#include "engine/base/Clock.h"
#include "net/archive/BuiltinDataComponent.h"
#include "ui/CATransition.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

// Where the player goes for an event, and comes back from with a page to open.
class Place : public SceneProcedure {
protected:
    void OnEnter() override {
        SceneProcedure::OnEnter();
        BuiltinDataComponent::Instance().PauseSaveGameData();
        CATransition::Hide();
    }
    void OnLeave() override {
        SoundExtension::StopMusic();
        engine::Clock::SetSpeed(1);
        BuiltinDataComponent::Instance().RenewSaveGameData();
    }
    void HandOver(const ChangeSceneEventArgs& to, ProcedureData& data) override { data.GoToPage = to.GoToPage; }
};
class ProcedureBingoScene final : public Place {};
class ProcedureGolfScene final : public Place {};
class ProcedurePinballScene final : public Place {};
class ProcedureTreasureHuntScene final : public Place {};
class ProcedureIslandTreasure final : public Place {};
class ProcedureNewMining final : public Place {};
class ProcedureSlimeExpedition final : public Place {};

class ProcedureSlimeTown final : public Place {
    void HandOver(const ChangeSceneEventArgs& to, ProcedureData& data) override {
        if (!to.GoToPage.empty()) data.GoToPage = to.GoToPage;
    }
};

class ProcedureGuildHome final : public Place {
    void HandOver(const ChangeSceneEventArgs& to, ProcedureData& data) override {
        data.GuildRaidGameConfig = to.raidGameConfig;
        data.guildWarGameConfig = to.guildWarGameConfig;
        data.GoToPage = to.GoToPage;
    }
};

class ProcedureLeagueHome final : public Place {
    void HandOver(const ChangeSceneEventArgs& to, ProcedureData& data) override {
        data.ChampionGameConfig = to.ChampionGameConfig;
        data.StartMode = to.StartMode;
        data.StartWave = to.StartWave;
        data.BestWave = to.BestWave;
        data.SilverCoins = to.SilverCoins;
    }
};

class ProcedurePvpHome final : public Place {
    void HandOver(const ChangeSceneEventArgs& to, ProcedureData& data) override {
        data.pvpGameConfig = to.pvpGameConfig;
    }
};

REGISTER_PROCEDURE(ProcedureBingoScene);
REGISTER_PROCEDURE(ProcedureGolfScene);
REGISTER_PROCEDURE(ProcedurePinballScene);
REGISTER_PROCEDURE(ProcedureTreasureHuntScene);
REGISTER_PROCEDURE(ProcedureIslandTreasure);
REGISTER_PROCEDURE(ProcedureNewMining);
REGISTER_PROCEDURE(ProcedureSlimeExpedition);
REGISTER_PROCEDURE(ProcedureSlimeTown);
REGISTER_PROCEDURE(ProcedureGuildHome);
REGISTER_PROCEDURE(ProcedureLeagueHome);
REGISTER_PROCEDURE(ProcedurePvpHome);

}  // namespace
}  // namespace kelvrax
