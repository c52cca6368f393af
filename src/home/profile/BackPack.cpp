// What the player's bag shows, in the order of the materials' table.
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "engine/base/Log.h"
#include "home/profile/HomeProfile.h"

namespace kelvrax {
namespace {

using namespace EnumMaterial;

// These are left out of the bag even when the player owns some.
constexpr int HiddenGoods[] = {HeartofCrystalOld, WaterOfSacrificeOld, EmeraldWaterEssenceOld, TearOfTheGoddessOld,
                               LeaguePointOld,    AutoGrindTicket,     MiningPickaxe};

}  // namespace

std::vector<RewardsDto> BackPack() {
    std::map<int, int> counts = MaterialDataManager::GetAllMaterials();
    // With 2 and 3 stored, the bag shows 5 under BossTicket. If there are none, this leaves an
    // entry of 0, which the check for count < 1 drops.
    counts[BossTicket] += counts[BossTicketDayRefresh];  // both are the same to the player
    counts.erase(BossTicketDayRefresh);
    // A registered count replaces the stored one and isn't added to it. A material that has no
    // stored entry gets one here, so it can show up too.
    for (const auto& [what, shown] : BagCounts::All()) counts[shown.material] = static_cast<int>(shown.count());
    std::vector<RewardsDto> goods;
    for (const auto& [material, count] : counts) {
        if (count < 1 || std::ranges::count(HiddenGoods, material) > 0) continue;
        const MaterialsData* row = GetData<DataMaterials>().GetMaterial(material);
        if (!row) {
            engine::Log::Warning("Got invalid material {} in BackPack.", material);
            continue;
        }
        if (row->PackAssetId != "1") goods.push_back(RewardUtil::GetMaterialReward(material, count));
    }
    // The map runs by material id, and the stable sort keeps that order among goods with the same
    // SequenceNumber.
    std::ranges::stable_sort(goods, {}, &RewardsDto::SequenceNumber);
    return goods;
}

}  // namespace kelvrax
