// Plays the whole game at random, with lost and late answers; best under the address sanitizer:
//   cmake --preset asan; cmake --build --preset asan --target monkey
//   build/asan/monkey --minutes 60 --begin "reach 8.30; slimes" --steps "raid 30004; slay"
// It tells of errors in the log, of places without a way out, of goods that fall below nothing and, at the end, of
// those that the server counts differently. With an odd seed nothing hidden is kept for its next showing, so that the
// sanitizer finds who still uses it. Each thing it does is noted first, as a step of ./play --do: after a crash the
// last lines lead there again, with --replay by itself.
#include <unistd.h>

#include <cmath>
#include <deque>
#include <fstream>
#include <map>
#include <random>
#include <set>
#include <sstream>

#include "app/DeveloperSteps.h"
#include "app/Script.h"
#include "app/scenes/SceneProcedure.h"
#include "battle/IProcedureSceneBase.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialSync.h"
#include "engine/app/Stage.h"
#include "engine/base/Random.h"
#include "engine/base/TextParts.h"
#include "engine/device/Device.h"
#include "engine/device/Http.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Scenery.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Camera.h"
#include "tests/UnreliableWay.h"
#include "tools/chapters/GameWithoutWindow.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;
using engine::App;
using engine::Node;
using engine::PointerTarget;
using engine::Vec2;

namespace {

using Options = std::map<std::string, std::string>;

Options Read(int count, char** arguments) {
    Options options{
        {"--seed", "1"},
        {"--minutes", "10"},
        {"--replay", ""},
        {"--begin", "reach 8.30; give 4003&5000#1002&900000"},
        // What it does now and then beside touching things.
        {"--steps",
         "date now+1d; date now+8h; date week+1h; date gala+1h; date gala.end-10s; date golf+1h; date golf.end-10s;"
         "date bingo+1h; date bingo.end-5s; date dragon+1h; date island+1h; date island.end-10s; date war+1h;"
         "date war.battle2; date war.battleEnd-5s; date war.end-5s; date raid+1h; date raid.freeze-5s; date league+1h;"
         "date league.frozen-5s; date arena+1h; date arena.battleEnd-5s; date pass.end-5s; date day.end-3s;"
         "give 4003&5000; give 1002&900000; quests 500 0 20; slay; slay; slay; raid 30004; tap btn_play; tap btn_play;"
         "go 3; go 3; go 51; go 551; go 552; go 554; go 555; go 556; go 601; go 700; go 800; go 820; go 830; go 900"}};
    for (int i = 1; i < count; i += 2) {
        const auto option = options.find(arguments[i]);
        if (option == options.end() || i + 1 == count)
            throw std::invalid_argument(
                "monkey [--seed N] [--minutes N] [--begin STEPS] [--steps STEPS] [--replay FILE]");
        option->second = arguments[i + 1];
    }
    return options;
}

std::vector<std::string> StepsIn(std::string text) {
    std::ranges::replace(text, ';', '\n');
    std::istringstream lines(text);
    std::vector<std::string> steps;
    for (std::string line; std::getline(lines, line);)
        if (line = engine::Trimmed(line); !line.empty()) steps.push_back(line);
    return steps;
}

std::string Place() {
    std::string place(engine::Procedure::CurrentName());
    for (const engine::UIForm* form : engine::UIForms::All())
        if (form->Row().id != static_cast<int>(EnumUIForm::UITip)) place += " " + form->Row().name;
    return place;
}

// The game and the hands that work it. Each step is a line, so that it can be done again.
class Play {
public:
    explicit Play(unsigned seed)
        : keepsNothing_(seed % 2 == 1),
          file_(std::filesystem::temp_directory_path() / fmt::format("monkey-{}.txt", seed)),
          steps_(file_) {
        engine::Random::Seed(seed);
        engine::Screen::SetWindow({562, 1218});
        Requests::SetBaseUrl(way_.Url());
        ServerTimeComponent::SetServerURL(way_.Url() + "/gameApi");
        fmt::print("Its steps: {}\n", file_.string());
        std::fflush(stdout);
        Log::ShowFrom(engine::LogLevel::Fatal);
    }

