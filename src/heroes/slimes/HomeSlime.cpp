/*
 * Lists the slimes and shows the selected one with its values and buttons. Everything turns on
 * selected_: ShowList makes sure that it is in the list, ShowSelected brings its panels and row
 * into view, and RefreshSelected fills in the numbers. Events take the shortest way that is
 * enough: a changed slime redraws its own row, changed materials redraw the marks, and an obtained
 * slime rebuilds the list, as its place changes.
 */
#include "heroes/slimes/HomeSlime.h"

#include "data/player/GuideSpines.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/slimes/SlimeShards.h"
#include "data/player/slimes/SlimeStarUpEntryController.h"
#include "data/player/slimes/SlimeStars.h"
#include "data/tables/heroes/DataTower.h"
#include "engine/base/Log.h"
#include "framework/events/HeroEvents.h"
#include "framework/text/NumberUtil.h"
#include "heroes/slimes/HomeSlimeController.h"
#include "heroes/slimes/SlimePanel.h"
#include "heroes/slimes/SlimeReport.h"
#include "heroes/slimes/SlimeUnlock.h"
#include "ui/OpenUIForm.h"
#include "ui/guide/GuideMaskNode.h"
#include "ui/home/HomeTab.h"
#include "ui/items/SlimePicture.h"
#include "ui/params/HeroParams.h"

