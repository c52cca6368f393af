#include "engine/app/Session.h"

#include <doctest/doctest.h>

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
    ~Shop() override { story += Purse::Instance().coins == 7 ? "shop " : "shop with a new purse "; }
};
struct Late : Singleton<Late> {
    ~Late() override { CHECK_THROWS_AS(Shop::Instance(), std::logic_error); }
};

Task<> Spend() {
    co_await Frames();
    Purse::Instance().coins -= 1;
}
Task<> Buy() {
    co_await Spend();
    story += "bought ";
}

}  // namespace

TEST_CASE("services last for one sign-in and end newest first; none comes back while they end") {
    Late::Instance();
    Purse::Instance().coins = 7;
    Shop::Instance();
    Session::End();
    CHECK(story == "shop purse ");
    CHECK(Purse::Instance().coins == 100);
    Session::End();
}

TEST_CASE("what a player's tasks were still at doesn't go on for the next player") {
    Buy().Start();
    Session::End();
    FrameWait::GoOnWithDue();
    CHECK(Purse::Instance().coins == 100);
    CHECK(story.find("bought") == std::string::npos);
    Session::End();
}
