// What a guild says of itself and whom it lets in: to found one, to change it, or to look at.
#pragma once

#include "net/guild/GuildApi.h"
#include "ui/Form.h"

namespace kelvrax {

enum class GuildInfoType { Create, Admin, Member };

struct GuildInfoEnterData {
    GuildInfoType guildInfoType = GuildInfoType::Create;
    GuildDetailDto GuildDetail{
        .logo = "1_1_1", .joinType = "free", .joinLimitMode = "Normal", .joinLimitChapter = 1, .language = "English"};
};

// What the form's own pop-ups are opened with: they change the settings that it holds, and tell it.
struct GuildSetting {
    std::string value;
    std::function<void(const std::string&)> change;
};

}  // namespace kelvrax
