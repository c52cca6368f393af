/*
 * Follows the gifts for what newcomers pay, from payment through claim or refund to the letters
 * that bring what was left unclaimed. GiftShop supplies the server and the paid orders, and a
 * newcomer's period starts with the NewBieUnlockDate that a test writes. The tests read the panel
 * after a refresh, use the page's buttons, or ask the server directly where the client's own
 * checks would be in the way. Time matters throughout, so tests that move it set the server's
 * clock and the client's copy together.
 */
#include "server/store/TopUps.h"

#include <doctest/doctest.h>

#include "UnreliableWay.h"
#include "data/player/MemberInfo.h"
#include "data/player/offers/MemberRechargeController.h"
#include "data/player/offers/RechargeActivityController.h"
#include "engine/app/App.h"
#include "net/MailApi.h"
#include "server/Calendar.h"
#include "store/GiftShop.h"

using namespace kelvrax;

namespace {

// Draws the panel as one character per tier: '+' is claimed, 'o' can be claimed and '.' is
// neither. It refreshes first, so the string shows what the server says now; without a newcomer's
// period it is empty.
std::string States() {
    GiftShop::Run(MemberRechargeController::RefreshPanelData());
    std::string states;
    for (const RechargeActivityItemDto& tier : MemberRechargeController::Panel().itemList)
        states += tier.status == TopUpStatusClaimed ? '+' : tier.status == TopUpStatusCanClaim ? 'o' : '.';
    return states;
}

// Returns how many rewards the claim brought, which is 0 for a tier that isn't reached or was
// claimed before.
std::size_t Claim(std::int64_t tier) {
    std::size_t given = 0;
    const auto ask = [](std::int64_t id, std::size_t* count) -> engine::Task<> {
        const auto rewards = co_await MemberRechargeController::ClaimTopUpReward(id);
        *count = rewards.value().size();
    };
    GiftShop::Run(ask(tier, &given));
    return given;
}

}  // namespace

TEST_CASE("newcomers get gifts for all that they have paid, each once, and what was paid back doesn't count") {
    const GiftShop shop;  // each order is for 6 yuan
    const DateTime now = ServerTimeComponent::GetServerTime();
    CHECK(States() == "");
    MemberInfo::Change([=](MemberInfoDto& member) { member.NewBieUnlockDate = DateTimeUtility::Format(now); });
    CHECK(States() == ".....");
    for (const char* order : {"1", "2", "3", "4", "5"}) GiftShop::Pay(order, "60");
    // Five orders of 6 yuan make 30, enough for two of the five tiers.
    CHECK(States() == "oo...");
    CHECK(Claim(3) == 0);
    CHECK(Claim(2) == 2);
    CHECK(Claim(2) == 0);
    CHECK(States() == "o+...");
    // Tier 2 is already claimed, so the pair is refused, and tier 1 must not be given on the side:
    // below it reads '.', not '+'.
    CHECK(TestServer::Ask(MemberRechargeApi::Claim, {.configIdList = {1, 2}})->code != 0);  // all or nothing
    CHECK(TestServer::Ask(MemberRechargeApi::Claim, {.configIdList = {1, 1}})->code != 0);
    for (const char* order : {"1", "2", "3", "4", "5"}) CHECK(TestServer::Ask(CNSApi::QuickRefundCallback, {order}));
    // The refunds take the total from 30 to 0. Tier 1 closes again, while the claimed tier 2 stays
    // claimed.
    CHECK(States() == ".+...");
    CHECK(MemberRechargeController::Panel().totalCharge == 0);
    ServerTimeComponent::SetServerTime(now + std::chrono::days(7));
    CHECK_FALSE(MemberRechargeController::IsNewbiePeriodActive());
}

