/*
 * Follows what players pay, win and see in a guild, mostly by tapping through the real forms
 * against a test server. Several tests change the server behind the client's back, by asking it
 * directly or by taking its file back to an earlier state, and then check that the client catches
 * up without charging twice. LearnOfGuild closes that gap on purpose, where a test needs the
 * client to know its guild first. Comes runs until a condition holds, so conditions are passed as
 * functions.
 */
#include <doctest/doctest.h>

#include "FaultyDisk.h"
#include "Finger.h"
#include "Launched.h"
#include "LostServerEnd.h"
#include "data/player/MemberInfo.h"
#include "data/player/boosts/Privileges.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "engine/device/SafeFile.h"
#include "guild/GuildControl.h"
#include "guild/GuildEvents.h"
#include "heroes/SignedIn.h"
#include "social/chat/ChatPanel.h"
#include "social/guild/GuildChat.h"
#include "social/guild/settings/GuildInfo.h"
#include "social/guildwar/GuildWarDataManage.h"

using namespace kelvrax;

namespace {

// Fetches the guild from the server into GuildControl. Joining through TestServer::Ask tells only
// the server, so tests that join that way call this before they rely on GuildDetail.
void LearnOfGuild() {
    const auto ask = []() -> Task<> { co_await GuildControl::GetMemberGuildDetail(); };
    ask().Start();
    HttpPeer::Settle();
    REQUIRE(GuildControl::Instance().GuildDetail);
}
// Founds a guild through the form, which costs 600 gems; callers therefore set 1000 first. The
// form closes when the founding has gone through.
void FoundGuild() {
    GuildInfoEnterData asked;
    asked.GuildDetail.name = "Night Watch";
    asked.GuildDetail.announcement = "Welcome";
    OpenUIForm(EnumUIForm::GuildInfo, asked);
    Tap(EnumUIForm::GuildInfo, "btnCreate");
    REQUIRE(SignedIn::Comes([] { return !HasUIForm(EnumUIForm::GuildInfo); }));
}
// Returns a condition for Comes; a second pair of brackets, as in Given(0)(), checks it at once.
std::function<bool()> Given(int times) {
    return [times] { return GuildControl::Instance().GuildDetail->todayDonationCount == times; };
}

}  // namespace

TEST_CASE("A guild that was just founded outlives a crash that takes the server's file") {
    SignedIn player;
    MemberDataManager::AddMemberUnlockModelRecord("51");
    MaterialDataManager::SetMaterialCount(EnumMaterial::gem, 1000);
    HttpPeer::Settle();
    std::string copy;
    // This restart serves to learn the path of the server's file, beside which its copy lies.
    player.server.Restart([&](const auto& file) { copy = file.string() + ".copy"; });
    FoundGuild();
    // Read before the next restart and written back during it, so what the restart itself may save
    // can't help. The server has to find the guild in the copy as it was right after the founding.
    const std::string left = engine::SafeFile::Read(copy);
    player.server.Restart([&](const auto& file) {
        std::filesystem::remove(file);
        engine::SafeFile::Write(copy, left);
    });
    // Signs in, opens the player's file anew and runs the start steps, as a fresh launch of the
    // game would.
    TestServer::SignIn("ann");
    player.file.Reopen();
    RunStartSteps();
    REQUIRE(GuildControl::Instance().GuildDetail);
    CHECK(GuildControl::MemberRole() == GuildRoleEnum::leader);
    // 1000 - 600: the price was paid once and not given back.
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::gem) == 400);
    CHECK(GuildWarDataManage::Instance().CurrentSeasonInfo);  // what is the guild's is known from the start, too
}

TEST_CASE("Gems that a guild costs count as spent: the founding, and all gifts of a day but the first") {
    const SignedIn player;
    // Looks at both numbers together, as what is left and what counts as spent must change by the
    // same amount.
    const auto gems = [](int left, std::int64_t spent) {
        return [=] {
            return MaterialDataManager::GetMaterialCount(EnumMaterial::gem) == left &&
                   MemberInfo::Get().GemConsumeRes == spent;
        };
    };
    MaterialDataManager::SetMaterialCount(EnumMaterial::gem, 1000);
    FoundGuild();
    CHECK(SignedIn::Comes(gems(400, 600)));

    LearnOfGuild();
    OpenUIForm(EnumUIForm::GuildDonation);
    Tap(EnumUIForm::GuildDonation, "btnFree");
    REQUIRE(SignedIn::Comes(Given(1)));
    // The first gift of the day is free, so neither number moves.
    CHECK(gems(400, 600)());
    HttpPeer::Settle();
    SignedIn::Frames();
    Tap(EnumUIForm::GuildDonation, "addBtn");
    // The news arrives between choosing two gifts and paying for them, and must not set the choice
    // back to one.
    engine::FireNow(UpdateGuildInfoEventArgs{*GuildControl::Instance().GuildDetail});  // somebody has joined
    Tap(EnumUIForm::GuildDonation, "btnDonate");
    REQUIRE(SignedIn::Comes(Given(3)));
    // Two gifts at 50 gems: 400 - 100 are left and 600 + 100 are spent. The day's count goes from
    // 1 to 3.
    CHECK(gems(300, 700)());
}

