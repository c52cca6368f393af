/*
 * Opens the pop-ups that show won rewards, waits for them to appear, taps them away and looks at
 * the flights this starts. A flight is a form of its own, recognised by the parameters it carries,
 * and the counters on the home screen change when it lands. The pop-ups accept a tap after their
 * opening animation, so the cases wait before they tap. Distances are measured in layout units
 * from the middle of the screen, independent of its size in pixels.
 */
#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "data/EnumMaterial.h"
#include "data/player/MemberCoins.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/GameTables.h"
#include "data/tables/store/DataStore.h"
#include "engine/app/App.h"
#include "engine/draw/Image.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/ScrollView.h"
#include "events/summon/SummonReveal.h"
#include "framework/events/ShopEvents.h"
#include "heroes/SignedIn.h"
#include "ui/OpenUIForm.h"
#include "ui/params/RewardParams.h"
#include "ui/rewards/RewardFly.h"
#include "ui/rewards/ShowRewards.h"

using namespace kelvrax;

namespace {

struct Screens {
    PlayerFile file;

    // The tables come first, as the counters and rewards rely on them. The counters must be open
    // before coins are added, so that they still show the old amount.
    Screens() {
        LoadGameTables();
        OpenUIForm(EnumUIForm::HomeTopGold);  // counts coins and gems
        Wait(0.1f);
    }
    ~Screens() { engine::UIForms::CloseAll(); }

    static void Wait(float seconds) {
        // Time runs at 50 frames a second and is rounded: 0.55 seconds give 28 frames, or 0.56
        // seconds.
        for (int i = 0; i < std::lround(seconds * 50); ++i) {
            // Both calls are made for every frame, so that work left to the end of a frame is done
            // as well.
            engine::App::Frame(0.02f);
            engine::App::FrameEnd();
        }
    }
    static Node* In(EnumUIForm form, const char* id) { return Markup::Find(GetUIForm(form)->GetNode(), id); }
};

int FromMiddle(engine::Vec2 pixels) {  // of the screen, to the right
    return static_cast<int>(std::lround((pixels.x - engine::Screen::Pixels().x / 2) / engine::Screen::PixelsPerUnit()));
}

// Forms that carry other parameters are passed over. The starts are listed in the order in which
// the forms are held.
std::vector<int> Flights() {  // where they start
    std::vector<int> starts;
    for (const auto* form : engine::UIForms::All())
        if (const auto* flight = form->GetUserData().Get<UIFlyMaterialParam>())
            starts.push_back(FromMiddle(flight->BeginPos));
    return starts;
}

}  // namespace

TEST_CASE("what a pop-up shows is counted when it has flown to its counter") {
    for (const EnumUIForm popup :
         {EnumUIForm::CongratulateCommon, EnumUIForm::CongratulateMore, EnumUIForm::Notification}) {
        Screens screens;
        // The player owns the coins before the pop-up opens, yet the counter has to stay at 0
        // until the flight arrives.
        MemberDataManager::AddMemberCoin(500);
        const auto rewards = RewardUtil::Read("1002&500");
        if (popup == EnumUIForm::CongratulateCommon)
            ShowRewards(rewards);
        else
            OpenUIForm(popup, CongratulateMoreParam{.Rewards = rewards, .IsAni = true});
        const auto counted = [] { return Screens::In(EnumUIForm::HomeTopGold, "txtGold")->Get<Label>()->Text(); };
        Screens::Wait(0.8f);
        CHECK(counted() == "0");
        Tap(popup, "tabBtn");
        // Just after the tap the coins are still on their way; three seconds more are enough for
        // them to land.
        Screens::Wait(0.1f);
        CHECK(counted() == "0");
        Screens::Wait(3);
        CHECK(counted() == "500");
    }
}

TEST_CASE("a tap between many rewards goes on as well, and one on the ribbon above them") {
    Screens screens;
    std::vector<RewardsDto> rewards;
    // Seven of each kind make 21 rewards, enough to fill the scrolling list instead of a single
    // row.
    for (const char* one : {"1002&5", "1001&2", "4004&3"})
        for (int i = 0; i < 7; ++i) rewards.push_back(RewardUtil::Read(one).front());
    ShowRewards(rewards);
    Screens::Wait(1.5f);
    const Node& list = *Screens::In(EnumUIForm::CongratulateCommon, "showScroll");
    // A point 12 units inside the left edge, at half height, lies beside the icons. It is turned
    // from the list's own space into world space, which the pointer works in.
    const engine::Vec2 gap = list.WorldMatrix() * engine::Vec2{list.LocalRect().x + 12, list.LocalRect().Center().y};
    const Node& ribbon = *Screens::In(EnumUIForm::CongratulateCommon, "title1");
    const engine::Pointer finger(engine::App::Tree());
    CHECK(finger.TargetUnder(ribbon.WorldMatrix() * ribbon.LocalRect().Center()));
    engine::PointerTarget* under = finger.TargetUnder(gap);
    REQUIRE(under);
    // The click goes to whatever lies under the finger, not to a node chosen by name, so something
    // covering the tap area would make this fail.
    under->OnPointerClick({});
    CHECK_FALSE(HasUIForm(EnumUIForm::CongratulateCommon));
}

