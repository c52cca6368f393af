// Where the copy of the player's file is kept that a new device begins with: in the cloud, or with the store channel,
// as the deployment says.
#pragma once

#include <optional>

#include "engine/motion/Task.h"
#include "net/archive/OriginalGameData.h"

namespace kelvrax {

struct ArchiveCopy {
    std::optional<OriginalGameData> file;  // none: there is no copy yet
    bool isOurs = false;                   // made or taken by this device, and nobody has changed it since
    std::int64_t number = 0;
    std::int64_t savedAt = 0;  // ms, by the server's clock; 0: nobody knows
};

class ArchiveBackend {
public:
    static ArchiveBackend& Instance();
    virtual ~ArchiveBackend() = default;

    // Throws when nobody knows whether there is one, or when it can't be read: that is not the same as none.
    virtual engine::Task<ArchiveCopy> Pull() = 0;
    virtual void Accept(const ArchiveCopy&) {}  // this one, and no other, may be replaced from now on
    virtual engine::Task<bool> Push() = 0;      // the file as it is now
    virtual bool Outdated() const = 0;          // another device has put a copy there: nothing is saved any more
};

}  // namespace kelvrax
