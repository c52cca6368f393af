/*
 * Runs the expeditions through a player's days by moving the server's clock and calling the
 * controller. A task goes from Waiting to being out, then to Back, and is claimed from there; its
 * slimes stay busy until the claim. Expeditioner prepares an unlocked bastion with four slimes,
 * and most tests add a plain task of known length and reward to it. The later tests open the map
 * and look at its markers, two of them with a disk that refuses to write.
 */
#include "town/expedition/SlimeExpeditionController.h"

#include <doctest/doctest.h>

#include <set>

#include "FaultyDisk.h"
#include "Finger.h"
#include "Player.h"
#include "data/EnumMaterial.h"
#include "data/player/GuideSpines.h"
#include "data/player/MemberCoins.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/offers/MonthlyCards.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/BusySlimes.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/store/Card.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/heroes/DataTower.h"
#include "engine/app/App.h"
#include "framework/PlayerWork.h"
#include "framework/storage/StoreNowOrLater.h"
#include "heroes/SignedIn.h"
#include "town/expedition/ExpeditionMaker.h"
#include "town/expedition/ExpeditionMarker.h"
#include "town/expedition/ExpeditionRewards.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;
using Controller = SlimeExpeditionController;
using State = ErrandState;

namespace {

constexpr int Day = 86400;

// On the first day of the bastion, with slimes of a few elements.
struct Expeditioner : Player {
    // The unlock record has to be there before the check runs, since the check only hands out the
    // day's tasks once expeditions are open.
    Expeditioner() {
        At("2030-05-01 10:00:00");
        MemberDataManager::AddMemberUnlockModelRecord("67");
        for (const int slime : {101, 102, 103, 105}) MemberDataManager::BoughtSlime(slime);
        Controller::CheckAndResetSlimeExpedition();
    }
    // Sets the clock and nothing more: no task comes back and no new day is filled until something
    // runs the check. Use Pass() where the tasks should follow the clock.
    static void At(std::string_view time) { ServerTimeComponent::SetServerTime(DateTimeUtility::Parse(time)); }
    // Counts from the present server time, so calls add up, and then runs the check that brings
    // tasks back and begins a new day.
    static void Pass(std::int64_t seconds) {
        ServerTimeComponent::SetServerTime(ServerTimeComponent::GetServerTime() + std::chrono::seconds(seconds));
        Controller::CheckAndResetSlimeExpedition();
    }
    // Keeps the order of Expeditions::Open(), so callers may compare the result with a list and
    // not just count it.
    static std::vector<int> Ids(std::int32_t state) {
        std::vector<int> ids;
        for (const SlimeExpeditionTaskDto& task : Expeditions::Open())
            if (task.TaskState == state) ids.push_back(task._id);
        return ids;
    }
    // A plain task that pays ten gems.
    static int Task(std::string rewards = "1001&10", int level = 10001) {
        SlimeExpeditionTaskDto task;
        task.TaskLevelId = level;
        task.TaskConfigId = 10001;
        task.StartTime = ErrandDay();
        // The map's test looks for this task under "taskItem19", so the index and that name have
        // to change together.
        task.TaskPosIndex = 19;
        task.Rewards = std::move(rewards);
        return SlimeExpeditionTasks::Add(task)._id;
    }
    static int Gems() { return MaterialDataManager::GetMaterialCount(EnumMaterial::gem); }
};

}  // namespace

TEST_CASE("Expeditions wait as soon as they have opened") {
    const Player player;
    PlayerWork::Start();
    const auto second = [] { PlayerWork::Run({1.1f, 1.1f}); };
    second();  // else it would be the minute's look
    // Shows that the work of the second alone opens nothing; what appears below is due to the
    // unlock record.
    CHECK(Expeditions::Open().empty());
    MemberDataManager::AddMemberUnlockModelRecord("67");
    second();
    CHECK_FALSE(Expeditions::Open().empty());
}

