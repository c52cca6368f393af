/*
 * Plays the dragon guide as one coroutine that starts when the form opens. Tell reads the saved
 * segment on each round: a task goes to Fulfil, which waits for the submit button until the record
 * has moved on, and a story is spoken line by line and then finished. Once the record says that
 * the dragons are unlocked, the form for choosing one opens with the same parameter and this one
 * closes.
 */
#include "data/player/DragonGuideRecord.h"
#include "engine/motion/Tween.h"
#include "framework/text/StringUtility.h"
#include "heroes/talents/DragonController.h"
#include "heroes/talents/DragonTalk.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

using engine::Tween;

// Leads the player to the dragons, from the segment on that was left last time: the guide slime talks, and between that
// it wants something.
class DragonGuideUI final : public Form<SelectDragonParam> {
    UI_NODE(DragonTalk, talk);
    UI_NODE(Node, task);
    UI_NODE(Label, taskTitle);
    UI_NODE(Label, taskPlaces);
    UI_NODE(List<DragonController::Want>, wants);
    UI_NODE(Node, vortexAnim);
    UI_NODE(Button, submit);
    UI_NODE(Button, submitGrey);
    UI_NODE(Button, close);

    void OnInit() override {
        Click(submit, [this] { submitted_.Set(); });
        Click(submitGrey, [] {});  // heard, but something is missing
        Click(close, [this] { Close(); });
    }
    void OnOpen() override {
        task.SetActive(false);
        Run(Tell());
    }
    Task<> Tell();
    Task<> Fulfil(const DRSettingDragonGuide& row);
    Task<> Submit(const DRSettingDragonGuide& row);
    void ShowTask(const DRSettingDragonGuide& row);
    Task<> Absorb();

    Completion<> submitted_;
};
REGISTER_FORM(DragonGuideUI);

Task<> DragonGuideUI::Tell() {
    co_await talk.Arrive();
    // The record alone drives the loop, so each branch has to move it on, or the same segment
    // would come again. Finish sets UnlockDragon when no segment is left, which ends the loop
    // before Next() has nothing to return.
    while (!DragonGuide::Get().UnlockDragon) {
        const DRSettingDragonGuide* first = DragonController::Next();
        if (DragonController::IsTask(*first)) {
            co_await Fulfil(*first);
            continue;
        }
        // Next counts from the saved segment, so Finish must wait until the last line is spoken.
        // Whoever leaves halfway hears the segment from its first line next time.
        int step = 0;
        while (const DRSettingDragonGuide* line = DragonController::Next(step++)) co_await talk.Say(*line);
        DragonController::Finish(*first);
    }
    OpenUIForm(EnumUIForm::SelectDragon, Param());
    Close("");
}

Task<> DragonGuideUI::Fulfil(const DRSettingDragonGuide& row) {
    talk.Pause();
    // Only a completed task changes GuideId. After a failed payment it is still the same, so the
    // task is drawn again with fresh amounts and waits for another tap.
    const int segment = DragonGuide::Get().GuideId;
    while (DragonGuide::Get().GuideId == segment) {
        ShowTask(row);
        // Each try needs a new Completion, with the member and this local standing for the same
        // one: the button sets the first, the coroutine awaits the second. One kept from the last
        // try would already be set, and Submit would run without a tap.
        const Completion<> submitted;
        submitted_ = submitted;
        co_await submitted;
        co_await Submit(row);
    }
    co_await Absorb();
    task.SetActive(false);
}

void DragonGuideUI::ShowTask(const DRSettingDragonGuide& row) {
    const std::vector<DragonController::Want> wanted = DragonController::WantsOf(row);
    const bool isMet = DragonController::IsMet(row);
    constexpr float Alone = 1.25f;
    task.SetActive(true);
    taskTitle.SetTerm("Talent/" + row.GuideKey);
    taskPlaces.SetTerm("talents.dragon.from", DragonController::PlacesOf(row));
    wants.Show(wanted);
    // A single want is drawn at 1.25 times the size. Scale and alpha are set on each showing
    // because Absorb has brought both to 0 for the task before.
    wants.GetNode().SetScale(wanted.size() == 1 ? Alone : 1);
    wants.GetNode().SetAlpha(1);
    submit.GetNode().SetActive(isMet);
    submitGrey.GetNode().SetActive(!isMet);
    close.GetNode().SetActive(true);
}

Task<> DragonGuideUI::Submit(const DRSettingDragonGuide& row) {
    const NetWait wait;
    // The result is used only for the message; Fulfil sees success by the changed GuideId.
    const bool done = co_await DragonController::Complete(row);
    if (!done) ShowNoAnswer("Network Anomaly");
}

// What was given flies into the light.
Task<> DragonGuideUI::Absorb() {
    constexpr float Seconds = 0.9f, Turn = 200;
    // Both buttons go first, so that nobody submits again or closes the form during the animation;
    // ShowTask brings them back.
    for (const Button* button : {&submit, &close}) button->GetNode().SetActive(false);
    PlaySound(EnumSound::tf_upgrade);
    Tween::Scale(wants.GetNode(), 0, Seconds).SetEase(engine::Ease::InBack);
    Tween::Fade(wants.GetNode(), 0, Seconds);
    // The turn is added to the present angle, so the vortex goes on from where it stopped: from 0
    // to 200, then to 400.
    Tween::Rotate(vortexAnim, vortexAnim.Angle() + Turn, Seconds);
    // The wait is as long as the tweens, so Fulfil hides the task only when they have played out.
    co_await engine::Seconds(Seconds);
}

class DragonWantItem final : public ItemView<DragonController::Want> {
    UI_NODE(Node, imgIcon);
    UI_NODE(Label, txtName);
    UI_NODE(Label, txtNum);
    void OnShow() override {
        Markup::Set(imgIcon, "src", Data().icon);
        txtName.SetTerm(Data().name);
        txtNum.SetText(StringUtility::ToComparingFormat(static_cast<double>(Data().have),
                                                        static_cast<double>(Data().need), "#ff8979"));
    }
};
REGISTER_ITEM(DragonWantItem);

}  // namespace
}  // namespace kelvrax
