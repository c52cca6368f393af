/*
 * Builds the challenge team from the slime selections kept in GuildWarDataManage and writes a
 * remembered team back there, so the next handler starts from it.
 */
#include "social/guildwar/SlimeChoiceGuildWarChallengeHandler.h"

#include "social/guildwar/GuildWarDataManage.h"

namespace kelvrax {

SlimeChoiceGuildWarChallengeHandler::SlimeChoiceGuildWarChallengeHandler(Start start)
    : ChallengeTeam("GuildWar", GuildWarDataManage::Instance().SlimeSelections(), std::move(start)) {}

int SlimeChoiceGuildWarChallengeHandler::GetSlimeCount() const {
    return static_cast<int>(GuildWarDataManage::Slimes);
}

void SlimeChoiceGuildWarChallengeHandler::Remember(const Team& team) {
    GuildWarDataManage::Instance().SetSlimeSelections(team);
}

}  // namespace kelvrax
