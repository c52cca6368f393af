/*
 * Works out everything about a card's days from one stored expiry date. Extend moves it forward
 * and End moves it back, and both call Changed afterwards, so that a derived card can follow.
 */
#include "data/player/store/PrivilegeCard.h"

#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

std::string After(DateTime from, int days) {
    return DateTimeUtility::Format(from + std::chrono::days(days), DateTimeUtility::DateFormatter);
}

}  // namespace

std::int64_t PrivilegeCard::ExpiresAt() const {
    DateTime expiry;
    // The expiry is the first day without the card, so it must lie after today. Text that can't be
    // parsed counts as not running.
    const bool runs = DateTimeUtility::TryParse(card_.Get().MonthlyCardExpiryDate, expiry) &&
                      expiry > ServerTimeComponent::GetServerDate();
    return runs ? expiry.time_since_epoch().count() : 0;
}

void PrivilegeCard::Buy(Grant& grant, const Order&) const {
    grant.With([this] { Extend(Days); });
}

void PrivilegeCard::Extend(int days) const {
    // Days that are left aren't lost: bought on 2026-05-31 with expiry 2026-06-10, the card runs
    // to 2026-07-10. One that has lapsed starts from today and gets 2026-06-30.
    const DateTime from =
        Runs() ? DateTime{std::chrono::milliseconds(ExpiresAt())} : ServerTimeComponent::GetServerDate();
    card_.Change([&](PrivilegeCardDto& card) {
        card.MonthlyCardExpiryDate = After(from, days);
        card.LastBuyMonthlyCardDate = ServerTimeComponent::GetServerDateStr();
    });
    Changed();
}

void PrivilegeCard::End(const Order&) const {
    if (!Runs()) return;
    const DateTime expiry{std::chrono::milliseconds(ExpiresAt())};
    // Takes off one purchase only: 2026-07-10 becomes 2026-06-10, and the days of earlier
    // purchases stay.
    card_.Change([&](PrivilegeCardDto& card) { card.MonthlyCardExpiryDate = After(expiry, -Days); });
    Changed();
}

// A claim of tomorrow, from a clock that went back, counts until that day is over; nobody waits for later ones.
bool PrivilegeCard::IsClaimed() const {
    // With the year first, dates compare correctly as text, and the empty one sorts before all
    // others, so it is unclaimed. A card that gives nothing daily always counts as claimed.
    const std::string last = card_.Get().LastClaimSuperMonthlyCardDate.value_or("");
    return Daily().empty() ||
           (last >= ServerTimeComponent::GetServerDateStr() && last <= After(ServerTimeComponent::GetServerDate(), 1));
}

void PrivilegeCard::SetClaimed() const {
    card_.Change(
        [](PrivilegeCardDto& card) { card.LastClaimSuperMonthlyCardDate = ServerTimeComponent::GetServerDateStr(); });
}

}  // namespace kelvrax
