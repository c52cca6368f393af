/*
 * Checks the auto-battle cards: how long they run, how their daily tickets and the drop multiple
 * follow, and how winnings wait to be claimed. Status and used tickets are worked out against the
 * server time when they are read, so the cases just move the clock and ask again.
 */
#include "data/player/store/AutoBattleCards.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "framework/ServerTimeComponent.h"

using namespace kelvrax;
using Cards = AutoBattleCardDataManager;

namespace {

DateTime At(const char* time) {
    return DateTimeUtility::Parse(time);
}

}  // namespace

TEST_CASE("a card runs until its end, and its tickets are there again each day") {
    PlayerFile file;
    ServerTimeComponent::SetServerTime(At("2024-05-01 10:00:00"));
    const Cards::Update month{.endTime = At("2024-06-01 10:00:00")};
    CHECK(Cards::UpdateCardStatus("9902", 1, month));
    // The same update again changes nothing, and the return value says so.
    CHECK_FALSE(Cards::UpdateCardStatus("9902", 1, month));
    Records<&AutoBattleCardDto::ProductId>::Change("9902", [](AutoBattleCardDto& card) { card.UsedCount = 7; });
    file.Reopen();
    CHECK(Cards::CardInfo().at(0).UsedCount == 7);
    CHECK(Cards::CardInfo().at(0).DailyCount == 35);

    ServerTimeComponent::SetServerTime(At("2024-05-02 00:00:00"));
    // Midnight alone brings the tickets back, with no call in between to reset them.
    CHECK(Cards::CardInfo().at(0).UsedCount == 0);
    ServerTimeComponent::SetServerTime(At("2024-06-01 09:59:59"));
    CHECK(Cards::CardInfo().at(0).Status == 1);
    // The end itself no longer belongs to the card: it runs at 09:59:59 and is over at 10:00:00.
    ServerTimeComponent::SetServerTime(At("2024-06-01 10:00:00"));
    CHECK(Cards::CardInfo().at(0).Status == 0);
    CHECK(Cards::UpdateCardStatus("9902", 1, {}));  // without an end
    CHECK(Cards::CardInfo().at(0).Status == 1);
    CHECK(Cards::GetDropMultiple() == doctest::Approx(1.05f));
    Cards::RemoveCard("9902");
    CHECK(Cards::CardInfo().empty());
    CHECK(Cards::GetDropMultiple() == 1);
}

TEST_CASE("a letter's card ends for good: nobody asks whether it was renewed") {
    const PlayerFile file;
    ServerTimeComponent::SetServerTime(At("2024-05-01 10:00:00"));
    Cards::UpdateCardStatus("9902", 1, {.endTime = At("2024-05-01 09:00:00")});
    CHECK(Cards::MayBeRenewed());
    Records<&AutoBattleCardDto::ProductId>::Change("9902", [](AutoBattleCardDto& card) { card.FromMail = true; });
    CHECK_FALSE(Cards::MayBeRenewed());
}

TEST_CASE("what auto-battles won waits until it is claimed, without the crystals that are no more") {
    PlayerFile file;
    Cards::AddToClaims({{}, "4010&5#1001&20", "4010&1"});
    // Entries are joined by '#', and those of 4010 are dropped. The first claim keeps "1001&20",
    // while this one has nothing left and vanishes, so one claim comes back.
    Cards::AddToClaims({{}, "4010&5", ""});
    file.Reopen();
    const auto claimed = Cards::ClaimAll();
    REQUIRE(claimed.size() == 1);
    CHECK(claimed[0].Rewards == "1001&20");
    CHECK(claimed[0].Extra == "");
    CHECK(Cards::ClaimAll().empty());
}
