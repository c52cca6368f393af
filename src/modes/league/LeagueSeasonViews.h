// What the league's page shows of the season: the group with its places, or, for who hasn't joined one, what the season
// is like and what it brings.
#pragma once

#include "engine/ui/ScrollView.h"
#include "modes/league/ChampionDataManager.h"
#include "ui/Widgets.h"
#include "ui/rewards/BoxRewardItem.h"

namespace kelvrax {

struct WorldEffectRow;

struct LeagueRow {
    ChampionUserVO user;
    bool isSelf = false;
};

class LeagueGroup final : public Panel {
public:
    void RefreshGroupInfo(const ChampionGroupDto& group, const std::string& self);

private:
    UI_NODE(engine::ScrollView, scrollView);
    UI_NODE(List<LeagueRow>, upList);
    UI_NODE(List<RankEnum>, upDivider);
    UI_NODE(List<LeagueRow>, middleList);
    UI_NODE(List<RankEnum>, downDivider);
    UI_NODE(List<LeagueRow>, downList);

    void ScrollToOwn();
};

class LeagueSeason final : public Panel {
public:
    void ShowSeason(const SeasonTimeDetailInfoResp& told);

private:
    static constexpr int Boxes = 5;
    UI_NODE(Label, leagueTitle);
    UI_NODE(Label, leagueDesc);
    UI_NODE(Button, effectBtn);
    UI_NODE(Label, rewardsDesc4);
    UI_NODE(Label, rewardsDesc5);
    UI_NODE(Button, boxBgNode);

    void OnInit() override;
    void InitAllRewardsNode(std::vector<SeasonRewardDto> bands);
    void ShowBox(int box);
    void CloseBoxes();

    std::vector<BoxRewardItem*> boxes_;
    std::vector<std::vector<RewardsDto>> rewards_;  // by box
};

// The season's rules, a line for each
class SeasonRulesList final : public Panel {
public:
    void ShowRulesOf(const SeasonTimeInfoDto& season);

private:
    UI_NODE(List<WorldEffectRow>, worldEffectRows);
};

}  // namespace kelvrax
