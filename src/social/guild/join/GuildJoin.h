// The ways into a guild, shared by the list of guilds, a guild's own page and invitations.
#pragma once

#include "engine/motion/Task.h"
#include "net/guild/GuildApi.h"
#include "ui/Widgets.h"

namespace kelvrax {

Task<> OpenGuildRank();

// The buttons to join or to apply, of which the guild's kind shows one.
class GuildJoinButtons final {
public:
    void Init(View& view);
    void Show(const GuildDetailDto& guild);

private:
    Task<> Join();
    Task<> Apply();
    bool MayJoin() const;  // else the player was told why not

    Button *btnJoin_ = nullptr, *btnApply_ = nullptr;
    Node *btnJoinGray_ = nullptr, *btnApplyGray_ = nullptr;
    GuildDetailDto guild_;
};

}  // namespace kelvrax
