/*
 * Drives the profile page and the form for a new name against a test server and a player's file.
 * Choices of a picture and the bag's contents are checked at once, while a new name goes through
 * the server, so those steps run frames until the form closes or a tip appears. Each test opens
 * its page itself, after it has prepared the data that the page reads.
 */
#include "home/profile/HomeProfile.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "TestServer.h"
#include "data/player/GameInfo.h"
#include "data/player/MemberInfo.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/Wallet.h"
#include "data/player/tasks/MemberTasks.h"
#include "data/tables/GameTables.h"
#include "engine/app/App.h"
#include "engine/ui/TextInput.h"
#include "heroes/SignedIn.h"
#include "net/RankApi.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

namespace {

// The destructor's body runs before the members are destroyed, so the forms are closed while the
// file and the server still exist. The player starts as Ann with picture 101, on which the checks
// below rely.
struct ProfileOpen {
    TestServer server;
    PlayerFile file;

    explicit ProfileOpen(EnumUIForm form) : shown(form) {
        LoadGameTables();
        TestServer::SignIn("ann");
        MemberInfo::Change([](MemberInfoDto& me) {
            me.Avatar = 101;
            me.Name = "Ann";
        });
    }
    ~ProfileOpen() { engine::UIForms::CloseAll(); }

    void Open() { OpenUIForm(shown); }
    Node& operator[](const char* id) const { return *Markup::Find(GetUIForm(shown)->GetNode(), id); }
    void Rename(const char* name) const {
        (*this)["Name"].Get<engine::TextInput>()->Set(name);
        Tap(shown, "_btnSubmit");
    }
    // Frames have to run while waiting, since the form closes in answer to something that arrives
    // later. The result is false if it is still open when the wait ends.
    bool Closes() const {
        return HttpPeer::WaitFor([this] {
            engine::App::Frame(0.02f);
            return !HasUIForm(shown);
        });
    }
    EnumUIForm shown;
};

}  // namespace

TEST_CASE("A picture can be looked at while it is locked, and worn when it isn't") {
    ProfileOpen page(EnumUIForm::HomeProfile);
    MemberService::UnlockTowerAvatar(104);
    page.Open();
    auto& form = *GetUIForm<HomeProfile>(EnumUIForm::HomeProfile);
    const auto avatars = AvatarsToChoose();
    CHECK(avatars.front().Avatar->Id == 104);  // the only unlocked one
    CHECK_FALSE(page["chooseBtn"].Active());

    // The last picture is a locked one, as 104 at the front is the only one unlocked. Choosing it
    // must leave 101 in place.
    form.SelectAvatar(avatars.back());
    CHECK(page["lockNode"].Active());
    Tap(EnumUIForm::HomeProfile, "chooseBtn");
    CHECK(MemberInfo::Get().Avatar == 101);
    form.SelectAvatar(avatars.front());
    CHECK_FALSE(page["lockNode"].Active());
    Tap(EnumUIForm::HomeProfile, "chooseBtn");
    CHECK(MemberInfo::Get().Avatar == 104);
    CHECK_FALSE(page["chooseBtn"].Active());
}

TEST_CASE("The records tell what has just been counted") {
    ProfileOpen page(EnumUIForm::HomeProfile);
    // The count is set before the page opens, so the page has to read it from the records on
    // opening.
    Records<&TaskConditionDto::key>::Change("NBPlayGames", [](TaskConditionDto& task) { task.conditionRes = 4; });
    page.Open();
    CHECK(page["battleTimes"].Get<engine::Label>()->Text() == "4");
}

TEST_CASE("The bag counts both kinds of boss tickets as one, and hides what is only counted") {
    ProfileOpen page(EnumUIForm::HomeProfile);
    using namespace EnumMaterial;
    // The bag is built anew on each call, and 0 stands for a material that has no entry.
    const auto count = [](int material) {
        for (const RewardsDto& item : BackPack())
            if (item.Id() == material) return item.Num;
        return 0;
    };
    MaterialDataManager::AddMaterialCount(BossTicketDayRefresh, 2, {.Source = "test"});
    CHECK(count(BossTicket) == 2);
    MaterialDataManager::AddMaterialCount(BossTicket, 3, {.Source = "test"});
    MaterialDataManager::AddMaterialCount(MiningPickaxe, 3, {.Source = "test"});
    // 2 daily tickets and 3 lasting ones appear together as 5 under BossTicket. The daily kind
    // must then have no entry of its own, or it would be counted twice.
    CHECK(count(BossTicket) == 5);
    CHECK(count(BossTicketDayRefresh) == 0);
    CHECK(count(MiningPickaxe) == 0);
}

TEST_CASE("The first new name is free, the next costs 300 gems, and a refused one nothing") {
    ProfileOpen page(EnumUIForm::EditName);
    const auto gems = [] { return Wallet::Balance(EnumMaterial::gem); };
    page.Open();
    // The player has no gems yet, so this succeeds only because the first change is free.
    page.Rename("Waffle");
    REQUIRE(page.Closes());
    CHECK(MemberInfo::Get().Name == "Waffle");

    page.Open();
    // Without gems the grey button stands in for the usual one, and trying to rename all the same
    // changes nothing.
    CHECK(page["_btnSubmitGray"].Active());
    page.Rename("Pancake");
    CHECK(MemberInfo::Get().Name == "Waffle");
    // The spaces around the name don't count, so it equals the present one, and the form closes
    // without asking for gems.
    page.Rename(" Waffle ");  // nothing to change
    CHECK(page.Closes());

    MaterialDataManager::AddMaterialCount(EnumMaterial::gem, 300, {.Source = "test"});
    std::string spentFor;
    const auto spends = engine::Events::Subscribe<MaterialFlowEventArgs>(
        [&](const MaterialFlowEventArgs& flow) { spentFor = flow.Metrica.Screen + "/" + flow.Metrica.ItemId; });
    while (HasUIForm(EnumUIForm::UITip)) GetUIForm(EnumUIForm::UITip)->Close();
    // Earlier tips were closed just before, so the one awaited below must come from this attempt.
    page.Open();
    page.Rename("Sir Wobbles");
    CHECK(HttpPeer::WaitFor([] {
        engine::App::Frame(0.02f);
        return HasUIForm(EnumUIForm::UITip);
    }));
    // Gems may be taken only once the name is accepted: after the refusal all 300 are left, and
    // the next try spends them.
    CHECK(gems() == 300);
    engine::App::Frame(0.02f);
    page.Rename("Pancake");
    REQUIRE(page.Closes());
    CHECK(MemberInfo::Get().Name == "Pancake");
    CHECK(gems() == 0);
    CHECK(spentFor == "avatar_window/change_name");
    // The rankings learn of the name separately from the form's closing, hence another wait.
    CHECK(HttpPeer::WaitFor([] {  // in the rankings, too
        const auto me = *TestServer::Ask(GetPlayerRankInfo, {CurrentUserInfoManager::Instance().MemberId});
        return me && me->player.name == "Pancake";
    }));
}
