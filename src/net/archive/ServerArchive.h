// The copies of the player's file on the game server, from which an account is recovered on another device. Pushes that
// the player didn't ask for are rationed: by the server for everybody, by a smaller number for players who never paid,
// and to one in three minutes.
#pragma once

#include "engine/app/Events.h"
#include "engine/app/Session.h"
#include "engine/motion/Task.h"
#include "net/GameMetadataApi.h"
#include "net/archive/OriginalGameData.h"

namespace kelvrax {

class ServerArchive : public engine::Singleton<ServerArchive>, public engine::Trackable {
public:
    int FreePushCount = 0;  // of a player who never paid; from the common configuration

    void InitUploadLimit();  // until the server has answered, nothing is pushed
    // Forced: however short ago the last push was. A file that hasn't changed isn't pushed again.
    void Push4Paid(OriginalGameData file, bool force);
    engine::Task<bool> Push(OriginalGameData file);  // in any case; whether it is there

    // With the collections as plain JSON; none: there is none, or it is damaged.
    static engine::Task<std::optional<GameEncryptData>> PullAndDecrypt(std::string archiveId);

private:
    bool HasFreePushCount() const;
    bool ReadyToPush(int version, bool force);

    engine::Subscription renewed_;  // the common configuration
    int pushLimit_ = 0, pushCount_ = 0;
    int lastVersion_ = 0;  // of the file that was pushed last
    double nextPush_ = 0;  // s of real time
};

}  // namespace kelvrax
