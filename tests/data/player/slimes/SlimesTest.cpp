/*
 * Checks the player's list of slimes: which are seen, how they are offered, bought, sorted and put
 * into teams, and how quests count them. Most changes go through calls such as UnlockSlime,
 * BoughtSlime and SetTowerInfoById, and are read back through the getters, often after Reopen to
 * see what was stored. Quest changes travel as events, so cases that watch them call Dispatch
 * before they subscribe, to get rid of older ones, and again before they compare.
 */
#include "data/player/slimes/Slimes.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/EnumMaterial.h"
#include "data/player/MemberInfo.h"
#include "data/player/profile/MemberService.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/SlimeIds.h"
#include "data/player/slimes/SlimeTeams.h"
#include "data/player/slimes/TowerSkinApi.h"
#include "data/player/tasks/MemberTasks.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/GameTables.h"
#include "data/tables/heroes/DataTower.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "engine/app/Events.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/TaskRenewEventArgs.h"

using namespace kelvrax;
using namespace kelvrax::MemberDataManager;

namespace {

// Ends the case at once if the slime isn't in the list, so it suits only slimes that must be seen.
// Where a slime should be unseen, the cases ask GetTowerInfoById for null instead.
const TowerDataDto& Slime(int id) {
    const TowerDataDto* slime = GetTowerInfoById(id);
    REQUIRE(slime);
    return *slime;
}

// Gives the team as three places, with 0 for an empty one. at() throws for a place outside 0 to 2,
// so a stray index fails the case instead of passing unseen.
std::vector<int> Team(GameMode mode) {
    std::vector<int> team(3);
    for (const auto& slime : GetMultiTowerSelectData(mode)) team.at(slime.EquipIndex) = slime.TowerId;
    return team;
}

}  // namespace

TEST_CASE("a new player has the first slime and sees what is offered") {
    Player player;
    // The states decide what is seen below: with 5 for ice Chilbert is unlocked, and with 4 for
    // electricity Wynne is in the list but still locked.
    MemberInfo::Change([](MemberInfoDto& member) {
        member.IceSlimeState = 5;
        member.ElecSlimeState = member.MiningSlimeState = 4;
    });
    CHECK(Slime(SlimeIdEnum::Arp).Equip);
    CHECK(Slime(SlimeIdEnum::Chilbert).Unlock);
    CHECK_FALSE(Slime(SlimeIdEnum::Wynne).Unlock);
    CHECK_FALSE(GetTowerInfoById(SlimeIdEnum::Veinley));
    CHECK_FALSE(GetTowerInfoById(SlimeIdEnum::Sully));
    for (const auto& [id, tower] : GetData<DataTower>().GetAllTowerDatas()) {
        // Other slimes are listed exactly when their row has SlimeActive 1. Arp and the ids from
        // Chilbert to Neprus aren't held to that rule here.
        if (id == SlimeIdEnum::Arp || (id >= SlimeIdEnum::Chilbert && id <= SlimeIdEnum::Neprus)) continue;
        CAPTURE(id);
        CHECK((GetTowerInfoById(id) != nullptr) == (tower.Data.SlimeActive == 1));
    }
    // Opening the file again must not add records for slimes that already have one.
    const std::size_t count = GetAllTowerInfo().size();
    player.Reopen();
    CHECK(GetAllTowerInfo().size() == count);
    CHECK(GetEquipSlime()->TowerId == SlimeIdEnum::Arp);
}

TEST_CASE("a slime of a later version stays in the file, unseen") {
    Player player;
    GetAllTowerInfo();
    TowerDataDto unknown;
    unknown.TowerId = 9999;
    unknown.Unlock = true;
    Collection<TowerDataDto>::Add(unknown);
    for (const TowerDataDto* slime : GetAllTowerInfo()) CHECK(slime->TowerId != 9999);
    CHECK_FALSE(GetTowerInfoById(9999));
    // Only the first slime counts as obtained, although the unknown one is unlocked too.
    CHECK(SortObtainedTower().size() == 1);
    player.Reopen();
    // The getters pass over the record, but the collection must still hold it after it was saved
    // and read again, or the slime would be lost.
    CHECK(Collection<TowerDataDto>::All().rbegin()->second.TowerId == 9999);
}