namespace kelvrax {
namespace {

using Guide = Records<&GuideSpines::GuideSpine>;

// An unlocked slime counts when it can go up a star, a locked one when its shards suffice; a
// single one lights the dot.
const HomeTabDot growth(HomeTab::Slimes, "slimes that can grow or be made", [] {
    return std::ranges::any_of(HomeSlimeController::SortTower(), [](const TowerDataDto& slime) {
        return slime.Unlock ? SlimeStarUpEntryController::CanShowSlimeRedPoint(slime.TowerId)
                            : SlimeShards(slime).Enough();
    });
});

}  // namespace

REGISTER_FORM(HomeSlime);

void HomeSlime::OnInit() {
    Click(btnDetail, [this] {
        // The guide ends first, so that its mask is gone before the next form opens.
        EndGuide();
        OpenUIForm(
            EnumUIForm::SlimeDetail,
            UISlimeLevelParam{
                .TowerData = GetData<DataTower>().GetTowerById(selected_),
                .towerDataDto = std::make_shared<TowerDataDto>(HomeSlimeController::GetMemberTowerData(selected_)),
            });
    });
    Click(btnGet, [this] { return HomeSlimeController::OnClickHomeSlimeGetBtn(selected_); });
    Click(elementBtn, [this] {
        OpenUIForm(EnumUIForm::SlimeElementDetail, GetData<DataTower>().GetTowerData(selected_)->ElementMaterialId);
    });
}

void HomeSlime::OnOpen() {
    On<TowerChangedEventArgs>([this](const TowerChangedEventArgs& slime) { Refresh(slime.TowerId); });
    On<RefreshHomeSlimeEventArgs>([this](const RefreshHomeSlimeEventArgs& obtained) {  // it moves up to the others
        selected_ = obtained.TowerId.value_or(selected_);
        ShowList();
    });
    On<RefreshHomeSlimeChoiceSkinEventArgs>(
        [this](const RefreshHomeSlimeChoiceSkinEventArgs& dressed) { SelectSlime(dressed.towerDataDto->TowerId); });
    On<MaterialChangedEventArgs>([this](const auto&) { RefreshMarks(); });
    const TowerDataDto* fighter = MemberDataManager::GetEquipSlime();
    // The slime asked for comes first, then the one equipped. With neither this is 0, which
    // ShowList replaces with the first in the list.
    selected_ = Param().TowerId ? Param().TowerId : fighter ? fighter->TowerId : 0;
    ShowList();
    // Comes after ShowList, which decides through RefreshSelected whether the masked button is
    // shown at all.
    if (Guide::Has("Slime")) GuideMaskNode::CreateRectangleMask(&btnDetail.GetNode());
}

// Whoever has been led here knows now where slimes grow.
void HomeSlime::EndGuide() {
    // Without this check, each tap on the detail button would close whatever mask is up and remove
    // a record that isn't there.
    if (!Guide::Has("Slime")) return;
    GuideMaskNode::CloseGuideMask();
    MemberDataManager::RemoveMemberGuideAnimRecord("Slime");
}

void HomeSlime::ShowList() {
    const std::vector<TowerDataDto> slimes = HomeSlimeController::SortTower();
    if (slimes.empty()) return;
    // A selection that isn't listed falls back to the first slime, which is why an empty list has
    // to return before this.
    if (std::ranges::find(slimes, selected_, &TowerDataDto::TowerId) == slimes.end()) selected_ = slimes[0].TowerId;
    contentNode.Show(slimes |
                     std::views::transform([](const TowerDataDto& slime) { return SlimeOnList{slime.TowerId}; }));
    // Needs the rows made just above, since it looks up the selected one among them.
    ShowSelected();
    ShowBonus();
}

// What all of them give together; the page of each tells its share.
void HomeSlime::ShowBonus() {
    const double bonus = SlimeBonusController::GetAllSlimeBonus();
    bonusNode.SetActive(bonus > 0);
    allBonusText.SetTerm("slime.bonus.all", NumberUtil::formatPercentTwo(bonus));
}

// True just when the selection has moved: the same slime again, or one without a row, changes
// nothing. The old row is unmarked before selected_ is overwritten, as it couldn't be found by
// that id afterwards.
bool HomeSlime::SelectSlime(int towerId) {
    if (towerId == selected_) return false;
    if (!ItemOf(towerId)) {
        engine::Log::Error("SelectSlime Can not find tower data id '{}'.", towerId);
        return false;
    }
    if (SlimeShowItem* before = ItemOf(selected_)) before->SetSelected(false);
    selected_ = towerId;
    ShowSelected();
    return true;
}

// For a new selection: it swaps the panels and scrolls to the row. Mere changes of value call
// RefreshSelected alone, so the list doesn't jump under the player's finger.
void HomeSlime::ShowSelected() {
    ShowSlimePanels(*this, HomeSlimeController::GetMemberTowerData(selected_));
    if (SlimeShowItem* item = ItemOf(selected_)) {
        item->SetSelected(true);
        scrollRect.Show(item->GetNode());
    }
    RefreshSelected();
}

void HomeSlime::RefreshSelected() {
    const TowerDataDto slime = HomeSlimeController::GetMemberTowerData(selected_);
    const TowerLevelData& level = GetData<DataTower>().GetTowerLevelData(selected_, slime.CurrentLevel);
    ShowSlimeOn(*this, "slime", slime);
    attackText.SetText(NumberUtil::Short(level.ATK));
    healthText.SetText(NumberUtil::Short(level.HP));
    // One of the two buttons is shown at a time: details for an unlocked slime, getting it for a
    // locked one, grey as long as that isn't possible.
    btnDetail.GetNode().SetActive(slime.Unlock);
    btnGet.GetNode().SetActive(!slime.Unlock);
    btnGet.GetNode().SetGrey(HomeSlimeController::CanGetSlime(selected_) ? 0.0f : 1.0f);
    upgradeTip.SetActive(SlimeStarUpEntryController::CanShowSlimeRedPoint(selected_));
}

// Null when the slime has no row, so callers must check. The cast relies on contentNode holding
// nothing but SlimeShowItem views.
SlimeShowItem* HomeSlime::ItemOf(int towerId) const {
    for (View* item : contentNode.Views())
        if (contentNode.RecordOf(*item).towerId == towerId) return static_cast<SlimeShowItem*>(item);
    return nullptr;
}

void HomeSlime::Refresh(int towerId) {
    if (SlimeShowItem* item = ItemOf(towerId)) item->Refresh();
    if (towerId == selected_) RefreshSelected();
    // Drawn again whichever slime changed, because the sum covers all of them and not just the
    // selected one.
    ShowBonus();
}

// A material can matter to several slimes at once, so all rows are checked, and the selected one's
// button and tip too.
void HomeSlime::RefreshMarks() {
    for (View* item : contentNode.Views()) static_cast<SlimeShowItem*>(item)->RefreshMarks();
    RefreshSelected();
}

void HomeSlime::EquipSlime(int towerId) {
    MemberDataManager::EquipSlime(towerId);
    // Fired after the slime is equipped, so that listeners who read it find the new one.
    engine::Events::Fire(TalentUpdateEventArgs{true});
    const std::string& rarity = GetData<DataTower>().GetTowerData(towerId)->RarityLevel;
    ReportSlime(HomeSlimeController::GetMemberTowerData(towerId), {"choose", rarity, "free"});
}

Task<> HomeSlime::UnLockSlime(int towerId) {
    // The task is handed on as it is, so awaiting it means awaiting the unlock itself.
    return SlimeUnlock::ForShards(towerId);
}

}  // namespace kelvrax
