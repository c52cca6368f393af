/*
 * Looks at quests as the player sees them: the text of a row's progress, the taking of
 * achievements and the content of chests. The first test shows rows made by hand, and the others
 * send events to a signed-in player and read the opened pages.
 */
#include <doctest/doctest.h>

#include "data/TaskEnums.h"
#include "data/player/Dots.h"
#include "data/player/tasks/MemberTasks.h"
#include "heroes/SignedIn.h"
#include "home/quests/QuestItems.h"

using namespace kelvrax;

TEST_CASE("a quest counts up to its goal, however much more was done") {
    const PlayerFile file;
    LoadGameTables();
    engine::Scope owner;
    constexpr int Row = 4000147;
    // The count is cut to the goal before it is written, so 1,000,000 of 800 reads 800/800 and not
    // 1000k. Large goals are shortened to thousands, while 13960 of 14000 is still written in
    // full.
    const std::tuple<int, int, const char*> cases[] = {{300, 800, "300/800"},
                                                       {800, 800, "800/800"},
                                                       {1'000'000, 800, "800/800"},
                                                       {13'960, 14'000, "13960/14000"},
                                                       {950'000, 2'000'000, "950k/2000k"}};
    for (const auto& [done, goal, text] : cases) {
        const QuestRow row{.Quest = {.NowCondition = done, .TotalCondition = goal}};
        const auto view = owner.ShowItem<QuestItem>(Row, engine::App::Tree().Overlay(), row);
        REQUIRE(view);
        CHECK(Markup::Find(view->GetNode(), "txtDone")->Get<Label>()->Text() == text);
    }
}

TEST_CASE("achievements that are done are taken on a page of their own, and their next steps show") {
    SignedIn player;
    // The component must exist before the event is fired, so that it is there to count it.
    TaskComponent::Instance();
    // 45 kills pass the steps of 10 and 40, but the row first shows the lowest one that wasn't
    // taken, as 10/10.
    engine::Events::FireNow(TaskRenewEventArgs{{{45, TaskEnums::TotalKillBosses}}});  // the steps: 10, 40, 90
    OpenUIForm(EnumUIForm::HomeQuest, OpenQuestUIParam{.Type = 3});
    const auto& rows = *SignedIn::Part(EnumUIForm::HomeQuest, "listFeats").Get<engine::ViewList>();
    const auto shown = [&](const char* progress) {
        return std::ranges::count_if(rows.Views(), [=](const View* row) {
            return Markup::Find(row->GetNode(), "txtDone")->Get<Label>()->Text() == progress;
        });
    };
    CHECK(rows.Count() == 12);
    CHECK(shown("10/10") == 1);
    Tap(rows.Views().front()->GetNode(), "btnTake");
    // A single tap moves the row past both finished steps to the one of 90, which stays open at
    // 45.
    CHECK(shown("45/90") == 1);
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::gem) == 40);
    CHECK_FALSE(SignedIn::Part(EnumUIForm::HomeQuest, "tipFeats").Active());
}

TEST_CASE("what is in a chest can be looked at for as long as the player likes") {
    SignedIn player;
    TaskComponent::Instance();
    // The daily boxes arrive through a task, so the test waits for them before it opens a page
    // that lists them.
    const auto ask = []() -> engine::Task<> { co_await DailyController::refreshDailyBox(); };
    ask().Start();
    REQUIRE(SignedIn::Comes([] { return !DailyController::Boxes().empty(); }));
    ServerTimeComponent::SetServerTime(ServerTimeComponent::GetServerTime());  // a newcomer's week asks for it
    using enum EnumUIForm;
    // Each entry names a form, the list of boxes on it, the button inside a box and the node that
    // shows what the box holds.
    const struct {
        EnumUIForm form;
        const char *boxes, *button, *content;
    } pages[] = {{HomeQuest, "boxesDaily", "btnBox", "boxDetailInfo"},
                 {HomeQuest, "boxesSign", "ClickIt", "boxDetailInfo"},
                 {HomeNewbie, "boxBtnList", "BoxBtn", "BoxRewardOne"},
                 {LuckyWheel, "allBox", "clickBox", "info"}};
    for (const auto& page : pages) {
        CAPTURE(std::string(page.boxes));
        OpenUIForm(page.form);
        SignedIn::Frames();
        // The last box is looked up again on every use, because a refresh may have replaced the
        // views since the tap.
        const auto last = [&] { return SignedIn::Part(page.form, page.boxes).Get<engine::ViewList>()->Views().back(); };
        Tap(last()->GetNode(), page.button);
        // The event makes open pages refresh although nothing they show has changed. The content
        // that was opened must survive that.
        engine::FireNow(PlayerChangedEventArgs{});  // nothing that the page shows
        SignedIn::Frames();
        CHECK(Markup::Find(last()->GetNode(), page.content)->Active());
    }
}
