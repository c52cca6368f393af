// The form of a reel of blessings. A layout for each (data/player/boosts/BlessReel.h).
#include "data/player/boosts/BlessReel.h"
#include "data/player/boosts/Privileges.h"
#include "data/tables/assets/DataAssetPath.h"
#include "engine/base/While.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "home/popups/UnlockModelController.h"
#include "home/tabs/HomeBottomTab.h"
#include "ui/ItemView.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/UITip.h"
#include "ui/events/EventForm.h"

namespace kelvrax {
namespace {

using engine::Tween;

// Turns an upright reel of blessings and brings it to rest on the slot that the spin yields.
// slots_ holds the order on the reel; a position is an index into it, which PlaceOf makes into an
// offset and TurnTo wraps into one reel length. OnRefresh puts the form into its resting state,
// with today's blessing in the middle or hidden slots if there is none. Spin gets the stop, lets
// Roll play the way there and refreshes at the end. Until then isSpinning_ keeps refreshes and
// closing taps from breaking in.
constexpr float SlotHeight = 240, ReelLength = SlotHeight * BlessReel::Count;

struct ShownBlessing {
    // Must be set before the record is shown, as BlessSlot reads it without asking.
    const DRSettingPrivilege* row = nullptr;
    bool isHidden = false;
};

class BlessSlot final : public ItemView<ShownBlessing> {
public:
    void Pop() {
        // Jumps to the larger size at once and only the way back is animated.
        GetNode().SetScale(1.08f);
        Tweens().Register(Tween::Scale(GetNode(), 1, 0.37f).SetEase(engine::Ease::OutBack));
    }

private:
    UI_NODE(Node, hitObj);
    UI_NODE(Node, rewardObj);
    UI_NODE(Node, icon);
    UI_NODE(Label, remainText);

    void OnShow() override {
        hitObj.SetActive(Data().isHidden);
        rewardObj.SetActive(!Data().isHidden);
        remainText.SetTerm("Home/" + Data().row->PrivilegeDes);
        const auto& privileges = GetData<DataPrivilege>().Of(*Data().row);
        // Without a privilege there is no picture to take, and the icon stays as it was.
        if (privileges.empty()) return;
        Markup::Set(icon, "src", GetData<DataAssetPath>().GetPicture(std::atoi(privileges.front().AssetPath.c_str())));
    }
};
REGISTER_ITEM(BlessSlot);

class BlessWheel final : public EventForm<> {
    UI_NODE(engine::ScrollView, reel);
    UI_NODE(List<ShownBlessing>, itemPointsTF);
    UI_NODE(Node, caiDaiObj);
    UI_NODE(Node, btnGroupObj);
    UI_NODE(Button, spinBtn);
    UI_NODE(TimerWrapper, timer);
    UI_NODE(Node, ruleLayout);

    const BlessReel& Reel() const {
        return Row().name.starts_with("Christmas") ? BlessReel::Christmas : BlessReel::Gala;
    }
    std::string Event() const override { return fmt::format("gift.{}", Reel().activity); }

    void OnInit() override {
        // Both directions are locked, so the reel moves only when the code sets its offset.
        reel.SetAxes(false, false);
        Click(spinBtn, &BlessWheel::Spin);
        // The layouts differ: the pay button and the price may be absent, so they are looked up
        // rather than bound. Free and paid spins run through the same method.
        if (auto* pay = Find<Button>("spinPayBtn")) Click(*pay, &BlessWheel::Spin);
        if (auto* price = Find<Label>("txtPrice")) price->SetText(std::to_string(Reel().price));
        Click(Bind<Button>("ruleBtn"), [this] { ruleLayout.SetActive(true); });
        for (const char* close : {"ruleCloseBtn", "ruleMask"})
            Click(Bind<Button>(close), [this] { ruleLayout.SetActive(false); });
    }
    void OnOpen() override {
        constexpr float Late = 0.17f, Pop = 0.2f;
        isSpinning_ = false;
        // Remembered for OnRefresh, which closes a form that was open when the event ended but
        // lets one stay that was opened afterwards.
        isLate_ = Runs::Find(Event()).Now() == EventRun::Late;
        slots_.clear();
        ruleLayout.SetActive(false);
        engine::Layout::RebuildNow(GetNode());  // the reel has its length now
        EventForm::OnOpen();
        btnGroupObj.SetScale(0);
        DoDelay(Late, [this] { Tweens().Register(Tween::Scale(btnGroupObj, 1, Pop).SetEase(engine::Ease::OutBack)); });
    }
    void OnCloseClick() override {
        if (!isSpinning_) Close();
    }
    void OnClose() override {
        HomeBottomTab::CheckNextPop(UnlockModelController::GetUnlockEnumByAct(Reel().activity).value_or(""));
    }

