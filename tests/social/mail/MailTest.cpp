/*
 * Checks the mail list and its texts, the claim of a letter over the server, and the turning of
 * attachments into goods. Ann signs in to a test server of her own; the claim cases open a trade
 * under the claim's path, let its answer or the server's memory get lost, call
 * OpenTrades::SendAgain and then count gems. The cases about goods go round the server: Claim
 * hands a made-up letter straight to MailGoods with a grant. Counts are mostly compared with a
 * value read just before, since earlier claims in the same case add up.
 */
#include "social/mail/Mail.h"

#include <doctest/doctest.h>

#include "LostServerEnd.h"
#include "UnreliableWay.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/rewards/Trade.h"
#include "data/player/talents/Talents.h"
#include "data/tables/GameTables.h"
#include "engine/app/Events.h"
#include "engine/text/Texts.h"
#include "framework/ServerTimeComponent.h"
#include "heroes/SignedIn.h"
#include "server/Letters.h"
#include "social/mail/MailGoods.h"

using namespace kelvrax;

namespace {

// A player whose letters are written by the test.
struct Ann : TestServer, PlayerFile {
    Ann() {
        LoadGameTables();
        SignIn("ann");
    }
    // Lets the test alter the server's stored state during a restart. The State lives only inside
    // the callback, so it is closed again before TestServer::Restart goes on.
    void Restart(const std::function<void(server::State&)>& write) {
        TestServer::Restart([&](const std::filesystem::path& file) {
            server::State state(file, engine::Deployment::Text("DatabasePassword"));
            write(state);
        });
    }
    static std::vector<MailItemDto> Mails() { return Ask(MailApi::GetMails, {})->value().list; }
    // The pointer leads into the given vector, so it lasts no longer than that list. Callers that
    // keep the pointer keep the list in a local; a temporary will do where the result is used up
    // within the same statement.
    static const MailItemDto* Find(const std::vector<MailItemDto>& mails, std::string_view id) {
        const auto found = std::ranges::find(mails, id, &MailItemDto::mailId);
        return found == mails.end() ? nullptr : &*found;
    }
};

MailItemDto Mail(char id, int status, int hasProp) {
    return {.mailId = std::string(1, id), .status = status, .hasProp = hasProp};
}

MailItemDto With(int propType, std::vector<MailItemPropDto> attached) {
    return {.mailId = "7", .hasProp = 1, .propType = propType, .mailAttachmentDtoList = std::move(attached)};
}

// Grants a letter without server or trade. Give puts the goods into the grant and Commit returns
// the rewards; the material counts are read after that.
std::vector<RewardsDto> Claim(const MailItemDto& mail) {
    Grant grant(MailGoods::Metrica, "trade.1");
    MailGoods::Give(mail, grant);
    return grant.Commit();
}

}  // namespace

