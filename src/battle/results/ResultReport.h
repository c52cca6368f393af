// What the statistics hear when a player has answered a battle's result.
#pragma once

#include <string>

namespace kelvrax {

class LevelControl;
struct BattleRewardItem;

std::string LevelName(int world);
std::string LootReport(const BattleRewardItem& won);  // "/" before each thing

struct ResultAnswer {
    std::string result;  // "win", "lose" or "leave"
    int wave = 0;
    bool isRecord = false;
    std::string multiplier = "none";  // "watch_ad", "ad_token" or "remove_ads": for more coins
    int moreCoins = 0;
};
void TellResult(LevelControl& level, const ResultAnswer& answer);

// The first fight is explained, and its steps are told until its result was answered.
class FirstFight {
public:
    static void Explained() { ShowTur = true; }
    static void Over();
    static void Answered();

private:
    static inline bool ShowTur = false;
};

}  // namespace kelvrax