TEST_CASE("A guild that has a longer name from an older version can be changed all the same, and keeps it") {
    const SignedIn player;
    MaterialDataManager::SetMaterialCount(EnumMaterial::gem, 1000);
    FoundGuild();
    GuildInfoEnterData shown{GuildInfoType::Admin, *GuildControl::Instance().GuildDetail};
    // Changes just the copy that the form is given, since a name of 22 characters couldn't be
    // typed in here as a new one.
    shown.GuildDetail.name = "Order of the Warm Sock";
    OpenUIForm(EnumUIForm::GuildInfo, shown);
    Tap(EnumUIForm::GuildInfo, "btnApply");
    Tap(EnumUIForm::GuildInfo, "btnConfirm");
    CHECK(SignedIn::Comes([] { return !HasUIForm(EnumUIForm::GuildInfo); }));
}

TEST_CASE("A day has one free gift to the guild, also when the server has lost the file that says so") {
    SignedIn player;
    REQUIRE(TestServer::Ask(GuildApi::RandomJoinGuild));
    LearnOfGuild();
    // Keeps the server's present state; calling the result brings it back. It has to be taken
    // before the gift, so that the gift is what gets lost.
    const auto loseEnd = Remember(player.server);
    OpenUIForm(EnumUIForm::GuildDonation);
    Tap(EnumUIForm::GuildDonation, "btnFree");
    REQUIRE(SignedIn::Comes(Given(1)));
    loseEnd();
    LearnOfGuild();
    REQUIRE(Given(0)());
    // The server says 0 again, but the client still remembers its gift and goes by that.
    CHECK(GuildControl::DonationsToday() == 1);

    MaterialDataManager::SetMaterialCount(EnumMaterial::gem, 1000);
    Tap(EnumUIForm::GuildDonation, "btnDonate");
    REQUIRE(SignedIn::Comes(Given(2)));
    // The second gift costs 50 gems, although the server had forgotten the first.
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::gem) == 950);
}

TEST_CASE("Who taps on through what the free gift to the guild has brought pays no gems for another") {
    const SignedIn player;
    REQUIRE(TestServer::Ask(GuildApi::RandomJoinGuild));
    LearnOfGuild();
    MaterialDataManager::SetMaterialCount(EnumMaterial::gem, 1000);
    OpenUIForm(EnumUIForm::GuildDonation);
    SignedIn::Frames();
    Finger finger;
    // Worked out once, before the rewards cover the form. Later taps hit whatever lies at this
    // place by then.
    const engine::Vec2 place = Finger::MiddleOf(SignedIn::Part(EnumUIForm::GuildDonation, "btnFree"));
    const auto tap = [&] { finger.Tap(place, 6); };  // three times a second
    // True once the window with the rewards is gone, so the test first waits for the opposite.
    const auto areRewardsSeen = [] { return !HasUIForm(EnumUIForm::CongratulateCommon); };
    tap();
    REQUIRE(SignedIn::Comes([&] { return !areRewardsSeen(); }));
    // Nine taps are the limit, so a window that doesn't close fails the test instead of hanging
    // it.
    for (int taps = 0; !areRewardsSeen() && taps < 9; ++taps) tap();
    REQUIRE(areRewardsSeen());
    // This tap comes right after the window has closed, where the free button was. It must not buy
    // a gift, so the gems stay at 1000.
    tap();
    HttpPeer::Settle();
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::gem) == 1000);
}

