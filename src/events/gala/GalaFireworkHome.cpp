// The board of the anniversary's fireworks: a light runs over the prizes, slows down and stops.
#include "data/EnumMaterial.h"
#include "data/player/materials/Wallet.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/events/DataGala.h"
#include "engine/base/While.h"
#include "engine/motion/Tween.h"
#include "engine/motion/Waits.h"
#include "events/gala/GalaFireworkController.h"
#include "framework/RandomUtils.h"
#include "framework/text/NumberUtil.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/Confirm.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/dialogs/UITip.h"
#include "ui/events/EventForm.h"
#include "ui/home/DotView.h"
#include "ui/rewards/CommonRewardItem.h"
#include "ui/rewards/MaterialCounter.h"
#include "ui/rewards/ShowRewards.h"
#include "ui/rewards/Unseen.h"

namespace kelvrax {
namespace {

using Controller = GalaFireworkController;
using Prize = Controller::Prize;

constexpr EnumSound Jump{11233}, Win{11234}, WinGrand{11235}, Refill{11236};

// The slot item sees only its own data, so whether the prize is gone travels along with the row.
struct ShownPrize {
    Prize row = nullptr;
    bool isDrawn = false;
};

class GalaFireworkPoolSlot final : public ItemView<ShownPrize> {
    UI_NODE(Label, num);
    UI_NODE(Node, mask);

    void OnShow() override {
        mask.SetActive(Data().isDrawn);
        const std::vector<RewardsDto> rewards = RewardUtil::Read(Data().row->Rewards);
        // The mask is set before this, so even a slot without a readable reward shows whether it
        // was drawn.
        if (rewards.empty()) return;
        ShowPictureIn(GetNode(), rewards.front());
        const auto count = static_cast<double>(rewards.front().GetCount());
        // The grand prize goes without a count.
        num.SetText(Data().row->IsGrandPrize ? "" : "x" + NumberUtil::Short(count));
    }
};
REGISTER_ITEM(GalaFireworkPoolSlot);

class GalaFireworkHome final : public EventForm<> {
    UI_NODE(MaterialCounter, celebrationCoinText);
    UI_NODE(Node, celebrationCoinAnim);
    UI_NODE(Node, grandSlimeRoot);
    UI_NODE(Node, grandPrizeGlowNode);
    UI_NODE(Node, drawJumpAnim);
    UI_NODE(Node, winAnim);
    UI_NODE(Node, resetNode);
    UI_NODE(Button, btnReset);
    UI_NODE(Label, resetCostText);
    UI_NODE(Button, btnDraw);
    UI_NODE(Node, drawBtnGray);
    UI_NODE(Node, drawCostLayout);
    UI_NODE(Label, drawCostText);
    UI_NODE(Node, drawClosedNode);
    UI_NODE(DotView, drawRedPoint);
    UI_NODE(DotView, rewardRedPoint);
    UI_NODE(Node, resetMask);
    UI_NODE(Node, resetAnim);

    std::string Event() const override { return Controller::Event; }
    void OnInit() override;
    void OnOpen() override;
    void OnRefresh() override;
    // A draw or a reset still works with the form's nodes while it plays, so closing waits for it.
    void OnCloseClick() override {
        if (!isDrawing_) Close();
    }
    void OpenPart(const char* button, EnumUIForm form) {
        Click(Bind<Button>(button), [this, form] {
            if (!isDrawing_) OpenUIForm(form);
        });
    }
    void ShowPool();

    Task<> OnClickDraw();
    Task<> PlayDrawAnimation(Prize drawn);
    Task<> OnClickReset();
    Task<> DoReset();
    void PutOn(Node& light, Prize prize);
    // Slots are named after the place on the board and not after the id: a prize with Sort 3 sits
    // in "slot3".
    static std::string SlotOf(Prize prize) { return "slot" + std::to_string(prize->Sort); }

