// The configuration that the server sent for this sign-in. Features read it in their steps of the start: by then the
// player's file is known to be the newest copy, and what they store in it stays.
#pragma once

#include <optional>

#include "data/CommonConfig.h"
#include "engine/app/Session.h"
#include "engine/motion/Completion.h"

namespace kelvrax {

class RemoteConfiguration : public engine::Singleton<RemoteConfiguration> {
public:
    engine::Task<> Fetch();
    engine::Completion<> fetched;  // or refused

    std::optional<PureDataCompositeDto> composite;  // none: the server gave none; everything stays as it was
};

}  // namespace kelvrax