TEST_CASE("an offered slime can be bought; it comes once, with its avatar and its old skins") {
    Player player;
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2024-05-01 12:00:00"));
    const int id = SlimeIdEnum::Wynne;
    const int skin = GetData<DataTower>().GetTowerSkinData(id).front()->Id;
    // The skin is saved while the slime isn't in the list yet; it must turn up in SkinIdList once
    // the slime is bought.
    TowerSkinApi::saveSkinInfo(id, skin);
    CHECK_FALSE(GetTowerInfoById(id));

    engine::Events::Dispatch();
    std::vector<std::int64_t> newSlimes;
    const auto quests = engine::Events::Subscribe<TaskRenewEventArgs>(
        [&](const TaskRenewEventArgs& renew) { newSlimes.push_back(renew.FireTaskConditionDtos.at(0).condition); });
    UnlockSlime(id, 5000);
    // A second offer with an earlier time changes nothing: HideTs stays 5000.
    UnlockSlime(id, 4000);
    CHECK(Slime(id).HideTs == 5000);
    CHECK_FALSE(Slime(id).Unlock);
    CHECK(MemberInfo::Get().ElecSlimeState == 3);
    CHECK(MemberInfo::Get().ElecSlimeUnlockDate == "2024-05-01 12:00:00");

    BoughtSlime(id);
    // Buying twice must count once. A second event would make newSlimes {1, 1}.
    BoughtSlime(id);
    engine::Events::Dispatch();
    player.Reopen();
    CHECK(Slime(id).Unlock);
    CHECK(Slime(id).HideTs == 5000);
    // 12:00 on 2024-05-01 in UTC, in milliseconds: the server time set above, not the clock of the
    // machine.
    CHECK(Slime(id).UnlockTs == 1714564800000);
    CHECK(Slime(id).SkinIdList == std::vector<int>{skin});
    CHECK(MemberInfo::Get().ElecSlimeState == 5);
    CHECK(newSlimes == std::vector<std::int64_t>{1});
    CHECK(std::ranges::count_if(MemberService::getMemberAvatarDtos(), &MemberAvatarDto::Unlocked) >= 1);
    // 9999 has no row and drops out; the others come back in the order asked for.
    CHECK(GetUnlockTowerIdsInCondition({id, 9999, 101}) == std::vector<int>{id, 101});
}

TEST_CASE("owned slimes stand with the commonest first, and can be counted by rarity") {
    const Player player;
    for (const auto& [id, tower] : GetData<DataTower>().GetAllTowerDatas()) BoughtSlime(id);
    const auto slimes = SortObtainedTower();
    CHECK(slimes.size() == GetData<DataTower>().GetAllTowerDatas().size());
    int last = 0, rare = 0;
    for (const TowerDataDto& slime : slimes) {
        const TowerData& row = GetData<DataTower>().GetTowerById(slime.TowerId)->Data;
        // Rarity weighs more than id, so the key puts 2105 (rarity 2, id 105) before 3101 (rarity
        // 3, id 101). It must rise strictly, which also rules out a slime that is listed twice.
        CHECK(row.RarityLevelId * 1000 + row.Id > last);
        last = row.RarityLevelId * 1000 + row.Id;
        rare += row.RarityLevel == "SS";
    }
    CHECK(rare > 1);
    CHECK(GetUnlockTowerCountByRarityLevel("SS") == rare);
    // The list names slimes to leave out. Wynne is SS and 101 isn't, so the count falls by one.
    CHECK(GetUnlockTowerCountByRarityLevel("SS", {SlimeIdEnum::Wynne, 101}) == rare - 1);
}

TEST_CASE("in a team each place has one slime and each slime one place") {
    Player player;
    const auto select = [](int id, int place, const char* mode) { SetMultiTowerSelectData({{}, id, place, mode}); };
    select(101, 0, "Hard");
    select(102, 1, "Hard");
    select(101, 0, "Pvp");
    // 102 leaves place 1 for place 0 and pushes 101 out of it. The Pvp team, which has 101 at the
    // same place, must not notice.
    select(102, 0, "Hard");
    CHECK(Team(GameMode::Hard) == std::vector<int>{102, 0, 0});
    CHECK(Team(GameMode::Pvp) == std::vector<int>{101, 0, 0});
    select(103, 2, "Hard");
    // Place -1 takes the slime out of the team and leaves its place empty; 103 doesn't move up.
    select(102, -1, "Hard");
    player.Reopen();
    CHECK(Team(GameMode::Hard) == std::vector<int>{0, 0, 103});
    DelMultiTowerSelectTowerData(101);
    CHECK(Team(GameMode::Pvp) == std::vector<int>(3));
}

