#include "app/scenes/SceneProcedure.h"
#include "data/player/KeyValueDataManager.h"
#include "engine/base/Clock.h"
#include "net/archive/BuiltinDataComponent.h"
#include "social/guild/GuildControl.h"
#include "ui/CATransition.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

void GoToPage(const std::string& page, std::function<void()> done = {}) {
    engine::Events::Fire(QuestGoToPagesEventArgs{.PageType = page, .OnComplete = std::move(done)});
}

// Where the player goes for an event, and comes back from with a page to open.
class Place : public SceneProcedure {
protected:
    void OnEnter() override {
        SceneProcedure::OnEnter();
        CATransition::Hide();
    }
    void OnLeave() override {
        SoundExtension::StopMusic();
        engine::Clock::SetSpeed(1);
        BuiltinDataComponent::Instance().RenewSaveGameData();
    }
    void HandOver(const ChangeSceneEventArgs& to, ProcedureData& data) override { data.GoToPage = to.GoToPage; }
};
class ProcedureIslandTreasure final : public Place {};
class ProcedureNewMining final : public Place {};
class ProcedureSlimeExpedition final : public Place {};

// One that must run smoothly all the time.
class Game : public Place {
protected:
    void OnEnter() override {
        Place::OnEnter();
        BuiltinDataComponent::Instance().PauseSaveGameData();
    }
};
class ProcedureBingoScene final : public Game {};
class ProcedureGolfScene final : public Game {};
class ProcedurePinballScene final : public Game {};
class ProcedureTreasureHuntScene final : public Game {};

class ProcedureSlimeTown final : public Place {
    void OnEnter() override {
        Place::OnEnter();
        const std::string &from = ProcedureData::Get().LastSceneName, &page = ProcedureData::Get().GoToPage;
        const bool isFromGame = from == "ProcedureIslandTreasure" || from == "ProcedureGolfScene" ||
                                from == "ProcedurePinballScene" || from == "ProcedureTreasureHuntScene";
        if (page == "Blacksmith" || (isFromGame && (page == "SpringBlessing" || page == "SlimeShop"))) GoToPage(page);
    }
    void HandOver(const ChangeSceneEventArgs& to, ProcedureData& data) override {
        if (!to.GoToPage.empty()) data.GoToPage = to.GoToPage;
    }
};

class ProcedureGuildHome final : public Place {
    void OnEnter() override {
        Place::OnEnter();
        if (!KeyValueDataManager::IsVipPlus()) return;
        GuildControl::Instance().NeedOpenForm = 0;
        GoHome();  // guilds aren't open to this player
    }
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
