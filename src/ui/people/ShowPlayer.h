// Shows another player on any view, and opens the page that tells all about one.
//   void OnShow() override { ShowPlayer(*this, Data().ToPlayerCard()); }
#pragma once

#include "data/player/ranking/LocalRankings.h"
#include "net/PlayerCard.h"
#include "ui/Widgets.h"

namespace kelvrax {

// Fills what the view has of these: nodeHead, txtName, imgFlag, txtPower, and nodeGuild with emblemItem, emblemDesign,
// txtGuild, which hides without a guild. A tap on btnHead opens the profile, which tells the place
// and the ranking where somebody was found.
void ShowPlayer(View& view, const PlayerCard& player, int place = 0, const std::string& CateGory = "Capabilities");

// What the profile is opened with: where somebody was found, and who it is.
struct ProfileContentData {
    int place = 0;                          // in that ranking; 0: none
    std::string CateGory = "Capabilities";  // "GetCoin", "Wave", "KillBoss", "League": the ranking's mark
    LeaderBoardProfileDataDto profile;
    bool HideEquips() const { return CateGory == "League"; }
};

// Asks the server; without an answer shows what it said last.
Task<> ShowProfile(std::int64_t memberId, int place = 0, std::string CateGory = "Capabilities");

}  // namespace kelvrax
