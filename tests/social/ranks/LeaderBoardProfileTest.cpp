/*
 * Opens ranking and profile forms with made-up data or against a test server and reads their nodes
 * and labels. Opened shows one profile and closes it when the case ends; the other cases run
 * frames themselves or poll with SignedIn::Comes until the form has changed. Forms and
 * GuildControl outlive a single case, so each case has to close or reset what it opened or set.
 */
#include <doctest/doctest.h>

#include "FaultyDisk.h"
#include "HttpPeer.h"
#include "PlayerFile.h"
#include "data/player/MemberInfo.h"
#include "data/tables/GameTables.h"
#include "engine/app/App.h"
#include "guild/GuildControl.h"
#include "heroes/SignedIn.h"
#include "ui/OpenUIForm.h"
#include "ui/items/EquipMentItem.h"
#include "ui/params/HeroParams.h"
#include "ui/people/Ranking.h"
#include "ui/people/ShowPlayer.h"

using namespace kelvrax;

namespace {

// One open profile form. The file is a member, so it exists before the constructor loads the
// tables and opens the form, and it goes only after the destructor has closed all forms.
struct Opened {
    PlayerFile file;
    explicit Opened(const ProfileContentData& data) {
        LoadGameTables();
        OpenUIForm(EnumUIForm::LeaderBoardProfile4, data);
        engine::App::Frame(0.02f);
    }
    ~Opened() { engine::UIForms::CloseAll(); }

    Node& operator[](const char* id) const {
        return *Markup::Find(GetUIForm(EnumUIForm::LeaderBoardProfile4)->GetNode(), id);
    }
    std::string Text(const char* id) const { return (*this)[id].Get<Label>()->Text(); }
    // The number of set pieces that the first view of a slot shows, or -1 if the slot is empty.
    // The cast holds for lists whose views are EquipMentItem, such as the three slots asked for
    // below.
    int SetPieces(const char* part) const {
        const auto views = (*this)[part].Get<List<EquipMentItemData>>()->Views();
        return views.empty() ? -1 : static_cast<EquipMentItem*>(views[0])->Piece().setPieceNum;
    }
};

}  // namespace

TEST_CASE("A profile shows chapters as far as this version goes, and epic pieces of a set together") {
    ProfileContentData data{.place = 10};
    // Chapter 99 lies beyond the last one and is shown as 20, while the wave stays 7. The hard
    // chapter isn't set and reads "-".
    data.profile.chapterNum = 99, data.profile.waveNum = 7;
    data.profile.country = "TWN";
    data.profile.wuQiId = 1011104, data.profile.wuQiLv = 5;      // epic, set 101
    data.profile.yiFuId = 1011205, data.profile.yiFuLv = 5;      // legendary, the same
    data.profile.touKuiId = 1011303, data.profile.touKuiLv = 5;  // rare: doesn't count
    data.profile.huFuId = 1021404, data.profile.huFuLv = 9999;   // no such level
    const Opened page(data);
    CHECK(page.Text("txtChapter") == "20");
    CHECK(page.Text("txtWave") == "7");
    CHECK(page.Text("txtHardChapter") == "-");
    CHECK_FALSE(page["nodeCountry"].Active());
    CHECK(page["nodeRank"].Active());
    CHECK(page["btnEquip"].Active());
    CHECK(page.SetPieces("weaponItem") == 2);
    // The rare helmet isn't counted itself, yet it shows the same 2 as the weapon, made up of the
    // epic and the legendary piece.
    CHECK(page.SetPieces("headItem") == 2);
    // With a level that doesn't exist the piece is left out altogether, so the slot is empty.
    CHECK(page.SetPieces("jewelryItem") == -1);
    CHECK(page["SLM1"].Active());
}

TEST_CASE("Another player's fantastic piece has the mythical title, and its set counts nothing") {
    const PlayerFile file;
    LoadGameTables();
    const auto piece = MemberEquipDto::Sample(1011110);
    REQUIRE(piece);
    engine::UIForm& form =
        *OpenUIForm(EnumUIForm::LeaderboardEquipDetail, EquipDetailOpenParam{.MemberEquips = {piece}});
    CHECK(form.Find<Node>("TitleBgMythic")->Active());
    CHECK_FALSE(form.Find<Node>("TitleBgFantasy")->Active());
    // One piece is worn, but it adds nothing: 0 of 4. The search stops before the closing bracket
    // and leaves open what follows the 4.
    CHECK(Markup::Find(form.GetNode(), "setTitle")->Get<Label>()->Text().find("(0/4") != std::string::npos);
    engine::UIForms::CloseAll();
}

TEST_CASE("Without a ranking, neither the server's nor an old one, the player reads why") {
    const PlayerFile file;
    LoadGameTables();
    OpenUIForm(EnumUIForm::LeaderBoardCNS);
    // A PlayerFile alone is set up here and no TestServer, so there is neither an answer nor an
    // older ranking to show. The frames have to be run for the form to close itself.
    CHECK(HttpPeer::WaitFor([] {
        engine::App::Frame(0.02f);
        return !HasUIForm(EnumUIForm::LeaderBoardCNS);
    }));
    CHECK(HasUIForm(EnumUIForm::UITip));
    engine::UIForms::CloseAll();
}

