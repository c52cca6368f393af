/*
 * Puts the ranking template into a small form made for the test, hands it rows and times, and
 * looks at which of its nodes are active. The form is described by markup read at run time and
 * found by its id, so class, name and id have to agree. Time is moved by setting the server's
 * clock, while frames let the running display notice it.
 */
#include "ui/people/CommonRankTemplate.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "engine/app/App.h"
#include "framework/ServerTimeComponent.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

namespace {

// The same number stands in the markup below; OpenUIForm finds the form by it.
constexpr int TestRankId = 999001;

class TestRank final : public Form<> {
public:
    UI_NODE(CommonRankTemplate, adjust);
    Node& operator[](const char* id) { return Bind<Node>(id); }
    std::size_t Rows(const char* id) { return Bind<List<RankRow>>(id).Views().size(); }
};
REGISTER_FORM(TestRank);

struct Screen {
    Player player;
    TestRank* form = nullptr;

    Screen() {
        Markup& markup = Markup::Game();
        // The markup is shared by the cases, so the form is read once and found there the next
        // time.
        if (!markup.Has("TestRank"))
            markup.Read("test",
                        "<ui><form name=\"TestRank\" id=\"999001\" group=\"window\">"
                        "<miniDualRanks cut=\"244\" low=\"96\" top=\"124\"/></form></ui>");
        form = dynamic_cast<TestRank*>(&*OpenUIForm(TestRankId));
    }
    ~Screen() { engine::UIForms::CloseAll(); }
};

RankRow Somebody(int place) {
    return {.place = place, .who = {.memberId = place, .name = "Ann"}, .points = "5"};
}

}  // namespace

TEST_CASE("A ranking has a podium, a list and the own row, and says when it is empty") {
    Screen screen;
    TestRank& form = *screen.form;
    // Two rows fill the first two places of the podium, so the third stays empty.
    form.adjust.Show({.rows = {Somebody(1), Somebody(2)}, .mine = Somebody(2)});
    CHECK(form.Rows("top1") == 1);
    CHECK(form.Rows("top3") == 0);
    CHECK(form["selfObj"].Active());
    CHECK_FALSE(form["tabGroup"].Active());
    CHECK_FALSE(form["noDataMask"].Active());
    // The second ranking brings the tabs. The own row is given but must stay hidden, since there
    // are no rows, and the podium must lose its earlier view.
    form.adjust.Show({.mine = Somebody(2)}, RankingData{});
    CHECK(form.Rows("top1") == 0);
    CHECK(form["noDataMask"].Active());
    CHECK_FALSE(form["selfObj"].Active());
    CHECK(form["tabGroup"].Active());

    CHECK(PlaceText(-1, 100) == "--");
    CHECK(PlaceText(100, 100) == "100");
    // The limit itself is still shown as a number; from one place beyond it, the limit gets a
    // plus.
    CHECK(PlaceText(101, 100) == "100+");
}

TEST_CASE("The clock runs to the end of a ranking, then until it closes") {
    Screen screen;
    TestRank& form = *screen.form;
    const std::int64_t now = ServerTimeComponent::GetMillisecondTimestamp();
    const auto wait = [](int seconds) {
        for (int i = 0; i < seconds * 2; ++i) engine::App::Frame(0.5f);
    };
    form.adjust.RefreshTimeInfo(0, 0);
    CHECK_FALSE(form["timeRow"].Active());
    form.adjust.RefreshTimeInfo(now + 3000, now + 100'000);
    CHECK(form["timeNode"].Active());
    // The clock jumps past the end at 3 seconds but stays before the close at 100, so the display
    // has to change over by itself during the frames that follow.
    ServerTimeComponent::SetServerTime(DateTime(std::chrono::milliseconds(now + 5000)));
    wait(2);
    CHECK_FALSE(form["timeNode"].Active());
    CHECK(form["finishNode"].Active());
    // Both times have passed now, so the refresh hides the whole row.
    ServerTimeComponent::SetServerTime(DateTime(std::chrono::milliseconds(now + 200'000)));
    form.adjust.RefreshTimeInfo(now + 3000, now + 100'000);
    CHECK_FALSE(form["timeRow"].Active());
}
