// Buying: what is paid is taken only if the balance covers it, and only together with what it was paid for.
//     auto paid = co_await Wallet::Pay(EnumMaterial::gem, 300, "slimeTownStore");
//     if (!paid) co_return TellUnpaid(paid);                   nothing has changed
//     paid.Use([&] { ... what was bought, stored ... });       one transaction with the payment
// A payment that isn't used gives the amount back, also when the game was closed in between.
#pragma once

#include <functional>
#include <string>

#include "data/EnumMaterial.h"
#include "data/player/AppMetricaDataDto.h"
#include "engine/base/Ref.h"
#include "engine/motion/Task.h"

namespace kelvrax {

class MaterialSync;

class Payment {
public:
    Payment(Payment&& other) noexcept;
    Payment& operator=(Payment&& other) noexcept;
    ~Payment();

    explicit operator bool() const { return code_ == 0; }
    int Missing() const { return code_ == NotCovered ? material_ : 0; }  // the material that didn't suffice
    int Code() const { return code_; }                                   // the server's, or Reply::NoAnswer
    const AppMetricaDataDto& From() const { return from_; }

    // Throws, with nothing changed, when the work does or when the balance doesn't cover it any more.
    void Use(const std::function<void()>& work);

private:
    friend class Wallet;
    static constexpr int NotCovered = -2;
    Payment(int material, std::int64_t amount, AppMetricaDataDto from);
    void Close();

    int material_;
    std::int64_t amount_;
    AppMetricaDataDto from_;
    int code_ = 0;
    int spend_ = 0;                   // of an amount that the server has taken, or was asked to
    engine::Ref<MaterialSync> sync_;  // gone with the player who pays
};

class Wallet {
public:
    static std::int64_t Balance(int material);  // coins too
    // What costs nothing is for everybody, also for those who owe something after a refund.
    static bool Covers(int material, std::int64_t amount) { return amount == 0 || Balance(material) >= amount; }

    // The source names the feature, for the analytics and the spend's code.
    static engine::Task<Payment> Pay(int material, std::int64_t amount, AppMetricaDataDto from);
    static engine::Task<Payment> Pay(int material, std::int64_t amount, std::string source) {
        return Pay(material, amount, AppMetricaDataDto{.Action = "buy", .Source = std::move(source)});
    }
};

// The same by the names of what is paid.
inline engine::Task<Payment> SubRemoteMaterial(int material, std::int64_t count, std::string source) {
    return Wallet::Pay(material, count, std::move(source));
}
inline engine::Task<Payment> SubtractMemberDiamond(std::int64_t diamond, std::string source) {
    return Wallet::Pay(EnumMaterial::gem, diamond, std::move(source));
}

}  // namespace kelvrax
