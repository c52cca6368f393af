/*
 * Skins are kept twice: in a record for each slime id, which is written even while the slime is
 * locked or gone, and in the slime's own list, which is written only while it is unlocked.
 * saveSkinInfo fills both, and RecoverLostSkinFromRecord copies from the record to the slime.
 * Questions about what the player has or wears read the slime, not the record. Find turns ids into
 * table rows, with 0 for the default skin.
 */
#include "data/player/slimes/TowerSkinApi.h"

#include "data/EnumMaterial.h"
#include "data/player/GameInfo.h"
#include "data/player/Value.h"
#include "data/player/profile/MemberService.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/Cells.h"
#include "data/tables/heroes/DataTower.h"
#include "data/tables/rows/CatalogueRows.h"
#include "framework/StartStep.h"

namespace kelvrax {
namespace {

using Obtained = Records<&TowerSkinRecordInfo::TowerId>;

const StartStep recover(StartTurn::Repairs, "skins that an old version lost", [] {
    KeyValueDataManager::ExecuteAndSetTrueWhenNot(Value<bool>{"repair.lost.tower.skin.bltf30745"},
                                                  TowerSkinApi::RecoverLostSkinFromRecord);
});

// Keeps the order and searches the growing list for each id, so repeated ids come in once: {3}
// with {3, 5, 5} becomes {3, 5}. This lets the repair run over complete lists without changing
// them.
void AddMissing(std::vector<std::int32_t>& list, const std::vector<std::int32_t>& skinIds) {
    for (const int id : skinIds)
        if (std::ranges::find(list, id) == list.end()) list.push_back(id);
}

// A skin id counts only among the rows of this slime; another slime's skin gives null.
const DRTowerSkin* Find(int towerId, int skinId) {
    for (const DRTowerSkin* skin : GetData<DataTower>().GetTowerSkinData(towerId))
        if (skinId == 0 ? skin->DefaultSkin == 1 : skin->Id == skinId) return skin;
    return nullptr;
}

std::string NameOf(const DRTowerSkin* skin) {
    return skin ? skin->SkinName : "";
}

}  // namespace

void TowerSkinApi::saveSkinInfo(int towerId, int skinId, bool isEquip) {
    // 0 stands for the default skin, which HasSkin grants without any entry.
    if (skinId == 0) return;
    DBComponent::Together([=] {
        // Comes before the check of the slime, so that a skin won for a locked slime is still
        // remembered.
        Obtained::Change(towerId, [&](TowerSkinRecordInfo& record) { AddMissing(record.SkinIdList, {skinId}); });
        const TowerDataDto* slime = MemberDataManager::GetTowerInfoById(towerId);
        if (slime && slime->Unlock) {
            MemberDataManager::SetTowerInfoById(towerId, [=](TowerDataDto& changed) {
                AddMissingSkinIds(changed, {skinId});
                // Without isEquip the skin is only added, and the slime goes on wearing what it
                // wore.
                if (isEquip) changed.SkinId = skinId;
            });
        }
        MemberService::UnlockTowerSkinAvatar(skinId);
    });
}

std::vector<std::int32_t> TowerSkinApi::checkSkinInfo(int towerId) {
    return Obtained::Find(towerId).SkinIdList;
}

void TowerSkinApi::AddMissingSkinIds(TowerDataDto& slime, const std::vector<std::int32_t>& skinIds) {
    AddMissing(slime.SkinIdList, skinIds);
}

// Only adds to the lists and leaves SkinId alone, so no slime changes its looks. Locked slimes are
// passed over; their records stay as they are.
void TowerSkinApi::RecoverLostSkinFromRecord() {
    DBComponent::Together([] {
        for (const auto& [id, record] : Obtained::All()) {
            const TowerDataDto* slime = MemberDataManager::GetTowerInfoById(record.TowerId);
            if (!slime || !slime->Unlock) continue;
            MemberDataManager::SetTowerInfoById(
                record.TowerId, [&](TowerDataDto& changed) { AddMissingSkinIds(changed, record.SkinIdList); });
        }
    });
}

std::vector<const DRTowerSkin*> TowerSkinApi::GetShownSkins(int towerId) {
    std::vector<const DRTowerSkin*> skins = GetData<DataTower>().GetTowerSkinData(towerId);
    // Themes up to 1 are shown to everybody, while a skin of theme 2 needs a 2 in SkinThemeIdList.
    // The rows are erased from a local list, not from the table.
    std::erase_if(skins, [&themes = GameInfo::Get().SkinThemeIdList](const DRTowerSkin* skin) {
        return skin->ThemeId > 1 && std::ranges::count(themes, skin->ThemeId) == 0;
    });
    return skins;
}
bool TowerSkinApi::HasSkin(const TowerDataDto& slime, const DRTowerSkin& skin) {
    return skin.DefaultSkin == 1 || std::ranges::count(slime.SkinIdList, skin.Id) > 0;
}
// Compares addresses, so skin must be the table's own row and not a copy. A SkinId of 0 matches
// the default row, just as that row's own id does.
bool TowerSkinApi::Wears(const TowerDataDto& slime, const DRTowerSkin& skin) {
    return Find(slime.TowerId, slime.SkinId) == &skin;
}

std::vector<std::pair<int, double>> TowerSkinApi::GetRaises(const DRTowerSkin& skin) {
    std::vector<std::pair<int, double>> raises;
    for (const std::string_view raise : Pieces(skin.UnlockParam, '#')) {  // 1001&0.05#1020&0.05
        // The example gives {1001, 0.05} and {1020, 0.05}. A piece without '&' has no second part,
        // and at(1) throws.
        const auto talentAndShare = Pieces(raise, '&');
        raises.emplace_back(Number(talentAndShare.at(0)), std::stod(std::string(talentAndShare.at(1))));
    }
    return raises;
}

const DRTowerSkin* TowerSkinApi::getTowerSkinByTowerId(int towerId) {
    const TowerDataDto* slime = MemberDataManager::GetTowerInfoById(towerId);
    // Null also when the slime wears an id that its rows don't have.
    return slime ? Find(towerId, slime->SkinId) : nullptr;
}
std::string TowerSkinApi::getTowerSkinNameByTowerId(int towerId) {
    return NameOf(getTowerSkinByTowerId(towerId));
}
std::string TowerSkinApi::GetTowerSkinName4Game(int towerId, int skinId) {
    return NameOf(Find(towerId, skinId));
}

int TowerSkinApi::GetDefaultSkinIdByTowerId(int towerId) {
    const DRTowerSkin* skin = Find(towerId, 0);
    return skin ? skin->Id : 0;
}

const DRTowerSkin* TowerSkinApi::SkinIn(const RewardsDto& reward) {
    const DataTower& towers = GetData<DataTower>();
    if (reward.PropCategory == "TowerSkin") return towers.getTowerSkinById(reward.Id());
    // A skin can also come as a material, which has an id of its own and so needs the other
    // lookup.
    return reward.PropCategory == "Material" ? towers.getTowerSkinByMaterialId(reward.Id()) : nullptr;
}

int TowerSkinApi::checkHasSkinByRewardsInfo(const std::string& materialId) {
    const DRTowerSkin* skin = GetData<DataTower>().getTowerSkinByMaterialId(std::atoi(materialId.c_str()));
    const TowerDataDto* slime = skin ? MemberDataManager::GetTowerInfoById(skin->TowerId) : nullptr;
    // 0 has several reasons: the material is no skin, the slime isn't there, or the skin is still
    // missing.
    return slime && HasSkin(*slime, *skin) ? skin->FragmentCount : 0;
}

RewardsDto TowerSkinApi::OrShards(RewardsDto goods) {
    const int shards = goods.PropCategory == "Material" ? checkHasSkinByRewardsInfo(goods.PropCode) : 0;
    // A skin already owned with a FragmentCount of 20 becomes 20 shards; at 0 the goods stay as
    // they were.
    return shards > 0 ? RewardUtil::GetMaterialReward(EnumMaterial::SlimeSkinShard, shards) : goods;
}

bool TowerSkinApi::IsOffered(const DRMaterials& goods) {
    if (!goods.ContainsSlimeSkin()) return true;
    const TowerSkinData* skin = GetData<DataTower>().getTowerSkinById(std::atoi(goods.Child.c_str()));
    // A skin that the table doesn't know isn't offered.
    return skin && std::ranges::count(GameInfo::Get().SkinThemeIdList, skin->ThemeId) > 0;
}

}  // namespace kelvrax