TEST_CASE("the one team of old files moves to its mode, once there is such a mode") {
    const Player player;
    // Of the three old records only that of 101 fits a team: place 3 lies beyond the last place,
    // 2, and -1 means not equipped.
    for (const auto& [slime, place] : {std::pair(101, 0), {102, 3}, {103, -1}}) {
        MultiTowerDataDto old;
        old.TowerId = slime;
        old.EquipIndex = place;
        old.Equip = place != -1;
        Collection<MultiTowerDataDto>::Add(old);
    }
    // While the mode is locked, nothing is moved. After the unlock below the same call fills the
    // team and empties the old collection, so it can't be moved twice.
    CheckMultiTowerSelectData();
    CHECK(Team(GameMode::Hard) == std::vector<int>(3));
    AddMemberUnlockModelRecord(std::to_string(GetData<DataSettingUnlockModel>().GetUnlockModelIdByName("SlimeHard")));
    CheckMultiTowerSelectData();
    CHECK(Team(GameMode::Hard) == std::vector<int>{101, 0, 0});
    CHECK(Collection<MultiTowerDataDto>::All().empty());
}

TEST_CASE("quests count the first slime, and learn of those that they have missed or that are gone") {
    const Player player;
    GetAllTowerInfo();
    CHECK(Records<&TaskConditionDto::key>::Find("TotalSlimeNumber").conditionRes == 1);
    SetTowerInfoById(102, [](TowerDataDto& slime) { slime.Unlock = true; });
    engine::Events::Dispatch();
    std::vector<std::int64_t> changes;
    const auto quests = engine::Events::Subscribe<TaskRenewEventArgs>(
        [&](const TaskRenewEventArgs& renew) { changes.push_back(renew.FireTaskConditionDtos.at(0).condition); });
    // Two slimes are unlocked, Arp and 102. A count of 5 is corrected by 2 - 5 = -3, a count of 2
    // needs no event, and a count of 0 is raised by 2.
    for (const int counted : {5, 2, 0}) {
        Records<&TaskConditionDto::key>::Change("TotalSlimeNumber",
                                                [&](TaskConditionDto& task) { task.conditionRes = counted; });
        CountSlimes();
    }
    engine::Events::Dispatch();
    CHECK(changes == std::vector<std::int64_t>{-3, 2});
}

TEST_CASE("whatever brings the first A slime, a quest counts it, also one that came before it could") {
    const Player player;
    const auto counted = [] { return Records<&TaskConditionDto::key>::Find("NBGetARankSlime").conditionRes; };
    TaskComponent::Instance();
    for (const int slime : {102, 103}) {
        // Still 0 in the second round, so unlocking 102 didn't count; only 103 is an A slime.
        CHECK(counted() == 0);
        SetTowerInfoById(slime, [](TowerDataDto& one) { one.Unlock = true; });
        engine::Events::Dispatch();
    }
    CHECK(counted() == 1);
    // Without its record the quest is as if it had come after the slime. CountSlimes must make up
    // for that, and the second round must not count the slime again.
    Collection<TaskConditionDto>::RemoveIf([](const TaskConditionDto& task) { return task.key == "NBGetARankSlime"; });
    for (int start = 0; start < 2; ++start) {
        CountSlimes();
        engine::Events::Dispatch();
        CHECK(counted() == 1);
    }
}

TEST_CASE("shops give shards in place of a skin that the player has") {
    Player player;
    const RewardsDto tee = RewardUtil::GetMaterialReward(50123, 1);
    // As long as the player lacks the skin, the reward passes through unchanged.
    CHECK(TowerSkinApi::OrShards(tee).Id() == 50123);
    const TowerSkinData* skin = GetData<DataTower>().getTowerSkinByMaterialId(50123);
    TowerSkinApi::saveSkinInfo(skin->TowerId, skin->Id);
    const RewardsDto shards = TowerSkinApi::OrShards(tee);
    CHECK(shards.Id() == EnumMaterial::SlimeSkinShard);
    CHECK(shards.GetCount() == skin->FragmentCount);
}
