/*
 * Shows one enemy of the book with its debuffs, and lets the player step through those met and
 * take the gems. The place in the list is the only thing that Step changes; refreshUI then reads
 * the list again and fills the whole form from it. Seeing a new enemy or taking its reward fires
 * an event on which Library redraws itself.
 */
#include "home/library/LibraryDetail.h"

#include "data/tables/Cells.h"
#include "data/tables/enemies/DataEnemyLibrary.h"
#include "framework/events/HeroEvents.h"
#include "framework/storage/StoreNowOrLater.h"
#include "home/library/FoeCard.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {

REGISTER_FORM(LibraryDetail);
REGISTER_ITEM(LibraryDebuffItem);

void LibraryDetail::OnInit() {
    Click(LeftBtn, [this] { Step(-1); });
    Click(RightBtn, [this] { Step(1); });
    Click(GetDiamond, [this] { OnClickDiamond(); });
    txtDiamond.SetText(std::to_string(LibraryController::Gems));
}

void LibraryDetail::OnOpen() {
    // This index stays right after the enemy is marked as seen, because the order depends on being
    // met and not on new or seen.
    currentIndex_ = Param().sequence;
    refreshUI();
}

void LibraryDetail::Step(int by) {
    // There is no check of the range here: refreshUI hides the arrow at either end, and at() would
    // throw beyond it.
    currentIndex_ += by;
    refreshUI();
}

void LibraryDetail::refreshUI() {
    const std::vector<LibraryDto> entries = LibraryController::FindMemberLibraryDto();
    const auto index = static_cast<std::size_t>(currentIndex_);
    libraryItemData_ = entries.at(index);
    const DREnemyLibrary& row = *libraryItemData_.Row;
    if (libraryItemData_.status == 1) {
        StoreNowOrLater([id = row.Id] { LibraryController::updateMemberEnemyUnlockStatus(id); });
        engine::Events::Fire(LibraryMonsterTipEventArgs{true});
    }
    ShowFoeFrame(*this, libraryItemData_.quality);
    title.SetTerm("Enemy/" + row.Name);
    describe.SetTerm("Enemy/" + row.Describe);
    Markup::Set(monster, "src", FoeSprite(row.MonsterItemDetail));
    GetDiamond.GetNode().SetActive(libraryItemData_.HasReward());

    // The items of the enemy shown before must go first, as the loop only adds.
    debuffContent.Clear();
    const std::vector<std::string_view> names = Pieces(row.Debuff, '#');
    for (const DREnemyLibraryDebuff* debuff :
         GetData<DataEnemyLibraryDebuff>().GetDataByNames({names.begin(), names.end()}))
        debuffContent.Add(*debuff);
    debuffBg.SetActive(debuffContent.Count() > 0);

    LeftBtn.GetNode().SetActive(currentIndex_ > 0);
    // The met ones come first in the list, so stopping before the first unmet one keeps all of
    // those out of reach.
    RightBtn.GetNode().SetActive(index + 1 < entries.size() && entries[index + 1].Met());
}

void LibraryDetail::OnClickDiamond() {
    const std::vector<RewardsDto> rewards = LibraryController::ReviceReward(libraryItemData_.Row->Id);
    if (rewards.empty()) return ShowTip("No Reward!");
    // The form isn't refreshed after a claim, so the button has to be hidden here.
    GetDiamond.GetNode().SetActive(false);
    engine::Events::Fire(LibraryMonsterTipEventArgs{true});
    ShowRewards(rewards);
}

void LibraryDebuffItem::OnShow() {
    title.SetTerm("Slime/" + Data().Name);
    describe.SetTerm("Enemy/" + Data().Describe);
    Markup::Set(debuffItemGUI, "src", FoeSprite(Data().DebuffItem));
}

}  // namespace kelvrax
