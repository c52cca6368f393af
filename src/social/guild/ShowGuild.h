// How guilds and their members look wherever they are shown. Both fill what the view's layout has of their labels.
//   void OnShow() override { ShowGuild(*this, Data()); }
#pragma once

#include "net/guild/GuildApi.h"
#include "ui/Widgets.h"

namespace kelvrax {

// emblemItem with emblemDesign, txtName, txtLevel, txtId, txtMember, txtFightingCapacity, txtAnnouncement, txtLanguage,
// txtCondition, sliderExp with txtExp, guildWarIcon, and the grounds bg1 and bg2.
void ShowGuild(View& view, const GuildDetailDto& guild);
// The same, and a tap on the emblem opens the guild's page.
void ShowGuildWithLink(View& view, const GuildDetailDto& guild);

// The head in btnHead, which opens the profile, name, strength, badge of the role and contribution.
void ShowGuildMember(View& view, const GuildMemberInfoDto& member);
void ShowGuildRole(View& view, GuildRoleEnum role);
PlayerCard AsKnownHere(PlayerCard card);  // the server may know the player by an older name

std::string JoinCondition(const GuildDetailDto& guild);  // "Hard CH.12"

}  // namespace kelvrax