TEST_CASE_FIXTURE(Expeditioner, "A day gives as many expeditions as the level allows, each in a place of its own") {
    const auto open = Expeditions::Open();
    CHECK(open.size() == 4);
    std::set<int> positions;
    for (const auto& task : open) {
        positions.insert(task.TaskPosIndex);
        CHECK_FALSE(RewardUtil::Read(task.Rewards).empty());
    }
    // A set drops duplicates, so four tasks with four positions share none.
    CHECK(positions.size() == 4);
    // A second check on the same day must not hand out more.
    Controller::CheckAndResetSlimeExpedition();
    CHECK(Expeditions::Open().size() == 4);

    // Two are still out when the next day begins: they take places of it until they are claimed.
    const std::vector<int> waiting = Ids(State::Waiting);
    REQUIRE(Controller::DoDispatchTask(waiting[0], {101}));
    REQUIRE(Controller::DoDispatchTask(waiting[1], {102}));
    Pass(Day);
    // The level allows four at a time. The two that have come back hold two places, so the new day
    // can fill only two; each claim below frees one place, which gives 3 and then 4 waiting.
    CHECK(Ids(State::Waiting).size() == 2);
    CHECK(Ids(State::Back) == std::vector{waiting[0], waiting[1]});
    Controller::DoTaskItemClaimReward(waiting[0]);
    CHECK(Ids(State::Waiting).size() == 3);
    Controller::DoTaskItemClaimReward(waiting[1]);
    CHECK(Ids(State::Waiting).size() == 4);
    // The new day has by now handed out four, so a discarded task isn't replaced and the count
    // falls from 4 to 3.
    Controller::DoDiscardTask(Ids(State::Waiting)[0]);
    CHECK(Ids(State::Waiting).size() == 3);  // the day has given all it has
}

TEST_CASE_FIXTURE(Expeditioner, "Two claims of one task pay once, and only when its slimes are back") {
    const int id = Task();
    const int before = Gems();
    // A claim that comes too early is answered with no rewards, not with an exception.
    CHECK(Controller::DoTaskItemClaimReward(id).rewards.empty());
    REQUIRE(Controller::DoDispatchTask(id, {101}));
    // Slime 102 is free, so the refusal is due to the task being out already.
    CHECK_FALSE(Controller::DoDispatchTask(id, {102}));
    CHECK(BusySlimes::Where(101) == "expedition");
    CHECK(Controller::DoTaskItemClaimReward(id).rewards.empty());
    // A task of this level is out for two hours, 7200 seconds. After 7199 the claim still brings
    // nothing, and one second later it pays.
    Pass(2 * 3600 - 1);
    CHECK(Controller::DoTaskItemClaimReward(id).rewards.empty());
    Pass(1);
    CHECK(BusySlimes::Where(101) == "expedition");  // until the player has taken what he brought
    // Worked out before the claim, while the task still waits for it. Adding up the numbers
    // without looking at the ids is right only because this task pays in gems alone.
    const int expected = [&] {
        int gems = 0;
        for (const auto& reward : ExpeditionRewards::Of(*Expeditions::Find(id)).All()) gems += reward.Num;
        return gems;
    }();
    CHECK(Controller::DoTaskItemClaimReward(id).rewards.size() >= 1);
    CHECK(Gems() == before + expected);
    CHECK(Controller::DoTaskItemClaimReward(id).rewards.empty());
    CHECK(Gems() == before + expected);
    CHECK(BusySlimes::Where(101).empty());
    // The experience of one claim, although the task was claimed again after it had paid.
    CHECK(SlimeExpeditionInfo.Get().ExpeditionExp == 10);
    CHECK(Controller::Today().CompletedTaskCount == 1);
}

TEST_CASE_FIXTURE(Expeditioner, "A reward that can't be given leaves the task to be claimed again") {
    // The gems come first and the impossible slime second, so a claim that paid piece by piece
    // would have given the gems before it failed.
    const int id = Task("1001&10#999999&1&Slime");
    REQUIRE(Controller::DoDispatchTask(id, {101}));
    Pass(3 * 3600);
    const int before = Gems();
    CHECK_THROWS(Controller::DoTaskItemClaimReward(id));
    CHECK(Gems() == before);
    // Still Back, so the player can claim again; the experience is held back too.
    CHECK(Expeditions::Find(id)->TaskState == State::Back);
    CHECK(SlimeExpeditionInfo.Get().ExpeditionExp == 0);
}

