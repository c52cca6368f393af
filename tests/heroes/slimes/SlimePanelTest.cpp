/*
 * Drives the slime panels through a small form written in markup here, on top of game tables and a
 * signed-in player. A case makes a Page with a number of stars, opens the form, clicks nodes by
 * their ids and reads back texts, greying and the marks on list rows. Page's constructor has to
 * come before Open, because it chooses the server type, stores the slime's stars and reads the
 * layout. The stored player data and the tables are shared state, so changes made behind an open
 * page show only after frames have been run by hand.
 */
#include "heroes/slimes/SlimePanel.h"

#include <doctest/doctest.h>

#include "data/player/MemberCoins.h"
#include "data/player/boosts/PrivilegeSource.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/slimes/SlimeCores.h"
#include "data/tables/heroes/DataTower.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Toggle.h"
#include "framework/CrossDayComponent.h"
#include "heroes/SignedIn.h"
#include "ui/Form.h"

using namespace kelvrax;

namespace {

constexpr int Slime = 109;  // it has five skills
// The id must equal the number that Page::Open passes to OpenUIForm, and the name must equal the
// class registered below, or the form can't be found.
constexpr const char* Layout = R"(<ui><form name="TestSlimePage" id="1990311" group="Pop">
    <row id="skillBar" item="SlimeHomeSkillBar"/> <row id="pageStar" item="SlimeStarUpView" wh="900 700"/>
    <row id="pageCore" item="SlimeCoreView" wh="900 700"/></form></ui>)";

// Its bool parameter is the argument of Page::Open, handed on to ShowSlimePanels to choose between
// playing and only looking.
class TestSlimePage final : public Form<bool> {  // only to look at
    void OnOpen() override {
        const TowerDataDto* slime = MemberDataManager::GetTowerInfoById(Slime);
        // If the player has no record of the slime, the panels get a bare one with nothing but its
        // id set.
        ShowSlimePanels(*this, slime ? *slime : TowerDataDto{.TowerId = Slime}, Param());
    }
};
REGISTER_FORM(TestSlimePage);

struct Page : SignedIn {
    explicit Page(int stars) {
        // The expectations in these cases are for server type 2. The tables outlive a Page, so the
        // destructor sets type 1 again for whatever runs next.
        GetData<DataTower>().InitServerType(2);
        MemberDataManager::SetTowerInfoById(Slime, [=](TowerDataDto& slime) {
            slime.Unlock = true;
            slime.StarLevel = stars;
        });
        // The game's markup is shared between cases, so only the first Page reads the layout.
        if (!Markup::Game().Has("TestSlimePage")) Markup::Game().Read("test", Layout);
    }
    // This body runs before the SignedIn base is destroyed, so forms are closed while the player
    // they show still exists.
    ~Page() {
        engine::UIForms::CloseAll();
        GetData<DataTower>().InitServerType(1);
    }
    void Open(bool isOnlyShow = false) { form = OpenUIForm(1990311, isOnlyShow); }
    // Needs an earlier Open and an id that exists in the form, as the found node is dereferenced
    // directly.
    Node& operator[](std::string_view id) const { return *form->GetNode().FindAnywhere(id); }
    std::vector<View*> Rows(std::string_view list) const { return (*this)[list].Get<engine::ViewList>()->Views(); }
    // The mark must exist in each row, shown or not, because only its active flag is tested.
    int Count(std::string_view list, std::string_view mark) const {  // of rows that show it
        return static_cast<int>(std::ranges::count_if(
            Rows(list), [&](const View* row) { return Markup::Find(row->GetNode(), mark)->Active(); }));
    }

    // Empty until Open, and replaced when a page is opened a second time.
    Ref<engine::UIForm> form;
};

}  // namespace

TEST_CASE("a star is paid with shards, and its row opens once the player has seen what it brings") {
    Page page(0);
    const int shards = GetData<DataTower>().GetTowerData(Slime)->ShardMaterialId;
    // Twelve shards against a price of 10 leave 2, which the later check finds in a warning colour
    // beside the next price of 30.
    MaterialDataManager::AddMaterialCount(shards, 12);
    page.Open();
    CHECK(page["starUpCostText"].Get<Label>()->Text() == "12/10");
    CHECK(page.Count("slimeStarUpItems", "lockBg") == 10);
    page["starUpButton"].Get<Button>()->Click();
    // The star is granted by an answer that arrives later, so frames are run inside the wait until
    // the success form appears.
    REQUIRE(HttpPeer::WaitFor([] {
        engine::App::Frame(0.05f);
        return HasUIForm(EnumUIForm::SlimeStarUpSuccessV2);
    }));
    CHECK(page["starUpCostText"].Get<Label>()->Text() == "<color=#ff8859>2</color>/30");
    // The star is already paid for, yet the ten rows stay locked while the success form is open.
    CHECK(page.Count("slimeStarUpItems", "lockBg") == 10);
    Node& success = GetUIForm(EnumUIForm::SlimeStarUpSuccessV2)->GetNode();
    Markup::Find(success, "btnTap")->Get<Button>()->Click();
    CHECK(HasUIForm(EnumUIForm::SlimeStarUpSuccessV2));  // not before it has been seen
    // Sixty frames of 0.05 make three seconds, after which the same tap closes the form.
    for (int i = 0; i < 60; ++i) engine::App::Frame(0.05f);
    Markup::Find(success, "btnTap")->Get<Button>()->Click();
    CHECK_FALSE(HasUIForm(EnumUIForm::SlimeStarUpSuccessV2));
    for (int i = 0; i < 20; ++i) engine::App::Frame(0.05f);
    // One of the ten rows has opened, and the first star has also made one core slot ready to
    // activate.
    CHECK(page.Count("slimeStarUpItems", "lockBg") == 9);
    CHECK(page.Count("slimeCoreItems", "UnlockButton") == 1);
}

