/*
 * Draws numbers by hashing a running index together with the player's identity and the scene, so
 * equal inputs give equal outcomes. Take reserves a block of indexes and stores its end before the
 * first draw is made; Next and NextDouble then use up the block through Key. A restart therefore
 * goes on behind the block, even if part of it was never drawn.
 */
#include "data/player/FixedRandom.h"

#include "data/player/MemberAccountDto.h"
#include "data/player/Records.h"
#include "data/player/Value.h"
#include "engine/base/Log.h"
#include "engine/base/MurmurHash3.h"
#include "engine/device/Device.h"
#include "framework/ServerTimeComponent.h"
#include "framework/encoding/EncryptUtility.h"

namespace kelvrax {
namespace {

using engine::Log;

constexpr Value<int> Drawn{"FR."};

// The archive's id goes before the user's id, and the device's id serves only while there is no
// account. A different identity gives a different series.
std::string Identity() {
    const auto& accounts = Collection<MemberAccountDto>::All();
    if (accounts.empty()) return engine::Device::UniqueId();
    const MemberAccountDto& account = accounts.begin()->second;
    return account.ArchiveId.empty() ? account.UserId : account.ArchiveId;
}

}  // namespace

FixedRandom FixedRandom::Take(std::string scene, int count, int validDays) {
    if (count < 1) throw std::invalid_argument(fmt::format("Bad count {} for FixedRandom#Take", count));
    return FixedRandom(std::move(scene), count, validDays);
}

FixedRandom::FixedRandom(std::string scene, int count, int validDays)
    : seed_(Identity()), scene_(std::move(scene)), count_(count), validDays_(validDays) {
    Reserve();
}

// With 5 stored and a count of 3, index_ is 5, maxIndex_ is 8 and 8 is stored; the draws use 6, 7
// and 8. Each reservation sets the expiry anew, so validDays runs from the latest one.
void FixedRandom::Reserve() {
    KeyValueDataManager::Expiry expiry;
    if (validDays_ >= 1)
        expiry = static_cast<std::int64_t>(ServerTimeComponent::GetServerTimeTotalSeconds()) + validDays_ * 86400LL;
    index_ = Drawn.Get(scene_);
    maxIndex_ = index_ + count_;
    Drawn.Set(scene_, maxIndex_, expiry);
}

std::uint32_t FixedRandom::Key() {
    if (index_ >= maxIndex_) {
        Log::Warning("Scene {} with count {} is not enough. {}/{}", scene_, count_, index_, maxIndex_);
        Reserve();
    }
    // Raised before hashing, so that GenUid afterwards still refers to this draw.
    ++index_;
    return engine::MurmurHash3::Hash(GenUniqueStr());
}

int FixedRandom::Next(int max) {
    if (max <= 0) {
        Log::Warning("Bad parameter for FixedRandom#Next max:{}", max);
        return 0;
    }
    return static_cast<int>(Key() % static_cast<std::uint32_t>(max));
}

int FixedRandom::Next(int min, int max) {
    if (min >= max) {
        Log::Warning("Bad parameter for FixedRandom#Next min:{}, max:{}", min, max);
        return min;
    }
    // The width is taken in 64 bits, as max - min can overflow an int. From -5 to 5 it is 10, and
    // a hash of 23 gives -2.
    return static_cast<int>(min + Key() % (std::int64_t{max} - min));
}

double FixedRandom::NextDouble() {
    return Next(16777216) / 16777215.0;
}
std::string FixedRandom::GenUniqueStr() const {
    return fmt::format("{}#{}#{}{}", index_, seed_, Drawn.Key(), scene_);
}
std::string FixedRandom::GenUid() const {
    return EncryptUtility::CalculateMD5(GenUniqueStr());
}

void FixedRandomUtil::CheckDraw(std::size_t size, int drawCount) {
    const char* fault = nullptr;
    if (size == 0)
        fault = "FixedRandomUtil.EqualWeightedRandom list cannot be null or empty.";
    else if (drawCount <= 0)
        fault = "FixedRandomUtil.EqualWeightedRandom drawCount must be greater than zero.";
    else if (static_cast<std::size_t>(drawCount) > size)
        fault = "FixedRandomUtil.EqualWeightedRandom drawCount cannot be greater than list.Count.";
    if (fault) throw std::invalid_argument(fault);
}

}  // namespace kelvrax
