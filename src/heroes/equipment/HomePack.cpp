/*
 * Fills the pack below the worn pieces: a sorted list of equipment and a grid of the materials the
 * player has. Refresh rebuilds the whole list in the order last chosen, whereas RefreshEquip
 * touches only the views of one piece. The guide's hand is hidden when the pack appears or a piece
 * is tapped, and ShowGuide brings it out.
 */
#include "heroes/equipment/HomePack.h"

#include "data/player/equipment/EquipController.h"
#include "data/player/equipment/Equips.h"
#include "data/player/materials/Wallet.h"
#include "data/player/rewards/RewardUtil.h"
#include "ui/guide/GuideMaskNode.h"

namespace kelvrax {
namespace {

// The better first, but for the part: a weapon comes before an amulet.
std::array<int, 4> KeyOf(const MemberEquipDto& piece, EquipSortType order) {
    // Negated because the sort is ascending: quality 4 becomes -4 and comes before 3. The part
    // keeps its sign, so lower part ids come first.
    const int quality = -(piece.EquipmentQualityId % 100), part = piece.EquipmentPartId;
    const int rank = -piece.SuperLevel, set = -piece.EquipId / 100;
    switch (order) {
        case EquipSortType::Slot:
            return {part, quality, rank, set};
        case EquipSortType::Set:
            // Rank stands before the set here, so the pieces of one set are split where their
            // SuperLevel differs.
            return {rank, set, quality, part};
        default:
            return {quality, rank, set, part};
    }
}

}  // namespace

void HomePackDesign::ReloadItems() {
    std::vector<RewardsDto> materials;
    // Runs through the ids as numbers, so the materials have to lie without gaps between these
    // two. Those the player has none of are left out.
    for (int id = EnumMaterial::WQMaterial; id <= EnumMaterial::SPMaterial; ++id)
        if (const std::int64_t count = Wallet::Balance(id); count > 0)
            materials.push_back(RewardUtil::GetMaterialReward(id, count));
    viewAreaLoadGrid.Show(materials);
    noItemText.SetActive(materials.empty());
}

void HomePack::OnShow() {
    guideHand.SetActive(false);
    Refresh();
}

void HomePack::SortAllEquips(EquipSortType order) {
    order_ = order;
    Refresh();
}

void HomePack::Refresh() {
    EquipList pieces = EquipController::FindHomePackEquipList();
    // The sort is stable, so pieces with equal keys keep the order in which the controller lists
    // them.
    std::ranges::stable_sort(pieces, {}, [this](const auto& piece) { return KeyOf(*piece, order_); });
    std::vector<EquipMentItemData> shown;
    const auto tapped = [this] { guideHand.SetActive(false); };
    for (auto& piece : pieces) shown.push_back({.Equip = std::move(piece), .Level = true, .OnClicked = tapped});
    // Asked before the list is moved away in the next step, after which its content can't be
    // relied on.
    objNo.SetActive(shown.empty());
    equipmentList.SetData(std::move(shown));
}

void HomePack::RefreshEquip(const std::string& backEquipId) {
    const MemberOwnEquip* owned = MemberDataManager::Equips::Get(backEquipId);
    // An id the player doesn't own skips the loop altogether.
    for (int i = 0; owned && i < equipmentList.Count(); ++i) {
        auto* view = static_cast<EquipMentItem*>(equipmentList.ViewOf(i));
        // Rows without a view are null and are passed over.
        if (!view || view->Piece().Equip->BackEquipId != backEquipId) continue;
        // Only the lock is copied from the player's data. The order stays as it is, since no sort
        // key depends on the lock.
        view->Piece().Equip->Lockin = owned->Lockin;
        view->Refresh(view->Piece());
    }
}

Task<> HomePack::ShowGuide() {
    const auto isInSight = [this] { return equipmentList.ViewOf(0) != nullptr; };
    // The view of the first piece may not exist yet, and the mask below needs its node. With an
    // empty pack this would go on waiting, so callers check for pieces first.
    co_await engine::Until(isInSight);
    guideHand.SetActive(true);
    GuideMaskNode::CreateRectangleMask(&equipmentList.ViewOf(0)->GetNode());
}

}  // namespace kelvrax
