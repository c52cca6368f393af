// The wheel of the golf game: tokens turn it, once or ten times at a time.
#include "data/player/Dots.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/device/Preferences.h"
#include "engine/scene/ShownWhile.h"
#include "minigames/golf/GolfShots.h"
#include "minigames/hall/MiniGameController.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/ShowRewards.h"
#include "ui/rewards/Unseen.h"
#include "ui/wheels/WheelBoard.h"

namespace kelvrax {
namespace {

constexpr int WheelId = 9;
constexpr const char* GolfSkipWheelAnimation = "GolfSkipWheelAnimation";

// Books the answer to a spin. Points are left out of the grant because the server sends their new
// total, which is set below; granting them too would count them twice.
void Spun(const GolfSpins& ask, const GolfWheelSpinInfoResp& spin, Grant& grant) {
    for (const GolfWheelRewardData& prize : spin.rewards)
        if (prize.materialId != EnumMaterial::GolfPoints) grant.Add(prize.materialId, prize.materialNum);
    grant.With([ask, spin] {
        GolfShots::Paid(EnumMaterial::GolfWheelToken, ask.playCount, spin.remainAssets, "golf_whee;");
        // The total is optional in the answer; without it the points stay as they are.
        if (spin.currentPoint) MiniGameController::SetPoints(GolfGame(), *spin.currentPoint);
    });
}
const Trade spinTrade(
    MiniGameApi::GetGolfWheelSpinIndo, Spun,
    {.Action = "get", .Screen = "golf_window", .Source = "golf_whee;", .ItemId = "golf_whee;", .Type = "material"});

// What the next shots take, and points: among the prizes of several spins these come first.
bool IsForGolf(int material) {
    using namespace EnumMaterial;
    constexpr int all[] = {GolfClubs, GolfPoints, GolfStrengthPotion, GolfBouncePotion, GolfSpeedPotion};
    return std::ranges::find(all, material) != std::end(all);
}

// One for each spin. The points among them are the server's to count: they are only shown.
std::vector<RewardsDto> AllPrizes(const Traded<GolfWheelSpinInfoResp>& spin) {
    // Golf prizes are taken from the server's list, since the points among them were never
    // granted; the rest come from what was really given. If a spin brings another material, then
    // points, then clubs, the result is points, clubs, other material.
    std::vector<RewardsDto> all;
    for (const GolfWheelRewardData& prize : spin->rewards)
        if (IsForGolf(prize.materialId))
            all.push_back(RewardUtil::GetMaterialReward(prize.materialId, prize.materialNum));
    std::ranges::copy_if(spin.Rewards, std::back_inserter(all),
                         [](const RewardsDto& given) { return !IsForGolf(given.Id()); });
    return all;
}

// Spins run through Lottery: it checks the tokens, asks the server and then reveals the prizes or
// tells why there are none. By the time the wheel turns, the outcome is settled, so the animation
// only leads to a known slot and can be skipped.
class GolfWheel final : public Form<> {
    UI_NODE(WheelBoard, wheelBoard);
    UI_NODE(Button, closeBtn);
    UI_NODE(Button, maskCloseBtn);
    UI_NODE(Button, wheelSpinOneBtn);
    UI_NODE(Button, wheelSpinTenBtn);
    UI_NODE(Button, skipAnimationBtn);
    UI_NODE(Node, skipAnimationIcon);
    UI_NODE(Label, golfPotionNum);
    UI_NODE(Node, redNumOne);
    UI_NODE(Node, normalNumOne);
    UI_NODE(Node, redNumTen);
    UI_NODE(Node, normalNumTen);
    UI_NODE(Node, mask1Obj);

