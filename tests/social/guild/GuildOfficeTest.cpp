/*
 * Shows how open guild pages react to news that arrives as events. Each test puts the guild into
 * GuildControl, opens a page, fires an event and looks at what the page does. GuildControl is
 * shared by the whole process, so the tests leave the guild at the end.
 */
#include <doctest/doctest.h>

#include "framework/events/ChatEvents.h"
#include "framework/text/DateTimeUtility.h"
#include "guild/GuildControl.h"
#include "guild/GuildEvents.h"
#include "heroes/SignedIn.h"
#include "net/chat/ChatProtocol.h"

using namespace kelvrax;

TEST_CASE("Who has handed over the lead no longer sees the page on which leaders send members away") {
    const SignedIn player;
    GuildControl::Instance().GuildDetail = {.role = "leader"};
    OpenUIForm(EnumUIForm::GuildManage);
    // With the role unchanged the same event must leave the page open; otherwise the second half
    // would prove nothing.
    FireNow(RefreshGuildMembersEventArgs{});
    SignedIn::Frames();
    CHECK(HasUIForm(EnumUIForm::GuildManage));
    GuildControl::Instance().GuildDetail->role = "member";
    FireNow(RefreshGuildMembersEventArgs{});
    SignedIn::Frames();
    CHECK_FALSE(HasUIForm(EnumUIForm::GuildManage));
    GuildControl::Leave();
}

TEST_CASE("A member who goes offline in front of the player has been away for a minute") {
    const SignedIn player;
    const auto joined = TestServer::Ask(GuildApi::RandomJoinGuild);
    GuildControl::Enter(*joined->guildDetail);
    // A reference into the shared guild, so the changes below are what the hall shows when it
    // opens.
    std::vector<GuildMemberInfoDto>& members = GuildControl::Instance().GuildDetail->guildMembers;
    std::erase_if(members, [](const GuildMemberInfoDto& one) { return one.memberId < 1'000'000; });
    members.resize(1);
    members[0].lastActive = 0;
    OpenUIForm(EnumUIForm::HomeGuild);
    // Doubled braces are fmt's way to write single ones: the text becomes {"memberId":N}.
    const auto message = fmt::format(R"({{"memberId":{}}})", members[0].memberId);
    FireNow(EventMessageEventArgs{std::make_shared<EventMessage>(EventMessage{"Offline", message})});
    engine::Node& hall = SignedIn::Part(EnumUIForm::HomeGuild, "guildMainView").Child(0);
    engine::Node& member = engine::Markup::Find(hall, "memberContentObj")->Child(0);
    // The expected text comes from the same formatter, so the test doesn't depend on its wording.
    CHECK(engine::Markup::Find(member, "txtOnlineTime")->Get<engine::Label>()->Text() ==
          DateTimeUtility::doFormatDateStr(1));
    GuildControl::Leave();
}