TEST_CASE("the player activates cores and locks them; who only looks sees what they need") {
    Page page(3);
    MemberDataManager::AddMemberCoin(1'000'000);
    MaterialDataManager::AddMaterialCount(EnumMaterial::ResonanceStone, 1000);
    page.Open();
    // Refining is greyed out as long as no core has been activated.
    CHECK(page["refineBtn"].Grey() == 1);
    // With three stars, two of the five slots can be activated and the other three are still
    // locked.
    CHECK(page.Count("slimeCoreItems", "UnlockButton") == 2);
    CHECK(page.Count("slimeCoreItems", "lockBg") == 3);
    Node& first = page.Rows("slimeCoreItems").front()->GetNode();
    const Node& activate = *Markup::Find(first, "UnlockButton");
    // The centre is worked out before the click, since the click changes what the row shows at
    // that point.
    const engine::Vec2 finger = activate.WorldMatrix() * activate.LocalRect().Center();
    activate.Get<Button>()->Click();
    engine::App::Frame(0.05f);
    CHECK(page.Count("slimeCoreItems", "iconParent") == 1);
    // Asks what a second tap on the same spot would hit. Nothing at all is accepted too, and
    // counts as an empty name.
    const auto* under = engine::Pointer(engine::App::Tree()).TargetUnder(finger);
    CHECK((under ? under->GetNode().Name() : "") != "lockToggle");  // a second tap doesn't lock it
    // Unlocked comes first: one free core makes refining possible, and locking that only active
    // core greys the button again.
    for (const bool locked : {false, true}) {
        Markup::Find(first, "lockToggle")->Get<engine::Toggle>()->Set(locked, true);
        CHECK(SlimeCores::GetUnLockEntry(Slime, 1)->Locked == locked);
        CHECK(page["refineBtn"].Grey() == (locked ? 1 : 0));
    }
    page.form->Close();
    page.Open(true);
    CHECK(page.Count("slimeStarUpItems", "doneMark") == 3);
    // When only looking, the five rows carry lockIcon in place of lockBg, even the first, whose
    // core was activated above.
    CHECK(page.Count("slimeCoreItems", "lockIcon") == 5);
    CHECK(page.Count("slimeCoreItems", "lockBg") == 0);
    CHECK_FALSE(page["coreBottom"].Active());
    CHECK_FALSE(page["bottomObj"].Active());
}

TEST_CASE("what new cores cost is said anew when a blessing that lowers it ends with its day") {
    // Captured by reference below, so changing it later changes what the privilege source answers.
    bool blessed = true;
    const PrivilegeSource wheel("AnniversaryBlessWheel",
                                [&](const DRSettingPrivilege& row) { return blessed && row.Id == 210; });
    Page page(3);
    page.Open();
    page.Rows("slimeCoreItems").front()->Find<Button>("UnlockButton")->Click();
    engine::App::Frame(0.05f);
    const std::string lowered = page["coinText"].Get<Label>()->Text();
    // The blessing has to be off before the event is fired, so that the price worked out in
    // response no longer includes it.
    blessed = false;
    Fire(NewDayEventArgs{});
    engine::App::Frame(0.05f);
    CHECK(page["coinText"].Get<Label>()->Text() != lowered);
}

TEST_CASE("four skills are seen at a time, each with its level or the stars that it needs") {
    Page page(2);
    page.Open();
    // Writes the page as text: x for a visible skill, - for a hidden one, then the arrows on
    // offer. "xxxx- >" is the first four of five, with only the way forward open.
    const auto seen = [&] {
        std::string skills;
        for (const View* skill : page.Rows("slimeHomeSkillItems")) skills += skill->GetNode().Active() ? "x" : "-";
        return skills + (page["previous"].Active() ? " <" : "") + (page["next"].Active() ? " >" : "");
    };
    const std::size_t count = page.Rows("slimeHomeSkillItems").size();
    REQUIRE(count == 5);
    CHECK(seen() == "xxxx- >");
    page["next"].Get<Button>()->Click();
    // One click moves the window by one skill, which with five skills is already the end, so the
    // arrows swap.
    CHECK(seen() == "-xxxx <");
    // Rows outside the window are counted too: three with a level and two locked make the five.
    CHECK(page.Count("slimeHomeSkillItems", "skillLevelBg") == 3);  // from the start, from star 1 and 2
    CHECK(page.Count("slimeHomeSkillItems", "lockSkill") == 2);
    Node& reaction = page.Rows("slimeHomeSkillItems").back()->GetNode();
    const auto stars = [&] { return Markup::Find(reaction, "stars")->Get<engine::ViewList>()->Count(); };
    CHECK(stars() == 5);
    // Only the detail form is opened under type 1. The last skill must still ask for five stars
    // there.
    GetData<DataTower>().InitServerType(1);  // where all other skills open by levels
    Markup::Find(reaction, "skillBtn")->Get<Button>()->Click();
    CHECK(SignedIn::Text(EnumUIForm::SlimeSkillDetail, "skillUnlockText").starts_with("5"));
    GetUIForm(EnumUIForm::SlimeSkillDetail)->Close("");
    GetData<DataTower>().InitServerType(2);
    MemberDataManager::SetTowerInfoById(Slime, [](TowerDataDto& slime) { slime.StarLevel = 5; });
    // The open page has to pick up the five stars by itself within a frame, without being opened
    // again.
    engine::App::Frame(0.05f);
    CHECK(stars() == 1);
    CHECK(page.Count("slimeHomeSkillItems", "lockSkill") == 0);
}
