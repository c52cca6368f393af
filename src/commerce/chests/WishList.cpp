// The player wishes for eight legendary pieces of grade S, which the epic chest then holds more often. The list counts,
// and can be saved, only when it is complete; or empty.
#include "data/player/equipment/UnlockedEquips.h"
#include "data/player/store/HomeShopController.h"
#include "framework/events/HeroEvents.h"
#include "framework/text/DateTimeUtility.h"
#include "ui/Form.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"
#include "ui/items/EquipMentItem.h"

namespace kelvrax {
namespace {

// The id is that of an equipment quality, the same number the slots keep and the tap event
// reports. Grid and slots both build their cells here, so the two always carry the same sense
// type.
EquipMentItemData ToChoose(int equipmentQualityId, bool selected) {
    return {.Equip = MemberEquipDto::Sample(equipmentQualityId),
            .SenceType = EquipSenceType::EquipWish,
            .Selected = selected};
}

// Draws one of the wished pieces with the same item view as the grid, but without the marks that
// view uses for a choice.
class WishListSlot final : public ItemView<int> {  // 0: nothing is wished for here
    UI_NODE(List<EquipMentItemData>, equip);

    void OnShow() override {
        equip.Clear();
        // The list is cleared before this test, so a slot whose piece was taken out is left bare
        // instead of keeping the old picture.
        if (Data() == 0) return;
        auto* piece = dynamic_cast<EquipMentItem*>(equip.Add(ToChoose(Data(), true)));
        // The piece goes in as selected, which in the grid is what marks it. In a slot the marks
        // would say nothing, so both nodes are hidden, each only where it is found.
        if (Node* shade = piece ? piece->Find<Node>("Zhezhao") : nullptr) shade->SetActive(false);
        if (Node* tick = piece ? piece->Find<Node>("Selected") : nullptr) tick->SetActive(false);
    }
};
REGISTER_ITEM(WishListSlot);

class WishList final : public Form<> {
    UI_NODE(List<int>, equipParents);
    UI_NODE(ViewAreaLoadGrid<EquipMentItemData>, equipmentList);
    UI_NODE(Button, btnSave);
    UI_NODE(Button, btnSaveGrary);
    UI_NODE(Button, redTip);
    UI_NODE(Button, detailNode);
    UI_NODE(Node, coolingBtn);
    UI_NODE(Label, leftTime);
    UI_NODE(Node, tipBg);

    void OnInit() override {
        Click(btnSave, &WishList::OnclickSave);
        Click(redTip, [this] { detailNode.GetNode().SetActive(true); });
        Click(detailNode, [this] { detailNode.GetNode().SetActive(false); });
        // Stands in the place of btnSave while the list has gaps, and takes no taps.
        btnSaveGrary.SetInteractable(false);
    }
    void OnOpen() override {
        detailNode.GetNode().SetActive(false);
        // slots_ is a working copy that taps change. It is read anew at each opening, so choices
        // that were not saved are gone then.
        slots_.fill(0);
        // A wish with a slot outside the array is passed over, as it would write beyond its end.
        for (const MemberWishEquip& wish : HomeShopController::Instance().WishInfo())
            if (wish.EquipWishSolt >= 0 && wish.EquipWishSolt < std::ssize(slots_))
                slots_[wish.EquipWishSolt] = wish.EquipmentQualityId;
        Refresh();
        On<EquipItemSceneEventArgs>([this](const EquipItemSceneEventArgs& tapped) {
            Choose(tapped.memberEquipDto->EquipmentQualityId, tapped.SelectType == 1);
        });
        // The wait runs down without any tap, so the buttons and the time left are also renewed by
        // a timer.
        DoDelay(
            1, [this] { RefreshSaveBtn(); }, -1, {}, true);
    }

    // A gap is filled first. Where all are taken, one has to go before.
    void Choose(int piece, bool selected) {
        // Choosing looks for the first 0, taking out looks for the piece itself. With 7, 0, 9 in
        // the first slots, choosing 5 gives 7, 5, 9; taking out 7 then gives 0, 5, 9, and the next
        // choice lands in the first slot. If nothing is found the list stays as it is.
        const auto place = std::ranges::find(slots_, selected ? 0 : piece);
        if (place == slots_.end()) return;
        *place = selected ? piece : 0;
        Refresh();
    }
    bool IsChosen(int piece) const { return std::ranges::find(slots_, piece) != slots_.end(); }
    int Filled() const { return static_cast<int>(slots_.size() - std::ranges::count(slots_, 0)); }

    void Refresh() {
        auto pieces =
            UnlockedEquips::FindEquips({.Quality = EquipmentQualityEnum::LEGEND, .SuperLevel = EquipSuperEnum::S});
        // Sorted by id so that the cells keep their places each time the grid is filled again
        // after a tap.
        std::ranges::sort(pieces, {}, &DRSettingEquipmentQuality::Id);
        std::vector<EquipMentItemData> choice;
        for (const auto* piece : pieces) choice.push_back(ToChoose(piece->Id, IsChosen(piece->Id)));
        equipmentList.SetData("EquipMentItem", choice);
        equipParents.Show(slots_);
        tipBg.SetActive(Filled() > 0);
        RefreshSaveBtn();
    }
    // Exactly one of the three nodes is shown: coolingBtn while the wait runs, then btnSave for a
    // full or empty list, or btnSaveGrary for one in between, such as three pieces.
    void RefreshSaveBtn() {
        const double left = HomeShopController::Instance().RemainingTime();
        const bool whole = Filled() == 0 || Filled() == std::ssize(slots_);
        coolingBtn.SetActive(left > 0);
        // The time comes in milliseconds and is rounded up: 1200 reads as 2 seconds, and 0 is not
        // shown while some of the wait is left.
        leftTime.SetText(DateTimeUtility::doFormatDateSecondStr(static_cast<std::int64_t>(std::ceil(left / 1000))));
        btnSave.GetNode().SetActive(left <= 0 && whole);
        btnSaveGrary.GetNode().SetActive(left <= 0 && !whole);
    }

    // Only filled slots are sent, each with its own index, so an empty list is a valid request
    // that takes back the stored wishes.
    Task<> OnclickSave() {
        std::vector<MemberWishEquip> wishes;
        for (int slot = 0; slot < std::ssize(slots_); ++slot)
            if (slots_[slot] != 0) wishes.push_back({{}, slot, slots_[slot]});
        // Nothing is chosen and nothing is stored, so there is nothing to take back and no request
        // is made.
        if (wishes.empty() && HomeShopController::Instance().WishInfo().empty()) co_return;
        const NetWait wait;
        const bool saved = co_await HomeShopController::SaveMemberWishInfo(wishes);
        // The choice stays in slots_ after a failure, so the player can press again without
        // choosing anew.
        if (!saved) ShowNoAnswer();
        RefreshSaveBtn();
    }

    std::array<int, HomeShopController::Wishes> slots_{};  // the pieces wished for
};
REGISTER_FORM(WishList);

}  // namespace
}  // namespace kelvrax
