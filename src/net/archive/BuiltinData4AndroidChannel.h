// Keeps the copy of the player's file among the saved games of the store channel. These have no numbers that tell whose
// turn it is, so each save looks first whether another device was faster.
#pragma once

#include "engine/app/Session.h"
#include "net/archive/ArchiveBackend.h"

namespace kelvrax {

class BuiltinData4AndroidChannel final : public engine::Singleton<BuiltinData4AndroidChannel>,
                                         public engine::Trackable,
                                         public ArchiveBackend {
public:
    using Singleton::Instance;

    engine::Task<ArchiveCopy> Pull() override;
    engine::Task<bool> Push() override;
    bool Outdated() const override { return outdated_; }

private:
    bool outdated_ = false;
};

}  // namespace kelvrax