TEST_CASE("newcomers who claim a gift and get no answer read so") {
    GiftShop shop;
    ServerTimeComponent::SetServerTime(ServerTimeComponent::GetServerTime());  // the page asks for it
    MemberInfo::Change([](MemberInfoDto& member) {
        member.NewBieUnlockDate = DateTimeUtility::Format(ServerTimeComponent::GetServerTime());
    });
    for (const char* order : {"1", "2", "3", "4", "5"}) GiftShop::Pay(order, "60");
    REQUIRE(States() == "oo...");
    const auto settle = [] {
        HttpPeer::Settle();
        engine::App::Frame(0.1f);
    };
    REQUIRE(OpenUIForm(EnumUIForm::HomeNewbie));
    for (int i = 0; i < 3; ++i) settle();  // the time, and then what was paid
    // The way comes in after the page has loaded, so the lost answers concern the claim and not
    // the page's own questions.
    UnreliableWay way(shop->Url());
    Requests::SetBaseUrl(way.Url());
    way.mood = UnreliableWay::LosesAnswers;
    Node* gifts = Markup::Find(GetUIForm(EnumUIForm::HomeNewbie)->GetNode(), "topUpContent");
    REQUIRE(gifts->ChildCount() > 0);
    Markup::Find(gifts->Child(0), "claimBtn")->Get<Button>()->Click();
    settle();
    REQUIRE(HasUIForm(EnumUIForm::UITip));
    // Closed here, so that the last check can tell whether the second claim brings a tip of its
    // own.
    GetUIForm(EnumUIForm::UITip)->Close("");
    way.mood = UnreliableWay::Passes;
    Markup::Find(gifts->Child(1), "claimBtn")->Get<Button>()->Click();  // this one has an answer
    settle();
    CHECK(HasUIForm(EnumUIForm::CongratulateCommon));
    CHECK_FALSE(HasUIForm(EnumUIForm::UITip));
}

TEST_CASE("newcomers who leave the page before its answer has come still learn of gifts for what they pay later") {
    const GiftShop shop;
    ServerTimeComponent::SetServerTime(ServerTimeComponent::GetServerTime());  // the page asks for it
    MemberInfo::Change([](MemberInfoDto& member) {
        member.NewBieUnlockDate = DateTimeUtility::Format(ServerTimeComponent::GetServerTime());
    });
    // Closes the page in the same breath, so the answers to its questions arrive during Settle,
    // when it is gone.
    OpenUIForm(EnumUIForm::HomeNewbie)->Close("");
    HttpPeer::Settle();
    for (const char* order : {"1", "2", "3", "4", "5"}) GiftShop::Pay(order, "60");
    CHECK(States() == "oo...");
}

TEST_CASE("gifts for what was paid in time come by letter when nobody took them before the end, each once") {
    GiftShop shop;
    const auto goTo = [&](DateTime time) {
        shop->SetTime(time);
        ServerTimeComponent::SetServerTime(time);
    };
    // Collects the goods of the top-up letters as "code&count". A multiset ignores the order of
    // the letters but keeps duplicates, so a gift that was sent twice would show.
    const auto left = [] {
        const std::vector<MailItemDto> letters = TestServer::Ask(MailApi::GetMails)->value().list;
        std::multiset<std::string> goods;
        for (const MailItemDto& letter : letters)
            if (letter.mailId.starts_with("topUp."))
                for (const MailItemPropDto& prop : letter.mailAttachmentDtoList)
                    goods.insert(fmt::format("{}&{}", prop.propCode, prop.count));
        return goods;
    };
    goTo(shop->Now() + std::chrono::days(3));  // not everybody comes that far on the first day
    const DateTime now = shop->Now();
    MemberInfo::Change([=](MemberInfoDto& member) { member.NewBieUnlockDate = DateTimeUtility::Format(now); });
    for (const char* order : {"1", "2", "3", "4", "5"}) GiftShop::Pay(order, "60");  // 6 yuan each
    CHECK(States() == "oo...");
    CHECK(Claim(1) == 1);
    // Six days after the start the period still runs, so nothing has been sent and tier 2 can
    // still be claimed.
    goTo(now + std::chrono::days(6));
    CHECK(left().empty());
    CHECK(States() == "+o...");
    goTo(now + std::chrono::days(7));
    // Tier 1 was claimed by hand, so the letters hold just the two goods of tier 2. The second
    // look shows that asking for mail doesn't send them again.
    for (int look = 0; look < 2; ++look) CHECK(left() == std::multiset<std::string>{"4000&1", "1001&50"});

    goTo(server::Calendar::Get().NextMoment("topUp+1h", shop->Now()));
    for (const char* order : {"6", "7", "8", "9", "10"}) GiftShop::Pay(order, "60");
    const auto before = left();
    // One second before the end nothing new may have come. Both subcases go on from here, and
    // doctest runs the whole test anew for each.
    goTo(server::Calendar::Get().NextMoment("topUp.end-1s", shop->Now()));
    CHECK(left() == before);
    SUBCASE("as soon as it is over") {
        goTo(shop->Now() + std::chrono::seconds(2));
    }
    SUBCASE("also for who stays away for months") {
        goTo(shop->Now() + std::chrono::weeks(20));
    }
    CHECK(left().size() == before.size() + 3);
    CHECK(left() == left());
}
