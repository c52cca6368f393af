/*
 * Turns the steps of a ladder into rows whose flags are worked out beforehand, so that each item
 * draws itself from its row alone. A tap on a claim button goes from the item to the list, which
 * claims all that is due, shows the rewards and builds the rows again from the ladder and look it
 * kept. FirstDue and LastReached read the rows back from the views, so they find something only
 * after Show.
 */
#include "ui/ladders/LadderList.h"

#include <ranges>

#include "data/player/rewards/RewardUtil.h"
#include "engine/draw/Bar.h"
#include "framework/text/NumberUtil.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

// Steps may have items of two kinds.
class LadderRows final : public List<LadderRow> {
public:
    // The other item is meant for this one row: the second call ends its use before the next row
    // is added.
    void Add(const std::string& item, LadderRow row) {
        if (!item.empty()) UseItem(item);
        List::Add(std::move(row));
        if (!item.empty()) UseItem("");
    }
};

// Sets all of the ids that the view has, not just the first one found.
void SetShown(const engine::ViewBase& view, std::initializer_list<std::string_view> ids, bool shown) {
    for (const std::string_view id : ids)
        if (Node* node = view.Find<Node>(id)) node->SetActive(shown);
}

}  // namespace

void LadderList::Show(const Ladder& ladder, const Look& look) {
    // Kept for Take, which claims from this ladder and then shows it again.
    ladder_ = ladder;
    look_ = look;
    const std::vector<Ladder::Claim> due = ladder.Due();
    const std::vector<LadderStep> steps = ladder.steps();
    const std::int64_t reached = ladder.reached();
    std::vector<LadderRow> rows;
    for (const LadderStep& step : steps) {
        // A claim is a step on one track. Below, canClaim asks for exactly this track, while isDue
        // is also true if the step is due on another.
        const Ladder::Claim claim{step.id, look.track};
        rows.push_back({.step = step,
                        .track = look.track,
                        .index = static_cast<int>(rows.size()),
                        .reached = reached,
                        .isLocked = ladder.owns && !ladder.owns(look.track),
                        .isClaimed = ladder.IsClaimed(claim),
                        .canClaim = std::ranges::find(due, claim) != due.end(),
                        .isDue = std::ranges::find(due, step.id, &Ladder::Claim::id) != due.end(),
                        .isReached = step.need <= reached});
    }
    // The steps have to be in rising order. With needs of 10, 20 and 30 and 25 reached, the first
    // row ahead is 30, and the one before it is the highest. If all are reached, that is the last
    // row; if none is, no row is marked.
    const auto ahead = std::ranges::find(rows, false, &LadderRow::isReached);
    if (ahead != rows.begin()) std::prev(ahead)->isHighest = true;
    const int last = static_cast<int>(rows.size()) - 1;
    // Index and last were set before the turn, so they still count from the lowest step, and the
    // last step gets its own item although it now comes first.
    if (look.upwards) std::ranges::reverse(rows);
    auto& list = GetNode().GetOrAdd<LadderRows>();
    const auto shown = [&list](const View* view) { return list.RecordOf(*view); };
    // If the rows equal those on show, the views are left as they are instead of being built anew.
    if (look.stays && std::ranges::equal(rows, list.Views(), {}, {}, shown)) return;
    list.Clear();
    for (const LadderRow& row : rows) list.Add(row.index == last ? look.last : "", row);
}

void LadderList::Claim() {
    // While a claim is under way, further taps don't start another.
    if (!claiming_) claiming_ = Run(Take());
}

Task<> LadderList::Take() {
    // A copy, since Show may put another ladder in ladder_ while the claim is being waited for.
    const Ladder ladder = ladder_;
    const std::vector<RewardsDto> rewards = co_await ladder.ClaimAll();
    if (!rewards.empty()) ShowRewards(rewards);
    // This uses ladder_, not the copy above, so a ladder that came in meanwhile stays. It also
    // runs when no rewards came back.
    Show(ladder_, Look(look_));
}

// Gives the lowest step that is due, or else the lowest that isn't reached yet; null if there is
// neither or nothing was shown.
View* LadderList::FirstDue() const {
    const LadderRows* list = GetNode().Get<LadderRows>();
    View* next = nullptr;
    int best = INT32_MAX;
    for (View* view : list ? list->Views() : std::vector<View*>()) {
        const LadderRow& row = list->RecordOf(*view);
        if (!row.isDue && row.isReached) continue;
        // A due step 7 ranks 7 and an unreached step 2 ranks 100,002, so due ones win. Ranking by
        // index makes the result the same for lists that run upwards.
        const int rank = row.index + (row.isDue ? 0 : 100'000);
        if (rank < best) next = view;
        best = std::min(best, rank);
    }
    return next;
}

View* LadderList::LastReached() const {
    const LadderRows* list = GetNode().Get<LadderRows>();
    for (View* view : list ? list->Views() : std::vector<View*>())
        if (list->RecordOf(*view).isHighest) return view;
    return nullptr;
}

void LadderItem::OnInit() {
    if (Button* claim = Find<Button>("claimBtn"))
        Click(*claim, [this] {
            // Read before the claim, which may replace this item together with its data.
            const bool canClaim = Data().canClaim;
            if (canClaim) Owner<LadderList>().Claim();  // which shows all steps anew
            return canClaim;
        });
}

void LadderItem::OnShow() {
    const LadderRow& row = Data();
    // The track is the index into the step's rewards, so each step needs an entry for the track
    // that is shown.
    if (auto* rewards = Find<List<RewardsDto>>("rewardNode"))
        rewards->Show(RewardUtil::Read(row.step.rewards[static_cast<std::size_t>(row.track)]));
    const auto number = [](std::int64_t count) { return NumberUtil::Short(static_cast<double>(count)); };
    if (Label* text = Find<Label>("progressText")) text->SetText(number(row.reached) + "/" + number(row.step.need));
    // A need of 0 is divided as 1, which avoids a division by zero. Progress beyond the need stays
    // at a full bar: 50 of 40 gives 1.
    if (auto* bar = Find<engine::Bar>("progressFill"))
        bar->SetValue(std::min(
            1.0f, static_cast<float>(row.reached) / static_cast<float>(std::max<std::int64_t>(row.step.need, 1))));
    // A step is locked if it isn't reached or its track isn't owned, but not once it was claimed.
    SetShown(*this, {"lockIcon"}, !row.isClaimed && (!row.isReached || row.isLocked));
    SetShown(*this, {"claimGlow", "canClaimEffectNode", "claimBtn"}, row.canClaim);
    SetShown(*this, {"blackMaskBg", "blackMask", "checkIcon", "claimableNode"}, row.isClaimed);
    // What remains: steps that are neither claimed nor can be claimed now.
    SetShown(*this, {"unclaimedNode"}, !row.isClaimed && !row.canClaim);
}

}  // namespace kelvrax
