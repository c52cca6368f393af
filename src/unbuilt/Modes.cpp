#include "modes/dungeons/DungeonsController.h"
#include "modes/league/ChampionController.h"
#include "social/guild/GuildControl.h"
#include "ui/CATransition.h"

namespace kelvrax {

void DungeonsController::HandleToHomeNode() {
    CATransition::Hide();
}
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