TEST_CASE_FIXTURE(Expeditioner, "After a week only what still brings something is left of a day") {
    // One task for each fate: claimed, sent out but never claimed, and never sent. Only the second
    // still owes the player something.
    const int claimed = Task(), out = Task(), waiting = Task();
    for (const int id : {claimed, out}) REQUIRE(Controller::DoDispatchTask(id, {id == out ? 101 : 102}));
    Pass(3 * 3600);
    Controller::DoTaskItemClaimReward(claimed);
    // Seven days after the claim the task is still kept; the eighth day removes it, together with
    // the one that was never sent.
    Pass(7 * Day);
    CHECK(Expeditions::Find(claimed));
    Pass(Day);
    CHECK_FALSE(Expeditions::Find(claimed));
    CHECK_FALSE(Expeditions::Find(waiting));
    CHECK(Expeditions::Find(out));
    // The check has run on the 1st, the 8th and the 9th of May, and two records of days are left.
    CHECK(SlimeExpeditionDays::All().size() == 2);
}

TEST_CASE_FIXTURE(Expeditioner, "Slimes and luck raise what comes back, but never the maps") {
    MemberDataManager::SetTowerInfoById(104, [](TowerDataDto& slime) { slime.Unlock = true; });  // of the rarity A
    // This task is never stored: the rewards are worked out from its fields alone.
    SlimeExpeditionTaskDto task;
    task.Rewards = "1001&100#50300&3";
    task.SelectedSlimes = "104";
    const auto countsOf = [&](int success) {
        task.SuccessType = success;
        std::map<int, std::vector<int>> counts;
        // Gathers the numbers by material, in the order of the rewards, so that a bonus shows as a
        // second entry beside the main one.
        for (const RewardsDto& reward : ExpeditionRewards::Of(task).All()) counts[reward.Id()].push_back(reward.Num);
        CHECK(counts[EnumMaterial::ExpeditionMap] == std::vector{3});
        return counts[EnumMaterial::gem];
    };
    // The first entry is 105 for 100 gems whatever the success. Great adds an entry of 50 and
    // Super one of 140, while the maps stay at a single entry of 3.
    CHECK(countsOf(SlimeExpeditionTaskDto::Good) == std::vector{105});
    CHECK(countsOf(SlimeExpeditionTaskDto::Great) == std::vector{105, 50});
    CHECK(countsOf(SlimeExpeditionTaskDto::Super) == std::vector{105, 140});
}

TEST_CASE_FIXTURE(Expeditioner, "The automatic team has one slime for each element, and nobody who is away") {
    // A copy, so the change of its elements at the end of the test doesn't touch the stored task,
    // and it stays valid while others are added.
    SlimeExpeditionTaskDto task = *Expeditions::Find(Task("1001&1", 10401));  // three slimes
    const std::vector<int> team = Controller::AutoSelectTowerIds(task);
    std::set<int> elements;
    for (const int slime : team) elements.insert(GetData<DataTower>().GetTowerData(slime)->ElementMaterialId);
    // The set holds each element once; a smaller set would mean that two slimes of the team share
    // one.
    CHECK(elements.size() == team.size());
    const int other = Task();
    // An empty team is allowed here, and front() may not be called on it.
    if (!team.empty()) {
        REQUIRE(Controller::DoDispatchTask(other, {team.front()}));
        const auto next = Controller::AutoSelectTowerIds(task);
        CHECK(std::ranges::find(next, team.front()) == next.end());
    }
    // The same element is asked for twice, which a team with one slime for each element can't
    // meet, so there is no team at all.
    task.Elements = "4004#4004";
    CHECK(Controller::AutoSelectTowerIds(task).empty());
}