TEST_CASE("a pop-up shows what was won, and a tap sends coins and gems to their counters once") {
    Screens screens;
    int seen = 0;
    // The callback throws on purpose. The pop-up must be closed and its flights started all the
    // same.
    ShowRewards(RewardUtil::Read("1002&500#1001&20#4004&3"), [&] {
        ++seen;
        throw std::runtime_error("the next screen is missing");
    });
    Node* list = Screens::In(EnumUIForm::CongratulateCommon, "objList");
    CHECK_FALSE(Screens::In(EnumUIForm::CongratulateCommon, "tabBtn")->Active());
    Screens::Wait(0.8f);
    REQUIRE(list->ChildCount() == 3);
    std::string shown;
    for (std::size_t i = 0; i < 3; ++i) {
        Node& view = list->Child(i);
        shown += Markup::Find(view, "imgIcon")->Get<engine::Image>()->GetSprite()->name + " " +
                 Markup::Find(view, "txtNum")->Get<Label>()->Text() + "; ";
    }
    // The order isn't that of the input: 1002 was given before 1001, so the pop-up sorts what it
    // shows.
    CHECK(shown == "item.1001 x20; item.1002 x500; item.4004 x3; ");

    Node& tap = *Screens::In(EnumUIForm::CongratulateCommon, "tabBtn");
    CHECK(tap.Active());
    tap.Get<Button>()->Click();
    // A second click on the same button must neither call back nor send the rewards again.
    tap.Get<Button>()->Click();
    CHECK_FALSE(HasUIForm(EnumUIForm::CongratulateCommon));
    CHECK(seen == 1);
    // The flights are 112 units apart and centred among themselves, so two start at -56 and 56.
    // The third reward, 4004, doesn't fly and takes no place.
    CHECK(Flights() == std::vector<int>{-56, 56});
}

TEST_CASE("a pop-up can keep its rewards, send them from one place or tell the level boxes") {
    const struct {
        UICongratulateCommonParam param;
        std::vector<int> flights;
        int boxes;
    } cases[] = {
        {{.IsAni = false}, {}, 0},
        {{.IsAni = true, .HasMergeRewards = true}, {0, 112}, 0},
        {{.IsAni = true, .Sence = "LevelBox"}, {-56, 56}, 1},
    };
    // The case is copied, since the rewards are filled in before the form opens.
    for (auto [param, flights, boxes] : cases) {
        Screens screens;
        int heard = 0;
        engine::Scope scope;
        scope.On<LevelBoxChangeEventArgs>([&](const LevelBoxChangeEventArgs&) { ++heard; });
        param.RewardsDtos = RewardUtil::Read("1002&500#1001&20");
        OpenUIForm(EnumUIForm::CongratulateCommon, param);
        Screens::Wait(0.8f);
        Tap(EnumUIForm::CongratulateCommon, "tabBtn");
        CHECK(Flights() == flights);
        // Two frames give the event time to reach its listener; it isn't expected at the moment of
        // the tap.
        Screens::Wait(0.04f);
        CHECK(heard == boxes);
    }
}

TEST_CASE("flights that were prepared leave in place of the rewards, and what can't fly leaves no gap") {
    Screens screens;
    UICongratulateCommonParam param{.RewardsDtos = RewardUtil::Read("1002&500#1001&20"), .IsAni = true};
    param.IsNewFlyReward = true;
    // The middle one of the three can't fly. Gold and gem must close ranks around the centre, at
    // -56 and 56, rather than leave a hole at 0.
    for (const int material : {EnumMaterial::gold, EnumMaterial::StoneFire, EnumMaterial::gem})
        param.FlyRewardParams.push_back({.Reward = RewardUtil::GetMaterialReward(material, 5)});
    OpenUIForm(EnumUIForm::CongratulateCommon, param);
    Screens::Wait(0.8f);
    Tap(EnumUIForm::CongratulateCommon, "tabBtn");
    // Prepared flights carry FlyRewardParam, which Flights doesn't look for. Finding none here
    // shows that the usual ones weren't sent in addition.
    CHECK(Flights().empty());
    std::string prepared;
    for (const auto* form : engine::UIForms::All())
        if (const auto* flight = form->GetUserData().Get<FlyRewardParam>())
            prepared += flight->Reward.PropCode + " at " + std::to_string(FromMiddle(flight->BeginPos)) + "; ";
    CHECK(prepared == "1002 at -56; 1001 at 56; ");
}

