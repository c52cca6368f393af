#include <doctest/doctest.h>

#include "data/player/MemberInfo.h"
#include "guild/GuildControl.h"
#include "heroes/SignedIn.h"
#include "social/guild/settings/GuildInfo.h"

using namespace kelvrax;

TEST_CASE("Gems that a guild costs count as spent: the founding, and all gifts of a day but the first") {
    const SignedIn player;
    const auto gems = [](int left, std::int64_t spent) {
        return [=] {
            return MaterialDataManager::GetMaterialCount(EnumMaterial::gem) == left &&
                   MemberInfo::Get().GemConsumeRes == spent;
        };
    };
    MaterialDataManager::SetMaterialCount(EnumMaterial::gem, 1000);
    GuildInfoEnterData asked;
    asked.GuildDetail.name = "Night Watch";
    asked.GuildDetail.announcement = "Welcome";
    OpenUIForm(EnumUIForm::GuildInfo, asked);
    Tap(EnumUIForm::GuildInfo, "btnCreate");
    REQUIRE(SignedIn::Comes([] { return !HasUIForm(EnumUIForm::GuildInfo); }));
    CHECK(SignedIn::Comes(gems(400, 600)));

    const auto enter = []() -> Task<> { co_await GuildControl::GetMemberGuildDetail(); };
    enter().Start();
    REQUIRE(SignedIn::Comes([] { return GuildControl::Instance().GuildDetail.has_value(); }));
    OpenUIForm(EnumUIForm::GuildDonation);
    const auto given = [](int times) {
        return [times] { return GuildControl::Instance().GuildDetail->todayDonationCount == times; };
    };
    Tap(EnumUIForm::GuildDonation, "btnFree");
    REQUIRE(SignedIn::Comes(given(1)));
    CHECK(gems(400, 600)());
    HttpPeer::Settle();
    SignedIn::Frames();
    Tap(EnumUIForm::GuildDonation, "addBtn");
    Tap(EnumUIForm::GuildDonation, "btnDonate");
    REQUIRE(SignedIn::Comes(given(3)));
    CHECK(gems(300, 700)());
}
