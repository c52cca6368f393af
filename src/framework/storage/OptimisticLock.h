// Locks by name that free themselves after a while, like one for each order, should it be reported twice. From any
// thread; nobody waits.
#pragma once

#include <cstdint>
#include <map>
#include <mutex>
#include <string>

namespace kelvrax {

class OptimisticLock {
public:
    static constexpr const char* ProductBuyCompleteKey = "ProductBuyComplete_";

    explicit OptimisticLock(int seconds) : lockTimeout_(seconds * 1000) {}
    bool TryAcquire(const std::string& key, const std::string& ownerId);  // taking it again doesn't prolong it
    void Release(const std::string& key, const std::string& ownerId);
    bool IsLocked(const std::string& key);

private:
    struct LockInfo {
        std::string ownerId;
        std::int64_t expireAt;
    };
    std::mutex mutex_;
    std::map<std::string, LockInfo> locks_;
    std::int64_t lockTimeout_;
};

}  // namespace kelvrax
