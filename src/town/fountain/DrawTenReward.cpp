// What ten wishes have brought. The player puts blessings into free places, clears places for them, and then keeps all
// that or lets it go.
#include "data/player/town/FountainWish.h"
#include "data/player/town/SlimeTown.h"
#include "town/fountain/BlessingSlot.h"
#include "ui/Form.h"
#include "ui/dialogs/UITip.h"
#include "ui/items/BlessingRow.h"
#include "ui/items/ItemPicture.h"

namespace kelvrax {
namespace {

class SlimeTownTenBuffItem;

// Everything the player does here is a draft in places_. FountainWish hears of it only through
// Keep or Discard, so blessings can be put in, cleared and brought back freely until then.
class DrawTenReward final : public Form<DrawnBlessings> {
public:
    void SelectBuff(int drawn);
    void Clear(int slot) { Place(slot, FountainWish::Empty); }
    void Reset(int slot) { Place(slot, FountainWish::Stays); }

private:
    UI_NODE(List<SlimeTownBuffDetail>, buffNode);
    UI_NODE(Button, keepBtn);
    UI_NODE(Button, discardBtn);

    void OnInit() override;
    void OnOpen() override;
    void Place(int slot, int what);
    void ShowPlaced();
    SlimeTownTenBuffItem* FirstFree() const;
    bool HasForgotten() const;

    std::vector<SlimeTownTenBuffItem*> slots_;
    // A value from 0 up is the index of a drawn blessing; Stays keeps what is stored there, and
    // Empty clears the place.
    std::map<int, int> places_;  // by slot, as FountainWish::Keep takes them
};
REGISTER_FORM(DrawTenReward);

// Passes its taps with its slot number to the form, which changes places_ and then calls
// ShowButtons on all slots.
class SlimeTownTenBuffItem final : public BlessingSlot {
    UI_NODE(Button, delBuffBtn);
    UI_NODE(Button, resetBuffBtn);

    void OnInit() override {
        Click(delBuffBtn, [this] { Owner<DrawTenReward>().Clear(Data()); });
        Click(resetBuffBtn, [this] { Owner<DrawTenReward>().Reset(Data()); });
    }

public:
    void ShowButtons(int place) {
        const bool hasStored = SlimeTownBuffs::Get().DicSlimeTownBuff.contains(Data());
        delBuffBtn.GetNode().SetActive(!GetIsLock() && !IsEmpty());
        // Offered only when there is something to undo: a drawn blessing was put here, or a stored
        // one was cleared. A cleared slot that had nothing stored gets no button.
        resetBuffBtn.GetNode().SetActive(!GetIsLock() && place != FountainWish::Stays && (hasStored || place >= 0));
    }
};
REGISTER_ITEM(SlimeTownTenBuffItem);

class DrawMoreBuffItem final : public ItemView<SlimeTownBuffDetail> {
    UI_NODE(Node, highLightBg);
    UI_NODE(Node, buffFrame);
    UI_NODE(Node, buffSlot);
    UI_NODE(Label, buffDescText);
    UI_NODE(Label, buffAddValue);
    UI_NODE(Node, superBuff);
    UI_NODE(Button, selectBtn);

