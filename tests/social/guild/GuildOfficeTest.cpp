#include <doctest/doctest.h>

#include "guild/GuildControl.h"
#include "guild/GuildEvents.h"
#include "heroes/SignedIn.h"

using namespace kelvrax;

TEST_CASE("Who has handed over the lead no longer sees the page on which leaders send members away") {
    const SignedIn player;
    GuildControl::Instance().GuildDetail = {.role = "leader"};
    OpenUIForm(EnumUIForm::GuildManage);
    FireNow(RefreshGuildMembersEventArgs{});
    SignedIn::Frames();
    CHECK(HasUIForm(EnumUIForm::GuildManage));
    GuildControl::Instance().GuildDetail->role = "member";
    FireNow(RefreshGuildMembersEventArgs{});
    SignedIn::Frames();
    CHECK_FALSE(HasUIForm(EnumUIForm::GuildManage));
    GuildControl::Leave();
}
