#include "engine/physics/Space.h"

#include <doctest/doctest.h>

#include "engine/scene/SceneTree.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Markup.h"

using namespace kelvrax::engine;

namespace {

struct Place {
    explicit Place(std::string_view inside) {
        markup.Read("place.xml", fmt::format("<ui><entity name=\"place\">{}</entity></ui>", inside));
        root = markup.Make("place");
    }
    Space Make(Space::Rules rules = {}) const { return Space(Pieces(*root), rules); }

    Markup markup;
    std::unique_ptr<Node> root;
};

std::string Touches(Space& space, int steps = 200) {
    std::string log;
    space.onTouch = [&log](Ball&, const Piece& piece, Vec2) { log += piece.kind + " "; };
    space.onEnter = [&log](Ball& ball, const Piece& piece) {
        log += "(" + piece.kind + ") ";
        if (piece.kind == "Hole") ball.End();
    };
    for (int i = 0; i < steps && !space.Balls().empty(); ++i) space.Step(0.02f);
    return log;
}

}  // namespace

TEST_CASE("balls meet what the layout has placed, turned and scaled, where it is seen") {
    struct Fall {
        const char* layout;
        std::string told;
    };
    const Fall falls[] = {
        {R"(<solid kind="Grass" xy="0 300" wh="400 100"/>)", "Grass "},
        {R"(<solid kind="Rock" xy="0 200" r="60"/>)", "Rock "},
        {R"(<zone kind="Mist" xy="0 100" wh="200 40"/> <zone kind="Hole" xy="0 300" wh="200 100"/>)", "(Mist) (Hole) "},
        {R"(<node scale="3" xy="-300 0"> <zone kind="Hole" xy="100 100" wh="40 40"/> </node>)", "(Hole) "},
        {R"(<solid kind="Plank" xy="90 300" wh="20 200" turn="90"/>)",
         "Plank "},  // lying down, it reaches to the middle
        {R"(<solid kind="Plank" xy="90 300" wh="20 200"/>)", ""},
        {R"(<solid kind="Flap" xy="0 200" wh="400 10" lets="0 -1"/> <solid kind="Floor" xy="0 400" wh="400 10"/>)",
         "Floor "},
        {R"(<solid kind="Flap" xy="0 200" wh="400 10" lets="0 1"/> <solid kind="Floor" xy="0 400" wh="400 10"/>)",
         "Flap "},
    };
    for (const Fall& fall : falls) {
        CAPTURE(fall.layout);
        Space space = Place(fall.layout).Make();
        space.Add({.radius = 0.2f}, {});
        CHECK(Touches(space) == fall.told);
    }
}

TEST_CASE("a ball bounces as its ground lets it, and rests on it") {
    const Place place(R"(<solid kind="Pad" xy="0 250" wh="400 100" bounce="0.8"/>)");
    Space space = place.Make();
    Ball& ball = space.Add({.radius = 0.5f}, {0, 3});
    float falls = 0, fell = 0, rose = -10;
    space.onTouch = [&](Ball& touching, const Piece&, Vec2 point) {
        CHECK(point.y == doctest::Approx(-2).epsilon(0.02));
        if (fell == 0) fell = falls, rose = touching.Velocity().y;
    };
    for (int i = 0; i < 2000; ++i) {
        falls = ball.Velocity().y;
        space.Step(0.02f);
    }
    CHECK(rose == doctest::Approx(-0.8 * fell).epsilon(0.05));
    CHECK(ball.Position().y == doctest::Approx(-1.5).epsilon(0.02));
    REQUIRE(ball.Normals().size() == 1);
    CHECK(ball.Normals()[0].y == doctest::Approx(1));

    space.SetSurface(space.All()[0], {});
    ball.Place({0, 3});
    fell = 0;
    for (int i = 0; i < 80; ++i) space.Step(0.02f);
    CHECK(ball.Position().y == doctest::Approx(-1.5).epsilon(0.02));
}

TEST_CASE("balls pass through each other where the game says so, and the same throws end the same") {
    const Place place(
        R"(<solid kind="Floor" xy="0 100" wh="900 20"/> <solid kind="Peg" xy="20 -300" r="30" bounce="0.5"/>)");
    const auto ends = [&](bool meet) {
        Space space = place.Make({.ballsMeet = meet, .steps = 2});
        const Ball& low = space.Add({.radius = 0.3f}, {0, 4});
        const Ball& high = space.Add({.radius = 0.3f}, {0, 5});
        for (int i = 0; i < 100; ++i) space.Step(0.02f);
        return std::pair{low.Position(), high.Position()};
    };
    CHECK(ends(true) == ends(true));
    CHECK(ends(true) != ends(false));
    CHECK(ends(false).first.y == doctest::Approx(ends(false).second.y).epsilon(0.01));
}

TEST_CASE("a held ball hangs until it is let go; on screens balls follow their space, and pieces their nodes") {
    SceneTree tree;
    Markup markup;
    markup.Read(
        "screen.xml",
        R"(<ui><item name="table"> <box wh="1000 1000"> <box id="belt" at="lb" wh="200 100"> <zone kind="Slot" at="ff" moves="1"/> </box>
        <box id="ball" wh="40 40"/> </box> </item></ui>)");
    Node& table = tree.Overlay().Add(markup.Make("table"));
    Layout::RebuildNow(table);
    table.SetPosition({300, 300});
    auto& view = table.Add<SpaceView>();
    Space& space = view.Fill({});
    std::string log;
    space.onEnter = [&log](Ball&, const Piece& piece) { log += piece.kind; };
    Ball& ball = space.Add({.radius = 0.2f}, {0, 0});
    ball.shown = Markup::Find(table, "ball");
    ball.Hold(true);
    const Vec2 middle = (table.WorldMatrix() * Vec2{});
    for (int i = 0; i < 10; ++i) tree.Step({0.02f, 0.02f});
    CHECK(ball.shown->WorldPosition().Flat() == middle);

    Node& belt = *Markup::Find(table, "belt");
    belt.GetFrame()->anchored.x = 400;  // below the ball now
    ball.Hold(false);
    for (int i = 0; i < 60 && log.empty(); ++i) tree.Step({0.02f, 0.02f});
    CHECK(log == "Slot");
    CHECK(ball.shown->WorldPosition().y < middle.y - 300);
}
