/*
 * Fills a battle's screen with the skill buttons, the icons of passive skills and the town's
 * running blessings. The passive icons are built anew when the row is shown or the screen changes
 * between low and high, so the latest counter of each skill is kept in counts_ and played back
 * onto the new icons. After each rebuild the buttons are fitted into the room that the icons
 * leave.
 */
#include "battle/screens/GameSceneBtn.h"

#include "data/player/boosts/Privileges.h"
#include "data/player/talents/FortressSource.h"
#include "data/player/town/SlimeTown.h"
#include "engine/draw/Bar.h"
#include "ui/items/ItemPicture.h"

namespace kelvrax {
namespace {

// It travels as a passive skill with this id, and the icon knows by it to take the guild's
// picture.
constexpr int GuildBlessing = 0;  // in place of a skill's id
constexpr std::size_t Few = 6;    // passive skills: they are larger, if there is room

// The player's own battles only: in duels the team brings along what it has.
bool HasGuildBlessing(const LevelControl& level) {
    return level.Owner().IsReported() &&
           !PrivilegeControl::GetEffectivePrivilegeDatas(PrivilegeType::AdditionalAttribute, "GuildPrivilege").empty();
}

class GameSlimeSkillItem final : public ItemView<GameSkillCastControl::Passive> {
    UI_NODE(Node, icon);
    UI_NODE(Node, banIconNode);
    UI_NODE(Label, skillText);
    void OnShow() override {
        Markup::Set(icon, "src", Data().skillId == GuildBlessing ? "guild.1" : PictureOfSkill(Data().skillId));
        icon.SetGrey(Data().banned ? 1 : 0);
        banIconNode.SetActive(Data().banned);
        // A new icon shows no number until Count brings one.
        skillText.GetNode().SetActive(false);
    }

public:
    // Each counter is offered to all icons, and each picks out its own skill. A banned skill shows
    // no number, nor does a count of 0.
    void Count(const SkillCounterEventArgs& now) {
        if (now.SkillId != Data().skillId) return;
        skillText.GetNode().SetActive(now.Count > 0 && !Data().banned);
        skillText.SetText(std::to_string(now.Count));
    }
};
REGISTER_ITEM(GameSlimeSkillItem);

// The bar fills while its time runs out. The town takes the blessing away by its own clock.
class GameBuffItem final : public ItemView<SlimeTownBuffDetail> {
    UI_NODE(Node, buffIconNode);
    UI_NODE(engine::Bar, imageMask);

    void OnShow() override {
        Markup::Set(buffIconNode, "src", PictureOfItem(Data().IconItemId));
        left_ = static_cast<float>(MemberDataManager::SecondsLeft(Data()));
        ShowLeft();
    }
    void OnUpdate(FrameTime frame) override {
        const auto* level = Owner<View>().GetUserData().Get<Ref<LevelControl>>();
        // The bar stands while the battle is paused in this way or already gone.
        if (!level || !*level || (*level)->GetTimeSpacePause()) return;
        left_ -= frame.real;
        if (left_ <= 0) return Hide();
        ShowLeft();
    }
    // The duration is in minutes and left_ in seconds: with 150 seconds left of 10 minutes the bar
    // is at 1 - 150 / 600 = 0.75.
    void ShowLeft() { imageMask.SetValue(1 - left_ / (60 * static_cast<float>(Data().BuffDuration))); }