    // Filled by ShowPool from the table, for the two buttons that show its details.
    RewardsDto grandPrize_;
    // True during a draw and during a reset alike. It holds back taps and closing, and makes
    // OnRefresh leave the board as it is.
    bool isDrawing_ = false;
};
REGISTER_FORM(GalaFireworkHome);

void GalaFireworkHome::OnInit() {
    celebrationCoinText.Count(EnumMaterial::CelebrationCoin, celebrationCoinAnim);
    drawRedPoint.Follow("gala.firework.draw");
    rewardRedPoint.Follow("gala.firework.rewards");
    for (const char* packs : {"btnPack", "btnBell"})
        Click(Bind<Button>(packs), [this] {
            if (isDrawing_) return;
            // The cast gives both branches the type void, which the conditional needs.
            Controller::CanPlayGameplay() ? void(OpenUIForm(EnumUIForm::GalaFireworkPackage)) : ShowTip("Event Ended");
        });
    for (const char* slime : {"grandSlimeBtn", "grandPrizeBtn"})
        Click(Bind<Button>(slime), [this] {
            if (!isDrawing_) ShowRewardDetail(grandPrize_);
        });
    resetCostText.SetText(std::to_string(Controller::ResetDiamondCost));
    OpenPart("btnRule", EnumUIForm::GalaFireworkRule);
    OpenPart("btnRecord", EnumUIForm::GalaFireworkRecord);
    OpenPart("btnReward", EnumUIForm::GalaFireworkReward);
    Click(btnDraw, &GalaFireworkHome::OnClickDraw);
    Click(btnReset, &GalaFireworkHome::OnClickReset);
}

void GalaFireworkHome::OnOpen() {
    isDrawing_ = false;
    // An earlier opening may have left a light or the mask on, so each one starts out dark.
    for (Node* light : {&drawJumpAnim, &winAnim, &resetMask, &resetAnim}) light->SetActive(false);
    EventForm::OnOpen();
}

void GalaFireworkHome::OnRefresh() {
    const bool canPlay = Controller::CanPlayGameplay(), isEmpty = Controller::GetRemainingPool().empty();
    // Set before the return below, so that the button vanishes as soon as a refresh comes during a
    // draw.
    resetNode.SetActive(Controller::CanResetPool() && !isDrawing_);
    if (isDrawing_) return;  // what the light stops on is seen then, and what the next draw costs
    drawBtnGray.SetActive(!canPlay || isEmpty);
    drawCostLayout.SetActive(!isEmpty);
    drawClosedNode.SetActive(isEmpty);
    drawCostText.SetText(fmt::format("x{}", Controller::GetCurrentDrawCost()));
    ShowPool();
}

void GalaFireworkHome::ShowPool() {
    const std::vector<int> drawn = Controller::GetDrawnPoolIds();
    for (const Prize prize : GetData<DataSettingGalaFireworkPool>().GetAllBySort()) {
        const bool isDrawn = std::ranges::count(drawn, prize->Id) > 0;
        // Each slot is a list of its own that holds a single prize, which lets the usual item draw
        // it.
        Bind<List<ShownPrize>>(SlotOf(prize)).Show(std::vector{ShownPrize{prize, isDrawn}});
        if (!prize->IsGrandPrize) continue;
        grandPrizeGlowNode.SetActive(!isDrawn);
        // The grand prize must have a readable reward, as at(0) throws on an empty list.
        grandPrize_ = RewardUtil::Read(prize->Rewards).at(0);
        if (grandPrize_.PropCategory == "Slime")
            Markup::Set(grandSlimeRoot, "src", fmt::format("hero.{}", grandPrize_.Id()));
    }
}

// ---- a draw

Task<> GalaFireworkHome::OnClickDraw() {
    if (isDrawing_) co_return;
    if (!Controller::CanPlayGameplay()) co_return ShowTip("Event Ended");
    engine::While drawing(isDrawing_);
    const GalaFireworkDrawResult drawn = co_await Controller::DoDraw();
    if (drawn.prize) {
        // Ends with this block, once the light has stopped, and so before the refresh and the
        // rewards.
        const Unseen won(drawn.rewards);
        co_await PlayDrawAnimation(drawn.prize);
    } else if (Controller::GetCurrentDrawCost() > 0) {
        // Reached only while there are prizes left, so a tap on an empty board passes without a
        // word. A missing of 0 stands for a failure other than too few coins.
        drawn.missing ? TellMissing(drawn.missing) : ShowNoAnswer();
    }
    // OnRefresh skips the board while the flag is set. Ending it first lets the prize go dark and
    // the next price appear.
    drawing.End();
    OnRefresh();
    ShowRewards(drawn.rewards);
}

void GalaFireworkHome::PutOn(Node& light, Prize prize) {
    light.SetActive(true);
    light.SetWorldPosition(Bind<Node>(SlotOf(prize)).WorldPosition());
}

// It only visits what was still there, never the same twice in a row; the last prize needs no choice.
Task<> GalaFireworkHome::PlayDrawAnimation(Prize drawn) {
    constexpr int Jumps = 14;
    constexpr float Rest = 8 / 30.f, Slower[] = {1, 1.3f, 1.6f};
    // The draw has already taken its prize off the board, so it is put back in here for the light
    // to visit.
    std::vector<Prize> there = Controller::GetRemainingPool();
    there.push_back(drawn);
    if (there.size() == 1) co_return;
    Prize last = nullptr;
    // Counts from 0 up to and including 14, which makes fifteen stops, the last of them on the
    // prize.
    for (int jump = 0; jump <= Jumps; ++jump) {
        std::vector<Prize> next = there;
        // The stop before the last also avoids the drawn prize, so that the final one is always a
        // move. With two prizes left this can rule out both; then the light just rests where it is
        // for one more beat.
        std::erase_if(next, [&](Prize prize) { return prize == last || (jump == Jumps - 1 && prize == drawn); });
        if (!next.empty()) last = next[static_cast<std::size_t>(RandomUtils::Next(static_cast<int>(next.size())))];
        // Overrides the random choice: the result was fixed by DoDraw, and the run of the light is
        // only for show.
        if (jump == Jumps) last = drawn;
        if (!last) continue;
        PutOn(drawJumpAnim, last);
        SoundExtension::PlaySound(Jump);
        // Each stop starts a little too large and shrinks back within half of the shortest rest,
        // so it is finished before the next jump.
        drawJumpAnim.SetScale(1.08f);
        engine::Tween::Scale(drawJumpAnim, 1, Rest / 2).SetRealTime();
        // The index stays 0 up to jump 12, then becomes 1 and 2. The rests are about 0.27 seconds
        // thirteen times, then 0.35 and 0.43, some 4.2 seconds in all.
        co_await engine::RealSeconds(Rest * Slower[std::max(0, jump - Jumps + 2)]);
    }
    drawJumpAnim.SetActive(false);
    PutOn(winAnim, drawn);
    SoundExtension::PlaySound(drawn->IsGrandPrize ? WinGrand : Win);
    co_await engine::RealSeconds(1);
    winAnim.SetActive(false);
}

// ---- a full board again

Task<> GalaFireworkHome::OnClickReset() {
    if (isDrawing_ || !Controller::CanResetPool()) co_return;
    // Asked before the question, so that nobody agrees to a price they can't pay. The payment
    // itself is settled in ResetPool.
    if (!Wallet::Covers(EnumMaterial::gem, Controller::ResetDiamondCost)) co_return TellMissing(EnumMaterial::gem);
    // The flag isn't set while the question is open, which is why DoReset checks everything once
    // more.
    const bool sure = co_await AskPlayer("Reset Prize Pool",
                                         "Do you want to reset the prize pool? After resetting, the probability of "
                                         "unclaimed rewards will return to its initial state.");
    if (sure) co_await DoReset();
}

Task<> GalaFireworkHome::DoReset() {
    if (isDrawing_ || !Controller::CanResetPool()) co_return;  // the event may have ended before the answer
    engine::While drawing(isDrawing_);
    const auto reset = co_await Controller::ResetPool();
    if (reset == Controller::Reset::Done) {
        constexpr float Covered = 35 / 30.f, Fading = 10 / 30.f;
        // Called directly, since OnRefresh would skip the board during a reset. Nothing waits
        // between this and the mask, so the full board comes up beneath it.
        ShowPool();
        SoundExtension::PlaySound(Refill);
        // The fade of an earlier reset left it at 0, and it would stay invisible.
        resetMask.SetAlpha(1);
        for (Node* shown : {&resetMask, &resetAnim}) shown->SetActive(true);
        // The mask covers the board for about 1.17 seconds and then fades for a third of a second,
        // timed to the wait that follows it.
        co_await engine::RealSeconds(Covered);
        engine::Tween::Fade(resetMask, 0, Fading).SetRealTime();
        co_await engine::RealSeconds(Fading);
        for (Node* shown : {&resetMask, &resetAnim}) shown->SetActive(false);
    } else {
        reset == Controller::Reset::NotEnoughGems ? ShowTip("Not Enough Gems") : ShowNoAnswer();
    }
    // As with a draw, the flag has to fall first, or the refresh would keep the old price and
    // leave the button for drawing as it was.
    drawing.End();
    OnRefresh();
}

}  // namespace
}  // namespace kelvrax
