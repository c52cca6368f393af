/*
 * Rolls what an enemy leaves behind. Coins come from a fixed number or from their own list, while
 * materials, equips and set equips each go through RandomOne, which picks one item or none. An
 * enemy without drop data is treated as one with empty lists.
 */
#include "battle/records/EnemyDrops.h"

#include "framework/RandomUtils.h"

namespace kelvrax {
namespace {

constexpr int Gold = 1002, Silver = 1003, Certain = 10000;

const EnemyDataDropItem& DropsOf(const EnemyElement& enemy) {
    // Static, because a reference to it is returned.
    static const EnemyDataDropItem none;
    return enemy.Spawn.Level.Drops ? *enemy.Spawn.Level.Drops : none;
}

// Entries of the same coin are rolled in turn, and the first that succeeds gives its count; they
// don't add up.
int RollCoins(const EnemyElement& enemy, int coin) {
    for (const DropItem& item : DropsOf(enemy).CoinList)
        if (item.Id == coin && RandomUtils::Next(item.ProbabilityBase) < item.Probability) return item.Count;
    return 0;
}

}  // namespace

int EnemyDrops::SilverNum(const EnemyElement& enemy) {
    return enemy.Spawn.Level.SilverNum > 0 ? enemy.Spawn.Level.SilverNum : RollCoins(enemy, Silver);
}
int EnemyDrops::GoldNum(const EnemyElement& enemy) {
    return RollCoins(enemy, Gold);
}

// Each item owns a piece of the line up to 10,000, as long as its probability; a random point names the one that drops.
std::vector<DropItem> EnemyDrops::RandomOne(std::vector<DropItem> items, float factor) {
    // With a start of 9,000 and a factor of 1, an item of 500 reaches 9,500 and is dropped from
    // the list; a next one of 800 reaches 9,800 + 500 = 10,300 and is returned.
    float sum = static_cast<float>(RandomUtils::Next(Certain));
    while (!items.empty()) {
        const auto next = items.begin() + RandomUtils::Next(static_cast<int>(items.size()));
        sum += factor * static_cast<float>(next->Probability);
        if (sum >= Certain) return {*next};
        items.erase(next);
    }
    return {};
}
std::vector<DropItem> EnemyDrops::RandomMaterials(const EnemyElement& enemy, float factor) {
    return RandomOne(DropsOf(enemy).MaterialsList, factor);
}
std::vector<DropItem> EnemyDrops::RandomDropEquips(const EnemyElement& enemy, float factor) {
    return RandomOne(DropsOf(enemy).EquipsList, factor);
}
std::vector<DropItem> EnemyDrops::RandomSetEquips(const EnemyElement& enemy, float factor) {
    std::vector<DropItem> drops = RandomOne(DropsOf(enemy).EquipSetsList, factor);
    for (DropItem& drop : drops) {
        // The list names sets, so the set's id is replaced by that of a random equip quality from
        // it.
        drop.Id = GetData<DataEnemyDropItem>().GetRandomEquipQualityIdBySetId(drop.Id);
        drop.Count = 1;
    }
    return drops;
}

}  // namespace kelvrax
