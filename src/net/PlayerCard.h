// Another player, as rankings, guilds, chats and opponents show one: who it is, how it looks and how far it is. Each
// record that tells of somebody becomes one by its ToPlayerCard(); ui/people/ShowPlayer.h shows it.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

// A picture in its frame, which is worn until a moment in Unix seconds.
struct HeadItemData {
    std::int32_t Avatar = 0, CurrentAvatarFrameId = 0;
    std::int64_t CurrentAvatarFrameExpiredTime = 0;
    FIELDS(Avatar, CurrentAvatarFrameId, CurrentAvatarFrameExpiredTime)
};

struct PlayerCard {
    std::int64_t memberId = 0, guildId = 0;  // 0: nobody; no guild
    std::string name, countryCode, guildName, guildLogo;
    HeadItemData head;
    std::int32_t nickColor = 0;  // 10: the name is golden
    std::int32_t waves = 0;      // won in normal worlds
    double power = 0;
    bool online = false;
    FIELDS(memberId, guildId, name, countryCode, guildName, guildLogo, head, nickColor, waves, power, online)
};

// Records send pictures as texts, and leave out what somebody doesn't have.
inline HeadItemData HeadOf(const std::string& avatar, std::optional<std::int32_t> frame,
                           std::optional<std::int64_t> frameEnds) {
    return {std::atoi(avatar.c_str()), frame.value_or(0), frameEnds.value_or(0)};
}

}  // namespace kelvrax
