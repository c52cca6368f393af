#include "social/guild/GuildControl.h"

namespace kelvrax {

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
