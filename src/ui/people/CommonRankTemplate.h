// What the pop-ups of all rankings share: the players' and, on a second tab, the guilds', and how long the ranking
// runs.
//   UI_NODE(CommonRankTemplate, adjust);
//   adjust.Show({.rows = players, .mine = mine, .pointsIcon = "item.50125"}, guilds);
//   adjust.RefreshTimeInfo(run.EndsAt(), closes);
#pragma once

#include "ui/people/Ranking.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {

class CommonRankTemplate final : public Panel {
public:
    void Show(RankingData players, std::optional<RankingData> guilds = {});  // without guilds there are no tabs
    // Both in Unix milliseconds: until when places change, and until when the prizes can be seen. 0: there is no end.
    void RefreshTimeInfo(std::int64_t end, std::int64_t close);

private:
    UI_NODE(Ranking, personalRankView);
    UI_NODE(List<RankingData>, guildRankView);
    UI_NODE(Node, tabGroup);
    UI_NODE(Node, rewardBtn);
    UI_NODE(Node, timeRow);
    UI_NODE(Node, timeNode);
    UI_NODE(Node, finishNode);
    UI_NODE(TimerWrapper, timer);

    void OnInit() override;
};

}  // namespace kelvrax
