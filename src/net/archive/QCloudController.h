// The player's copy in the cloud: one object for each member. The game server lends the key to it for a while; it is
// asked for a new one when that has run out.
#pragma once

#include "engine/app/Session.h"
#include "engine/motion/Task.h"
#include "net/QCloudApi.h"
#include "net/archive/OriginalGameData.h"

namespace kelvrax {

class QCloudController : public engine::Singleton<QCloudController>, public engine::Trackable {
public:
    // Before each of the others; false: they can't work now.
    engine::Task<bool> RefreshTempCredential();

    engine::Task<bool> CommitData();  // the file as it is now
    engine::Task<bool> CommitDataWithData(rec::Bytes archive);
    // No answer: nobody knows whether there is a copy.
    engine::Task<Reply<CloudCopy>> PullData();
    engine::Task<bool> DeleteData();

    // The copy that this device has read or put there last. Only that one may be replaced.
    static std::int64_t KnownCopy();
    static void SetKnownCopy(std::int64_t number);
    bool Outdated() const { return outdated_; }  // another device has put one there: nothing is saved any more

private:
    bool Usable() const;
    CloudObject Object(rec::Bytes bytes = {}) const;

    struct Upload {};

    CosCredentialDto credential_;
    std::weak_ptr<Upload> upload_;  // that is under way
    bool outdated_ = false;
};

}  // namespace kelvrax
