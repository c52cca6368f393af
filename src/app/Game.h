// The game on this machine: its window, its sound, the server inside it, and the loop that runs them.
#pragma once

#include <memory>
#include <optional>

#include "app/Options.h"
#include "app/Presence.h"
#include "app/Script.h"
#include "engine/device/SleepClock.h"
#include "engine/draw/Window.h"

namespace kelvrax {

namespace server {
class GameServer;
}

class Game {
public:
    explicit Game(const Options& options);
    ~Game();
    void Run();                    // until the player closes the window or the script is over
    static double LongestFrame();  // ms of work, since somebody asked last

private:
    void StartServer();
    void Enter(const Options& options);  // the game, or only a battle
    void ShowForm(const std::string& name);
    int FrameRate() const;
    bool Rests() const;
    bool ShowsOthers();  // than in the last frame
    int Steps(float real) const;
    void Frame(float real);
    void Step(float real, int steps);
    engine::Painter Paint();
    void SavePicture(const std::string& file);

    std::optional<Script> script_;
    const float speed_;
    std::unique_ptr<server::GameServer> server_;
    engine::Window window_;
    engine::Pointer pointer_;
    Presence presence_{engine::SleepClock::Seconds()};
    double stepWork_ = 1;    // ms that a step of the last frame took
    double stirred_ = 0;     // when the player did something last, or something came or went
    std::size_t views_ = 0;  // that were there then
};

}  // namespace kelvrax
