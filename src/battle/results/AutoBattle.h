// Battles that go on by themselves. Each result takes a ticket; in return it brings more than the battle did, and after
// a moment the same world begins anew.
#pragma once

#include "data/player/materials/Wallet.h"
#include "ui/params/BattleParams.h"

namespace kelvrax {

// What the result shows: with what came on top, where the battle goes on. The player has it then; he claims it at home.
// The screen is covered meanwhile, and without a connection the player is asked to try again.
engine::Task<UIGameOverFormOpenParam> BeginSave4AutoBattle(UIGameOverFormOpenParam result);
engine::Task<UIGameOverFormOpenParam> ProcessAutoBattleRewards(UIGameOverFormOpenParam result);  // it goes on

engine::Task<> ShowChapterResult(UIGameOverFormOpenParam result, bool harder);  // what it brought is the player's first

// Asks again until the server has answered, every second time the player. `covers`: the screen, meanwhile.
engine::Task<Payment> TakeTickets(int count, std::string source, bool covers = true);

struct AutoPlayEventArgs {};  // the scene begins the battle anew
void DoAutoPlay();

}  // namespace kelvrax