    void OnInit() override {
        for (Button* button : {&closeBtn, &maskCloseBtn}) Click(*button, [this] { Close(); });
        Click(wheelSpinOneBtn, [this] { return Lottery(1); });
        Click(wheelSpinTenBtn, [this] { return Lottery(10); });
        ClickOnce(skipAnimationBtn, [this] {
            // The choice is kept in the preferences, so it outlasts the form. The icon is set from
            // the stored value after the switch.
            engine::Preferences::Set(GolfSkipWheelAnimation, IsSkipped() ? 0 : 1);
            skipAnimationIcon.SetActive(IsSkipped());
        });
    }
    void OnOpen() override {
        mask1Obj.SetActive(false);
        skipAnimationIcon.SetActive(IsSkipped());
        wheelBoard.Show(WheelId);
        Refresh4WheelToken();
        // Tokens can change while the form is open, through a spin for example, so the count and
        // its colours follow the player's data.
        On<PlayerChangedEventArgs>([this](const auto&) { Refresh4WheelToken(); });
    }

    static bool IsSkipped() { return engine::Preferences::Get<int>(GolfSkipWheelAnimation) != 0; }
    static int Tokens() { return MaterialDataManager::GetMaterialCount(EnumMaterial::GolfWheelToken); }

    void Refresh4WheelToken() {
        const int tokens = Tokens();
        golfPotionNum.SetText(std::to_string(tokens));
        // For each button one of two labels is visible: with 7 tokens the single spin looks normal
        // and the ten spins are red.
        redNumOne.SetActive(tokens < 1);
        normalNumOne.SetActive(tokens >= 1);
        redNumTen.SetActive(tokens < 10);
        normalNumTen.SetActive(tokens >= 10);
    }

    Task<> Lottery(int count) {
        // A shortage known here is told without asking the server, which may still refuse with
        // NotEnough later.
        if (Tokens() < count) co_return TellMissing(EnumMaterial::GolfWheelToken);
        const auto spin = co_await Ask(count);
        // An answer without prizes is handled like no answer. Reveal depends on this, as it reads
        // the first prize without a check.
        if (!spin || spin->rewards.empty()) co_return TellWhyNot(spin ? Reply<Nothing>::NoAnswer : spin.Code());
        co_await Reveal(spin);
    }
    static Task<Traded<GolfWheelSpinInfoResp>> Ask(int count) {
        // Lives until the function returns, so it spans both the sending of gains and the spin
        // itself.
        const NetWait wait(1);
        // Gains of tokens go out ahead of the spin, so that the server can take them into account
        // when it charges for it.
        co_await MaterialSync::Instance().SendGains(EnumMaterial::GolfWheelToken);
        const GolfSpins spins{count};
        const auto spin = co_await spinTrade(spins);
        co_return spin;
    }
    static void TellWhyNot(int code) {
        if (code == MiniGameApi::IsOver)
            return ShowTip("Golf Tour is finished! You can't play treasure wheel anymore in this round!");
        if (code == MiniGameApi::GoHome) return ShowTip(MiniGameController::CycleEnded);
        if (code == MiniGameApi::NotEnough) return TellMissing(EnumMaterial::GolfWheelToken);
        // Codes without a text of their own here are left to the hall's common handling.
        MiniGameController::TellRefusal(GolfGame(), code);
    }

    // Of ten prizes the wheel shows the first.
    Task<> Reveal(Traded<GolfWheelSpinInfoResp> spin) {
        const std::vector<RewardsDto> prizes = AllPrizes(spin);
        const int slot = wheelBoard.SlotOf(spin->rewards.front().wheelId);
        if (IsSkipped()) {
            wheelBoard.FastSpinTo(slot);
        } else {
            // This and the cover last as long as the turning does. Both end with the block, before
            // the rewards are shown.
            const Unseen won(prizes);
            const engine::ShownWhile cover(mask1Obj);
            co_await wheelBoard.SpinTo(slot);
        }
        ShowRewards(prizes);
        wheelBoard.SpinToDefault();
    }
};
REGISTER_FORM(GolfWheel);

}  // namespace
}  // namespace kelvrax
