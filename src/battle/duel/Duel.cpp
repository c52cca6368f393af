/*
 * Carries a duel from its making to its result. Makers are kept by game mode, and MakeDuel calls
 * the one for the mode asked for. While the duel runs, both sides are updated before its clock,
 * and an enemy that falls on one side is grown and sent to the field of the other. The first
 * Gameover sets over_, which ends updates and defeats; it then ends both sides and hands the
 * result to Settle. By default that reports to the server and shows the result or leads home.
 */
#include "battle/duel/Duel.h"

#include "battle/combat/CombatContext.h"
#include "battle/duel/DuelPerk.h"
#include "battle/duel/DuelWaves.h"
#include "engine/motion/Waits.h"
#include "framework/events/NavigationEvents.h"
#include "ui/CATransition.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/Confirm.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/params/BattleParams.h"

namespace kelvrax {
namespace {

constexpr float TotalLimitSec = 120;

// A local static is made at its first use, so makers that register during static initialization
// find the map whatever the order of the source files.
std::map<GameMode, DuelMaker>& DuelMakers() {
    static std::map<GameMode, DuelMaker> makers;
    return makers;
}

}  // namespace

// The first maker of a mode stays: emplace leaves it in place, and a second one gets false.
bool AddDuel(GameMode mode, DuelMaker make) {
    return DuelMakers().emplace(mode, make).second;
}
std::unique_ptr<Duel> MakeDuel(GameMode mode, const ProcedureData& data) {
    const auto make = DuelMakers().find(mode);
    if (make == DuelMakers().end()) throw std::runtime_error("there are no such duels");
    return make->second(data);
}

// Members are made in the order of their declaration: config_ comes first because enemies_ refers
// to it, and the sides come last because they ask this duel for its mode. Without weather it is
// cloudy, with empty weather data.
Duel::Duel(std::shared_ptr<const DuelConfig> config, GameMode mode, GuildTalents attacker, GuildTalents defender)
    : config_(config ? std::move(config) : throw std::runtime_error("nobody has been challenged")),
      mode_(mode),
      weather_(config_->currentWeather ? config_->currentWeather->ParseWeatherEnum() : EnumWeather::Cloudy),
      weatherSystem_(config_->currentWeather ? config_->currentWeather->ParseWeatherSystem() : WeatherSystemData()),
      clock_(TotalLimitSec, true),
      attacker_(std::make_unique<DuelSide>(*this, config_->presetAttacker, std::move(attacker))),
      defender_(std::make_unique<DuelSide>(*this, config_->presetDefender, std::move(defender))) {}
Duel::~Duel() = default;

// Element relations are kept by the name of a side's area. Those of the weather replace those of
// the config; with neither, none are set here.
void Duel::OnEnter() {
    const auto& ofWeather = weatherSystem_.ElementRelationConfig;
    const auto& relation = ofWeather ? ofWeather : config_->elementRelationConfig;
    auto& elements = CombatContext::ElementRelationHandler();
    for (DuelSide* side : {attacker_.get(), defender_.get()}) {
        if (relation) elements.SetElementRelationConfig(side->BattleAreaName(), *relation);
        elements.SetSlimeElementDamageReductionRates(side->BattleAreaName(), side->Guild().lessFrom);
        side->OnEnter();
    }
}
// Fields send nobody before Begun() is true. After the end it stays true, so a late call doesn't
// start the clock again.
void Duel::Begin() {
    if (!Begun()) clock_.Begin();
}

void Duel::Update(engine::FrameTime frame) {
    if (paused_ || over_) return;
    attacker_->CountCasts();
    attacker_->Update(frame);
    defender_->Update(frame);
    // An update may have ended the duel, so over_ is asked again: a wall lost in the last frame
    // counts before the timeout. The attacker is updated first, so if both fall in one frame, the
    // challenger has lost.
    if (!over_ && clock_.Update(frame)) Gameover(EnumGameOverType::Timeout);
}
void Duel::Pause() {
    paused_ = true;
    attacker_->Pause();
    defender_->Pause();
}
void Duel::Resume() {
    if (over_) return;
    paused_ = false;
    attacker_->Resume();
    defender_->Resume();
}

// The relics of the side that defeats it may change how much stronger it is.
void Duel::Defeated(DuelSide& side, const EntityEnemy& enemy) {
    // Summoned enemies and those marked by KeepDown don't go over.
    if (over_ || enemy.isSummon || kept_.contains(enemy.Id())) return;
    EnemyElement next = enemy.GetEnemyElementClone4Pvp();
    DuelSide& rival = RivalOf(side);
    int steps = 1;
    EachDuelPerk(side, [&](DuelPerk& relic) { steps += relic.LevelChange(); });
    if (!next.Enemy || !enemies_.Grow(next, steps)) return;
    // Whoever gets up is a new entity with its own id, and that id is what HasGoneOver looks for.
    // If none could be created, nothing is noted.
    if (const EntityEnemy* risen = rival.Field().GetUp(std::move(next))) risen_.insert(risen->Id());
}
bool Duel::HasGoneOver(const EntityEnemy& enemy) const {
    return risen_.contains(enemy.Id());
}
void Duel::KeepDown(const EntityEnemy& enemy) {
    kept_.insert(enemy.Id());
}

// With 3 enemies against 4 the challenger wins; with 3 against 3 he loses.
DuelResult Duel::ResultOf(EnumGameOverType how) const {
    if (how == EnumGameOverType::Timeout)
        return attacker_->EnemiesAlive() < defender_->EnemiesAlive() ? DuelResult::Won : DuelResult::Lost;
    return how == EnumGameOverType::Fail    ? DuelResult::Lost
           : how == EnumGameOverType::Leave ? DuelResult::Left
                                            : DuelResult::Won;
}
void Duel::Gameover(EnumGameOverType how) {
    // The flag is set before anything else, so a second call, also one made while the sides are
    // ending, changes nothing.
    if (std::exchange(over_, true)) return;
    clock_.Pause();
    const DuelResult result = ResultOf(how);
    // Leaving counts as a defeat here: for Left the attacker ends as the loser and the defender as
    // the winner, so one wall cracks in either case.
    attacker_->End(result != DuelResult::Won);
    defender_->End(result == DuelResult::Won);
    Settle(result);
}

void Duel::Settle(DuelResult result) {
    Run(Report(result));
}
engine::Task<> Duel::Report(DuelResult result) {
    constexpr float Cracks = 1;
    // The moment is fixed before the first request, so time spent on sending and asking counts
    // toward the second: an answer after 0.3 s leaves 0.7 s to wait.
    const double cracked = engine::Clock::RealNow() + Cracks;
    for (Sent sent = Sent::Lost; sent != Sent::Counted;) {
        {
            // The inner block ends the wait before the player is asked whether to try again.
            const NetWait wait(0.5f);
            sent = co_await Send(result);
        }
        if (sent == Sent::Refused) co_return GoHome();
        if (sent == Sent::Counted) break;
        const bool again = co_await AskToRetry("No internet connection. Please connect and retry!", "Cancel");
        if (!again) co_return GoHome();
    }
    const auto left = static_cast<float>(cracked - engine::Clock::RealNow());
    co_await engine::RealSeconds(left);
    ShowResult();
}
void Duel::GoHome() const {
    // The scene is looked up now and captured by value, so the callback doesn't need this duel.
    CATransition::Show([home = Home()] { engine::Fire(ChangeSceneEventArgs{.SceneId = home}); });
}

Duel::Forms Duel::GetForms() const {
    if (mode_ == GameMode::GuildWar)
        return {EnumUIForm::GuildWarGameSceneView, EnumUIForm::GuildWarGameStart, EnumUIForm::GuildWarGameSetting};
    return {EnumUIForm::PvpGameSceneView, EnumUIForm::PVPGameStart, EnumUIForm::PVPGameSetting};
}

}  // namespace kelvrax
