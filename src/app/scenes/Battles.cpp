// The scenes in which the modes fight, and what each of them does differently when it begins and ends.
#include "app/scenes/BattleProcedure.h"
#include "battle/combat/MasterEntity.h"
#include "battle/duel/Duel.h"
#include "data/player/AccountDataManager.h"
#include "engine/base/Clock.h"
#include "framework/events/BattleEvents.h"
#include "guild/GuildControl.h"
#include "modes/league/ChampionController.h"
#include "social/guildwar/GuildWarDataManage.h"
#include "ui/OpenUIForm.h"
#include "ui/params/BattleParams.h"

namespace kelvrax {
namespace {

// A chapter. The home shows the world that was reached.
class ProcedureScene final : public BattleProcedure {
public:
    ProcedureScene() : BattleProcedure(GameMode::Normal) {}

private:
    void OnEnter() override {
        // Taken before the base begins the battle: if that fails, it goes home from within this
        // call, and HandOver() needs the time.
        began_ = engine::Clock::RealNow();
        BattleProcedure::OnEnter();
    }
    void HandOver(const ChangeSceneEventArgs& to, ProcedureData& data) override {
        // Whoever only enters and leaves finds none: an hour of that would bring a day's gold.
        constexpr double ForTreasure = 120;
        // Entered at 1000, a battle left at 1119 gives false and one left at 1120 gives true.
        data.MayFindTreasure = engine::Clock::RealNow() - began_ >= ForTreasure;
        data.Reached(GameMode::Normal) = {to.CurrentWorldId, to.UnLockGameWorldFlag};
    }

    double began_ = 0;
};

// A chapter of the harder difficulties; for the homes they are one place.
template <GameMode Mode>
class MultiModeGameScene : public BattleProcedure {
public:
    MultiModeGameScene() : BattleProcedure(Mode) {}

private:
    void HandOver(const ChangeSceneEventArgs& to, ProcedureData& data) override {
        // Both difficulties hand over this one name, while the world reached is kept apart by
        // Mode.
        data.LastSceneName = "ProcedureMultiModeGameScene";
        data.Reached(Mode) = {to.CurrentWorldId, to.UnLockGameWorldFlag};
    }
};
using ProcedureHardModeGameScene = MultiModeGameScene<GameMode::Hard>;
using ProcedureHellModeGameScene = MultiModeGameScene<GameMode::Hell>;

class ProcedureBossScene final : public BattleProcedure {
public:
    // The level is made for BossChallenge, but whoever asks GetGameMode() is told Normal.
    ProcedureBossScene() : BattleProcedure(GameMode::BossChallenge, GameMode::Normal) {}
};

class ProcedureFbmGameScene final : public BattleProcedure {
public:
    ProcedureFbmGameScene() : BattleProcedure(GameMode::Dungeons) {}

private:
    std::unique_ptr<LevelControl> MakeLevel(const SceneData& scene, const ProcedureData& data) override {
        // Thrown before a level exists. BattleProcedure::OnEnter() catches it, logs it and goes
        // home, so id 0 doesn't start a battle.
        if (data.DungeonsId == 0)
            throw std::runtime_error(fmt::format("Dungeons parameter incorrect. dungeonsId:{0}, difficulty:{1}",
                                                 data.DungeonsId, data.Difficulty));
        return BattleProcedure::MakeLevel(scene, data);
    }
};

class ProcedureLeagueGameScene final : public BattleProcedure {
public:
    ProcedureLeagueGameScene() : BattleProcedure(GameMode::Champion) {}

private:
    engine::Task<> Fetch() override { co_await ChampionController::GetDetail(); }
    // The base leaves the level at once; here a form opens instead and gets a reference to the
    // level, which goes on existing meanwhile.
    void OnGameOver(LevelControl& level) override {
        OpenUIForm(EnumUIForm::LeagueBackToHome, engine::Ref<LevelControl>(level));
    }
};

// The guild's home shows what came of a battle for it, and opens the page from which it was begun.
class GuildBattle : public BattleProcedure {
protected:
    using Ask = engine::Task<bool> (*)();
    // `ask` is a plain function that returns a task. It is kept here and called during Fetch(),
    // not on construction.
    GuildBattle(GameMode mode, EnumUIForm page, Ask ask) : BattleProcedure(mode), page_(page), ask_(ask) {}

private:
    engine::Task<> Fetch() override {
        AccountDataManager::RefreshUserType();
        const bool known = co_await GuildControl::GetMemberGuildDetail();
        // Without the guild's details the mode isn't asked about, and NeedOpenForm keeps the value
        // it had.
        if (!known) co_return;
        const bool goesOn = co_await ask_();
        // The page is noted only if the answer is true; otherwise an earlier request is left as it
        // is.
        if (goesOn) GuildControl::Instance().NeedOpenForm = static_cast<int>(page_);
    }

    const EnumUIForm page_;
    const Ask ask_;
};

class ProcedureRaidGameScene final : public GuildBattle {
public:
    ProcedureRaidGameScene()
        : GuildBattle(GameMode::GuildRaid, EnumUIForm::GuildRaidHome, GuildControl::GetGuildRaidDetail) {}
};

// Two players fight, each on a field of their own.
template <class Base>
class DuelScene : public Base {
public:
    using Base::Base;
    // The base's own level stays empty in a duel, so its answer would be null throughout. This
    // gives the attacker's level, and null before the duel is made and after End().
    LevelControl* GetLevelControl() const override { return duel_ ? &duel_->Attacker() : nullptr; }

private:
    // Replaces the base's Begin() entirely, so neither a level nor its listeners for game over and
    // auto play are set up. If MakeDuel() throws, BattleProcedure::OnEnter() ends the attempt and
    // goes home.
    void Begin() override {
        // `this->` is needed because Base is a template parameter, whose members aren't found by
        // their bare names.
        duel_ = MakeDuel(this->GetGameMode(), ProcedureData::Get());
        Duel& duel = *duel_;
        duel.On<PauseEventArgs>([&duel](const PauseEventArgs&) { duel.Pause(); });
        duel.On<ResumeEventArgs>([&duel](const ResumeEventArgs&) { duel.Resume(); });
        duel.OnEnter();
        // Opened after OnEnter(), the screen first and the start form second; both refer to the
        // same duel.
        for (const EnumUIForm form : {duel.GetForms().screen, duel.GetForms().start})
            OpenUIForm(form, engine::Ref<Duel>(duel));
    }
    void Fight(engine::FrameTime frame) override {
        if (!duel_) return;  // it couldn't begin
        // Entities move before the duel is updated, in the same order as in the base. Both get the
        // frame that OnUpdate() passes on, which is one without time while certain forms are open.
        MasterEntity::Update(frame.dt);
        duel_->Update(frame);
    }
    // Called when beginning fails as well as on leaving, so it must also work without a duel;
    // resetting an empty pointer does nothing.
    void End() override { duel_.reset(); }

    std::unique_ptr<Duel> duel_;
};

// Fetch() and the page to open come from GuildBattle, the fight itself from DuelScene. The
// inherited constructor passes all three arguments on.
class ProcedureGuildWarGameScene final : public DuelScene<GuildBattle> {
public:
    ProcedureGuildWarGameScene()
        : DuelScene(GameMode::GuildWar, EnumUIForm::GuildWarHome, GuildWarDataManage::GetMyGuildWarInfo) {}
};

// Built straight on BattleProcedure, so it has the fight of a duel without the guild's requests.
class ProcedurePvpGameScene final : public DuelScene<BattleProcedure> {
public:
    ProcedurePvpGameScene() : DuelScene(GameMode::Pvp) {}
};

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
