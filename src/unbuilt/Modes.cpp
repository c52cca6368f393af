/*
 * Completes with false and fetches no guild war info.
 */
#include "social/guild/GuildControl.h"

namespace kelvrax {

engine::Task<bool> GuildWarDataManage::GetMyGuildWarInfo() {
    co_return false;
}

}  // namespace kelvrax