TEST_CASE_FIXTURE(Expeditioner, "Expeditions that wait are told of as long as somebody is here to go") {
    // Clears the day's own tasks, so that only those added here count.
    for (const int id : Ids(State::Waiting)) Expeditions::Drop(id);
    Task();
    CHECK(Controller::HasRedPoint());
    // Sends each of the four slimes out with a task of its own. The task added before still waits,
    // so the missing red point is due to nobody being at home.
    for (const int slime : {101, 102, 103, 105}) REQUIRE(Controller::DoDispatchTask(Task(), {slime}));
    CHECK_FALSE(Controller::HasRedPoint());
    // A quarter of a day is six hours, well over the two that these tasks take.
    Pass(Day / 4);  // they are back
    CHECK(Controller::HasRedPoint());
}

TEST_CASE_FIXTURE(Expeditioner, "Expeditions of each quality find a team, and their prizes have room on the page") {
    // With every slime owned, a quality without a team points to what the maker asks for, not to a
    // small collection.
    for (const auto& [id, slime] : GetData<DataTower>().GetAllTowerDatas()) MemberDataManager::BoughtSlime(id);
    const auto& level = *GetData<DataSlimeExpedition>().GetSlimeExpeditionLevelData(1);
    for (const char* quality : {"Normal", "Good", "Rare", "Epic", "Legend", "Myth"}) {
        CAPTURE(quality);
        // Fixes the quality of the next expedition made, which is otherwise not in the test's
        // hands, so it is set anew in each round.
        ExpeditionMaker::next.quality = quality;
        SlimeExpeditionTaskDto task = ExpeditionMaker(ErrandDay(), {}).Make(level);
        CHECK_FALSE(Controller::AutoSelectTowerIds(task).empty());
        // Great and Super bring additional entries, so the room on the page is tested with a
        // success that has them.
        task.SuccessType = SlimeExpeditionTaskDto::Super;
        CHECK(ExpeditionRewards::Of(task).All().size() <= 6);
    }
}

TEST_CASE_FIXTURE(Expeditioner, "The expedition card adds tasks, brings slimes back earlier, and goes with a refund") {
    const int id = Task();
    REQUIRE(Controller::DoDispatchTask(id, {101}));
    // Read before the card is bought, because the purchase moves the end of a trip that is already
    // under way.
    const std::int64_t end = Expeditions::Find(id)->EndTime;
    const Card& card = *Card::Find(static_cast<int>(EnumStore::SlimeExpeditionMonthlyCard));
    const auto buy = [&] {
        Grant grant({});
        card.Buy(grant, {});
        grant.Commit();
    };
    buy();
    CHECK(MemberDataManager::HasExpeditionPrivilege());
    CHECK(Expeditions::Open().size() == 6);
    // A fifth of the two hours: 7200 / 5 = 1440 seconds, or 24 minutes earlier.
    CHECK(end - Expeditions::Find(id)->EndTime == 2 * 3600 / 5);
    Pass(29LL * Day);
    CHECK(card.Runs());
    // Bought again while the first card still runs. It must also run 59 days after the first
    // purchase, so the days that were left aren't lost.
    buy();
    Pass(30LL * Day);
    CHECK(card.Runs());
    // Ends the card before its time is over, and the day after must not offer its reward either.
    card.End({});
    CHECK_FALSE(card.Runs());
    Pass(Day);
    CHECK_FALSE(card.HasReward());
}

TEST_CASE_FIXTURE(Expeditioner, "The guide pays once, also when the game was closed before") {
    Controller::SetGuideState();
    SlimeExpeditionTaskDto task = Controller::MakeGuideTask();
    task.SelectedSlimes = "104";
    CHECK_FALSE(Controller::DoTaskItemClaimRewardGuidie(task).empty());
    const std::int64_t coins = MemberDataManager::GetMemberCoin();
    // This is the way that makes up for a guide cut short. Here the guide has been paid already,
    // so the coins may not move.
    Controller::CheckGuideRewards();
    CHECK(MemberDataManager::GetMemberCoin() == coins);
    // The fixture gives 101, 102, 103 and 105, so 104 has come with the guide.
    CHECK(MemberDataManager::HasSlime(104));
    CHECK(Controller::DoClaimGuidieCompletedRewardsDtos().empty());
}

