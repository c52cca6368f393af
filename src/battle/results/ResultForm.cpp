/*
 * Holds what the forms at the end of a battle have in common. Begin sets clock, sound and list
 * back; after it a form starts its counters, flashes and loot, each with its own delay in frames
 * from the opening, so they run side by side without waiting for one another. LeaveForHome is the
 * way out, with a save before the scene changes.
 */
#include "battle/results/ResultForm.h"

#include "battle/LevelControl.h"
#include "data/EnumMaterial.h"
#include "data/player/MemberInfoUtil.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "engine/motion/Puppet.h"
#include "engine/ui/Layout.h"
#include "framework/ConfigComponent.h"
#include "framework/events/NavigationEvents.h"
#include "framework/storage/StoreNowOrLater.h"
#include "framework/text/NumberUtil.h"
#include "net/archive/BuiltinDataComponent.h"
#include "ui/CATransition.h"
#include "ui/SoundExtension.h"
#include "ui/items/SlimePicture.h"

namespace kelvrax {

using engine::Tween;

void ResultView::Begin(EnumSound fanfare) {
    engine::Clock::SetSpeed(1);
    PlaySound(fanfare);
    rewardList.Clear();
    scrollView.SetOffset({});
}

// The label reads 0 from the start, so the result isn't seen before its time. The tween moves a
// share from 0 to 1 over half a second, and the number is that share of the target: at 0.5 a
// target of 200 reads 100.
void ResultView::CountUp(Label& label, std::int64_t to, float at) {
    label.SetText("0");
    const auto count = [&label, to] {
        Tween::To(
            [] { return 0.f; },
            [&label, to](float part) { label.SetText(std::to_string(std::llround(part * static_cast<float>(to)))); },
            1.f, 15 * Frame)
            .SetEase(engine::Ease::OutQuad)
            .SetTarget(label);
    };
    DoDelay(at * Frame, count);
}

// The part is hidden until its moment. Alpha and scale are set back first, because an earlier
// flash leaves them at 0 and 1.5.
void ResultView::Flash(std::string_view part, float at) {
    Node& flash = Bind<Node>(part);
    flash.SetActive(false);
    const auto light = [this, &flash] {
        flash.SetActive(true);
        flash.SetAlpha(1);
        flash.SetScale(1);
        Tweens().Register(Tween::Scale(flash, 1.5f, 8 * Frame));
        Tweens().Register(Tween::Fade(flash, 0, 8 * Frame).OnDone([&flash] { flash.SetActive(false); }));
    };
    DoDelay(at * Frame, light);
}

// The loot is taken by value, since the coroutine goes on after its caller's list may be gone. The
// note for no loot stays hidden during the wait, or it would show before a full list.
Task<> ResultView::ShowLoot(float at, std::vector<RewardsDto> loot) {
    noLoot.SetActive(false);
    co_await engine::Seconds(at * Frame);
    noLoot.SetActive(loot.empty());
    for (const RewardsDto& reward : loot) {
        const bool isQuiet =
            reward.Id() == EnumMaterial::PassExp || (reward.BonusReward && reward.Id() == EnumMaterial::gold);
        // Pass experience and bonus gold get a row without a sound.
        if (!isQuiet) PlaySound(EnumSound::tf_reward);
        rewardList.Add(reward);
        // Rebuilt at once, so that the scroll position is set on content that already has the new
        // row.
        engine::Layout::RebuildNow(scrollView.GetNode());
        scrollView.SetPosition({0, 0});
        co_await engine::Seconds(3 * Frame);
    }
}

// A layout may lack some of the three nodes. With a team of two, hero2 is hidden; a fourth member
// would not be shown.
void ShowTeam(View& result, const std::vector<int>& team) {
    for (std::size_t i = 0; i < 3; ++i) {
        Node* hero = result.Find<Node>(fmt::format("hero{}", i));
        if (!hero) continue;
        hero->SetActive(i < team.size());
        if (i < team.size()) Markup::Set(*hero, "src", PictureOfSlime(team[i]));
    }
}

void LeaveForHome(int world, bool newWorld) {
    StoreNowOrLater([] { MemberDataManager::SetGameGuideCompleted(); });  // who has been at home starts there
    CATransition::Show([=] {
        BuiltinDataComponent::Instance().ImmediateExecutionSaveGameData();
        Fire(ChangeSceneEventArgs{.SceneId = ConfigComponent::GetInt(MemberInfoUtil::GetGameModeHomeScene()),
                                  .UnLockGameWorldFlag = newWorld,
                                  .CurrentWorldId = world});
    });
}

}  // namespace kelvrax