    // A new day ends the blessing, and a free spin is there again. The event's end sends the player back to its hall.
    void OnRefresh() override {
        timer.SetEndAt(ThisRun().EndsAt());
        // A refresh in the middle of a turn would set the reel to its resting place. Nothing is
        // lost, as Spin refreshes once it is done.
        if (isSpinning_) return;
        if (!isLate_ && ThisRun().Now() == EventRun::Late) return Close();
        // The order is kept while today's blessing is among the slots, so the reel doesn't change
        // under a result the player has just seen.
        if (slots_.empty() || Reel().Today(slots_) < 0) slots_ = Reel().Slots();
        const int today = Reel().Today(slots_);
        ShowSlots(today < 0);
        // Without a blessing today the index is -1, and the reel rests on slot 0.
        TurnTo(PlaceOf(std::max(today, 0)));
        caiDaiObj.SetActive(today >= 0);
        ShowButtons();
    }
    void ShowButtons() {
        const bool isFree = Reel().IsFree();
        spinBtn.GetNode().SetActive(isFree);
        if (Node* pay = Find<Node>("spinPayBtn")) pay->SetActive(!isFree);
        if (Node* wait = Find<Node>("spinGrayBtn")) wait->SetActive(!isFree);
        if (auto* next = Find<TimerWrapper>("spinGrayBtnTimer"))
            next->SetEndAtNewDay(TimerWrapper::ClockFormat, [this] { OnRefresh(); });
    }

    // The first ones stand behind the last once more, so that the reel has no end.
    void ShowSlots(bool areHidden) {
        constexpr std::size_t Again = 5;
        std::vector<ShownBlessing> shown;
        // With 8 slots 13 are shown, and those at 8 to 12 repeat 0 to 4. The test for an empty
        // list comes first, as the modulo would otherwise divide by zero.
        for (std::size_t i = 0; !slots_.empty() && i < slots_.size() + Again; ++i)
            shown.push_back({slots_[i % slots_.size()], areHidden});
        itemPointsTF.Show(shown);
    }
    // How far the reel has turned when this slot is in its middle.
    float PlaceOf(int slot) const {
        // Slot 2 has its middle at 2.5 * 240 = 600; in a window 720 high that makes 600 - 360 =
        // 240. Slot 0 gives 120 - 360 = -240, which TurnTo wraps.
        return (static_cast<float>(slot) + 0.5f) * SlotHeight - reel.GetNode().Size().y / 2;
    }
    void TurnTo(float place) {
        // std::fmod keeps the sign, so a negative rest gets one length added: -240 becomes 240
        // short of the reel's end, where the repeated slots follow the last one.
        const float turned = std::fmod(place, ReelLength);
        reel.SetOffset({0, turned < 0 ? turned + ReelLength : turned});
    }

    // The blessing holds from the first moment on.
    Task<> Spin() {
        engine::While spinning(isSpinning_);
        const BlessReel::Stop stop = co_await Reel().Spin(slots_);
        // A negative slot means that nothing was won. The player then hears that gems are missing
        // or that no answer came, unless there are no slots at all.
        if (stop.slot >= 0)
            co_await Roll(stop.slot);
        else if (!slots_.empty())
            stop.isMissing ? ShowTip("Not Enough Gems") : ShowNoAnswer();
        // Has to end before the refresh, which would otherwise return early and leave the buttons
        // and the reel as they were.
        spinning.End();
        OnRefresh();
        // It comes where the free one was: who still taps there has seen neither its price nor the blessing.
        if (auto* pay = Find<Button>("spinPayBtn"); pay && stop.slot >= 0) pay->Rest(1);
    }
    Task<> Roll(int slot) {
        constexpr float Seconds = 2.8f, Shown = 2.4f, Rounds = 20;
        ShowSlots(false);
        caiDaiObj.SetActive(false);
        PlaySound(EnumSound::tf_SlotMachine2);
        const float end = PlaceOf(slot);
        // way_ runs from 20 reel lengths down to 0 and is added to the target. TurnTo drops whole
        // lengths, so the reel passes by 20 times and stops exactly on the slot.
        way_ = Rounds * ReelLength;
        auto& turning = Tween::To([this] { return way_; },
                                  [this, end](float left) {
                                      way_ = left;
                                      TurnTo(end + left);
                                  },
                                  0.0f, Seconds);
        Tweens().Register(turning.SetEase(engine::Ease::OutQuart));
        // The easing is nearly at rest by now: after 2.4 of 2.8 seconds less than a hundredth of a
        // reel length is left, so the slot can pop already.
        co_await engine::Seconds(Shown);
        for (View* view : itemPointsTF.Views())
            if (itemPointsTF.RecordOf(*view).row == slots_[static_cast<std::size_t>(slot)])
                static_cast<BlessSlot*>(view)->Pop();
        // Waits out the remaining 0.4 seconds of the turn and 0.1 more, so that the refresh in
        // Spin doesn't cut it short.
        co_await engine::Seconds(Seconds - Shown + 0.1f);
    }

    std::vector<BlessReel::Slot> slots_;
    float way_ = 0;                             // still to turn
    bool isSpinning_ = false, isLate_ = false;  // opened after the event's end
};
REGISTER_FORM(BlessWheel);

}  // namespace
}  // namespace kelvrax
