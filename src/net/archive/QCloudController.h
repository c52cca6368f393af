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
    // Nothing in an answer: there is no copy. No answer: nobody knows.
    engine::Task<Reply<std::optional<rec::Bytes>>> PullData();
    engine::Task<bool> DeleteData();

private:
    bool Usable() const;
    CloudObject Object(rec::Bytes bytes = {}) const;

    CosCredentialDto credential_;
};

}  // namespace kelvrax
