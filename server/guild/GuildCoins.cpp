/*
 * Pays out the guild coins named in a reward text and leaves its other entries alone.
 */
#include "server/guild/GuildCoins.h"

#include "data/EnumMaterial.h"
#include "server/Assets.h"

namespace kelvrax::server {

void PayGuildCoins(Caller& caller, std::string_view rewards, const std::string& uniqueCode) {
    const std::string coin = fmt::format("{}&", static_cast<int>(EnumMaterial::GuildCoin));
    const std::size_t at = rewards.find(coin);
    // A match must open the text or follow '#', or the tail of a longer id would pass for the
    // coin's.
    if (at == rewards.npos || (at > 0 && rewards[at - 1] != '#')) return;
    const std::int64_t count = std::atoll(std::string(rewards.substr(at + coin.size())).c_str());
    if (count > 0) Assets::Grant(caller, EnumMaterial::GuildCoin, count, uniqueCode);
}

}  // namespace kelvrax::server