TEST_CASE("The guild's shop takes what it shows") {
    const SignedIn player;
    REQUIRE(TestServer::Ask(GuildApi::RandomJoinGuild));
    LearnOfGuild();
    // Without a discount the full and the reduced price would be equal, and the test couldn't tell
    // which one is taken.
    REQUIRE(PrivilegeControl::GetDiscount(PrivilegeType::GuildShopDiscount) < 1);
    const auto coins = [] { return MaterialDataManager::GetMaterialCount(EnumMaterial::GuildCoin); };
    MaterialDataManager::SetMaterialCount(EnumMaterial::GuildCoin, 1000);
    HttpPeer::Settle();
    OpenUIForm(EnumUIForm::GuildShop);
    engine::Node& goods = SignedIn::Part(EnumUIForm::GuildShop, "content");
    REQUIRE(SignedIn::Comes([&] { return goods.ChildCount() > 1; }));
    // Read before buying, as the purchase may redraw the list. The coins that go must match this
    // text and not a price from a table.
    const std::string price = engine::Markup::Find(goods.Child(1), "priceTmp")->Get<engine::Label>()->Text();
    Tap(goods.Child(1), "btnBuy");
    Tap(EnumUIForm::GuildShopItemDetail, "buyBtn");
    REQUIRE(SignedIn::Comes([&] { return coins() < 1000; }));
    CHECK(1000 - coins() == std::stoi(price));
}

TEST_CASE("Who taps again after a lost answer sees whether they are in a guild") {
    const SignedIn player;
    OpenUIForm(EnumUIForm::HomeGuild);
    HttpPeer::Settle();
    const auto isIn = [] { return SignedIn::Part(EnumUIForm::HomeGuild, "guildMainView").Active(); };
    REQUIRE_FALSE(isIn());
    // The server now has the player in a guild and the client doesn't know, just as after an
    // answer that got lost.
    REQUIRE(TestServer::Ask(GuildApi::RandomJoinGuild));
    OpenUIForm(EnumUIForm::GuildJoin, GetAllGuildsRespDto());
    Tap(EnumUIForm::GuildJoin, "btnAutoJoin");
    CHECK(SignedIn::Comes(isIn));
    CHECK_FALSE(HasUIForm(EnumUIForm::GuildJoin));

    // The same the other way round: the server has let the player go while the hall still shows
    // the guild.
    REQUIRE(TestServer::Ask(GuildApi::QuitGuild));
    Tap(SignedIn::Part(EnumUIForm::HomeGuild, "guildMainView").Child(0), "btnQuit");
    CHECK(SignedIn::Comes([isIn] { return !isIn(); }));
}

TEST_CASE("Who joins a guild outside its hall is in it at once, and whoever hears there of a removal is out") {
    const SignedIn player;
    OpenUIForm(EnumUIForm::GuildJoin, GetAllGuildsRespDto());
    Tap(EnumUIForm::GuildJoin, "btnAutoJoin");
    REQUIRE(SignedIn::Comes([] { return !HasUIForm(EnumUIForm::GuildJoin); }));
    REQUIRE(GuildControl::GuildLevel() > 0);
    // A copy, because the refusal below clears the guild and Enter needs its details again.
    const GuildDetailDto joined = *GuildControl::Instance().GuildDetail;
    OpenUIForm(EnumUIForm::GuildQuest);
    GuildControl::OnRefusal(GuildCode::NotInGuild);
    CHECK(GuildControl::GuildId() == 0);
    CHECK_FALSE(HasUIForm(EnumUIForm::GuildQuest));
    GuildControl::Enter(joined);
    // Being removed is told in a window, which has to be confirmed; being in no guild closes the
    // guild's page without one.
    GuildControl::OnRefusal(GuildCode::Removed);
    Tap(EnumUIForm::Disconnect, "_btnConfirm");
    CHECK(GuildControl::GuildId() == 0);
}

TEST_CASE("A guild's hall opens while the disk is full, and tells of its new raid once there is space") {
    // Declared before the player, so it is in place when the player's files are opened and goes
    // after them.
    FaultyDisk disk;
    const SignedIn player;
    REQUIRE(TestServer::Ask(GuildApi::RandomJoinGuild));
    LearnOfGuild();
    REQUIRE(GuildControl::CanUnlockGuildRaid());
    disk.Set(FaultyDisk::Full);
    OpenUIForm(EnumUIForm::HomeGuild);
    HttpPeer::Settle();
    // Makes sure that a write really failed; otherwise the next check could pass for another
    // reason.
    CHECK(disk.Happened());
    CHECK_FALSE(HasUIForm(EnumUIForm::UnlockModule));
    disk.Set(FaultyDisk::None);
    // The failed attempt must not count as told, so the next news of the guild brings the window
    // after all.
    engine::FireNow(UpdateGuildInfoEventArgs{*GuildControl::Instance().GuildDetail});
    CHECK(HasUIForm(EnumUIForm::UnlockModule));
}