TEST_CASE_FIXTURE(Expeditioner, "The map shows who is back, whoever has noticed first") {
    Controller::SetGuideState();
    for (const int id : Ids(State::Waiting)) Expeditions::Drop(id);
    REQUIRE(Controller::DoDispatchTask(Task(), {101}));
    OpenUIForm(EnumUIForm::SlimeExpeditionSceneView);
    engine::App::Frame(0.1f);
    // Looks the marker up anew on each call, since the map may rebuild its views. at(0) throws if
    // the place has no marker, which fails the test.
    const auto hasTick = [] {
        const auto& place = GetUIForm(EnumUIForm::SlimeExpeditionSceneView)->Bind<List<ExpeditionMarker>>("taskItem19");
        return place.Views().at(0)->Bind<Node>("upperConfirmObj").Active();
    };
    CHECK_FALSE(hasTick());
    // Pass() runs the check itself, so the task is Back before the map has its next frame. The map
    // has to show a change that it didn't make.
    Pass(Day / 4);
    for (int i = 0; i < 2; ++i) engine::App::Frame(0.1f);
    CHECK(hasTick());
    engine::UIForms::CloseAll();
}

TEST_CASE_FIXTURE(Expeditioner, "A double tap with tickets refreshes the map once") {
    // Two tickets, so a second refresh could be paid for; one ticket left and one use counted show
    // that it didn't happen.
    MaterialDataManager::AddMaterialCount(EnumMaterial::AdTicket, 2);
    OpenUIForm(EnumUIForm::SlimeExpeditionSceneView);
    engine::App::Frame(0.1f);
    TapTwice(GetUIForm(EnumUIForm::SlimeExpeditionSceneView)->Bind<Node>("freeRefreshBtn"));
    CHECK(Controller::Today().FreeRefreshUsedCount == 1);
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::AdTicket) == 1);
    engine::UIForms::CloseAll();
}

TEST_CASE("The map shows a new day's quests as soon as the disk has room for them") {
    FaultyDisk disk;
    const Expeditioner player;
    // At() and not Pass(): the new day must still be unfilled when the map opens on the full disk.
    Expeditioner::At("2030-05-02 10:00:00");
    disk.Set(FaultyDisk::Full);
    OpenUIForm(EnumUIForm::SlimeExpeditionSceneView);
    disk.Set(FaultyDisk::None);
    StoreNowOrLater([] {});  // tries all again
    engine::App::Frame(0.1f);
    std::size_t markers = 0;
    // The places are numbered from 0 to 19, and each has its own list of markers.
    for (int i = 0; i < 20; ++i)
        markers += GetUIForm(EnumUIForm::SlimeExpeditionSceneView)
                       ->Bind<engine::ViewList>(fmt::format("taskItem{}", i))
                       .Views()
                       .size();
    CHECK(markers == Expeditions::Open().size());
    // Without this, no markers for no expeditions would pass as equal.
    CHECK(markers > 0);
    engine::UIForms::CloseAll();
}

TEST_CASE("Whom a full disk keeps from being guided on may leave the map") {
    FaultyDisk disk;
    const Expeditioner player;
    MemberDataManager::SetMemberGuideAnimRecord({"SlimeExpedition"});
    disk.Set(FaultyDisk::Full);
    OpenUIForm(EnumUIForm::SlimeExpeditionSceneView);
    engine::App::Frame(0.1f);
    // Makes sure that a write really failed while the map opened; otherwise leaving it would prove
    // nothing.
    CHECK(disk.Happened());
    disk.Set(FaultyDisk::None);
    GetUIForm(EnumUIForm::SlimeExpeditionSceneView)->Bind<Button>("buildBtn").Click();
    CHECK(HasUIForm(EnumUIForm::ExpeditionVillage));
    engine::UIForms::CloseAll();
}
