/*
 * Tests the digging game twice: its board alone, over many random seeds, and the whole form, from
 * the first box to the gold arriving in the counter. The form's case runs frames by hand, because
 * the reward is stored at once but shown only after it has flown.
 */
#include "home/DigForTreasure.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/EnumMaterial.h"
#include "data/player/MemberCoins.h"
#include "engine/app/App.h"
#include "engine/base/Random.h"
#include "ui/OpenUIForm.h"
#include "ui/rewards/MaterialCounter.h"

using namespace kelvrax;

TEST_CASE("a treasure needs five boxes at least and seven at most") {
    std::set<int> needed;
    for (int seed = 0; seed < 500; ++seed) {
        engine::Random::Seed(seed);
        TreasureBoard board;
        int boxes = 0;
        for (; !board.Won(); ++boxes) board.Open();
        needed.insert(boxes);
    }
    // Equal sets prove both sides: no seed needs another number of boxes, and five, six and seven
    // do each occur.
    CHECK(needed == std::set{5, 6, 7});
}

TEST_CASE("whoever digs long enough finds gold, once, and then goes on") {
    Player file;
    int after = 0;
    OpenUIForm(EnumUIForm::HomeTopGold);
    const auto counter = MaterialCounter::Find(EnumMaterial::gold);
    REQUIRE(counter);
    OpenUIForm(EnumUIForm::DigForTreasure, UIDigForTreasureParam{[&] { ++after; }});
    const auto wait = [](int frames) {
        for (int i = 0; i < frames; ++i) {
            engine::App::Frame(0.05f);
            engine::App::FrameEnd();
        }
    };
    // Goes round the twelve boxes until the coins are no longer zero. The limit of 200 keeps a
    // game that is never won from looping forever.
    for (int box = 0; box < 200 && MemberDataManager::GetMemberCoin() == 0; ++box) {
        const auto views = GetUIForm(EnumUIForm::DigForTreasure)->Bind<List<int>>("treasureItemList").Views();
        // A box with this background showing is passed over, but its turn still runs a frame.
        const int trap = static_cast<int>(views[box % 12]->Bind<Node>("unCanClickBg").Active());
        if (!trap) views[box % 12]->Bind<Button>("unknownBox").Click();
        wait(1);
    }
    const auto won = MemberDataManager::GetMemberCoin();
    CHECK(won > 0);
    CHECK(counter->Seen() == 0);  // until it has flown there
    wait(60);
    REQUIRE(HasUIForm(EnumUIForm::CongratulateCommon));
    GetUIForm(EnumUIForm::CongratulateCommon)->Bind<Button>("tabBtn").Click();
    wait(60);
    // The callback given at opening has run exactly once, and closing the reward hasn't paid the
    // gold again.
    CHECK(after == 1);
    CHECK_FALSE(HasUIForm(EnumUIForm::DigForTreasure));
    CHECK(MemberDataManager::GetMemberCoin() == won);
    CHECK(counter->Seen() == won);
    engine::UIForms::CloseAll();
}
