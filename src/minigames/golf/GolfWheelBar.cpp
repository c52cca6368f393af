/*
 * Shows the progress towards the next wheel token and turns full bars into tokens. On showing, it
 * draws the current points and claims what is already due; PlayProgress moves the bar from the
 * points last drawn to the present ones and then claims. The field shown_ remembers what was
 * drawn, so an unchanged total plays nothing.
 */
#include "minigames/golf/GolfWheelBar.h"

#include "data/player/Dots.h"
#include "data/player/materials/MaterialDataManager.h"
#include "engine/motion/Tween.h"
#include "engine/scene/ShownWhile.h"
#include "minigames/golf/GolfTokens.h"
#include "ui/OpenUIForm.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {

void GolfWheelBar::OnInit() {
    Click(btnWheel, &GolfWheelBar::OpenWheel);
}

void GolfWheelBar::OnShow() {
    GolfTokens::ForgetLastRun();
    Show(GolfTokens::Points());
    RefreshWheelRedTip();
    Run(Convert());
}

void GolfWheelBar::RefreshWheelRedTip() {
    wheelRedTip.SetActive(MaterialDataManager::GetMaterialCount(EnumMaterial::GolfWheelToken) > 0);
}

void GolfWheelBar::Show(std::int64_t points) {
    constexpr int Full = GolfTokens::PointsOfToken;
    shown_ = points;
    // The bar stops at full while the text goes on: 2000 points fill it and read 2000/800.
    wheelPointSlider.SetValue(std::min(static_cast<float>(points) / Full, 1.0f));
    wheelPointSliderYellow.SetActive(points >= Full);
    wheelPointTmp.SetText(fmt::format("{}/{}", points, Full));
}

Task<> GolfWheelBar::PlayProgress() {
    constexpr float Length = 2.0f / 3, Pause = 0.8333333f;
    const std::int64_t now = GolfTokens::Points();
    if (now == shown_) co_return;
    const bool isDue = GolfTokens::Steps().HasReward();
    // Engaged only if tokens are due and a mask was given. It then stays until this coroutine
    // ends, thus through Convert and its rewards as well.
    std::optional<engine::ShownWhile> screen;
    if (mask_ && isDue) screen.emplace(*mask_);
    wheelPointSliderSkeletonAni.SetActive(true);
    wheelPointTmpCanvasGroup.SetAlpha(0);
    const float end = std::min(static_cast<float>(now) / GolfTokens::PointsOfToken, 1.0f);
    const auto get = [this] { return wheelPointSlider.Value(); };
    const auto set = [this](float value) { wheelPointSlider.SetValue(value); };
    Tweens().DoTo(get, set, end, Length);
    co_await engine::Seconds(Length);
    wheelPointSliderSkeletonAni.SetActive(false);
    // Replaces the text while it is still transparent, so the new number fades in instead of
    // jumping.
    Show(now);
    Tweens().Register(engine::Tween::Fade(wheelPointTmpCanvasGroup, 1, 0.1f));
    co_await engine::Seconds(Pause);
    if (isDue) co_await Convert();  // else the next ball may fly already, and its points count when it lies
}

Task<> GolfWheelBar::Convert() {
    const Ladder tokens = GolfTokens::Steps();
    const std::vector<RewardsDto> given = co_await tokens.ClaimAll();
    if (given.empty()) co_return;
    // Set when the rewards have been seen. The bar is redrawn only after that, with the converted
    // points taken off.
    const Completion<> seen;
    ShowRewards(given, [seen] { seen.Set(); });
    co_await seen;
    Show(GolfTokens::Points());
    RefreshWheelRedTip();
}

Task<> GolfWheelBar::OpenWheel() {
    OpenUIForm(EnumUIForm::GolfWheel);
    const auto isClosed = [] { return !HasUIForm(EnumUIForm::GolfWheel); };
    // A spin may bring points and uses up tokens, so the red tip and the progress are brought up
    // to date after the wheel has closed.
    co_await engine::Until(isClosed);
    Fire(DotsChanged{});
    RefreshWheelRedTip();
    co_await PlayProgress();
}

}  // namespace kelvrax