    float left_ = 0;  // seconds
};
REGISTER_ITEM(GameBuffItem);

}  // namespace

void SkillRow::Show(const std::vector<std::unique_ptr<SkillCast>>& casts, bool withAllies) {
    Clear();
    for (const auto& cast : casts) {
        // Casts with tower id 0 belong to no hero of the team and appear only on request.
        if (cast->TowerId == 0 && !withAllies) continue;
        // Chosen before each Add, because casts in one row may look different.
        UseItem(cast->Item());
        Add(*cast);
    }
}

void TownBuffs::OnShow() {
    On<HolySoringBuffRefreshArgs>([this](const auto&) { Refresh(); });  // some end while the machine sleeps
    Refresh();
}
void TownBuffs::Refresh() {
    // The list is made at the first call and used again later. It is cleared before the checks
    // below, so a battle where the blessings don't count shows none.
    auto& icons = GetNode().GetOrAdd<List<SlimeTownBuffDetail>>();
    icons.Clear();
    const LevelControl* level = Level();
    if (!level || !level->Owner().IsReported() || !level->Counts(FortressLayer::TownForAWhile)) return;
    std::vector<SlimeTownBuffDetail> running = MemberDataManager::GetRunningSlimeTownBuffs();
    // In the order in which they were summoned, so icons keep their places when one of them ends.
    std::ranges::stable_sort(running, {}, &SlimeTownBuffDetail::SummonDate);
    icons.Show(running);
}

void GameSceneBtn::OnShow() {
    LevelControl* level = Level();
    if (!level) return;
    skillParentNode.Show(level->Casts().Casts());
    // Counters of an earlier battle must not reach the new icons through ShowPassives.
    counts_.clear();
    ShowPassives(*level);
    Hear<SkillCounterEventArgs>([this](const SkillCounterEventArgs& now) {
        counts_[now.SkillId] = now;
        Count(now);
    });
}
void GameSceneBtn::Count(const SkillCounterEventArgs& now) {
    for (View* icon : passiveNode.Views()) static_cast<GameSlimeSkillItem*>(icon)->Count(now);
}

void GameSceneBtn::SetLow(bool low) {
    LevelControl* level = Level();
    // low_ is stored even without a level, but the icons are rebuilt only if the value has
    // changed.
    if (std::exchange(low_, low) != low && level) ShowPassives(*level);
}

void GameSceneBtn::ShowPassives(const LevelControl& level) {
    auto passives = level.Casts().Passives();
    if (HasGuildBlessing(level)) passives.push_back({GuildBlessing});
    const bool large = !low_ && passives.size() <= Few;
    passiveNode.Show(large ? "GameSlmSkillItemLarge" : "GameSlmSkillItem", passives);
    for (const auto& [skill, now] : counts_) Count(now);
    // Last, since it counts the icons that were just made.
    Fit();
}

// Many passive skills stand side by side on low screens, where they would cover the slimes; the buttons are in the
// middle of the screen as long as there is room for it.
void GameSceneBtn::Fit() {
    constexpr float Button = 132, Gap = 16, Icon = 62, Edge = 36, Right = 1105, Middle = 1125 / 2.f;
    const std::size_t icons = passiveNode.Views().size();
    // Only beyond 9 icons, when three columns would need a fourth row.
    const bool broad = low_ && icons > 9;
    Markup::Set(passiveNode.GetNode(), "cols", !low_ && icons <= Few ? "2" : broad ? "5" : "3");
    const float left = Edge + Icon * (broad ? 5 : 3);
    // Each button takes 148 and the last has no gap after it: five need 724. No buttons give -16,
    // which the max below keeps out of the division.
    const float wanted = static_cast<float>(skillParentNode.Views().size()) * (Button + Gap) - Gap;
    // With three columns the icons end at 222 and leave 883. Seven buttons want 1020 and shrink to
    // about 0.87; fewer are never enlarged.
    const float scale = std::min((Right - left) / std::max(wanted, 1.f), 1.f), half = wanted * scale / 2;
    Node& row = skillParentNode.GetNode();
    row.SetScale(scale);
    // The shift from the middle that keeps the row clear of the icons. Four buttons give 222 + 288
    // - 562.5, below 0, and stay centred; five move right by 21.5.
    row.GetFrame()->anchored.x = std::max(left + half - Middle, 0.f);
}

void GameSceneBtn::OnUpdate(FrameTime) {
    const LevelControl* level = Level();
    if (!level) return;
    // Asked anew in each frame, as the answer may change during the fight. Hidden icons stay in
    // the list, so they keep their records and Fit still counts them.
    for (View* icon : passiveNode.Views())
        icon->GetNode().SetActive(level->Casts().ShowsPassive(passiveNode.RecordOf(*icon).skillId));
}

}  // namespace kelvrax
