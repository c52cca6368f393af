/*
 * Pays several prices one after the other and lets the bought thing be stored inside all the
 * payments at once.
 */
#include "data/player/materials/Purchase.h"

#include <algorithm>
#include <span>

namespace kelvrax {
namespace {

// Each payment runs the rest within its own Use: two payments give first.Use(second.Use(work)), so
// `work` runs once, innermost.
void UseAll(std::span<Payment> payments, const std::function<void()>& work) {
    if (payments.empty()) return work();
    payments.front().Use([&] { UseAll(payments.subspan(1), work); });
}

}  // namespace

const Price* FindMissing(const std::vector<Price>& prices) {
    const auto missing =
        std::ranges::find_if(prices, [](const Price& price) { return !Wallet::Covers(price.material, price.count); });
    return missing == prices.end() ? nullptr : &*missing;
}

bool Covers(const std::vector<Price>& prices) {
    return !FindMissing(prices);
}

void Payments::Use(const std::function<void()>& work) {
    if (!paid_) throw std::logic_error("Nothing was paid.");
    UseAll(payments_, work);
}

engine::Task<Payments> PayAll(std::vector<Price> prices, AppMetricaDataDto from) {
    Payments payments;
    if (!Covers(prices)) co_return payments;
    for (const Price& price : prices) {
        Payment paid = co_await Wallet::Pay(price.material, price.count, from);
        // Covers was true, but a payment can still fail; then paid_ stays false and Payments::Use
        // throws instead of running the work.
        if (!paid) co_return payments;
        payments.payments_.push_back(std::move(paid));
    }
    payments.paid_ = true;
    co_return payments;
}

}  // namespace kelvrax
