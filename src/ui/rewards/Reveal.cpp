#include "ui/rewards/Reveal.h"

#include "data/EnumMaterial.h"
#include "data/player/rewards/HourCoinController.h"
#include "engine/base/Log.h"
#include "engine/draw/Image.h"
#include "engine/draw/Screen.h"
#include "engine/motion/Puppet.h"
#include "engine/motion/Sequence.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/rewards/RewardFly.h"

namespace kelvrax {
namespace {

using engine::Tween;

constexpr float Frame = 1.0f / 30;
constexpr float Gap = 112;  // between two flights, in units of the screen

constexpr std::int64_t RewardColumns = 4, RewardSize = 210;
std::int64_t RoomFor(std::int64_t rewards) {
    constexpr std::int64_t Space = 24, Pad = 14;
    return rewards * (RewardSize + Space) - Space + 2 * Pad;
}

int CounterOf(const RewardsDto& reward) {
    return reward.Id() == EnumMaterial::DailyGem ? EnumMaterial::gem : reward.Id();
}

void Appear(View& popup, Node& part, bool grows) {
    part.SetActive(true);
    part.SetAlpha(0);
    popup.Tweens().Register(Tween::Fade(part, 1, 4 * Frame).SetRealTime());
    if (!grows) return;
    part.SetScale(0.5f);
    auto& swing = engine::Sequence::New();
    for (const auto& [scale, frames] : {std::pair(1.2f, 5.0f), {0.9f, 3.0f}, {1.0f, 3.0f}})
        swing.Append(Tween::Scale(part, scale, frames * Frame));
    popup.Tweens().Register(swing.SetRealTime());
}

}  // namespace

void RevealInSteps(View& popup, const std::vector<RevealStep>& steps) {
    for (const RevealStep& step : steps) {
        Node* part = step.id.empty() ? nullptr : &popup.Bind<Node>(step.id);
        if (part) part->SetActive(false);
        const auto appear = [&popup, part, then = step.then, grows = step.grows] {
            if (part) Appear(popup, *part, grows);
            if (then) then();
        };
        popup.DoDelay(step.frames * Frame, appear).SetRealTime();
    }
}

void Reveal(View& popup, std::function<void()> showRewards, RevealTimes times) {
    Node& flash = popup.Bind<Node>("title2");
    flash.SetActive(false);
    flash.SetAlpha(1);
    PlaySound(EnumSound::tf_getreward);
    popup.Bind<engine::Puppet>("bannerAnim").Play("animation");
    std::vector<RevealStep> steps{{5, "title1"}};
    if (times.tap > 0) steps.push_back({times.tap, "tabBtn"});
    RevealInSteps(popup, steps);
    const auto light = [&popup, &flash] {
        flash.SetActive(true);
        for (auto* image : flash.GetAllInChildren<engine::Image>()) image->SetFlash(1);
        popup.Tweens().Register(Tween::Fade(flash, 0, 5 * Frame).SetRealTime());
    };
    popup.DoDelay(8 * Frame, light).SetRealTime();
    if (showRewards) popup.DoDelay(times.rewards * Frame, std::move(showRewards)).SetRealTime();
}

void FitToRewards(Node& grid, std::int64_t count) {
    const std::int64_t columns = std::clamp<std::int64_t>(count, 1, RewardColumns);
    Markup::Set(grid, "cols", std::to_string(columns));
    Markup::Set(grid, "wh", std::to_string(RoomFor(columns)) + " 0");
}

void FitToRewards(engine::ScrollView& scroll, Node& grid, std::int64_t count) {
    constexpr std::int64_t Lines = 4;
    FitToRewards(grid, count);
    const std::int64_t lines = (count + RewardColumns - 1) / RewardColumns;
    const bool scrolls = lines > Lines;
    const std::int64_t height = scrolls ? RoomFor(Lines) + RewardSize / 4 : RoomFor(std::max<std::int64_t>(lines, 1));
    Markup::Set(scroll.GetNode(), "wh", "980 " + std::to_string(height));
    scroll.SetAxes(false, scrolls);
    scroll.SetClick([&popup = *scroll.GetNode().GetInParents<View>()] {  // "tap to continue" means here, too
        auto* goOn = popup.Find<engine::Button>("tabBtn");
        if (goOn && goOn->GetNode().ActiveInTree()) goOn->Click();
    });
    scroll.SetPosition({0, 1});
}

RewardRow::RewardRow(const View& popup, std::int64_t count) {
    const Node& node = popup.GetNode();
    const float left = Gap * static_cast<float>(1 - count) / 2;
    next_ = node.WorldMatrix() * node.LocalRect().Center() + engine::Vec2{left * engine::Screen::PixelsPerUnit(), 0};
}

engine::Vec2 RewardRow::Next() {
    const engine::Vec2 place = next_;
    next_.x += Gap * engine::Screen::PixelsPerUnit();
    return place;
}

std::vector<RewardsDto> Countable(const std::vector<RewardsDto>& rewards) {
    std::vector<RewardsDto> countable;
    for (const RewardsDto& reward : rewards) {
        RewardsDto counted = HourCoinController::GetHourCoin(reward);
        if (counted.Id() != EnumMaterial::MagicCrystal && MaterialCounter::Find(CounterOf(counted)))
            countable.push_back(std::move(counted));
    }
    return countable;
}

void FlyToCounters(const std::vector<RewardsDto>& countable, RewardRow row, const std::function<void()>& arrived) {
    const auto isCrystal = [](const RewardsDto& reward) { return reward.Id() == EnumMaterial::HeartofCrystal; };
    if (!std::ranges::all_of(countable, isCrystal)) PlaySound(EnumSound::tf_addcoin);
    for (const RewardsDto& reward : countable)
        OpenUIForm(EnumUIForm::RewardFly,
                   UIFlyMaterialParam{.RewardsDtos = reward, .BeginPos = row.Next(), .FlyEndCallback = arrived});
}

void CloseAndFly(engine::UIForm& popup, CongratulateMoreParam param) {
    const auto countable = Countable(param.Rewards);
    const RewardRow row(popup, std::ssize(countable));
    popup.Close();
    CallSafely(param.Action);
    if (param.IsAni) FlyToCounters(countable, row);
}

void CallSafely(const std::function<void()>& action) {
    try {
        if (action) action();
    } catch (const std::exception& error) {
        engine::Log::Exception("What follows a pop-up failed", error);
    }
}

}  // namespace kelvrax
