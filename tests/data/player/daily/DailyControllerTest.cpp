/*
 * Checks the sign-in boxes, from opening and claiming them to the start of the next cycle, with
 * and without a server, and the page that shows them. Comer moves the clock on day by day, signs
 * in and writes the boxes' state as a short string. Claims change the local state at once, while
 * the next cycle has to come from the server, so HttpPeer::Settle follows a claim before the boxes
 * are looked at again.
 */
#include "data/player/daily/DailyController.h"

#include <doctest/doctest.h>

#include "commerce/daily/HomeDailyNew.h"
#include "data/player/Dots.h"
#include "data/player/daily/SignIn.h"
#include "store/GiftShop.h"

using namespace kelvrax;

namespace {

// Somebody who signs in at the server, day by day.
struct Comer : GiftShop {
    Comer() {
        Sign(0);
        Ask();
    }
    static bool Ask() {
        bool isThere = false;
        // The lambda captures nothing and gets the address as a parameter, which the coroutine
        // keeps in its own frame; a capture would live in the closure instead. Run has to finish
        // the coroutine before isThere is returned.
        const auto ask = [](bool* there) -> engine::Task<> { *there = co_await DailyController::refreshDailyBox(); };
        Run(ask(&isThere));
        return isThere;
    }
    void Sign(int days) {
        for (; days > 0; --days) {
            // The date moves before signing, because a sign-in has to give a reward and so needs a
            // day of its own.
            today_ += std::chrono::days(1);
            ServerTimeComponent::SetServerTime(today_);
            CHECK_FALSE(SignIn::Sign().empty());
        }
    }
    static std::string Look() {  // of the boxes: taken, open, shut
        std::string look;
        for (const DailyBoxDto& box : DailyController::Boxes())
            look += box.ReviceType ? '+' : box.CanRevcice ? 'o' : '.';
        return look;
    }

private:
    DateTime today_ = DateTimeUtility::Parse("2027-01-04 12:00:00");
};

}  // namespace

TEST_CASE("each box opens after so many days and is taken once, one after the other; then the next cycle begins") {
    Comer ann;
    CHECK(Comer::Look() == ".....");
    ann.Sign(7);
    CHECK(Comer::Look() == "oo...");
    // A copy from before the claims. Its first box still counts as not taken when it is claimed
    // again below, so the refusal has to come from the controller's own state.
    const std::vector<DailyBoxDto> boxes = DailyController::Boxes();
    CHECK(DailyController::Claim(boxes[1], 1).empty());  // not before the first
    const auto before = GiftShop::Goods();
    const std::vector<RewardsDto> given = DailyController::Claim(boxes[0], 2);
    CHECK(given.front().GetCount() == 2 * boxes[0].RewardsDtos.front().GetCount());
    CHECK(DailyController::Claim(boxes[0], 1).empty());
    CHECK(GiftShop::Goods() != before);
    CHECK(Comer::Look() == "+o...");
    ann.Sign(21);
    while (const auto box = DailyController::Next()) {
        // Once the new cycle has come, Next gives its first box, which is still shut. The empty
        // claim then ends the loop, which would otherwise go on asking for the same box.
        if (DailyController::Claim(*box, 1).empty()) break;
        HttpPeer::Settle();
    }
    CHECK(Comer::Look() == ".....");
    CHECK(DailyController::Days() == 0);
}

TEST_CASE("without the server the week goes on, and a finished cycle stays until the next one has come") {
    Comer ann;
    ann.Sign(28);
    // Set after the 28 days, so the boxes are already there and just the claims and the request
    // for a new cycle meet a dead address.
    Requests::SetBaseUrl("http://127.0.0.1:1");
    while (const auto box = DailyController::Next()) {
        if (DailyController::Claim(*box, 1).empty()) break;
        HttpPeer::Settle();
    }
    CHECK(Comer::Look() == "+++++");
    CHECK_FALSE(Comer::Ask());
    ann.Sign(1);
    CHECK(Comer::Look() == "+++++");
}

TEST_CASE("what a later box holds can be looked at for as long as the player likes") {
    const Comer ann;
    constexpr int Page = 1119;
    // A cast to a reference throws if the form is of another type, so the case fails here and not
    // at a later use.
    auto& page = dynamic_cast<HomeDailyNew&>(*OpenUIForm(Page));
    page.OpenBox(DailyController::Boxes().back());
    const auto& about = *Markup::Find(page.GetNode(), "description")->Get<Label>();
    const std::string last = about.Text();
    engine::FireNow(PlayerChangedEventArgs{});  // nothing that the page shows
    CHECK(about.Text() == last);
}

TEST_CASE("a new cycle is shown from its first box on, also to who has just taken the last one of the old") {
    Comer ann;
    ann.Sign(28);
    const auto page = OpenUIForm(1119);
    while (const auto box = DailyController::Next()) {
        if (DailyController::Claim(*box, 1).empty()) break;
        // Fired before Settle, so the open page also has to cope with the moment when the last box
        // is taken and no new one has come.
        engine::FireNow(PlayerChangedEventArgs{});
        HttpPeer::Settle();
    }
    REQUIRE(Comer::Look() == ".....");
    engine::FireNow(PlayerChangedEventArgs{});
    const std::string first = std::to_string(DailyController::Next()->Days);
    CHECK(Markup::Find(page->GetNode(), "description")->Get<Label>()->Text().find(first) != std::string::npos);
}
