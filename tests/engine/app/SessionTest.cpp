/*
 * Ends sessions while services and tasks are alive, and checks what is destroyed, in which order,
 * and what still runs. Singletons are made at their first Instance() call, so the order of those
 * calls in a test decides the order of their end. Destructors and tasks report through one shared
 * string.
 */
#include "engine/app/Session.h"

#include <doctest/doctest.h>

#include "engine/base/Clock.h"
#include "engine/motion/Completion.h"
#include "engine/motion/Waits.h"

using namespace kelvrax::engine;

namespace {

std::string story;

struct Purse : Singleton<Purse> {
    void InitData() override { coins = 100; }
    ~Purse() override { story += "purse "; }
    int coins = 0;
};
struct Shop : Singleton<Shop> {
    // Shop was made after Purse and so ends before it; it must still find the 7 coins, not a new
    // purse with 100.
    ~Shop() override { story += Purse::Instance().coins == 7 ? "shop " : "shop with a new purse "; }
};
struct Late : Singleton<Late> {
    // Made first and so destroyed last, when Shop is already gone. Asking for it then must throw
    // rather than make another.
    ~Late() override { CHECK_THROWS_AS(Shop::Instance(), std::logic_error); }
};

// The clock has to move first, then the tasks waiting for a frame are resumed.
void NextFrame() {
    Clock::Advance(0.1f);
    FrameWait::GoOnWithDue();
}

Task<> Spend() {
    co_await Frames();
    Purse::Instance().coins -= 1;
}
Task<> Buy() {
    co_await Spend();
    story += "bought ";
}

struct Clerk : Singleton<Clerk> {
    Task<> Pack() {
        co_await Frames();
        story += "packed ";
    }
    Task<> Serve() { co_await Pack(); }
    // Owned by the service whose own members the tasks run in, so they must end together with it.
    Routines routines;
};

// Goes on with whoever waits, once its own work is given up.
struct Leaving {
    Completion<> gone;
    ~Leaving() { gone.Set(); }
};
Task<> Lead(Completion<> gone) {
    const Leaving leaving{gone};
    co_await Frames();
}
Task<> Follow(Completion<> gone) {
    co_await gone;
    story += "followed ";
}

}  // namespace

TEST_CASE("services last for one sign-in and end newest first; none comes back while they end") {
    story.clear();
    Late::Instance();
    Purse::Instance().coins = 7;
    Shop::Instance();
    Session::End();
    CHECK(story == "shop purse ");
    CHECK(Purse::Instance().coins == 100);
    // Ends the purse that the check above has just made, so that it doesn't last into another
    // test.
    Session::End();
}

TEST_CASE("what a player's tasks were still at doesn't go on for the next player, nor on services that are gone") {
    story.clear();
    Buy().Start();
    Clerk::Instance().routines.Start(Clerk::Instance().Serve());
    Session::End();
    NextFrame();
    // Had Spend gone on after the frame, this would be 99.
    CHECK(Purse::Instance().coins == 100);
    CHECK(story.find("bought") == std::string::npos);
    CHECK(story.find("packed") == std::string::npos);
    Session::End();
}

TEST_CASE("a task that ends because another one is broken off isn't broken off again") {
    story.clear();
    const Completion<> gone;
    // Breaking off Lead destroys its local Leaving, which sets gone and lets Follow run to its end
    // while the session is still ending.
    Lead(gone).Start();
    Follow(gone).Start();
    Session::End();
    CHECK(story == "followed ");
}
