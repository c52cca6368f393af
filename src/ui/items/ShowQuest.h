// Fills a row of a list of quests: what is to be done, how far it is, what it brings, and the buttons that belong to
// its state. It finds the parts by the ids that the `task` template and its callers give them.
//   void OnShow() override { ShowQuest(*this, Data()); }
#pragma once

#include "data/player/tasks/QuestController.h"
#include "ui/ItemView.h"

namespace kelvrax {

// mayGo: there is still time to do it. It can't be done any more while an event closes late.
void ShowQuest(const engine::ViewBase& row, const QuestDto& quest, bool mayGo = true);

// Where it can be done, from any scene. What isn't open to the player says so, and leads home or, from other scenes,
// nowhere.
void GoToQuest(const QuestDto& quest);

}  // namespace kelvrax