    void Do(const std::string& step, float patience = 1) {
        steps_ << step << std::endl;  // at once: it may be the last one
        last_.push_back(step);
        if (last_.size() > 12) last_.pop_front();
        ++done_;
        alarm(300);  // a frame that never ends
        if (step.starts_with('#')) return Disturb(step);
        try {
            Script script(step + "\nwait 0.1");  // until the finger is up again
            Device::SetDevelopmentBuild(DeveloperStep::Has(step.substr(0, step.find(' '))));
            for (float time = 0; !script.Over() && time < patience && !App::Quitting(); time += Frame) {
                script.Advance(App::Tree(), pointer_, Frame);
                Next();
            }
        } catch (const std::runtime_error&) {
            // it can't be done here
        }
        Device::SetDevelopmentBuild(false);
    }
    void Tell(std::string_view kind, std::string_view what) const {
        fmt::print("{} after {} steps{}: {}\n  at {}\n", kind, done_, AnswersCome() ? "" : ", with lost answers", what,
                   Place());
        for (const std::string& step : last_) fmt::print("    {}\n", step);
        std::fflush(stdout);
    }
    bool AnswersCome() const { return way_.mood == UnreliableWay::Passes; }
    const engine::Pointer& Pointer() const { return pointer_; }
    long Done() const { return done_; }

private:
    using Device = engine::Device;
    using Log = engine::Log;
    static constexpr float Frame = 0.05f;

    void Next() {
        engine::Input::NextFrame();
        pointer_.Update(engine::Input::Touches());
        App::Frame(Frame);
        if (++frames_ % 16 == 0) {
            engine::Painter painter(engine::Screen::Pixels());
            painter.Draw(App::Tree());
            engine::Scenery::PaintSides(painter);
        }
        App::FrameEnd();
        if (keepsNothing_)
            for (engine::Stage* stage : engine::Stage::All()) stage->ReleaseIdle();
        if (engine::Http::Running()) usleep(1000);  // the server lives in real time
    }
    // What a script has no words for.
    void Disturb(const std::string& step) {
        int first = 0, second = 0;
        if (std::sscanf(step.c_str(), "# way %d %d", &first, &second) == 2) {
            way_.mood = static_cast<UnreliableWay::Mood>(first);
            way_.delay = second;
        } else if (std::sscanf(step.c_str(), "# size %d %d", &first, &second) == 2) {
            engine::Screen::SetWindow({static_cast<float>(first), static_cast<float>(second)});
        }
    }

    const bool keepsNothing_;
    const std::filesystem::path file_;
    std::ofstream steps_;
    std::deque<std::string> last_;
    long done_ = 0, frames_ = 0;
    UnreliableWay way_{Requests::BaseUrl()};
    engine::Pointer pointer_{App::Tree()};
};

class Monkey {
public:
    Monkey(Play& play, std::vector<std::string> steps, unsigned seed)
        : play_(play), steps_(std::move(steps)), chance_(seed) {}

    std::string Met() const { return fmt::format("{} battles and {} forms", battles_, forms_.size()); }
    void Next() {
        LookAround();
        const int kind = Below(1000);
        if (engine::Input::TakesText() && kind % 3 == 0) return Type();
        if (kind < 30) return play_.Do("key back"), play_.Do("wait 2.1", 3);  // twice at once would end the game
        if (kind < 50) return Wait(Below(10));
        if (kind < 60) return play_.Do(fmt::format("# way {} {}", Below(3), Below(3) ? 0 : Below(400)));
        if (kind < 90) return play_.Do("# way 0 0");
        if (kind < 95) return Resize();
        if (kind < 115) return play_.Do(steps_[static_cast<std::size_t>(Below(static_cast<int>(steps_.size())))]);
        Touch();
        if (Below(3) == 0) Wait(static_cast<float>(Below(10)) * 0.1f);
    }

private:
    struct Target {
        const Node* node;
        std::string name;  // for a script
        Vec2 place;
        PointerTarget* target = nullptr;  // what is met there
    };