    void OnInit() override {
        Click(selectBtn, [this] {
            // Blessings with a duration of 0 don't run out and take no place, so selecting them
            // does nothing.
            if (Data().BuffDuration > 0) Owner<DrawTenReward>().SelectBuff(index);
        });
    }
    void OnShow() override {
        const BlessingText text(Data().BuffDesc);
        Markup::Set(buffFrame, "src", "frame." + QualityOfBlessing(Data().BuffQuality));
        Markup::Set(buffSlot, "src", PictureOfItem(Data().IconItemId));
        buffDescText.SetTerm(text.term);
        buffAddValue.SetText(text.amount);
        superBuff.SetActive(Data().BuffDuration == 0);
        SetHighLightActive(false);
    }

public:
    void SetHighLightActive(bool on) { highLightBg.SetActive(on); }
    // Set by OnOpen after the list is shown; SelectBuff and the highlight both go by it.
    int index = 0;  // of those that were drawn
};
REGISTER_ITEM(DrawMoreBuffItem);

void DrawTenReward::OnInit() {
    Click(keepBtn, [this] {
        // Keeping is refused only for an evident oversight; otherwise the whole draft is handed
        // over, with an entry for each of the three slots.
        if (HasForgotten()) {
            ShowTip("town.buff.pick");
            return;
        }
        FountainWish::Keep(places_);
        Close();
    });
    Click(discardBtn, [this] {
        FountainWish::Discard();
        Close();
    });
}

void DrawTenReward::OnOpen() {
    // The slots come first, because places_ is filled from their numbers and ShowPlaced goes
    // through them.
    slots_ = BlessingSlot::ShowAll<SlimeTownTenBuffItem>(*this);
    places_.clear();
    for (const SlimeTownTenBuffItem* slot : slots_) places_[slot->Data()] = FountainWish::Stays;
    buffNode.Show(Param().Buffs);
    int index = 0;
    for (View* line : buffNode.Views()) static_cast<DrawMoreBuffItem*>(line)->index = index++;
    ShowPlaced();
}

SlimeTownTenBuffItem* DrawTenReward::FirstFree() const {
    // Judged by what the slot shows now, draft included: a cleared slot is free, one with a drawn
    // blessing isn't.
    const auto isFree = [](const SlimeTownTenBuffItem* slot) { return !slot->GetIsLock() && slot->IsEmpty(); };
    const auto free = std::ranges::find_if(slots_, isFree);
    return free == slots_.end() ? nullptr : *free;
}

// Nothing was chosen although there is room: all that was drawn would be lost.
bool DrawTenReward::HasForgotten() const {
    const auto isChosen = [](const auto& place) { return place.second >= 0; };
    const auto fades = [](const SlimeTownBuffDetail& buff) { return buff.BuffDuration > 0; };
    // All three must hold: a free slot, no drawn blessing placed, and at least one drawn that runs
    // out. If only lasting ones were drawn, there is nothing to place and keeping goes through.
    return FirstFree() && std::ranges::none_of(places_, isChosen) && std::ranges::any_of(Param().Buffs, fades);
}

// Into the first free place. It has to be cleared before.
void DrawTenReward::SelectBuff(int drawn) {
    // A drawn blessing can have one place only, so a second tap on it changes nothing.
    if (std::ranges::any_of(places_, [drawn](const auto& place) { return place.second == drawn; })) return;
    if (const SlimeTownTenBuffItem* free = FirstFree()) Place(free->Data(), drawn);
}

void DrawTenReward::Place(int slot, int what) {
    places_[slot] = what;
    // Slots count from 1 and the vector from 0: slot 3 is slots_[2].
    SlimeTownTenBuffItem& view = *slots_[static_cast<std::size_t>(slot - 1)];
    // The view follows the draft: the stored blessing again, nothing, or the drawn one with its
    // full time, which doesn't run yet.
    if (what == FountainWish::Stays)
        view.HoldStored();
    else if (what == FountainWish::Empty)
        view.Hold({});
    else
        view.Hold(Param().Buffs[static_cast<std::size_t>(what)], false);
    ShowPlaced();
}

void DrawTenReward::ShowPlaced() {
    // Comes after the view was changed, since ShowButtons asks the slot whether it is empty.
    for (SlimeTownTenBuffItem* slot : slots_) slot->ShowButtons(places_[slot->Data()]);
    for (View* line : buffNode.Views()) {
        auto& drawn = *static_cast<DrawMoreBuffItem*>(line);
        // A line is lit while some slot holds its index, so clearing or resetting that slot puts
        // the light out again.
        const auto isHere = [&drawn](const auto& place) { return place.second == drawn.index; };
        drawn.SetHighLightActive(std::ranges::any_of(places_, isHere));
    }
}

}  // namespace
}  // namespace kelvrax
