// Shows a ladder: each step with its rewards and its state. A tap on one that is reached takes all of them.
//   UI_NODE(LadderList, steps);
//   steps.Show(milestones);
// The layout names the item of a step; it may have any of these: a list of the rewards (rewardNode), how far it is
// (progressText, progressFill), claimBtn, and marks for what is locked, waits or was taken. An item that shows more
// derives from LadderItem.
#pragma once

#include "data/player/ladders/Ladder.h"
#include "ui/ItemView.h"

namespace kelvrax {

struct LadderRow {
    LadderStep step;
    int track = 0, index = 0;  // its place, from 0
    std::int64_t reached = 0;
    bool isLocked = false;  // the player lacks its track
    bool isClaimed = false, canClaim = false;
    bool isDue = false;                         // something can be taken, on any track
    bool isReached = false, isHighest = false;  // of those that are reached
    bool operator==(const LadderRow&) const = default;
};

class LadderList final : public Panel {
public:
    struct Look {
        std::string last = {};  // the item of the last step, where that is another one
        bool upwards = false;   // the first one is the lowest
        int track = 0;
        bool stays = false;  // while its rows are the same: players open something in them
    };
    void Show(const Ladder& ladder, const Look& look);
    void Show(const Ladder& ladder) { Show(ladder, Look{}); }
    const Ladder& Shown() const { return ladder_; }
    void Claim();               // all that is due, of all tracks; not again while that goes on
    View* FirstDue() const;     // else the first that isn't reached yet; none at the end
    View* LastReached() const;  // none: not even the first is

private:
    Task<> Take();

    Ladder ladder_;
    Look look_;
    Ref<engine::Routine> claiming_;
};

class LadderItem : public ItemView<LadderRow> {
protected:
    void OnInit() override;
    void OnShow() override;
};

}  // namespace kelvrax
