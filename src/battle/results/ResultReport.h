// What the statistics hear when a player has answered a battle's result.
#pragma once

#include <optional>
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

// A battle that is no chapter and tells how it went only when it is over, as if it were one
struct ToldAtTheEnd {
    int chapter = 0;
    std::string name;
    int games = 0, waveGames = 0;  // how often it was begun, and its wave
    int best = 0;                  // wave, before it
};
inline std::optional<ToldAtTheEnd> toldAtTheEnd;  // of the running battle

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
