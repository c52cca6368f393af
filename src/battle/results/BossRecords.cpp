/*
 * Keeps one stored record of the current giant battle and builds the statistics from it. Begin
 * resets the record and marks it as running, Remember and CountGiantAttack update it during the
 * fight, and TellEnd reports it and clears the mark. Begin writes in a transaction of its own,
 * while the later updates go through Keep and may be stored after the call returns.
 */
#include "battle/results/BossRecords.h"

#include "data/player/MemberCoins.h"
#include "data/player/analytics/BattleReports.h"
#include "data/player/boss/BossChallenge.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/talents/Loadout.h"
#include "data/player/tasks/Deeds.h"
#include "data/tables/enemies/DataEnemy.h"
#include "framework/AppMetricaUtility.h"
#include "framework/ServerTimeComponent.h"
#include "framework/storage/StoreNowOrLater.h"
#include "framework/text/StringUtility.h"

namespace kelvrax::BossRecords {
namespace {

// Stands for a stored place of 0 or less; a place of 7 stays 7.
constexpr int Unranked = 101;

std::string GiantName(int boss) {
    const EnemyData* enemy = GetData<DataEnemy>().GetEnemyData(boss);
    return enemy ? StringUtility::CamelCaseSpaceToSnakeCase(enemy->NameId) : "";
}
int SecondsOfDay() {
    return static_cast<int>(ServerTimeComponent::GetTimeLeft());
}
int Place(int stored) {
    return stored > 0 ? stored : Unranked;
}
// The rewards come as a parameter and not from the record, and time_left is the time at the moment
// of telling, not the one stored with the last hit.
void Tell(const char* action, const GigasBattleDto& battle, const std::string& rewards) {
    ReportEvent("gigas_battle", {{"action", action},
                                 {"gig_id", battle.GigId},
                                 {"start_type", battle.StartType},
                                 {"rewards", rewards},
                                 {"slime_attacks", battle.SlimeAttacks},
                                 {"gig_attacks", battle.GigAttacks},
                                 {"dmg", static_cast<double>(battle.Damage)},
                                 {"talant_uses", battle.TalentUses},
                                 {"event_chests", battle.EventChests},
                                 {"time_left", SecondsOfDay()},
                                 {"time_left_battle", battle.BattleRemainTime},
                                 {"gig_battle_cnt", battle.GigBattleCnt},
                                 {"place_global", Place(battle.PlaceGlobal)},
                                 {"place_country", Place(battle.PlaceCountry)}});
}

// The change is copied into the closure because it may run after the caller has returned. What is
// passed here must therefore capture by value, never by reference.
template <class F>
void Keep(F change) {
    StoreNowOrLater([change] { GigasBattle::Change(change); });
}

}  // namespace

int Chosen() {
    return MemberDataManager::getChooseBossEnemyId();
}

// Payment, battle count and the fresh record are stored together, so an attempt isn't paid without
// a battle on file. The count is raised first because the record copies it further down. The quest
// and the report follow once the transaction is over.
std::string Begin(int boss, int seconds) {
    std::string paid;
    DBComponent::Transaction([&] {
        paid = MemberDataManager::reduceBosschallengeTicketsAndTimesAdd();
        BossBattles::Change(boss, [](BossBattleDto& battles) { ++battles.GigBattleCnt; });
        GigasBattle::Change([&](GigasBattleDto& battle) {
            battle.IsFire = true;
            battle.GigId = GiantName(boss);
            battle.StartType = paid;
            battle.Rewards.clear();
            battle.SlimeAttacks = battle.GigAttacks = battle.TalentUses = battle.EventChests = 0;
            battle.Damage = 0;
            battle.RemainTime = SecondsOfDay();
            battle.GigBattleCnt = BossBattles::Find(boss).GigBattleCnt;
            battle.PlaceGlobal = Place(battle.PlaceGlobal);
            battle.PlaceCountry = Place(battle.PlaceCountry);
            battle.BattleRemainTime = seconds;
        });
    });
    Did(Deed::BossChallenge);
    Tell("start", GigasBattle::Get(), "");
    return paid;
}

void Remember(const Progress& now) {
    // The time is read now and carried along, since the change may be stored later.
    Keep([now, left = SecondsOfDay()](GigasBattleDto& battle) {
        battle.EventChests = now.bars;
        battle.TalentUses = now.casts;
        battle.SlimeAttacks = now.shots;
        battle.Rewards = now.rewards;
        // Chests, casts, shots and rewards are replaced on every call, but the times only when the
        // damage has grown. With 500 on record, another 500 leaves them alone and 650 updates
        // them.
        if (now.damage <= battle.Damage) return;  // the times are those of the last hit
        battle.Damage = now.damage;
        battle.BattleRemainTime = now.secondsLeft;
        battle.RemainTime = left;
    });
}
void CountGiantAttack() {
    // The count is raised inside the change and not computed beforehand, so several delayed
    // changes add up instead of overwriting each other.
    Keep([](GigasBattleDto& battle) { ++battle.GigAttacks; });
}

// Also called by BossDrops for each bar it pays, within that bar's transaction. Amounts of 0 are
// skipped, and each payment of gems gets its own code.
void Pay(int gold, int gems) {
    const AppMetricaDataDto from{"get", "boss_window", "boss_challenge", "boss_challenge_drop", "material"};
    if (gold > 0) MemberDataManager::AddMemberCoin(gold, from);
    if (gems > 0) MemberDataManager::AddMemberDiamond(gems, RewardUtil::GetUniqCode("boss.challenge.Diamond"), from);
}

void RecordKill(int boss, std::int64_t milliseconds, const Loadout& with) {
    const int artifact = with.artifact.ArtifactId;
    // An artifact id of 0 or less means none was worn and is stored as an empty string.
    MemberDataManager::RecordBossKill(boss, milliseconds, with.slimeId, artifact > 0 ? std::to_string(artifact) : "");
}

// Reports from a copy, so the seconds passed in don't change the stored record. The mark of a
// running battle is cleared only after the report.
void TellEnd(const std::string& rewards, int secondsLeft) {
    GigasBattleDto battle = GigasBattle::Get();
    battle.BattleRemainTime = secondsLeft;
    Tell("finish", battle, rewards);
    Keep([](GigasBattleDto& battle) { battle.IsFire = false; });
}

}  // namespace kelvrax::BossRecords
