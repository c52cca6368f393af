// The summoning of relics: one scroll a draw.
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/wheels/WheelController.h"
#include "engine/base/While.h"
#include "framework/text/NumberUtil.h"
#include "heroes/relics/RelicHome.h"
#include "heroes/relics/RelicSummonReveal.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/HeldAndNeeded.h"

namespace kelvrax {
namespace {

using engine::Tween;

// Runs a draw from the button to its result: the scrolls are checked, the draw is awaited, the
// chest moves forward, and the result form takes over from the same spot. When that form closes,
// its callback puts this page back in order.
class RelicSummonPage final : public Form<> {
    UI_NODE(Label, ticketNumText);
    UI_NODE(Label, tickNumOneText);
    UI_NODE(Label, tickNumTenText);
    UI_NODE(Button, tapBtn);
    UI_NODE(Button, summonOneBtn);
    UI_NODE(Button, summonTenBtn);
    UI_NODE(Node, unSummonNode);
    UI_NODE(Node, summonAnim);

    void OnInit() override {
        Click(summonOneBtn, [this] { return DoSummonRequest(1); });
        Click(summonTenBtn, [this] { return DoSummonRequest(10); });
        Click(tapBtn, [this] { OnCloseClick(); });
    }
    void OnOpen() override {
        // The flag and the animation state are put back at each opening, whatever the last visit
        // left behind.
        isSummoning_ = false;
        ResetSummonAnimState();
        RefreshTicketNum();
        On<MaterialChangedEventArgs>([this](const auto&) { RefreshTicketNum(); });
    }
    // Both the button and the usual way of closing come through here, so neither can close the
    // page during a draw.
    void OnCloseClick() override {
        if (!isSummoning_) Close();
    }
    // A draw may have changed relics and shards, so RelicHome is told to rebuild its lists.
    void OnClose() override { Fire(RefreshRelicCraftableEventArgs{}); }

    void RefreshTicketNum() {
        ticketNumText.SetText(NumberUtil::coverNegativeNumber(Wallet::Balance(EnumMaterial::RelicScroll)));
        tickNumOneText.SetText(HeldAndNeeded(EnumMaterial::RelicScroll, 1));
        tickNumTenText.SetText(HeldAndNeeded(EnumMaterial::RelicScroll, 10));
        summonOneBtn.GetNode().SetGrey(!Wallet::Covers(EnumMaterial::RelicScroll, 1));
        summonTenBtn.GetNode().SetGrey(!Wallet::Covers(EnumMaterial::RelicScroll, 10));
    }

    Task<> DoSummonRequest(int count) {
        constexpr int Wheel = 12, Event = 12;
        // Spares a request that is bound to fail. The draw can still come back with scrolls
        // missing, which is answered further down.
        if (!Wallet::Covers(EnumMaterial::RelicScroll, count)) co_return ShowTip("Not Enough Relic Scroll");
        const WheelSpins spins{.WheelId = Wheel, .EventId = Event, .Count = count};
        // Marks the draw as running until End or until the task is left, so that OnCloseClick
        // refuses meanwhile.
        engine::While summoning(isSummoning_);
        LotteryReturnDto drawn;
        {
            // The block takes the waiting sign away before the chest begins to move.
            const NetWait wait;
            drawn = co_await WheelController::LuckDraw(spins);
        }
        if (drawn)
            co_await MoveChest();
        else
            drawn.Missing ? ShowTip("Not Enough Relic Scroll") : ShowNoAnswer();
        // Ended by hand, not at the end of the task, so the page can be closed again by the time
        // the result opens.
        summoning.End();
        if (drawn) OpenSummonResult(std::move(drawn.RewardsDtos));
    }
    // Everything else goes, and the chest comes forward.
    Task<> MoveChest() {
        // The wait at the end is as long as the move, so the result opens when the chest has
        // arrived; the fade of 0.16 seconds is over well before.
        constexpr float Down = -400, Seconds = 0.4f;
        Tweens().Register(Tween::Fade(unSummonNode, 0, 0.16f).SetRealTime());
        Tweens().Register(
            Tween::MoveAnchored(summonAnim, {0, Down}, Seconds).SetEase(engine::Ease::OutCubic).SetRealTime());
        co_await engine::RealSeconds(Seconds);
    }
    void OpenSummonResult(std::vector<RewardsDto> rewards) {
        // Hiding by alpha leaves the node in its place, and its world position is still read
        // below.
        summonAnim.SetAlpha(0);  // the same chest stands in front of it
        OpenUIForm(EnumUIForm::RelicSummonUIOne,
                   RelicSummonUIOneOpenParam{.RewardsDtos = std::move(rewards),
                                             .OnClosed =
                                                 [page = Ref<RelicSummonPage>(this)] {
                                                     // The page may be gone when the result closes, hence
                                                     // the Ref and this test.
                                                     if (page) page->ResetSummonAnimState();
                                                 },
                                             .SummonAnviraWorldPosition = summonAnim.WorldPosition()});
    }
    void ResetSummonAnimState() {
        // The tweens are ended first, or one still running would overwrite the values set below.
        Tween::KillOf(summonAnim);
        Tween::KillOf(unSummonNode);
        unSummonNode.SetAlpha(1);
        summonAnim.SetAlpha(1);
        // Takes back the shift that MoveChest made.
        summonAnim.MakeFrame().anchored = {};
    }

    bool isSummoning_ = false;
};
REGISTER_FORM(RelicSummonPage);

}  // namespace
}  // namespace kelvrax
