// How far the player's shards of a slime reach: to have the slime itself, or its next star.
#pragma once

#include "data/player/slimes/Slimes.h"

namespace kelvrax {

struct SlimeShards {
    explicit SlimeShards(const TowerDataDto& slime);

    int material = 0;
    std::int64_t held = 0;
    std::int64_t needed = 0;  // 0: it has all its stars, or stars aren't released

    bool Enough() const { return needed > 0 && held >= needed; }
    float Part() const { return needed > held ? static_cast<float>(held) / static_cast<float>(needed) : 1.0f; }
};

std::vector<int> DrawableShards(const std::string& rarity);  // the materials that random shards of it can turn into

}  // namespace kelvrax
