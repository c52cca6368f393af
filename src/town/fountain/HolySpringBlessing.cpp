// The page of the town's fountain: a spring, a place for the blessing, and one wish or ten.
#include "data/player/Dots.h"
#include "data/player/town/FountainWish.h"
#include "data/player/town/HolySpringBuffController.h"
#include "data/tables/town/DataSlimeTown.h"
#include "data/tables/town/DataSlimeTownFountain.h"
#include "engine/base/While.h"
#include "engine/device/Device.h"
#include "engine/draw/Bar.h"
#include "engine/ui/TextInput.h"
#include "framework/events/BattleEvents.h"
#include "framework/text/StringUtility.h"
#include "town/fountain/BlessingSlot.h"
#include "town/fountain/BuffRates.h"
#include "town/fountain/SpringStage.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/HeldAndNeeded.h"
#include "ui/rewards/MaterialCounter.h"

namespace kelvrax {
namespace {

using Rules = HolySpringBuffController;
using engine::Tween;

constexpr EnumSound Wishing{11014};

// A slot that can also be marked. The marked slot is the one whose number a wish is sent with.
class SlimeTownBuffItem final : public BlessingSlot {
    UI_NODE(Node, SelectNode);

public:
    void ChangeSelectStatus(bool selected) { SelectNode.SetActive(selected); }
};
REGISTER_ITEM(SlimeTownBuffItem);

// A wish runs from Summon, which checks the price and waits for the answer, to Present, which
// plays the stage and opens the result form. Test grants and whatever FountainWish still has
// waiting join at Present. In between, isWishing_ keeps both event handlers quiet, so the page
// doesn't give the outcome away early.
class HolySpringBlessing final : public Form<> {
    UI_NODE(SpringStage, summonAnimationNode);
    UI_NODE(Node, unSummonNode);
    UI_NODE(BuffRates, buffRateNode);
    UI_NODE(Node, ruleNode);
    UI_NODE(Label, beliefLevel);
    UI_NODE(engine::Bar, beliefFill);
    UI_NODE(Label, beliefValue0);
    UI_NODE(Node, beliefValue1);
    UI_NODE(Node, maxBeliefTipNode);
    UI_NODE(Node, tipNode);
    UI_NODE(Label, tipText);
    UI_NODE(Label, summonCoinText);
    UI_NODE(Label, summonMaterialText);
    UI_NODE(Node, summonMaterialsIconNode);
    UI_NODE(Button, summonBtn);
    UI_NODE(Label, summonBtnDesc);
    UI_NODE(Node, summonOneChooseNode);
    UI_NODE(Node, summonTenChooseNode);
    UI_NODE(Node, freeSummonNode);
    UI_NODE(Button, skipBg);
    UI_NODE(Node, testBuffNode);

    void OnInit() override;
    void OnOpen() override;

    Task<> Summon();
    bool CheckEnoughMaterial() const;
    Task<> Present(DrawnBlessings drawn, bool animated);
    void BindTests();
    Task<> GrantTest();

    void ChangeSpringSelect(int spring);
    void ChangeBuffSelect(int slot);
    int FindFreeSlot() const;  // 0: none
    void Choose(int wishes);

    void Refresh();
    void RefreshBeliefInfo();
    void RefreshCost();
    void RefreshTip();

