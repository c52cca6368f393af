/*
 * Compares the rank a player saw last with the one they hold now, plays the change as a short
 * emblem animation, and runs the chest button for rank rewards. StepTo decides whether there is a
 * change worth showing, and Play acts out the Step it returns. The button's Init puts its findings
 * into claimable_ and next_, which the click handler reads, so Init has to run again when the
 * reward levels change.
 */
#include "modes/arena/ArenaRankViews.h"

#include "data/player/KeyValueDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/motion/Tween.h"
#include "modes/arena/ArenaSeason.h"
#include "modes/arena/PvpController.h"
#include "ui/SoundExtension.h"

namespace kelvrax {

using engine::Tween;

// A change of arena outweighs a change of level. Levels 7 to 8 in one arena give a step up; 7 to
// 9, or no change, give none.
std::optional<RankSeen::Step> RankSeen::StepTo(const RankSeen& now) const {
    const int last = static_cast<int>(arena), arenas = static_cast<int>(now.arena) - last, levels = now.level - level;
    if (last == 0) return Step{.from = now.arena, .to = now.arena, .isNext = false, .isFirst = true};
    // With from equal to to, the old emblem is not shown after a jump of two arenas or more.
    if (std::abs(arenas) > 1) return Step{.from = now.arena, .to = now.arena, .isUp = arenas > 0, .isNext = false};
    const int way = arenas != 0 ? arenas : levels;
    if (std::abs(way) != 1) return {};
    return Step{arena, now.arena, way > 0, true};
}

Task<> PvpRankAnimation::Play(RankSeen::Step step) {
    constexpr float Frame = 1 / 30.f;
    const std::string side = step.isUp ? "pvpRankUp" : "pvpRankDown";
    Node &emblem = Bind<Node>(side + "Skeleton"), &title = Bind<Node>(side + "Title");
    Label& name = Bind<Label>(side + "NameText");
    const auto show = [&](RankArenaEnum arena) {
        Markup::Set(emblem, "src", ArenaSeason::IconOf(arena));
        name.SetTerm("Arena/" + std::string(rec::NameOf(arena)));
    };

    Bind<Label>("pvpRankUpTitleText").SetTerm(step.isFirst ? "arena.first" : "arena.up");
    PlaySound(step.isUp ? EnumSound::tf_ArenaPromotion : EnumSound::tf_ArenaDegration);
    for (const char* other : {"pvpRankUp", "pvpRankDown"}) Bind<Node>(other).SetActive(side == other);
    // Alpha goes to 0 before the panel is activated, or the last state would flash up.
    for (Node* part : {&GetNode(), &title, &name.GetNode()}) part->SetAlpha(0);
    GetNode().SetActive(true);
    emblem.SetScale(1);
    show(step.from);
    Tween::Fade(GetNode(), 1, 5 * Frame);
    Tween::Fade(name.GetNode(), 1, 4 * Frame);
    // Ten frames outlast the fades of five and four, so the old emblem is fully visible before it
    // changes.
    co_await engine::Seconds(10 * Frame);

    show(step.to);
    emblem.SetScale(step.isUp ? 1.7f : 0.6f);
    Tween::Scale(emblem, 1, 12 * Frame).SetEase(engine::Ease::OutBack);
    Tween::Fade(title, 1, 5 * Frame);
    const float shown = step.isUp ? 2 : 1.3f;
    co_await engine::Seconds(shown);

    Tween::Fade(GetNode(), 0, 10 * Frame);
    // Waits as long as the fade takes; deactivating sooner would cut it off.
    co_await engine::Seconds(10 * Frame);
    GetNode().SetActive(false);
}

void PvpRankLevelRewardBtn::OnInit() {
    ClickOnce(claimBtn, &PvpRankLevelRewardBtn::OnClickClaimBtn);
}

void PvpRankLevelRewardBtn::Init() {
    const ArenaSeason& arena = ArenaSeason::Instance();
    claimable_ = 0;
    next_.clear();
    // With level 2 claimed and 4 reached, items 3 and 4 count as claimable and item 5 fills next_.
    // The first item beyond the reached level wins, so the list has to be in ascending order.
    for (const PointsRewardsItem& item : arena.RankRewardsItems()) {
        if (item.rankLevel <= arena.HighestClaimedRankLevel()) continue;
        if (item.rankLevel <= arena.AvailableRankLevel())
            ++claimable_;
        else if (next_.empty())
            next_ = item.rewards;
    }
    rewardContainer.OnCloseItem();
    rewardText.SetText(fmt::format("x{}", claimable_));
    normalBoxBjObj.SetActive(claimable_ == 0);
    for (Node* node : {&canClaimBoxBjObj, &tipObj, &rewardText.GetNode()}) node->SetActive(claimable_ > 0);
    GetNode().SetActive(arena.HasClaimableRankReward() && (claimable_ > 0 || !next_.empty()));
}

Task<> PvpRankLevelRewardBtn::OnClickClaimBtn() {
    if (KeyValueDataManager::IsVipPlus()) co_return;
    if (claimable_ > 0)
        co_await PvpController::ReqClaimRankReward();
    else
        rewardContainer.showBoxDetailInfo(RewardUtil::Read(next_));
}

}  // namespace kelvrax
