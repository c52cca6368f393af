#include "app/Game.h"

#include <chrono>
#include <random>
#include <thread>

#include "app/scenes/ProcedureArena.h"
#include "battle/IProcedureSceneBase.h"
#include "battle/statistics/BattleStatistics.h"
#include "engine/app/App.h"
#include "engine/app/Procedure.h"
#include "engine/app/Stage.h"
#include "engine/base/Clock.h"
#include "engine/base/ClockShift.h"
#include "engine/base/Deployment.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/SaveFolder.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/device/Preferences.h"
#include "engine/device/SavedVersion.h"
#include "engine/draw/Scenery.h"
#include "engine/motion/Waits.h"
#include "engine/sound/Sound.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Markup.h"
#include "framework/PlayerWork.h"
#include "framework/ServerTimeComponent.h"
#include "net/Requests.h"
#include "net/channel/ChannelAccounts.h"
#include "net/chat/WebSocketClient.h"
#include "net/login/QuickEventHandle.h"
#include "server/GameServer.h"
#include "ui/Adapter.h"

namespace kelvrax {

using engine::App;
using engine::Device;
using engine::Input;
using engine::Log;

namespace {

// ms that this thread has worked; what others do on the machine doesn't count.
double WorkDone() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) * 1e3 + static_cast<double>(time.tv_nsec) * 1e-6;
}

double longest = 0;  // frame, in ms

// The first slime, once it is drawn: no start waits for it.
engine::Task<> ShowIcon(engine::Window& window) {
    const engine::Sprite& slime = *engine::Sprites::Find("hero.101");
    engine::Sprites::Want(slime);
    while (!slime.page) co_await engine::Frames();
    window.SetIcon(slime);
}

}  // namespace

double Game::LongestFrame() {
    return std::exchange(longest, 0);
}

Game::Game(const Options& options)
    : script_(options.script.empty() ? std::nullopt : std::optional<Script>(options.script)),
      speed_(options.speed),
      window_("Kelvrax", options.size),
      pointer_(App::Tree()) {
    engine::SavedVersion::EnterFolder();  // who gets no window from this version can go back to the one before
    engine::ClockShift::Set(engine::Preferences::Get<std::int64_t>("clockShift"));
    engine::Random::Seed(options.seed.value_or(std::random_device()()));
    Device::SetDevelopmentBuild(options.development);
    if (script_) script_->takePicture = [this](const std::string& file) { SavePicture(file); };
    App::EachFrame(PlayerWork::Run);
    App::EachFrame(Adapter::AdaptUI);
    StartServer();
    FastTravelController::SetFastTravelWaveIndex(options.wave - 1);
    if (script_ && options.development && !QuickEventHandle::PrivacyAgreed())
        QuickEventHandle::Instance().onPrivaceAgree();  // nobody is there to be asked
    if (!options.account.empty()) ChannelAccounts::Use(ChannelAccounts::Named(options.account).uid);
    if (Device::HasDisplay()) {
        ShowIcon(window_).Start();
        engine::Sound::OpenDevice();
    } else if (!script_) {
        Log::Warning("There is no display: the game runs, but nobody can see it. Ctrl+C ends it.");
    }
    if (!options.form.empty())
        ShowForm(options.form);
    else
        Enter(options);
}

void Game::Enter(const Options& options) {
    Trial trial{.team = options.team.empty() ? std::vector{101} : options.team,
                .foes = options.foes,
                .world = options.battle,
                .stars = options.stars,
                .gear = Trial::Gear(options.wear, options.relics),
                .elements = options.elements,
                .artifacts = options.artifacts};
    if (!options.arena.empty()) trial.team = options.arena;
    if (!options.duel.empty()) {
        Trial rival = trial;
        trial.team = options.duel;
        trial.guildTalents = options.talents;
        rival.team = options.rivals;
        EnterDuel(std::move(trial), std::move(rival));
    } else if (options.arena.empty() && options.battle == 0) {
        engine::Procedure::Change("ProcedureLaunch");
    } else {
        EnterArena(std::move(trial));
    }
}

Game::~Game() {
    App::Shutdown();
    engine::Sound::Close();
    engine::Preferences::Save();
}

void Game::StartServer() {
    std::string url = engine::Deployment::Text("GameServer"), chat = engine::Deployment::Text("ChatServer");
    if (url.empty()) {
        server_ = std::make_unique<server::GameServer>(engine::SaveFolder::Get() / "server.db");
        url = server_->Url();
        chat = server_->ChatUrl();
    }
    WebSocketClient::SetUrl(chat);
    Requests::SetBaseUrl(url);
    ServerTimeComponent::SetServerURL(url + "/gameApi");
}