    // Not owned here. OnOpen fills it anew, and that must happen before a slot is chosen or a free
    // one is looked for.
    std::vector<SlimeTownBuffItem*> slots_;
    // Springs and slots count from 1, and wishes_ is 1 or 10.
    int spring_ = 1, slot_ = 1, wishes_ = 1;
    bool isWishing_ = false;  // what it brings isn't to be seen yet
};
REGISTER_FORM(HolySpringBlessing);

void HolySpringBlessing::OnInit() {
    for (const auto& [id, material] : {std::pair("waterOfSacrificeNum", EnumMaterial::WaterOfSacrifice),
                                       {"emeraldWaterEssenceNum", EnumMaterial::EmeraldWaterEssence},
                                       {"tearOfTheGoddessNum", EnumMaterial::TearOfTheGoddess}}) {
        auto& counter = Bind<MaterialCounter>(id);
        counter.Count(material, counter.GetNode());
    }
    // Springs and slots share their numbers, so one loop binds the buttons of both. A press on the
    // spring that is already chosen is ignored, or its entrance would play again.
    for (int number = 1; number <= Rules::Springs; ++number) {
        Click(Bind<Button>(fmt::format("springBtn{}", number)), [this, number] {
            if (number != spring_) ChangeSpringSelect(number);
        });
        Click(Bind<Button>(fmt::format("buffBtn{}", number)), [this, number] { ChangeBuffSelect(number); });
    }
    Click(Bind<Button>("summonOneChooseBtn"), [this] { Choose(1); });
    Click(Bind<Button>("summonTenChooseBtn"), [this] { Choose(10); });
    Click(Bind<Button>("ruleBtn"), [this] { ruleNode.SetActive(true); });
    for (const char* away : {"ruleNode", "ruleNodeCloseBtn"})
        Click(Bind<Button>(away), [this] { ruleNode.SetActive(false); });
    Click(Bind<Button>("buffRateBtn"), [this] { buffRateNode.GetNode().SetActive(true); });
    Click(Bind<Button>("permanentBuffBtn"), [] { OpenUIForm(EnumUIForm::PermanentBuff); });
    Click(summonBtn, &HolySpringBlessing::Summon);
    // Skip only sets a flag on the stage, so a second press changes nothing more.
    skipBg.AddClick([this] {  // while a wish is on its way, when no other button does anything
        PlaySound(EnumSound::tf_click);
        summonAnimationNode.Skip();
    });
    testBuffNode.SetActive(engine::Device::DevelopmentBuild());
    if (engine::Device::DevelopmentBuild()) BindTests();
}

void HolySpringBlessing::OnOpen() {
    isWishing_ = false;
    wishes_ = 1;
    // Has to come before FindFreeSlot and ChangeBuffSelect, as both walk through slots_.
    slots_ = BlessingSlot::ShowAll<SlimeTownBuffItem>(*this);
    for (Node* hidden : {&ruleNode, &buffRateNode.GetNode(), &skipBg.GetNode()}) hidden->SetActive(false);
    // Present fades this node out, so an opening can't count on it being visible.
    unSummonNode.SetAlpha(1);
    // Looks for the highest open spring from the top down. With springs 1 and 2 open it stops at
    // 2, and it ends at 1 without asking whether that one is open.
    int spring = Rules::Springs;
    while (spring > 1 && !Rules::IsOpen(spring)) --spring;
    // FindFreeSlot gives 0 when each slot is locked or taken, and then slot 1 is chosen.
    ChangeBuffSelect(std::max(1, FindFreeSlot()));
    // This also fills the page, since ChangeSpringSelect ends in Refresh.
    ChangeSpringSelect(spring);
    // What changes during a wish isn't lost: Present calls Refresh itself once the flag is down.
    On<PlayerChangedEventArgs>([this](const auto&) {
        if (!isWishing_) Refresh();
    });
    On<HolySoringBuffRefreshArgs>([this](const auto&) {
        if (isWishing_) return;
        for (SlimeTownBuffItem* slot : slots_) slot->HoldStored();
    });
    // Goes straight to the result form, without the falling wish. It is the last step, because
    // Present works with the slots and the spring set up above.
    if (const DrawnBlessings waiting = FountainWish::Waiting()) Run(Present(waiting, false));
}

// ---- what is chosen

void HolySpringBlessing::ChangeSpringSelect(int spring) {
    // A closed spring leaves the choice and the picture as they were.
    if (!Rules::IsOpen(spring)) return;
    spring_ = spring;
    for (int other = 1; other <= Rules::Springs; ++other)
        Bind<Node>(fmt::format("springNodeSelect{}", other)).SetActive(other == spring);
    // Two switches within a sixth of a second would otherwise leave two fades pulling at the same
    // node.
    Tween::KillOf(tipNode);
    Tween::Fade(tipNode, spring == Rules::Goddess ? 1 : 0, 1.0f / 6).SetRealTime();
    summonAnimationNode.PlaySwitchAnimation(spring);
    Refresh();
}

// The rule for springs is asked for slots too: slot 2 can be chosen once spring 2 is open.
void HolySpringBlessing::ChangeBuffSelect(int slot) {
    if (!Rules::IsOpen(slot)) return;
    slot_ = slot;
    for (SlimeTownBuffItem* other : slots_) other->ChangeSelectStatus(other->Data() == slot);
}

// Takes the first one in the order of slots_. The result can be used as a condition, since slot
// numbers begin at 1.
int HolySpringBlessing::FindFreeSlot() const {
    for (const SlimeTownBuffItem* slot : slots_)
        if (!slot->GetIsLock() && slot->IsEmpty()) return slot->Data();
    return 0;
}

// Only the price and the button depend on the number of wishes, so the rest of the page is left
// alone.
void HolySpringBlessing::Choose(int wishes) {
    wishes_ = wishes;
    RefreshCost();
}

// ---- what is shown

void HolySpringBlessing::Refresh() {
    // The locks are set on each refresh, so a spring that opens while the page is up loses its
    // lock without a new opening.
    for (int spring = 1; spring <= Rules::Springs; ++spring) {
        Bind<Node>(fmt::format("springNodeLock{}", spring)).SetActive(!Rules::IsOpen(spring));
        const int level = GetData<DataSlimeTownFountain>().GetHolySpring(spring).UnlockLv;
        Bind<Label>(fmt::format("springUnlock{}", spring)).SetText(fmt::format("Lv.{}", level));
    }
    buffRateNode.Show(spring_);
    RefreshBeliefInfo();
    RefreshCost();
    RefreshTip();
}

void HolySpringBlessing::RefreshBeliefInfo() {
    const int level = MemberDataManager::GetSlimeTownBeliefLevel(), value = SlimeTownBuffs::Get().BeliefValue;
    // The needed belief is read with spring 1, whichever spring is chosen.
    const int needed = Rules::GetSpringBeliefLevel(1, level).MaxBeliefValue;
    const bool grows = level < Rules::MaxBeliefLevel();
    beliefLevel.SetText(fmt::format("Lv {}", level));
    // Without the casts this would be a division of whole numbers: 30 of 120 would give 0 instead
    // of 0.25. At the highest level the bar is simply full.
    beliefFill.SetValue(grows ? static_cast<float>(value) / static_cast<float>(needed) : 1);
    beliefValue0.SetText(fmt::format("{}/{}", value, needed));
    beliefValue0.GetNode().SetActive(grows);
    beliefValue1.SetActive(!grows);
    // There are two limits. The tip is for a level that has reached the one of the rules but is
    // still below the one in the town's table.
    maxBeliefTipNode.SetActive(!grows && level < GetData<DataSlimeTown>().GetSlimeTownMaxBeliefLevel());
}

void HolySpringBlessing::RefreshCost() {
    // The order matters: the coin comes first and the spring's material second, and both entries
    // have to be there.
    const std::vector<Price> cost = Rules::GetCost(spring_, wishes_);
    summonCoinText.SetText(HeldAndNeeded(cost[0].material, cost[0].count, "#ff7d43"));
    summonMaterialText.SetText(HeldAndNeeded(cost[1].material, cost[1].count, "#ff7d43"));
    Markup::Set(summonMaterialsIconNode, "src", fmt::format("item.{}", cost[1].material));
    summonOneChooseNode.SetActive(wishes_ == 1);
    summonTenChooseNode.SetActive(wishes_ > 1);
    const bool isFree = FountainWish::IsFree(spring_, wishes_);
    freeSummonNode.SetActive(isFree);
    // The free label is set as a term, the other one as finished text, because the X10 is added
    // behind the translated word.
    if (isFree)
        summonBtnDesc.SetTerm("Shop/Free");
    else
        summonBtnDesc.SetText(Texts::Get("SlimeTown/Summon") + (wishes_ > 1 ? " X10" : ""));
}

void HolySpringBlessing::RefreshTip() {
    if (Rules::IsPermanentBuffsReachedCap()) return tipText.SetTerm("SlimeTown/Permanent buffs have reached cap");
    std::string text = Texts::Get("SlimeTown/Get Permanent Buff in opens");
    // Were the guarantee 50, a count of 47 would show 3 wishes left. A count of 50 or more still
    // shows 1, never 0 or less.
    const int left = std::max(1, Rules::Guarantee - SlimeTownBuffs::Get().SummonCount);
    StringUtility::Replace(text, "#permanentbuff#", std::to_string(left));
    tipText.SetText(text);
}

// ---- a wish

bool HolySpringBlessing::CheckEnoughMaterial() const {
    // A free wish is let through before the price is looked at, so nothing needs to be held for
    // it.
    if (FountainWish::IsFree(spring_, wishes_)) return true;
    const std::vector<Price> cost = Rules::GetCost(spring_, wishes_);
    const Price* missing = FindMissing(cost);
    // The player is told here which material is short, so Summon only has to stop.
    if (missing) TellMissing(missing->material);
    return !missing;
}

// Whatever was chosen stays chosen when the wish fails, so the button can simply be pressed again.
Task<> HolySpringBlessing::Summon() {
    if (!CheckEnoughMaterial()) co_return;
    DrawnBlessings drawn;
    {
        // The block ends both guards as soon as the answer is there, ahead of the message or the
        // show. Present raises the flag again by itself.
        const engine::While wishing(isWishing_);
        const NetWait wait(0.3f);
        drawn = co_await FountainWish::Summon(spring_, slot_, wishes_);
    }
    if (!drawn) co_return ShowNoAnswer();
    co_await Present(std::move(drawn), true);
}

// Takes the blessings by value, because the coroutine goes on after OnOpen, whose own variable is
// gone by then.
Task<> HolySpringBlessing::Present(DrawnBlessings drawn, bool animated) {
    // Needed here as well as in Summon, since OnOpen and GrantTest come without the flag.
    isWishing_ = true;
    if (animated) {
        PlaySound(Wishing);
        // The cover that takes the skipping press is up only while the stage plays.
        skipBg.GetNode().SetActive(true);
        Tween::Fade(unSummonNode, 0, 1.0f / 3).SetRealTime();
        co_await summonAnimationNode.PlaySummonAnimation(
            spring_, GetData<DataSlimeTownFountain>().GetHolySpring(spring_).SummonMaterialId);
        skipBg.GetNode().SetActive(false);
    }
    // Must be read before the next line moves the blessings into the form.
    const EnumUIForm result = drawn.Buffs.size() > 1 ? EnumUIForm::DrawTenReward : EnumUIForm::CongratulateHolySpring;
    const Ref<engine::UIForm> shown = OpenUIForm(result, std::move(drawn));
    // A skipped show can end within the third of a second that the fading out takes, so that tween
    // is stopped before the page fades back in.
    Tween::KillOf(unSummonNode);
    Tween::Fade(unSummonNode, 1, 1.0f / 3).SetRealTime();
    // The flag falls before the refresh, so changes that come while the result form is open are
    // shown again.
    isWishing_ = false;
    Refresh();
    // The reference turns empty when the result form is gone, and the slots wait for that.
    const auto isClosed = [shown] { return !shown; };
    co_await engine::Until(isClosed);
    // Makes up for the slot events that were ignored during the wish. It comes before
    // FindFreeSlot, which asks the slots themselves whether they are empty.
    for (SlimeTownBuffItem* slot : slots_) slot->HoldStored();
    if (const int free = FindFreeSlot()) ChangeBuffSelect(free);
}

// ---- for developers

void HolySpringBlessing::BindTests() {
    Click(Bind<Button>("maxBeliefBtn"), [this] {
        SlimeTownBuffs::Change([](SlimeTownBuffDto& town) {
            // A level that is already higher isn't lowered.
            town.BeliefLevel = std::max(town.BeliefLevel, Rules::MaxBeliefLevel());
            town.BeliefValue = 0;
        });
        Refresh();
    });
    Click(Bind<Button>("testBuffBtn"), &HolySpringBlessing::GrantTest);
}

Task<> HolySpringBlessing::GrantTest() {
    const std::string buff = Bind<engine::TextInput>("buffIdInputField").Text();
    const std::string value = Bind<engine::TextInput>("buffValueInputField").Text();
    // Text that isn't a number becomes 0 in both conversions. An empty result shows nothing.
    DrawnBlessings drawn = FountainWish::Grant(std::atoi(buff.c_str()), std::atof(value.c_str()), slot_);
    if (drawn) co_await Present(std::move(drawn), true);
}

}  // namespace
}  // namespace kelvrax
