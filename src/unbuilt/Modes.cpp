#include "social/guild/GuildControl.h"

namespace kelvrax {

engine::Task<bool> GuildControl::GetMemberGuildDetail() {
    co_return false;
}
engine::Task<bool> GuildControl::GetGuildRaidDetail() {
    co_return false;
}
bool GuildControl::CanInvite() {
    return false;
}
engine::Task<> GuildControl::InviteToGuild(std::int64_t) {
    co_return;
}
engine::Task<bool> GuildWarDataManage::GetMyGuildWarInfo() {
    co_return false;
}

}  // namespace kelvrax
