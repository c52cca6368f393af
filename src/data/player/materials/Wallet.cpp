#include "data/player/materials/Wallet.h"

#include "data/player/Collection.h"
#include "data/player/MemberCoins.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialRemoteApi.h"
#include "data/player/materials/MaterialSync.h"
#include "framework/text/NumberUtil.h"

namespace kelvrax {
namespace {

using Spends = Collection<OpenSpendDto>;

int OpenSpend(int material, std::int64_t amount, const std::string& source) {
    OpenSpendDto spend;
    spend.uniqueCode = source + "." + NumberUtil::GenShortUuid();
    spend.material = material;
    spend.count = amount;
    const int id = Spends::Add(std::move(spend))._id;
    MaterialSync::Instance().Hold(id);
    return id;
}

}  // namespace

Payment::Payment(int material, std::int64_t amount, AppMetricaDataDto from)
    : material_(material), amount_(amount), from_(std::move(from)), sync_(MaterialSync::Instance()) {}

Payment::Payment(Payment&& other) noexcept
    : material_(other.material_),
      amount_(other.amount_),
      from_(std::move(other.from_)),
      code_(other.code_),
      spend_(std::exchange(other.spend_, 0)),
      sync_(other.sync_) {}

Payment& Payment::operator=(Payment&& other) noexcept {
    std::swap(material_, other.material_);
    std::swap(amount_, other.amount_);
    std::swap(from_, other.from_);
    std::swap(code_, other.code_);
    std::swap(spend_, other.spend_);
    std::swap(sync_, other.sync_);
    return *this;
}

Payment::~Payment() {
    Close();
}

// After a logout the amount goes back when this player returns.
void Payment::Close() {
    const int spend = std::exchange(spend_, 0);
    if (spend && sync_) sync_->LetGo(spend);
}

void Payment::Use(const std::function<void()>& work) {
    if (code_ != 0 || !sync_) throw std::logic_error("Nothing was paid.");
    DBComponent::Transaction([&] {
        if (spend_) {
            if (!Spends::Remove(spend_)) throw std::runtime_error("The payment is no longer open.");
            MaterialDataManager::BookSpend(material_, amount_, from_);
        } else if (!Wallet::Covers(material_, amount_)) {
            throw std::runtime_error("The balance no longer covers what was bought.");
        } else if (material_ == EnumMaterial::gold) {
            MemberDataManager::SubtractMemberCoin(amount_, from_);
        } else {
            MaterialDataManager::SubtractMaterialCount(material_, amount_, from_);
        }
        work();
    });
    Close();             // should a transaction around this one fail, the amount goes back
    code_ = NotCovered;  // it buys only once
}

std::int64_t Wallet::Balance(int material) {
    if (material == EnumMaterial::gold) return MemberDataManager::GetMemberCoin();
    return MaterialDataManager::GetMaterialCount(material);
}

engine::Task<Payment> Wallet::Pay(int material, std::int64_t amount, AppMetricaDataDto from) {
    Payment payment(material, amount, std::move(from));
    if (amount < 0 || !Covers(material, amount)) {
        payment.code_ = Payment::NotCovered;
        co_return payment;
    }
    if (amount == 0 || !MaterialDataManager::IsRemote(material)) co_return payment;

    const bool isThere = co_await MaterialSync::Instance().CatchUp();
    if (!isThere) {
        payment.code_ = Reply<Nothing>::NoAnswer;
        co_return payment;
    }
    co_await MaterialSync::Instance().SendGains(material);
    payment.spend_ = OpenSpend(material, amount, payment.from_.Source);
    const AssetChangeHisDto change = ToChange(material, -amount, Spends::All().at(payment.spend_).uniqueCode);
    const auto reply = co_await MaterialRemoteApi::ChangeMaterials(change);
    payment.code_ = reply.Code();
    if (reply) {
        DBComponent::Transaction([&] {
            Spends::Change(payment.spend_, [](OpenSpendDto& spend) { spend.taken = true; });
            MaterialDataManager::Confirm(material, -amount, *reply);
        });
    } else if (payment.code_ != reply.NoAnswer) {
        Spends::Remove(payment.spend_);
        std::vector<int> refused(1, material);
        co_await MaterialSync::Instance().FetchRemoteMaterial(std::move(refused));  // the server knows better
    }
    if (!reply) payment.Close();
    co_return payment;
}

}  // namespace kelvrax
