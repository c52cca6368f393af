/*
 * Draws one task on the map in one of two looks: waiting to be taken, or out with the pictures of
 * its slimes. OnShow() sets everything from Data() and, while the slimes are away, starts a
 * repeating ShowTime() that counts down to their return. A tap is passed on to the callback that
 * came with the marker.
 */
#include "town/expedition/ExpeditionMarker.h"

#include "framework/text/DateTimeUtility.h"
#include "framework/text/NumberUtil.h"
#include "town/expedition/ExpeditionForms.h"
#include "town/expedition/SlimeExpeditionController.h"
#include "ui/items/SlimePicture.h"

namespace kelvrax {

REGISTER_ITEM(SlimeExpeditionTaskItem);

void SlimeExpeditionTaskItem::OnInit() {
    Click(itemBtn, [this] {
        const auto tap = Data().tap;  // the map may be shown anew
        tap();
    });
}

void SlimeExpeditionTaskItem::OnShow() {
    const SlimeExpeditionTaskDto& task = Data().task;
    const bool isOut = Expeditions::IsOut(task);
    taskObj.SetActive(!isOut);
    lowerObj.SetActive(isOut);
    upperObj.SetActive(isOut);
    // Of the tasks that are out, those that are back show the mark to confirm, and those still
    // away show the time.
    upperConfirmObj.SetActive(task.TaskState == Expeditions::Back);
    upperTimeTmp.GetNode().SetActive(task.TaskState == Expeditions::Away);
    for (Node* frame : {&taskObj, &lowerObj}) Markup::Set(*frame, "src", ExpeditionFrame(task));
    Markup::Set(imgTask, "src", ExpeditionPicture(task));
    const std::vector<int> team = ReadIds(task.SelectedSlimes);
    // The layout has three places for pictures. Those beyond the team are hidden, and a fourth
    // slime wouldn't be shown.
    for (std::size_t i = 0; i < 3; ++i) {
        Bind<Node>(fmt::format("slimeAvatarBoxArr{}", i)).SetActive(i < team.size());
        if (i < team.size())
            Markup::Set(Bind<Node>(fmt::format("slimeAvatarObjArr{}", i)), "src", PictureOfSlime(team[i]));
    }
    if (task.TaskState != Expeditions::Away) return;
    // Once right away, as the delayed call comes only later and the label would show an old text
    // until then.
    ShowTime();
    DoDelay(
        1, [this] { ShowTime(); }, -1);
}

void SlimeExpeditionTaskItem::ShowTime() {
    // Stays at 0 once the time is over, as the task can still be stored as away until the
    // expeditions are next updated.
    const auto left = std::max<std::int64_t>(ExpeditionErrand::EndsAt(Data().task) - ErrandNow(), 0);
    upperTimeTmp.SetText(DateTimeUtility::FormatTimeUnit(NumberUtil::FormatH_M_S(static_cast<int>(left))));
}

}  // namespace kelvrax