    int Below(int limit) { return static_cast<int>(chance_() % static_cast<unsigned>(limit)); }
    void Wait(float seconds) { play_.Do(fmt::format("wait {}", seconds), seconds + 1); }
    void Type() {
        constexpr const char* texts[] = {"7", "99999999999", "-1", "Slime", "你好😀", "<b>{0}</b>%s\\", "' OR 1 --"};
        play_.Do(fmt::format("type {}", texts[Below(std::size(texts))]));
    }
    void Resize() {
        constexpr const char* sizes[] = {"562 1218", "400 700", "1600 900", "1125 2436", "300 900"};
        play_.Do(fmt::format("# size {}", sizes[Below(std::size(sizes))]));
    }

    // What was touched least comes first, mostly.
    void Touch() {
        const Target* best = nullptr;
        double least = INFINITY;
        const std::vector<Target> all = Reachable();
        for (const Target& one : all) {
            const double turn = -std::log((Below(10000) + 1) / 10001.0) * (1 + touched_[one.target->GetNode().Path()]);
            if (turn < least) least = turn, best = &one;
        }
        if (!best) return;
        ++touched_[best->target->GetNode().Path()];
        const bool drags = best->target->Drags({0, 1}) || best->target->Drags({1, 0});
        if (Below(10) < (drags ? 6 : 1))
            play_.Do(fmt::format("drag {} {} {}", best->name, Below(800) - 400, Below(1400) - 700));
        else if (Below(15) == 0)
            play_.Do(fmt::format("hold {} 1", best->name), 2);
        else
            for (int taps = Below(12) ? 1 : 3; taps > 0; --taps) play_.Do("tap " + best->name);
    }

    // Some of all nodes that have a name, with what a touch in their middle would meet. So a large target, like the
    // rock of the mine, is touched in many places.
    std::vector<Target> Reachable() {
        std::vector<Target> all;
        std::map<std::string, int> met;
        Collect(App::Tree().Overlay(), met, all,
                [](const Node& node) { return node.WorldMatrix() * node.LocalRect().Center(); });
        met.clear();
        if (const engine::Camera* camera = engine::Camera::Main())
            Collect(App::Tree().World(), met, all,
                    [&](const Node& node) { return camera->ToScreen(node.WorldPosition()); });
        std::ranges::shuffle(all, chance_);
        all.resize(std::min<std::size_t>(all.size(), 200));
        std::erase_if(all, [&](Target& one) {
            one.target = play_.Pointer().TargetUnder(one.place);
            const Node* node = one.node;
            while (node && one.target && node != &one.target->GetNode()) node = node->Parent();
            return !one.target || !node || EndsTheGame(one.target->GetNode().Name());
        });
        return all;
    }
    static bool EndsTheGame(const std::string& name) { return name == "_btnDetele" || name == "recoverButton"; }
    // In the order in which a script counts nodes of one name.
    void Collect(const Node& top, std::map<std::string, int>& met, std::vector<Target>& all,
                 const auto& placeOf) const {
        for (std::size_t i = 0; i < top.ChildCount(); ++i) {
            const Node& node = top.Child(i);
            if (!node.Active()) continue;
            const int number = ++met[node.Name()];
            if (!node.Name().empty() && node.Name().find_first_of("#/; ") == std::string::npos)
                all.push_back({&node, fmt::format("{}#{}", node.Name(), number), placeOf(node)});
            Collect(node, met, all, placeOf);
        }
    }