TEST_CASE("a first purchase shows its bonus, and only what was paid for flies") {
    Screens screens;
    // The first gem pack is copied, so the bonus of 30 is set without touching the table.
    StoreData gems(**GetData<DataStore>().getGemData().begin());
    gems.IsFirstRecharge = true;
    gems.ExtraNum = 30;
    OpenUIForm(EnumUIForm::Congratulate, gems);
    Screens::Wait(0.8f);
    Node* list = Screens::In(EnumUIForm::Congratulate, "objList");
    REQUIRE(list->ChildCount() == 1);
    CHECK(Markup::Find(list->Child(0), "txtNum")->Get<Label>()->Text() ==
          "x" + std::to_string(gems.Num() + gems.ExtraNum));
    Tap(EnumUIForm::Congratulate, "tabBtn");
    const auto* flight = GetUIForm(EnumUIForm::RewardFly)->GetUserData().Get<UIFlyMaterialParam>();
    // The pop-up shows Num + 30 as one amount, but the flight carries Num alone.
    CHECK(flight->RewardsDtos.GetCount() == gems.Num());
}

TEST_CASE("many rewards have views only where they are seen, and all money among them flies") {
    Screens screens;
    std::vector<RewardsDto> rewards(400, RewardUtil::GetMaterialReward(4004, 1));
    // A single gem reward among 400 must still be found, and as the only flight it starts at 0.
    rewards.back() = RewardUtil::GetMaterialReward(EnumMaterial::gem, 5);
    OpenUIForm(EnumUIForm::CongratulateMore, CongratulateMoreParam{.Rewards = rewards, .IsAni = true});
    Screens::Wait(0.8f);
    const std::size_t views = Screens::In(EnumUIForm::CongratulateMore, "container")->GetAllInChildren<View>().size();
    // The bounds leave room for changes of the layout, yet 400 rewards with a view each would be
    // far beyond them.
    CHECK(views > 12);
    CHECK(views < 40);
    Tap(EnumUIForm::CongratulateMore, "tabBtn");
    CHECK(Flights() == std::vector<int>{0});
}

TEST_CASE("what was in a level box appears piece by piece, the last of it in sight") {
    Screens screens;
    LevelBoxDto box{.rewards = std::vector<RewardsDto>(24, RewardUtil::GetMaterialReward(4004, 1))};
    OpenUIForm(EnumUIForm::LevelBoxCongratulate, LevelBoxparam{box});
    Node& list = *Screens::In(EnumUIForm::LevelBoxCongratulate, "objContent");
    const Node& tap = *Screens::In(EnumUIForm::LevelBoxCongratulate, "tabBtn");
    std::string shown;
    for (int i = 0; i < 4; ++i) {
        Screens::Wait(i == 0 ? 0.55f : 0.7f);
        // Each step notes how many pieces are there, with "!" once a tap is accepted. About one
        // piece appears in 0.1 seconds: none after 0.56, 6 after 1.26, 14 after 1.96 and 21 after
        // 2.66, so no tap counts yet.
        shown += std::to_string(list.ChildCount()) + (tap.Active() ? "! " : " ");
    }
    CHECK(shown == "0 6 14 21 ");
    Screens::Wait(0.5f);
    CHECK(list.ChildCount() == 24);
    CHECK(tap.Active());
    const auto& scroll = *Screens::In(EnumUIForm::LevelBoxCongratulate, "scrollRect")->Get<engine::ScrollView>();
    // The list has followed its last piece; an offset within about a tenth of the full range is
    // close enough.
    CHECK(scroll.Offset().y == doctest::Approx(scroll.Range().y).epsilon(0.1));
    Tap(EnumUIForm::LevelBoxCongratulate, "tabBtn");
    CHECK_FALSE(HasUIForm(EnumUIForm::LevelBoxCongratulate));
}

TEST_CASE("what a single relic summon brings flies to its counter, as after ten") {
    const Screens screens;
    OpenUIForm(EnumUIForm::RelicLimitedSummonUI,
               RelicLimitedSummonUIOneOpenParam{.IsSkip = true, .RewardsDtos = RewardUtil::Read("1002&500")});
    Tap(EnumUIForm::RelicLimitedSummonUI, "btnClose");
    CHECK(Flights() == std::vector{0});
}
