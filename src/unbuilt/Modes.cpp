#include "modes/league/ChampionController.h"
#include "social/guild/GuildControl.h"

namespace kelvrax {

engine::Task<bool> ChampionController::GetDetail() {
    co_return false;
}
engine::Task<bool> GuildControl::GetMemberGuildDetail() {
    co_return false;
}
engine::Task<bool> GuildControl::GetGuildRaidDetail() {
    co_return false;
}
engine::Task<bool> GuildWarDataManage::GetMyGuildWarInfo() {
    co_return false;
}

}  // namespace kelvrax