TEST_CASE("Whoever looks at a player of whom nothing is known reads so, and outside of rankings of the connection") {
    const PlayerFile file;
    LoadGameTables();
    // With place 7 the centred tip appears, with place 0 the ordinary one. They are different
    // forms, so a tip left over from the first round can't satisfy the second wait.
    for (const auto& [place, tip] : {std::pair(7, EnumUIForm::UITipCenter), {0, EnumUIForm::UITip}}) {
        ShowProfile(7, place).Start();
        CHECK(HttpPeer::WaitFor([tip = tip] {
            engine::App::Frame(0.02f);
            return HasUIForm(tip);
        }));
    }
    engine::UIForms::CloseAll();
}

TEST_CASE("Rankings know the power that the player has just trained") {
    const SignedIn player;
    // Only the player's own record changes; the row in selfLayout has to take its points from
    // there.
    MemberInfo::Change([](MemberInfoDto& member) { member.FightingCapacity = 4321; });
    OpenUIForm(EnumUIForm::LeaderBoardCNS);
    CHECK(SignedIn::Comes([] {
        const auto rows = SignedIn::Part(EnumUIForm::LeaderBoardCNS, "selfLayout").Get<List<RankRow>>()->Views();
        // The list is empty until the ranking has come, so it is asked for rows before the first
        // is read, and the whole is tried again until the text fits.
        return !rows.empty() && Markup::Find(rows[0]->GetNode(), "txtPoints")->Get<Label>()->Text() == "4321";
    }));
}

TEST_CASE("Rankings and profiles open also while the player's file can't be written") {
    const TestServer server;
    // The order of these three decides what is hit: the server has opened its file before the disk
    // is put in, the player's file comes after it.
    FaultyDisk disk;  // of the player's file alone
    const PlayerFile file;
    LoadGameTables();
    const std::int64_t me = TestServer::SignIn("ann").memberId;
    TestServer::Tell({});
    disk.Set(FaultyDisk::Full);
    OpenUIForm(EnumUIForm::LeaderBoardCNS);
    CHECK(SignedIn::Comes([] { return SignedIn::Part(EnumUIForm::LeaderBoardCNS, "midLayout").Active(); }));
    ShowProfile(me, 10).Start();
    CHECK(SignedIn::Comes([] { return HasUIForm(EnumUIForm::LeaderBoardProfile4); }));
    // Proves that a write really failed. Without it the case would also pass if nothing had been
    // written at all.
    CHECK(disk.Happened());
    disk.Set(FaultyDisk::None);
    engine::UIForms::CloseAll();
}

TEST_CASE("From the league nobody sees equipment; old instant kills count as what replaced them") {
    ProfileContentData data{.CateGory = "League"};
    // Two entries of one talent end in a single row: 0.01 and 0.01 together read "+10", and the
    // second row shows no value.
    data.profile.slimeTownBuffDetails = {{.TalentId = 1019, .Value = 0.01f}, {.TalentId = 1019, .Value = 0.01f}};
    const Opened page(data);
    CHECK_FALSE(page["btnEquip"].Active());
    CHECK(page["imgJbs"].Active());
    const auto rows = page["buffList"].Get<engine::ViewList>()->Views();
    REQUIRE(!rows.empty());
    CHECK(Markup::Find(rows[0]->GetNode(), "buffAddValue")->Get<Label>()->Text() == "+10");
    CHECK_FALSE(Markup::Find(rows[1]->GetNode(), "buffAddValue")->Active());
}

TEST_CASE("Who leads a guild may invite the player of a profile, unless they are in it") {
    struct Case {
        const char *role, *member, *theirGuild;
        bool expected;
    };
    // The fourth player is in the same guild by its name, the fifth by the list of members, though
    // their profile names no guild; the last has no id that could be invited. A plain member may
    // invite nobody.
    const Case cases[] = {{"leader", "7", "", true},  {"vice_leader", "7", "Others", true},
                          {"member", "7", "", false}, {"leader", "7", "Night Watch", false},
                          {"leader", "8", "", false}, {"leader", "", "", false}};
    for (const Case& one : cases) {
        CAPTURE(one.role);
        CAPTURE(one.member);
        ProfileContentData data{.place = 10};
        data.profile.memberId = one.member;
        data.profile.guildName = one.theirGuild;
        // Set before the form opens, since nothing tells the form of a later change.
        GuildControl::Instance().GuildDetail =
            GuildDetailDto{.id = 1001, .name = "Night Watch", .role = one.role, .guildMembers = {{.memberId = 8}}};
        const Opened page(data);
        CHECK(page["btnJoin"].Active() == one.expected);
    }
    // The controller is shared by all cases; a guild left here would show up in later profiles.
    GuildControl::Instance().GuildDetail.reset();
}

TEST_CASE("The lair's ranking doesn't begin with the news that nobody is in it") {
    const SignedIn player;
    OpenUIForm(EnumUIForm::DungeonsRank);
    // Looked at right after opening, without waiting for an answer: a ranking that is still on its
    // way must not look like an empty one.
    CHECK_FALSE(SignedIn::Part(EnumUIForm::DungeonsRank, "noDataMask").Active());
    CHECK(SignedIn::Comes([] { return SignedIn::Part(EnumUIForm::DungeonsRank, "top1").ChildCount() > 0; }));
}
