// Tells the store channel who plays, for its own pages.
#pragma once

#include <algorithm>
#include <optional>

#include "net/channel/DesktopChannel.h"

namespace kelvrax::QuickRoleReporter {

// What isn't known gets what the channel expects there.
inline RoleInfo Build(const std::string& serverId, const std::string& serverName, const std::string& roleId,
                      const std::string& roleName, int level, int vip, std::int64_t createdAt,
                      const std::optional<std::string>& partyName, const std::string& rolePower) {
    const auto known = [](const std::string& text, const char* otherwise) { return text.empty() ? otherwise : text; };
    return {.serverID = known(serverId, "0"),
            .serverName = known(serverName, "default"),
            .gameRoleID = known(roleId, "0"),
            .gameRoleName = known(roleName, "default"),
            .gameRoleLevel = std::to_string(std::max(level, 1)),
            .vipLevel = std::to_string(std::max(vip, 0)),
            .roleCreateTime = std::to_string(std::max<std::int64_t>(createdAt, 0)),  // s
            .partyName = partyName.value_or("default"),
            .rolePower = known(rolePower, "0")};
}

// Passes the role on unchanged through the same call as EnterGame, so Build must have filled it
// before.
inline void CreateRole(const RoleInfo& role) {
    DesktopChannel::Report(role);
}
inline void EnterGame(const RoleInfo& role) {
    DesktopChannel::Report(role);
}

}  // namespace kelvrax::QuickRoleReporter
