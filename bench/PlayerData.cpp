// Loading a player with 2,000 records, against reading and decoding the same documents; and giving out 20 rewards,
// against one plain transaction that writes the same rows.
#include <filesystem>

#include "Compare.h"
#include "data/player/MemberCoins.h"
#include "data/player/Records.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "engine/app/Events.h"
#include "engine/base/SaveFolder.h"
#include "engine/record/SqlDatabase.h"
#include "tests/data/tables/GameTables.h"

using namespace kelvrax;

namespace {

struct Equip : StoredRecord {
    static constexpr const char* Stored = "Bench_Equip";
    std::int32_t ItemId = 1, Level = 2, Star = 3, Quality = 4, Lock = 5, Slot = 6, Preset = 7;
    std::int64_t Exp = 8, Power = 9, Created = 10;
    double Attack = 0.5, Defense = 1.5;
    std::string BackId, Name = "Dragonslayer";
    FIELDS_AFTER(StoredRecord, ItemId, Level, Star, Quality, Lock, Slot, Preset, Exp, Power, Created, Attack, Defense,
                 BackId, Name)
};
using Equips = Records<&Equip::BackId>;

long sum = 0;

// All that a grant of 20 local materials touches: their records and sums.
void PlainTransaction(const std::vector<std::string>& documents) {
    engine::SqlDatabase& file = DBComponent::File();
    file.Transaction([&] {
        int id = 0;
        for (const std::string& document : documents)
            file.Run("INSERT OR REPLACE INTO bench VALUES (?, ?)", {++id, engine::SqlBytes{document}});
    });
}

}  // namespace

int main() {
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "kelvrax-bench";
    std::filesystem::remove_all(folder);
    engine::SaveFolder::Set(folder);
    DBComponent::Init("player");
    std::vector<Equip> equips(2000);
    for (std::size_t i = 0; i < equips.size(); ++i) equips[i].BackId = std::to_string(i);
    DBComponent::Insert(equips);
    Compare(
        "a player with 2,000 records loaded", 2,
        [] {
            StoredCollection::ForgetAll();  // as after a sign-in
            sum += Equips::Find("77").ItemId;
        },
        [] {
            for (const Equip& equip : DBComponent::FindAll<Equip>()) sum += equip.ItemId;
        });

    LoadGameTables();
    std::vector<RewardsDto> rewards;
    for (int id = 2001; rewards.size() < 20; ++id) {
        const MaterialsData* material = GetData<DataMaterials>().GetMaterial(id);
        if (material && !material->FromRemote) rewards.push_back(RewardUtil::GetMaterialReward(id, 1));
    }
    RewardUtil::ReviceReward(rewards, {.Source = "bench"});
    std::vector<std::string> documents;
    for (const auto& [id, material] : Collection<MaterialDto>::All()) documents.push_back(rec::ToBson(material));
    for (const auto& [id, total] : Collection<MtInAllDto>::All()) documents.push_back(rec::ToBson(total));
    DBComponent::File().Run("CREATE TABLE bench (_id INTEGER PRIMARY KEY, doc BLOB NOT NULL)");
    Compare(
        "20 rewards given", 3,
        [&] {
            RewardUtil::ReviceReward(rewards, {.Source = "bench"});
            engine::Events::Dispatch();
        },
        [&] { PlainTransaction(documents); });

    DBComponent::Close();
    std::filesystem::remove_all(folder);
    return sum > 0 ? 0 : 1;
}
