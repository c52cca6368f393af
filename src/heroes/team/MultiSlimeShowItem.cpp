/*
 * Draws one slime to choose and decides what a tap on it does. OnShow puts the card back to
 * pickable; one of the SetAs methods may forbid it afterwards, and Tap goes by the flag and the
 * tip that it then finds.
 */
#include "heroes/team/MultiSlimeShowItem.h"

#include "data/EnumSound.h"
#include "data/player/slimes/BusySlimes.h"
#include "ui/dialogs/UITip.h"
#include "ui/items/SlimePicture.h"

namespace kelvrax {

REGISTER_ITEM(MultiSlimeShowItem);

void MultiSlimeShowItem::OnInit() {
    ClickOnce(
        selectBtn, [this] { Tap(); }, EnumSound::tf_equip);
}

void MultiSlimeShowItem::OnShow() {
    // ResetEquipStatus leaves the tip alone, so a card shown anew for another slime would keep the
    // old reason.
    tip_.clear();
    ShowSlimeOn(*this, "slime", Data().slime);
    nameText.GetNode().SetActive(Data().slime.Stars() == 0);
    ResetEquipStatus(Data().chosen);
}

void MultiSlimeShowItem::Tap() {
    // The pick callback must be set: calling an empty std::function throws.
    if (!forbidden_) return Data().pick(TowerId());
    if (!tip_.empty()) ShowTip(tip_);
}

void MultiSlimeShowItem::ResetEquipStatus(bool chosen) {
    forbidden_ = false;
    ResetMask();
    mask.SetActive(chosen);
    gou.SetActive(chosen);
}

// Leaves the mask on and turns just the marks off, so ResetEquipStatus has to set the mask again
// afterwards.
void MultiSlimeShowItem::ResetMask() {
    mask.SetActive(true);
    for (Node* mark : {&gou, &forbid, &onExpedition, &onTraveling, &onMiningTransport}) mark->SetActive(false);
}

void MultiSlimeShowItem::SetAsForbid() {
    SetAsOnlyMask();
    forbid.SetActive(true);
}

void MultiSlimeShowItem::SetAsOnlyMask() {
    ResetMask();
    forbidden_ = true;
}

void MultiSlimeShowItem::SetAsForbidWithTip(Busy busy, std::string tip) {
    // Busy indexes these rows, so both must keep the same order: OnExpedition is 2 and takes the
    // third row. Only the first row has no text, so the tip passed in counts for Otherwise alone.
    const struct {
        const char* tip;
        Node* mark;
    } looks[] = {{nullptr, &forbid},
                 {"This slime is traveling. Please wait until the travel is finished.", &onTraveling},
                 {"This slime is on an expedition. Please wait until the expedition is finished.", &onExpedition},
                 {"This slime is on transport quests. Please wait until the quest is finished;", &onMiningTransport}};
    const auto& look = looks[static_cast<int>(busy)];
    SetAsOnlyMask();
    look.mark->SetActive(true);  // one mark: they lie on each other
    tip_ = look.tip ? look.tip : std::move(tip);
}

bool MultiSlimeShowItem::SetAsBusy() {
    const std::string where = BusySlimes::Where(TowerId());
    if (where.empty()) return false;
    // Any other answer that isn't empty counts as transport.
    SetAsForbidWithTip(where == "travel"       ? Busy::Traveling
                       : where == "expedition" ? Busy::OnExpedition
                                               : Busy::OnTransport);
    return true;
}

}  // namespace kelvrax
