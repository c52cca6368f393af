#include "engine/app/Session.h"

#include <doctest/doctest.h>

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
