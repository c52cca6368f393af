// Trades are paid by the server itself. What it has taken goes from the balance here, and into history and statistics:
//   grant.With([=] { ServerTook(EnumMaterial::DragonBalls, 1, answer.balance, {.Action = "use", .Source = "hunt"}); });
// The answer tells what is left: after a restart the game may know that before the answer comes once more.
#pragma once

#include <optional>

#include "data/player/materials/MaterialDataManager.h"

namespace kelvrax {

inline void ServerTook(int material, std::int64_t count, const std::optional<AssetInfoDto>& balance,
                       const AppMetricaDataDto& from) {
    MaterialDataManager::Confirm(material, -count, balance.value_or(AssetInfoDto()));
    MaterialDataManager::BookSpend(material, count, from);
}

}  // namespace kelvrax
