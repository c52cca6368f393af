// The dungeons of the player: which there are, how often they can still be played today, and how far the player came.
// A won battle takes an attempt, a lost one doesn't. Those of the day go first, tickets after them.
#pragma once

#include "data/player/Attempts.h"
#include "data/player/profile/ProgressRecords.h"
#include "data/tables/DataComponent.h"
#include "data/tables/rows/DungeonRows.h"

namespace kelvrax {

constexpr int DragonLairId = 1;

struct SettingDungeonsDto : DRSettingDungeons {
    explicit SettingDungeonsDto(const DRSettingDungeons& row);
    int HighestDifficulty() const;     // 0: there is always another one
    std::vector<int> Rewards() const;  // what it is known for, as materials
};

class DataSettingDungeons : public DataBase {
public:
    const SettingDungeonsDto* GetSettingById(int id) const { return dungeons_.Find(id); }

private:
    Table<DRSettingDungeons> rows_{*this};
    Views<DRSettingDungeons, SettingDungeonsDto> dungeons_{rows_};
};
REGISTER_DATA(DataSettingDungeons);

namespace DungeonsManager {

MemberDungeonInfo GetMemberDungeonInfoById(int dungeonId);  // made with today's attempts when there is none yet
int GetDailyFreeChallengeLimit(int dungeonId);
int GetAndRefreshFreeChallengeNum(int dungeonId);  // without tickets
Attempts Today(int dungeonId);                     // tickets are among those left

bool GetAdChallengeNum(int dungeonId);  // an advert has earned one; false: today's are used up
void ReduceChallengeNum(int dungeonId, int reduceNum);
void PayBattle(int dungeonId);                              // that is won, with an attempt of the day on which it began
void GrantSuperMonthlyCardChallengeAttempt(int dungeonId);  // today's, for a card bought in the course of the day
void TakeBackSuperMonthlyCardChallengeAttempt();            // with the card, after a refund

int NextDifficulty(int dungeonId);              // the first one that wasn't passed
bool RecordWin(int dungeonId, int difficulty);  // whether it is the highest one so far
void RefreshDungeonInfo(int dungeonId);         // no more counts as passed than there is

}  // namespace DungeonsManager
}  // namespace kelvrax
