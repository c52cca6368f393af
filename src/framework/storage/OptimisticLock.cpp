/*
 * Gives each key an owner and an expiry time under one mutex; TryAcquire and IsLocked treat an
 * expired lock as free.
 */
#include "framework/storage/OptimisticLock.h"

#include "engine/base/Clock.h"

namespace kelvrax {

using engine::Clock;

bool OptimisticLock::TryAcquire(const std::string& key, const std::string& ownerId) {
    const std::lock_guard guard(mutex_);
    const std::int64_t now = Clock::UtcMilliseconds();
    const auto [lock, isNew] = locks_.try_emplace(key, LockInfo{ownerId, now + lockTimeout_});
    // Taken at 1000 for five seconds, a lock ends at 6000: another owner is refused at 5999 and
    // gets it at 6000.
    if (!isNew && lock->second.expireAt <= now) lock->second = {ownerId, now + lockTimeout_};
    return lock->second.ownerId == ownerId;
}

void OptimisticLock::Release(const std::string& key, const std::string& ownerId) {
    const std::lock_guard guard(mutex_);
    const auto lock = locks_.find(key);
    // A late owner must not free a lock that has since passed to another.
    if (lock != locks_.end() && lock->second.ownerId == ownerId) locks_.erase(lock);
}

bool OptimisticLock::IsLocked(const std::string& key) {
    const std::lock_guard guard(mutex_);
    const auto lock = locks_.find(key);
    if (lock == locks_.end()) return false;
    if (lock->second.expireAt > Clock::UtcMilliseconds()) return true;
    locks_.erase(lock);
    return false;
}

}  // namespace kelvrax
