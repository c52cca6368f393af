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

    static bool CanInvite();  // the player leads a guild, or helps to
    static engine::Task<> InviteToGuild(std::int64_t memberId);  // tells the player how it went
};

class GuildWarDataManage {
public:
    static engine::Task<bool> GetMyGuildWarInfo();  // whether a war goes on
};

}  // namespace kelvrax
