// The gala's island: its quests bring points, which open islands, and shells, which its shop takes. The more shells
// were spent there, the more of the shop opens; that stays for the next gala, the islands begin anew.
#pragma once

#include <map>
#include <vector>

#include "data/player/gifts/GiftActivityVo.h"
#include "data/player/ladders/Ladder.h"
#include "data/player/tasks/QuestController.h"

namespace kelvrax::GalaIslandController {

inline constexpr int ActId = 55;
inline constexpr const char* Event = "gift.55";
inline constexpr int Tiers = 5;

extern const Ladder Islands;
extern const QuestList Quests;

int GetTotalSpentShellCoins();
void AddSpentShellCoins(int amount);
int GetUnlockedTier();           // of the shop, from 1
int GetTierThreshold(int tier);  // shells spent that open it; 0: there is no such tier
bool HasUnseenShopTier();        // one has opened since the player was in the shop
void MarkShopTierSeen(int tier);

// By the tier of the shop; 0: those that gems buy.
std::map<int, std::vector<GiftBagVo>> GetBagsGroupedBySection();
int ParseTierFromUniqueCode(const std::string& uniqueCode);

}  // namespace kelvrax::GalaIslandController
