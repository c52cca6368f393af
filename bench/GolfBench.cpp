// What a frame at golf costs with the ball at its highest, when much of the course is seen, against one at the tee.
//   GolfBench FILE.png   saves a picture from up there, too
#include "Compare.h"
#include "ShowFrame.h"
#include "engine/app/App.h"
#include "engine/app/Scene.h"
#include "engine/draw/Screen.h"
#include "minigames/golf/GolfPlace.h"
#include "tests/data/tables/GameTables.h"

using namespace kelvrax;
using engine::App;

namespace {

void Measure(const char* picture) {
    engine::Window window("Golf");
    engine::Screen::SetPixels(window.Size());
    engine::Scene::Load("scene/Golf bg.course");
    const engine::Ref<GolfPlace> place = GolfPlace::Make();
    const auto frame = [&window] { ShowFrame(window); };
    const auto best = [&frame] {
        engine::Clock::SetSpeed(0);
        frame();
        engine::Sprites::Wait();
        double milliseconds = 1e9;
        for (int turn = 0; turn < 15; ++turn)
            milliseconds = std::min(milliseconds, Milliseconds([&frame] {
                                                      for (int i = 0; i < 20; ++i) frame();
                                                  }) / 20);
        engine::Clock::SetSpeed(1);
        return milliseconds;
    };
    const double atTee = best();
    const GolfSwing swing{.angle = 45, .power = 115, .strength = true};
    place->Ball().Fly(Fly(place->Course(), swing), swing);
    for (float height = -1; place->Ball().Place().y > height;) {
        height = place->Ball().Place().y;
        frame();
    }
    const double above = best();
    fmt::print("A frame with the ball {:.0f} units high: {:.2f} ms, at the tee {:.2f} ms, ratio {:.2f} (at most 1.3)\n",
               place->Ball().Place().y, above, atTee, above / atTee);
    if (picture) window.Save(picture);
}

}  // namespace

int main(int count, char** arguments) {
    LoadGameTables();
    Measure(count > 1 ? arguments[1] : nullptr);
    App::Shutdown();
}
