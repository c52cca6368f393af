/*
 * Draws one slime of the list from the player's record, which is looked up by id at each refresh;
 * the item itself keeps only whether it is selected. Clicks are passed to the owning HomeSlime
 * page. Refresh redraws everything and ends with RefreshMarks, which can also run alone when only
 * the player's holdings have changed.
 */
#include "heroes/slimes/SlimeShowItem.h"

#include "data/player/slimes/SlimeShards.h"
#include "data/player/slimes/SlimeStarUpEntryController.h"
#include "data/player/unlocks/RestrictedModuleReleaseController.h"
#include "heroes/slimes/HomeSlime.h"
#include "heroes/slimes/HomeSlimeController.h"
#include "ui/items/SlimePicture.h"

namespace kelvrax {

REGISTER_ITEM(SlimeShowItem);

void SlimeShowItem::OnInit() {
    Click(selectBtn, [this] { return Owner<HomeSlime>().SelectSlime(Data().towerId); });
    Click(useBtn, [this] { Owner<HomeSlime>().EquipSlime(Data().towerId); });
    Click(craftableBtn, [this] { return Owner<HomeSlime>().UnLockSlime(Data().towerId); });
}

void SlimeShowItem::SetSelected(bool selected) {
    selected_ = selected;
    Refresh();
}

void SlimeShowItem::Refresh() {
    const TowerDataDto slime = HomeSlimeController::GetMemberTowerData(Data().towerId);
    ShowSlimeOn(*this, "slimeItem", slime);
    equipNode.SetActive(slime.Equip);
    unlockChosed.SetActive(selected_);
    useBtn.GetNode().SetActive(selected_ && slime.Unlock && !slime.Equip);
    RefreshMarks();
}

void SlimeShowItem::RefreshMarks() {
    const TowerDataDto slime = HomeSlimeController::GetMemberTowerData(Data().towerId);
    const SlimeShards shards(slime);
    craftableBtn.GetNode().SetActive(!slime.Unlock && shards.Enough());
    upgradeNode.SetActive(SlimeStarUpEntryController::CanSlimeLevelUpOrStarUp(slime.TowerId));
    // Reads the buttons themselves, so Refresh has to set useBtn before it calls RefreshMarks, and
    // craftableBtn has to be set above.
    const bool covered = useBtn.GetNode().Active() || craftableBtn.GetNode().Active();  // by a button
    nameText.GetNode().SetActive(slime.Stars() == 0);
    shardSlider.SetActive(!covered && RestrictedModuleReleaseController::IsRelease("SlimeStarUp"));
    Markup::Set(shardSlider, "val", std::to_string(shards.Part()));
    // With 12 held of 30 this reads "12/30"; a need of 0 reads "Max".
    shardsText.SetText(shards.needed ? fmt::format("{}/{}", shards.held, shards.needed) : "Max");
}

}  // namespace kelvrax
