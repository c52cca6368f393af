// What the arena's home shows of the player's rank: how it has changed since they saw it last, and the chest with what
// the arenas bring that they have reached.
#pragma once

#include "net/ArenaApi.h"
#include "ui/Widgets.h"
#include "ui/rewards/BoxRewardItem.h"

namespace kelvrax {

struct RankSeen {
    RankArenaEnum arena{};  // 0: none yet
    int level = 0;

    struct Step {
        RankArenaEnum from{}, to{};  // the same where the player has come far
        bool isUp = true;
        bool isNext = true;    // to the one beside it; the old emblem is seen for a moment
        bool isFirst = false;  // where the season begins for them
    };
    std::optional<Step> StepTo(const RankSeen& now) const;  // none: nothing to tell
};

// Covers the page while the emblem turns into the next one.
class PvpRankAnimation final : public Panel {
public:
    Task<> Play(RankSeen::Step step);
};

class PvpRankLevelRewardBtn final : public Panel {
public:
    void Init();  // shows what there is now

private:
    UI_NODE(Button, claimBtn);
    UI_NODE(Node, normalBoxBjObj);
    UI_NODE(Node, canClaimBoxBjObj);
    UI_NODE(Node, tipObj);
    UI_NODE(Label, rewardText);
    UI_NODE(BoxRewardItem, rewardContainer);

    void OnInit() override;
    Task<> OnClickClaimBtn();

    int claimable_ = 0;  // arenas
    std::string next_;   // rewards of the next one
};

}  // namespace kelvrax
