// The welcome pack on its stage, with whatever the server has put there: a slime, a piece, or one of one's choice.
#include "commerce/offers/LimitedFirstGiftPackConfigKeys.h"
#include "commerce/offers/LimitedFirstGiftPackController.h"
#include "commerce/offers/TieredPack.h"
#include "data/tables/artifacts/DataArtifactLoader.h"
#include "data/tables/equipment/DataSettingEquip.h"
#include "data/tables/equipment/DataSettingEquipmentQuality.h"
#include "data/tables/heroes/DataTower.h"
#include "data/tables/relics/DataRelicLoader.h"
#include "ui/rewards/CommonRewardItem.h"

namespace kelvrax {
namespace {

// Of a slime or its shards; 0: it is neither.
int SlimeOnStage(const RewardsDto& top) {
    // A slime carries its own id, while shards carry that of their material and are led back to
    // the slime through the tower table.
    if (top.PropCategory == "Slime") return top.Id();
    const TowerData* slime =
        top.PropCategory == "Material" ? GetData<DataTower>().GetTowerDataByMaterialId(top.Id()) : nullptr;
    return slime ? slime->Id : 0;
}

std::string NameOnStage(const RewardsDto& top) {
    if (top.PropCategory == "Equip") {
        // The reward's id is that of a quality; the name hangs on the equipment it belongs to,
        // hence two lookups. The first needs no null test, because TryGetTopReward lets a piece
        // through only if the quality table knows it.
        const int piece = GetData<DataSettingEquipmentQuality>().FindDtoById(top.Id())->EquipmentId;
        return "Equip/" + GetData<DataSettingEquip>().FindEquipById(piece)->EquipName;
    }
    if (top.PropCategory == "Artifact")
        return "Game/" + GetData<DataArtifactLoader>().GetArtifactBaseInfoById(top.Id())->ArtifactName;
    if (top.PropCategory == "Relic")
        return "Home/" + GetData<DataRelicLoader>().GetRelicBaseConfigById(top.Id())->RelicName;
    // What is left is a material. It is named after the kind of its first option, so pieces of
    // equipment give "Home/Limited-Time Powerful Equipment"; without options the kind is Artifact.
    const auto options = OptionalRewardBuilder::BuildOptionalChooseList(top.Id());
    const std::string kind = options.empty() ? "Artifact" : options.front().PropCategory;
    return "Home/Limited-Time Powerful " + (kind == "Equip" ? "Equipment" : kind);
}

class LimitedFirstGiftPack final : public TieredPack {
    UI_NODE(Node, topItem);
    UI_NODE(Node, topSsNode);
    UI_NODE(Node, topSNode);

    void ShowPack(const GiftActivityVo& pack) override {
        const auto config = LimitedFirstGiftPackConfigKeys::TryGetCycleConfig();
        // The pack is drawn from the kept config of the cycle, not from the remote one. Without
        // it, or once the cycle is finished, there is nothing to sell and the form closes.
        if (!config || LimitedFirstGiftPackController::HasFinishedCurrentCycle()) return Close("get");
        if (const auto top = LimitedFirstGiftPackConfigKeys::TryGetTopReward()) ShowStage(*top);
        // Has to follow ShowStage, so that it overrules what was shown there for a slime.
        if (!config->showElementIcon) ShowElement(0);
        topSsNode.SetActive(config->topRank == static_cast<int>(LimitedFirstGiftPackTopRank::SS));
        topSNode.SetActive(config->topRank == static_cast<int>(LimitedFirstGiftPackTopRank::S));
        ShowTiers(pack, LimitedFirstGiftPackController::BuyAllBagId, true);
    }

    // Either the slime or the item is on stage, never both. An item has no element, so that is
    // cleared with 0.
    void ShowStage(const RewardsDto& top) {
        const int slime = SlimeOnStage(top);
        slmParent.SetActive(slime != 0);
        topItem.SetActive(slime == 0);
        if (slime) return ShowSlime(slime);
        ShowRewardIn(topItem, top);
        slmNameTmp.SetTerm(NameOnStage(top));
        ShowElement(0);
    }
};
REGISTER_FORM(LimitedFirstGiftPack);

}  // namespace
}  // namespace kelvrax