    void LookAround() {
        const auto* scene = engine::Procedure::CurrentAs<IProcedureSceneBase>();
        const bool fights = scene && scene->GetLevelControl();
        if (fights && !fights_) ++battles_;
        fights_ = fights;
        for (const engine::UIForm* form : engine::UIForms::All()) forms_.insert(form->Row().name);
        for (const auto& [material, count] : MaterialDataManager::GetAllMaterials())
            if (count < 0 && told_.insert(std::to_string(material)).second)
                play_.Tell("Less than nothing", fmt::format("{} of {}", count, material));
        if (const std::string place = Place(); place != place_) {
            place_ = place;
            since_ = play_.Done();
        }
        constexpr int Lost = 600;  // steps
        if (play_.Done() - since_ < Lost) return;
        std::string ways;
        for (const Target& one : Reachable()) ways += " " + one.name;
        if (told_.insert(place_).second) play_.Tell("No way out", "there is" + (ways.empty() ? " nothing" : ways));
        since_ = play_.Done();
        play_.Do("go 3", 10);
    }

    Play& play_;
    const std::vector<std::string> steps_;
    std::mt19937 chance_;
    std::map<std::string, int> touched_;  // by path
    std::set<std::string> told_, forms_;
    std::string place_;
    long since_ = 0, battles_ = 0;
    bool fights_ = false;
};

engine::Task<> Fetch(std::vector<int> materials) {
    co_await MaterialSync::Instance().FetchRemoteMaterial(std::move(materials));
}

// When all answers come again, game and server soon know of the same goods.
void CompareBalances(Play& play) {
    for (const char* step : {"# way 0 0", "go 3", "wait 300"}) play.Do(step, 301);
    const std::map<int, int> known = MaterialDataManager::GetAllMaterials();
    std::vector<int> materials;
    for (const auto& [material, count] : known)
        if (MaterialDataManager::IsRemote(material)) materials.push_back(material);
    engine::Routines asking;
    asking.Start(Fetch(materials));
    GameWithoutWindow::Until([&] { return asking.Empty(); }, "The server doesn't tell of the goods");
    for (const int material : materials)
        if (const int count = MaterialDataManager::GetMaterialCount(material); count != known.at(material))
            play.Tell("Another balance",
                      fmt::format("{} of {}, and {} at the server", known.at(material), material, count));
}

void Run(const Options& options) {
    const auto seed = static_cast<unsigned>(std::stoul(options.at("--seed")));
    const std::chrono::duration<double, std::ratio<60>> time(std::stod(options.at("--minutes")));
    GameWithoutWindow game;
    Play play(seed);
    std::set<std::string> told;
    const engine::Log::Listening listening([&](engine::LogLevel level, std::string_view text) {
        if (level < engine::LogLevel::Error && !text.starts_with("A task failed")) return;
        std::string kind(text.substr(0, 80));
        std::erase_if(kind, [](unsigned char c) { return std::isdigit(c); });
        if (told.insert(kind + (play.AnswersCome() ? "" : "-")).second) play.Tell("Error", text.substr(0, 600));
    });
    GameWithoutWindow::Until([] { return engine::Procedure::CurrentAs<SceneProcedure>(); }, "The game doesn't start",
                             0.002f);
    if (!options.at("--replay").empty()) {
        std::ifstream file(options.at("--replay"));
        for (std::string step; std::getline(file, step);) play.Do(step, 10);
        return;
    }
    for (const std::string& step : StepsIn(options.at("--begin"))) play.Do(step, 60);
    Monkey monkey(play, StepsIn(options.at("--steps")), seed);
    const auto end = std::chrono::steady_clock::now() + time;
    while (std::chrono::steady_clock::now() < end && !App::Quitting()) monkey.Next();
    if (!App::Quitting()) CompareBalances(play);
    fmt::print("{} steps, {}, at last at {}\n", play.Done(), monkey.Met(), Place());
}

}  // namespace

int main(int count, char** arguments) {
    try {
        Run(Read(count, arguments));
        return 0;
    } catch (const std::exception& error) {
        return fmt::print(stderr, "{}\n", error.what()), 1;
    }
}
