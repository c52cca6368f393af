// The configuration that the server sent for this sign-in. Features read it in their steps of the start: by then the
// player's file is known to be the newest copy, and what they store in it stays.
#pragma once

#include <optional>

#include "data/CommonConfig.h"
#include "engine/app/Session.h"
#include "engine/motion/Completion.h"

namespace kelvrax {

struct RemoteConfigurationEventArgs {};  // it was renewed: whoever keeps a part of it takes it again

class RemoteConfiguration : public engine::Singleton<RemoteConfiguration> {
public:
    engine::Task<> Fetch();
    engine::Task<> Renew();        // what has changed since the sign-in; throws when the server doesn't say
    engine::Completion<> fetched;  // or refused

    std::optional<PureDataCompositeDto> composite;  // none: the server gave none; everything stays as it was
};

}  // namespace kelvrax
