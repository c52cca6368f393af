// A ranking of players or guilds: the first three on a podium, the others in a list, the player's own row below it.
//   UI_NODE(Ranking, personalRankView);          // it holds top1 to top3, contentObj, selfRankItem, selfObj,
//   noDataMask personalRankView.Show({.rows = rows, .mine = mine, .pointsIcon = "item.50125"});
// The layout names the views of the rows: those with players are PlayerRows, those with guilds GuildRows.
#pragma once

#include "net/PlayerCard.h"
#include "ui/ItemView.h"

namespace kelvrax {

struct RankRow {
    int place = 0;                                   // from 1; below 0: none
    PlayerCard who;                                  // of a guild: its id, name and emblem alone
    std::string points;                              // as they are read; none: "----"
    int slimeId = 0, slimeSkin = 0, artifactId = 0;  // whom the podium shows

    std::string pointsIcon = {};    // these three are the ranking's
    int mostPlaces = 100;           // later ones are "100+"
    std::string CateGory = "Time";  // the mark in the profile
    bool opensProfile = true;       // by a tap on the head
};

struct RankingData {
    std::vector<RankRow> rows;  // in their order
    std::optional<RankRow> mine;
    std::string pointsIcon = {};  // a sprite
    int mostPlaces = 100;
};

class Ranking final : public Panel {
public:
    void Show(RankingData data);  // without rows it says that there are none

private:
    UI_NODE(List<RankRow>, top1);
    UI_NODE(List<RankRow>, top2);
    UI_NODE(List<RankRow>, top3);
    UI_NODE(ViewAreaLoadGrid<RankRow>, contentObj);
    UI_NODE(Node, selfObj);
    UI_NODE(List<RankRow>, selfRankItem);
    UI_NODE(Node, noDataMask);
};

// A player in a ranking. What a ranking writes beside that is a view of its own, which derives from this one.
class PlayerRow : public ItemView<RankRow> {
protected:
    void OnShow() override;

private:
    void ShowSlimeAndArtifact();
};

// A guild in one; a tap on the emblem opens its page.
class GuildRow final : public ItemView<RankRow> {
    void OnInit() override;
    void OnShow() override;
};

std::string PlaceText(int place, int mostPlaces);  // "--" without one, "100+" behind the last that is counted

}  // namespace kelvrax