void Game::ShowForm(const std::string& name) {
    engine::Markup& markup = engine::Markup::Game();
    auto form = markup.Make(name);
    if (!form) throw std::invalid_argument("There is no form " + name);
    engine::Node& shown = engine::Canvas::Of(App::Tree()).Add(std::move(form));
    if (const engine::Sample* sample = engine::Markup::SampleOf(shown)) sample->FillInto(shown);
}

void Game::Run() {
    using Clock = std::chrono::steady_clock;
    Clock::time_point due = Clock::now(), last = due;
    while (!Input::CloseRequested() && !App::Quitting()) {
        const auto length = std::chrono::duration_cast<Clock::duration>(
            std::chrono::duration<float>(1.0f / static_cast<float>(FrameRate())));
        if (!Rests() || !window_.IsWokenBefore(due + length)) std::this_thread::sleep_until(due + length);
        window_.Rest();
        const Clock::time_point now = Clock::now();
        due = now - due < 2 * length ? std::min(due + length, now) : now;  // who wakes up late isn't late for ever
        // A script's frames are all alike, so that it finds the same game each time.
        const float real = std::chrono::duration<float>(script_ ? length : now - last).count();
        last = now;
        if (script_) script_->Advance(App::Tree(), pointer_, real * speed_);
        const double before = WorkDone();
        Frame(real);
        longest = std::max(longest, WorkDone() - before);
        if (script_ && script_->Over()) return;
    }
    Log::Info("The game ends: {}",
              App::Quitting() ? "it was asked to" : "its window was closed, or the system ended it");
}

// However few pictures there are, a battle goes on as at 60 a second: in longer steps, at five times the speed,
// fighters would run past whom they are to meet. A machine that is too slow for it keeps half its time for pictures.
int Game::Steps(float real) const {
    constexpr float Longest = 0.02f, Most = 13;  // a picture may come a little late
    if (!engine::Procedure::CurrentAs<IProcedureSceneBase>()) return 1;
    const float wanted = std::min(std::ceil(real / Longest), Most);
    const float possible = script_ ? Most : real * 500 / static_cast<float>(stepWork_);
    return static_cast<int>(std::max(std::min(wanted, possible), 1.0f));
}

// Fewer pictures do where nobody works with the game: behind other windows, and while it rests.
int Game::FrameRate() const {
    constexpr int Behind = 30, Resting = 15;
    const int most = Rests() ? Resting : script_ || Input::Focused() ? Device::FrameRate() : Behind;
    return std::min(Device::FrameRate(), most);
}

// A castle that nobody has touched for a while, and where nothing comes or goes.
bool Game::Rests() const {
    constexpr double Patience = 60;  // seconds
    return !script_ && engine::Clock::RealNow() - stirred_ > Patience &&
           !engine::Procedure::CurrentAs<IProcedureSceneBase>();
}

// An offer, a message, rewards: they are to move as smoothly as ever.
bool Game::ShowsOthers() {
    std::size_t views = 0;
    for (const engine::Stage* stage : engine::Stage::All()) views += stage->Shown().size();
    return std::exchange(views_, views) != views;
}

void Game::Frame(float real) {
    const int steps = Steps(real);
    real *= speed_;
    const double before = WorkDone();
    Step(real, steps);
    for (int step = 1; step < steps; ++step) {
        App::FrameEnd();
        Step(0, steps);
    }
    stepWork_ = (WorkDone() - before) / steps;
    // Where pictures are few, a tap doesn't wait for the next ones: of several quick taps the last would come so late
    // that it counts as one of its own, and pays for what the first has brought.
    constexpr int Most = 20;  // a program that clicks may be quicker than that
    for (int more = 0; more < Most && Input::Waits(); ++more) {
        App::FrameEnd();
        Step(0, 1);
    }
    engine::Sound::Update(real);
    const engine::Painter picture = Paint();
    if (!script_ || Device::HasDisplay()) window_.Show(picture);  // else nobody sees it; SavePicture draws its own
    App::FrameEnd();
    engine::Preferences::Save();
}

void Game::Step(float real, int steps) {
    Input::NextFrame();
    presence_.Update(!window_.Minimised(), script_ ? 0 : engine::SleepClock::Seconds());
    pointer_.Update(Input::Touches());
    pointer_.Turn(Input::Cursor(), Input::Wheel());
    App::Frame(real, steps);
    if (ShowsOthers() || Input::IsBusy()) stirred_ = engine::Clock::RealNow();
}

engine::Painter Game::Paint() {
    engine::Painter painter(window_.Size());
    painter.Draw(App::Tree());
    engine::Scenery::PaintSides(painter);
    return painter;
}

void Game::SavePicture(const std::string& file) {
    Paint();  // asks for pictures that are still being drawn
    engine::Sprites::Wait();
    window_.Show(Paint());
    window_.Save(file);
}

}  // namespace kelvrax
