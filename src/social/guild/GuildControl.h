// What the player's guild is and does, as the server told it last.
#pragma once

#include "engine/app/Session.h"
#include "engine/motion/Task.h"

namespace kelvrax {

class GuildControl : public engine::Singleton<GuildControl> {
public:
    int NeedOpenForm = 0;  // of EnumUIForm; the guild's home shows it first; 0: the guild itself

    // Both: whether the server has answered.
    static engine::Task<bool> GetMemberGuildDetail();
    static engine::Task<bool> GetGuildRaidDetail();
};

class GuildWarDataManage {
public:
    static engine::Task<bool> GetMyGuildWarInfo();  // whether a war goes on
};

}  // namespace kelvrax
