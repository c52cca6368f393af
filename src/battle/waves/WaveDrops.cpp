/*
 * Turns a fallen enemy into loot, credits it and shows it lying there. Coins wait in a map under a
 * number until the entity that shows them is done, or until Collect credits them early; materials
 * and equipment are entered at once, and their entities are just for show. A count of the entities
 * still seen goes up before each is shown and down when it ends or can't be shown, and Lie reads
 * it.
 */
#include "battle/waves/WaveDrops.h"

#include <cmath>

#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/EntityEnemy.h"
#include "battle/records/EnemyDrops.h"
#include "battle/records/Loot.h"
#include "battle/screens/GameControl.h"
#include "battle/shown/EntityDrop.h"
#include "data/EnumEntity.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "data/tables/equipment/DataSettingEquipmentQuality.h"
#include "engine/base/Log.h"

namespace kelvrax {

// Beside the enemy, in rows of three that are centred below each other, one after the other.
class WaveDrops::Places {
public:
    Places(engine::Vec3 first, int count) : first_(first), count_(count) {}
    // With five things, the first row has three at 0, 0.6 and 1.2, and the second has two at 0.25
    // and 0.85. In upper rows inRow counts what lies below as well, so it is 3 or more and nothing
    // is shifted.
    engine::Vec3 Next() {
        const int row = next_ / 3, column = next_++ % 3, inRow = count_ - 3 * row;
        const float shift = inRow == 2 ? 0.25f : inRow == 1 ? 0.5f : 0;
        return first_ + engine::Vec3{Step * static_cast<float>(column) + shift, -Step * static_cast<float>(row)};
    }
    // Has a counter apart from Next's, so callers may ask for place and delay in either order. The
    // delays are 0, 0.13, 0.26 and so on.
    float Delay() { return Pace * static_cast<float>(shown_++); }

private:
    static constexpr float Step = 0.6f, Pace = 0.13f;
    const engine::Vec3 first_;
    const int count_;
    int next_ = 0, shown_ = 0;
};

void WaveDrops::Drop(EntityEnemy& enemy) {
    if (!enemy.LeavesCoins()) return;
    const EnemyElement& element = enemy.Element();
    const DropRates& rates = level_.Rates();
    Loot loot;
    loot.silver = EnemyDrops::SilverNum(element);
    const int gold = EnemyDrops::GoldNum(element);
    float& added = level_.Purse().AddedGold;
    // Keeps the fraction for the next enemy. With 7 gold, a rate of 0.25 and nothing kept, 1.75 is
    // added: the loot is 8 and 0.75 stays.
    added += rates.gold * static_cast<float>(gold);
    loot.gold = gold + static_cast<int>(added);
    added -= std::floor(added);
    level_.Towers().Tell(nullptr, [&](Perk& perk) { perk.OnLoot(&enemy, loot); });
    // Comes after the perks were told, so nothing they do to the gold is paid here.
    if (level_.GetGameMode() == GameMode::Champion) loot.gold = 0;  // which the league doesn't pay
    const float more = level_.Owner().DropMultiple();
    const std::vector<DropItem> materials = EnemyDrops::RandomMaterials(element, (rates.materials + 1) * more);
    std::vector<DropItem> equips = EnemyDrops::RandomSetEquips(element, (rates.equipment + 1) * more);
    // Equipment outside sets is drawn just when no piece of a set came up.
    if (equips.empty()) equips = EnemyDrops::RandomDropEquips(element, (rates.equipment + 1) * more);

    // The places must know the whole number beforehand to shift the last row. Gold and silver
    // count as one thing each, however much they are.
    const std::size_t things = materials.size() + equips.size() + (loot.gold > 0) + (loot.silver > 0);
    Places places(enemy.GetNode().WorldPosition() + engine::Vec3{enemy.IsBig() ? 1.3f : 0.35f, 0},
                  static_cast<int>(things));
    if (loot.gold > 0) DropCoins(true, loot.gold, places);
    if (loot.silver > 0) DropCoins(false, loot.silver, places);
    for (const DropItem& item : materials) DropMaterial(item, places);
    for (const DropItem& item : equips) DropEquip(item, places);
}

// ---- coins

void WaveDrops::DropCoins(bool gold, int count, Places& places) {
    const int coin = nextCoin_++;
    coins_[coin] = {gold, count};
    ++left_;
    // Keeps the number and not an iterator, since Collect may have removed the entry by the time
    // the entity is done.
    const auto done = [this, coin] {
        --left_;
        Credit(coin);
    };
    const bool seen = GameControl::CanShowEnemyDropTips() &&
                      ShowEntity<EntityDrop>(gold ? EnumEntity::DropGold : EnumEntity::DropSilver,
                                             EntityDataCoin(places.Next(), count, places.Delay(), done));
    // Coins that can't be shown are credited at once, and the count goes down again.
    if (!seen) done();
}
void WaveDrops::Credit(int coin) {
    const auto found = coins_.find(coin);
    // Already credited, so coins that Collect took aren't paid again when their entity ends.
    if (found == coins_.end()) return;
    // A copy, as the entry is erased before the purse is told.
    const auto [gold, count] = found->second;
    coins_.erase(found);
    gold ? level_.Purse().CoinChangeCallback(count) : level_.Purse().SilverChangeCallback(count);
}
// Credit removes the entry it is given, so taking the first each time empties the map. The count
// of what is seen stays, and goes down as the entities end.
void WaveDrops::Collect() {
    while (!coins_.empty()) Credit(coins_.begin()->first);
}

// ---- what stays

void WaveDrops::Show(engine::RowId entity, int count, Places& places) {
    const engine::Vec3 place = places.Next();
    if (!GameControl::CanShowEnemyDropTips()) return;
    ++left_;
    if (!ShowEntity<EntityDrop>(entity, EntityDataCoin(place, count, places.Delay(), [this] { --left_; }))) --left_;
}

void WaveDrops::DropMaterial(const DropItem& item, Places& places) {
    const MaterialsData* row = GetData<DataMaterials>().GetMaterial(item.Id);
    if (!row) return engine::Log::Error("An enemy drops the material {}, which doesn't exist", item.Id);
    // The owner says how much is really won. That amount, not the one drawn, is entered and shown,
    // and if there is none nothing appears.
    const auto given = level_.Owner().Won({.Materials = {{item.Id, item.Count}}}).Materials;
    if (given.empty()) return;
    level_.Won().Materials[item.Id] += given.begin()->second;
    Show(row->EnemyFallAssetId, given.begin()->second, places);
}

void WaveDrops::DropEquip(const DropItem& item, Places& places) {
    const DRSettingEquipmentQuality* quality = GetData<DataSettingEquipmentQuality>().FindDtoById(item.Id);
    if (!quality) return engine::Log::Warning("GrantFirstLimitedEquip: equip quality not found, dropId={}", item.Id);
    // Equipment the owner doesn't grant is neither entered nor shown.
    if (level_.Owner().Won({.Equips = {quality}}).Equips.empty()) return;
    level_.Won().Equips.push_back(quality);
    Show(quality->EquipmentDroppedAsset, 1, places);
}

}  // namespace kelvrax