TEST_CASE("what is to be done stands first, and the time that is left in its largest unit") {
    std::string order;
    for (const MailItemDto& mail : SortMailList(
             {Mail('a', 1, 0), Mail('b', 0, 0), Mail('c', 1, 1), Mail('d', 1, 2), Mail('e', 0, 1), Mail('f', 1, 1)}))
        order += mail.mailId;
    // Status 0 comes first (b, e), then status 1 with hasProp 1 (c, f), then the rest (a, d),
    // where hasProp 0 and 2 rank alike. Within a group the order of the input stays, so the sort
    // has to be stable.
    CHECK(order == "becfad");

    engine::Texts::SetLanguage("English");
    constexpr std::int64_t Hour = 3'600'000;
    // Milliseconds are cut down to whole units: 71 hours are 2d, and one millisecond less than an
    // hour is 59m. Below a minute the text is 1m, also for a negative rest; exactly 0 gives an
    // empty text.
    const std::pair<std::int64_t, std::string_view> times[] = {
        {-5, "1m"},        {0, ""},          {59'999, "1m"}, {Hour - 1, "59m"}, {Hour, "1h"}, {24 * Hour - 1, "23h"},
        {24 * Hour, "1d"}, {71 * Hour, "2d"}};
    for (const auto& [left, text] : times) CHECK(ConvertResidueTime(left) == text);
    CHECK(GetLocalizedText(R"({"English":"Hi","Chinese":"你好"})", 1) == "Hi");
    engine::Texts::SetLanguage("Chinese");
    CHECK(GetLocalizedText(R"({"English":"Hi","Chinese":"你好"})", 1) == "你好");
    // A language that the text lacks falls back to English. With 0 as the second argument the JSON
    // comes back as it is, and with 1 a text that isn't JSON does too.
    CHECK(GetLocalizedText(R"({"English":"Hi"})", 1) == "Hi");
    CHECK(GetLocalizedText(R"({"English":"Hi"})", 0) == R"({"English":"Hi"})");
    CHECK(GetLocalizedText("Hi", 1) == "Hi");
}

TEST_CASE_FIXTURE(Ann, "a letter's gifts are given once, also when the game ends before its answer arrives") {
    const std::vector<MailItemDto> mails = Mails();
    const MailItemDto* welcome = Find(mails, "welcome");
    REQUIRE(welcome);
    CHECK(welcome->HasGifts());
    CHECK(*Ask(MailApi::HasMail));
    const MailApi::One ask{"welcome"};
    const auto gems = [] { return MaterialDataManager::GetMaterialCount(1001); };
    const std::int64_t before = gems();

    // The question was stored and sent; then the game was closed.
    const OpenTradeDto trade = OpenTrades::Open(MailApi::ReceiveMail.path, rec::ToJson(ask));
    std::optional<Reply<MailItemDto>> lost;
    // The callback merely keeps the answer and books nothing. The server has therefore handled the
    // claim while the player still lacks the 50 gems.
    MailApi::ReceiveMail.Send(
        ask, [&](const auto& answer) { lost = answer; }, trade.requestId);
    REQUIRE(HttpPeer::WaitFor([&] { return lost.has_value(); }));
    SignIn("ann");
    OpenTrades::SendAgain();
    CHECK(HttpPeer::WaitFor([&] { return gems() == before + 50; }));

    // A new claim, outside the stored trade, gets no goods: the server refuses a letter that is
    // done.
    CHECK_FALSE(Ask(MailApi::ReceiveMail, ask));
    const std::vector<MailItemDto> later = Mails();
    CHECK(Find(later, "welcome")->IsDone());
    Ask(MailApi::DeleteAllMail);
    // One letter less than at the start: deleting takes the claimed one and leaves those that
    // still wait.
    CHECK(Mails().size() == mails.size() - 1);
}

TEST_CASE_FIXTURE(SignedIn, "who gets no answer to a claim reads so; the letter follows once its gifts are there") {
    const auto shows = [](std::string_view id) { return Part(EnumUIForm::EmailDetail, id).Active(); };
    OpenUIForm(EnumUIForm::EmailDetail, *Ann::Find(Ann::Mails(), "welcome"));
    // The form was opened over the direct address; from here on requests pass through the way,
    // which can hold back answers. It has to stand between before the button is tapped.
    UnreliableWay way(server->Url());
    way.mood = UnreliableWay::LosesAnswers;
    Requests::SetBaseUrl(way.Url());
    Tap(EnumUIForm::EmailDetail, "btnClaim");
    CHECK(Comes([] { return HasUIForm(EnumUIForm::UITip); }));
    CHECK(shows("btnClaim"));
    way.mood = UnreliableWay::Passes;
    // No second tap is needed. The stored claim is sent again, and the form, still open, changes
    // from btnClaim to btnDelete by itself.
    OpenTrades::SendAgain();
    CHECK(Comes([&] { return shows("btnDelete"); }));
    CHECK_FALSE(shows("btnClaim"));
}

TEST_CASE_FIXTURE(Ann, "a letter pays once, also when the server has lost the file that says so") {
    std::string letter = "welcome";
    int away = 3;  // days until the player returns
    // doctest runs the case once for each subcase. This empty one keeps the values above, so it
    // tests the welcome letter.
    SUBCASE("") {}
    SUBCASE("one that waits until somebody takes what was paid for") {
        letter = "topUp.1.6";
        away = 40;
        Restart([&](server::State& state) {
            // The attachment "1001&50" is 50 of material 1001, the one that gems() counts, so both
            // subcases expect the same sum.
            server::Letters::Send(state, CurrentUserInfoManager::Instance().MemberId, "topUp", {6}, "1001&50", letter);
        });
    }
    REQUIRE(Find(Mails(), letter));
    const auto gems = [] { return MaterialDataManager::GetMaterialCount(1001); };
    const std::int64_t before = gems();
    // Taken before the first claim, so that the state loseEnd() brings back doesn't know of the
    // payment yet.
    const auto loseEnd = Remember(*this);
    for (int times = 0; times < 2; ++times) {
        OpenTrades::Open(MailApi::ReceiveMail.path, rec::ToJson(MailApi::One{letter}));
        SignIn("ann");
        OpenTrades::SendAgain();
        // Waits for the trade to close and not for the gems: in the second round the count is
        // right from the start, and waiting for it would end before the claim had been answered.
        REQUIRE(HttpPeer::WaitFor([] { return !OpenTrades::HasOpen(MailApi::ReceiveMail.path); }));
        // The same sum in both rounds. In the second the server no longer knows that it paid, so
        // the player's side has to keep the letter from bringing 100.
        CHECK(gems() == before + 50);
        loseEnd();
        const DateTime later = ServerTimeComponent::GetServerTime() + std::chrono::days(away);
        (*this)->SetTime(later);
        ServerTimeComponent::SetServerTime(later);
        Reopen();
    }
}

TEST_CASE_FIXTURE(Ann, "letters bring materials, gear and what the shop sells") {
    const auto codes = [](const MailItemDto& mail) {
        std::string all;
        for (const RewardsDto& reward : MailGoods::CoverReward(mail)) all += reward.PropCode + " ";
        return all;
    };
    // One that can't be read, an old id, and a piece of equipment.
    CHECK(codes(With(5, {{.propCode = "4012", .count = 1},
                         {.propCode = "x", .count = 1},
                         {.propCode = "1011102", .count = 1, .propCategory = "Equip"}})) == "84012 1011102 ");
    const std::vector<RewardsDto> bundle = Claim(With(5, {{.propCode = "10021", .count = 1}}));
    CHECK(bundle.size() == 2);  // what is in it

    const auto has = [](int material) { return MaterialDataManager::GetMaterialCount(material); };
    // Read after the bundle was claimed, so whatever that one brought is already part of the base.
    const std::int64_t cards = has(9003);
    Claim(With(1, {{.propCode = "9003", .count = 1}}));  // a card, not the pack that brings it
    CHECK(has(9003) == cards + 1);
    Claim(With(1, {{.propCode = "10021", .count = 1}, {.propCode = "3023", .count = 4}}));  // the pack, and more
    CHECK(has(9003) == cards + 2);
    CHECK(has(3023) == 4);
    CHECK(MailGoods::CanBeGiven(With(1, {{.propCode = "10001", .count = 1}})));
    Claim(With(1, {{.propCode = "60001", .count = 1}}));  // a bag of a mini-game
    CHECK(has(3019) == 25);

    // Gems, chests and crystals, which the shop sells as well, come as they are, and with them what stands behind.
    for (const int goods : {1001, 3001, 84012, 5002}) {
        CAPTURE(goods);
        const MailItemDto mail =
            With(1, {{.propCode = std::to_string(goods), .count = 30}, {.propCode = "3019", .count = 1}});
        CHECK(MailGoods::CanBeGiven(mail));
        // Read anew in each round, as 3019 grows by one every time. That second attachment shows
        // that the list is worked through beyond its first entry.
        const std::int64_t before = has(goods), dice = has(3019);
        Claim(mail);
        CHECK(has(goods) == before + 30);
        CHECK(has(3019) == dice + 1);
    }
}

TEST_CASE_FIXTURE(Ann, "what a card brings is told with its name, also when a letter has brought it") {
    std::string from;
    // Keeps the last flow only. The handle has to live until Dispatch below, which hands out the
    // events that the claim has raised.
    const auto told = engine::Events::Subscribe<MaterialFlowEventArgs>(
        [&](const MaterialFlowEventArgs& flow) { from = flow.Metrica.Source + " " + flow.Metrica.ItemId; });
    Claim(With(1, {{.propCode = "9004", .count = 1}}));
    engine::Events::Dispatch();
    CHECK(from == "mail monthly_card");
}
