// What the statistics hear of a battle of the guild war: who meets, and what came of it.
#pragma once

#include "net/guild/GuildWarApi.h"

namespace kelvrax {
class Duel;
enum class DuelResult;
}  // namespace kelvrax

namespace kelvrax::GuildWarReports {

void guild_war_battle_start(const GuildWarGameConfig& battle);
void guild_war_battle_finish(DuelResult result, const Duel& duel, const GuildWarUpdateBattleResultResp& answer);

}  // namespace kelvrax::GuildWarReports
