// The claw machine: a frame with 1,000 balls in it, most of which meet boards, prizes and each other, against one with
// 10. Frames are counted whole, from the balls' way to the picture on the screen.
#include "Compare.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "minigames/hunt/TreasureHunt.h"
#include "minigames/hunt/TreasureHuntField.h"
#include "tools/chapters/Chapter.h"

using namespace kelvrax;

namespace {

void ShowMachine() {
    const auto isKnown = [] { return MiniGame::Get("dragon").Config() != nullptr; };
    GameWithoutWindow::Until(isKnown, "Nobody tells of the dragon nest");
    ServerTimeComponent::SetServerTime(
        DateTimeUtility::FromUnixTimeSeconds(MiniGame::Get("dragon").Run().start / 1000 + 60));
    Single<TreasureHuntSessionData>::Change([](TreasureHuntSessionData& session) {
        constexpr int Endless = 1'000'000'000;
        session.sessionId = "bench";
        for (int i = 0; i < 8; ++i) session.rewardSlots.push_back({i, EnumMaterial::gem, 1, Endless, Endless});
    });
    engine::UIForms::CloseAll();
    OpenUIForm(MiniGame::Id("DragonNestTreasureHuntUi"));
    for (int i = 0; i < 60; ++i) GameWithoutWindow::Step();
}

void Fill(TreasureHuntField& field, int balls) {
    field.Fill();
    const engine::Rect rect = field.GetNode().LocalRect();
    const auto within = [](float from, float size, float least, float most) {
        return from + size * engine::Random::Range(least, most);
    };
    for (int i = 0; i < balls; ++i) {
        const engine::Vec2 at{within(rect.x, rect.w, 0.05f, 0.95f), within(rect.y, rect.h, 0.1f, 1)};
        field.Drop(field.GetNode().WorldMatrix() * at);
    }
}

}  // namespace

int main() {
    GameWithoutWindow game;
    GameWithoutWindow::Until([] { return Chapter::Level() != nullptr; }, "The first battle doesn't begin");
    ShowMachine();
    engine::Window window("Hunt", {562, 1218});
    engine::Renderer driver;
    auto& field = *engine::Markup::Find(GetUIForm(MiniGame::Id("DragonNestTreasureHuntUi"))->GetNode(), "playBounds")
                       ->Get<TreasureHuntField>();
    const auto frame = [&] {
        GameWithoutWindow::Step();
        engine::Painter painter(engine::Screen::Pixels());
        painter.Draw(engine::App::Tree());
        window.Show(std::move(painter));
        driver.Read(1, 1);  // the driver works on after a call returns
    };
    const auto measure = [&](int balls) {
        constexpr int Frames = 20;
        Fill(field, balls);
        frame();
        return Milliseconds([&] {
                   for (int i = 0; i < Frames; ++i) frame();
               }) /
               Frames;
    };
    measure(10);
    engine::Sprites::Wait();
    double many = 1e9, few = 1e9;
    for (int turn = 0; turn < 15; ++turn) {
        many = std::min(many, measure(1000));
        few = std::min(few, measure(10));
    }
    fmt::print("A frame with 1,000 balls: {:.2f} ms, with 10: {:.2f} ms, ratio {:.2f} (at most 5)\n", many, few,
               many / few);
}
