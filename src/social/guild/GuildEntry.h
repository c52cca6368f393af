// The way to the guild's hall, from wherever the player is at home.
//   EnterGuild(EnumUIForm::GuildRaidHome);      with this page of it
#pragma once

#include "ui/EnumUIForm.h"

namespace kelvrax {

void EnterGuild(EnumUIForm page = EnumUIForm::None);

}  // namespace kelvrax
