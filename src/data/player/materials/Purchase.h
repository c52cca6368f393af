// Buying what costs several things: all of them are paid together with it, or none.
//     const std::vector<Price> prices{{EnumMaterial::gold, 500}, {EnumMaterial::StarEssence, 3}};
//     auto paid = co_await PayAll(prices, "artifact");
//     if (!paid) co_return false;                             nothing has changed
//     paid.Use([&] { ... what was bought, stored ... });      one transaction with the payments
#pragma once

#include <vector>

#include "data/player/materials/Wallet.h"

namespace kelvrax {

struct Price {
    int material = 0;
    std::int64_t count = 0;
};

bool Covers(const std::vector<Price>& prices);               // the player could pay all of them
const Price* FindMissing(const std::vector<Price>& prices);  // the first that isn't covered; null: all are

class Payments {
public:
    explicit operator bool() const { return paid_; }
    void Use(const std::function<void()>& work);  // see Payment

private:
    friend engine::Task<Payments> PayAll(std::vector<Price> prices, AppMetricaDataDto from);
    std::vector<Payment> payments_;
    bool paid_ = false;
};

engine::Task<Payments> PayAll(std::vector<Price> prices, AppMetricaDataDto from);
inline engine::Task<Payments> PayAll(std::vector<Price> prices, std::string source) {
    return PayAll(std::move(prices), AppMetricaDataDto{.Action = "buy", .Source = std::move(source)});
}

}  // namespace kelvrax