TEST_CASE("Who comes back to the guild reads what was said meanwhile") {
    SignedIn player;
    const DateTime joined = DateTimeUtility::Parse("2027-03-04 12:00:30");
    player.server->SetTime(joined);
    REQUIRE(TestServer::Ask(GuildApi::RandomJoinGuild));
    LearnOfGuild();
    // The id of the last line, or an empty string while there is none.
    const auto newest = [] {
        const auto& lines = GuildChat::Instance().ChatMessageList();
        return lines.empty() ? "" : lines.back()->messageId;
    };
    OpenUIForm(EnumUIForm::HomeGuild);
    HttpPeer::Settle();
    const std::string before = newest();
    GetUIForm(EnumUIForm::HomeGuild)->Close("");
    // From 12:00:30 to 12:01:10, while the hall is closed. Opening it again has to fetch the lines
    // of that time.
    player.server->SetTime(joined + std::chrono::seconds(40));  // others have greeted them
    OpenUIForm(EnumUIForm::HomeGuild);
    CHECK(SignedIn::Comes([&] { return !newest().empty() && newest() != before; }));
}

TEST_CASE("Whoever signs in after another player reads the chat of their own guild") {
    const SignedIn player;
    // Joins, puts the lines into the chat and returns how many rows the hall shows for them.
    const auto readsOf = [](const std::vector<std::string>& lines) {
        REQUIRE(TestServer::Ask(GuildApi::RandomJoinGuild));
        LearnOfGuild();
        for (const std::string& id : lines) GuildChat::Instance().Hear({.messageId = id, .messageType = "T"});
        OpenUIForm(EnumUIForm::HomeGuild);
        const engine::Node& hall = SignedIn::Part(EnumUIForm::HomeGuild, "guildMainView");
        return engine::Markup::Find(hall.Child(0), "messageList")->Get<ChatList>()->Views().size();
    };
    CHECK(readsOf({"1"}) == 1);
    engine::UIForms::CloseAll();
    SignedIn::Frames();
    TestServer::SignIn("ben");
    // Starts the second player with a guild chat of their own. If ann's line were still there,
    // three rows would show instead of two.
    const auto inPlaceOfTheLast = std::make_unique<GuildChat>();
    CHECK(readsOf({"2", "3"}) == 2);
}

TEST_CASE("One's own lines in the guild's chat show the name and picture of today") {
    const SignedIn player;
    REQUIRE(TestServer::Ask(GuildApi::RandomJoinGuild));
    LearnOfGuild();
    MemberInfo::Change([](MemberInfoDto& ann) {
        ann.Name = "Anna";
        ann.Avatar = 3;
    });
    // A line as it was stored before the change, with the old name and picture. Since its memberId
    // is the player's own, both are replaced when it is heard.
    ChatMessage before;
    before.memberId = GuildControl::Instance().MemberId;
    before.memberNickname = "Ann";
    before.memberAvatar = "1";
    GuildChat::Instance().Hear(before);
    const ChatMessage& shown = *GuildChat::Instance().ChatMessageList().back();
    CHECK(shown.memberNickname == "Anna");
    CHECK(shown.memberAvatar == "3");
}

TEST_CASE(
    "Guild settings: the chapter that a finger taps becomes the condition, and a notch of the wheel brings the next") {
    const SignedIn player;
    GuildInfoEnterData asked;
    asked.GuildDetail.joinLimitMode = "Normal";
    asked.GuildDetail.joinLimitChapter = 4;
    OpenUIForm(EnumUIForm::GuildInfo, asked);
    Tap(EnumUIForm::GuildInfo, "btnJoinCondition");
    const engine::Node& chapters = SignedIn::Part(EnumUIForm::GuildInfo, "customLevelScroll");
    // A point 96 units from the middle of the list, where chapter 4 stands; the next chapter lies
    // there.
    const auto below = chapters.LocalRect().Center() - engine::Vec2{0, 96};
    Finger finger;
    finger.Tap(chapters.WorldMatrix() * below);
    const auto chosen = [&] {
        // Gives the list 40 frames to come to rest, as the text follows the chapter that ends up
        // in the middle.
        finger.Frames(40);
        return SignedIn::Text(EnumUIForm::GuildInfo, "txtCondition");
    };
    CHECK(chosen().find('5') != std::string::npos);
    // One notch moves the list on by a single chapter, from 5 to 6.
    finger.pointer.Turn(Finger::MiddleOf(chapters), {0, -1});
    CHECK(chosen().find('6') != std::string::npos);
}
