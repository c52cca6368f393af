/*
 * Spins the wheels and chests and checks prices, guarantees, boxes and what the server may change
 * about them. The helpers wrap the asynchronous calls in a scope and hand back their result, so
 * that a test reads as a list of steps. Materials, counters and box records belong to the player
 * and carry over from spin to spin within a test. The clock and the wheel tables are reached from
 * everywhere, so tests that move the clock reset it at the end.
 */
#include "data/player/wheels/WheelController.h"

#include <doctest/doctest.h>

#include <algorithm>

#include "Player.h"
#include "data/TaskEnums.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/relics/Relics.h"
#include "data/player/wheels/WheelDataManager.h"
#include "data/tables/wheels/DataSettingWheel.h"
#include "engine/app/Scope.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/TaskRenewEventArgs.h"

using namespace kelvrax;

namespace {

engine::Task<> Draw(WheelSpins spins, LotteryReturnDto& drawn) {
    drawn = co_await WheelController::LuckDraw(spins);
}

// The result is declared before the scope, as the coroutine writes to it by reference and must not
// outlive it.
LotteryReturnDto Draw(WheelSpins spins) {
    LotteryReturnDto drawn;
    engine::Scope scope;
    scope.Run(Draw(spins, drawn));
    return drawn;
}
// Draws from the relic chest, which the tests pay for with relic scrolls, one for each draw.
LotteryReturnDto Draw(int count) {
    return Draw({.WheelId = 12, .EventId = 12, .Count = count});
}
LotteryReturnDto Spin(ExtractionMethod method, int count = 1) {
    return Draw({.WheelId = 1, .EventId = 1, .Count = count, .Method = method});
}

// The ladder is taken by value, so it lives in the coroutine for as long as the claim is running.
engine::Task<> Take(Ladder ladder, std::vector<RewardsDto>& taken) {
    taken = co_await ladder.ClaimAll();
}
// Returns how many rewards were claimed, which is one for each opened box.
int TakeBoxes() {
    std::vector<RewardsDto> taken;
    engine::Scope scope;
    scope.Run(Take(WheelController::Boxes(1), taken));
    return static_cast<int>(taken.size());
}

// Days count from a fixed date, so the limits of days and weeks don't depend on when the tests
// run.
void SetDay(int day) {
    ServerTimeComponent::SetServerTime(DateTimeUtility::Parse("2026-05-07") + std::chrono::days(day));
}

}  // namespace

TEST_CASE("the tenth draw without a relic brings one") {
    const Player player;
    MaterialDataManager::AddMaterialCount(EnumMaterial::RelicScroll, 25);
    CHECK(Draw(10).RewardsDtos.size() >= 10);
    CHECK_FALSE(MemberRelics::All().empty());
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::RelicScroll) == 15);

    // Goes through a copy, as Change writes to the collection during the loop. Counter 2 is put
    // one draw before its guarantee at 50, the others at 3, far from theirs.
    for (const auto& [id, counter] : std::map(Collection<MemberLotteryRecord>::All()))
        Collection<MemberLotteryRecord>::Change(
            id, [](MemberLotteryRecord& stored) { stored.GuaranteeTime = stored.GuaranteeId == 2 ? 49 : 3; });
    const LotteryReturnDto certain = Draw(1);  // a legend after 50
    REQUIRE(certain);
    int legend = 0;
    for (const auto& [id, relic] : MemberRelics::All()) legend += relic.RelicId >= 202000;
    CHECK(legend > 0);
    // The counter that was due starts again at 0 while the others just move on from 3 to 4: what
    // one guarantee brings doesn't set back the rest.
    for (const auto& [id, counter] : Collection<MemberLotteryRecord>::All())
        CHECK(counter.GuaranteeTime == (counter.GuaranteeId == 2 ? 0 : 4));
}

TEST_CASE("a draw for an advert brings nearer what is certain, too") {
    const Player player;
    CHECK(Draw({.WheelId = 3, .EventId = 3, .Method = ExtractionMethod::Ad}));
    const auto& counters = Collection<MemberLotteryRecord>::All();
    CHECK(std::ranges::any_of(counters, [](const auto& entry) { return entry.second.GuaranteeTime == 1; }));
}

TEST_CASE("relics that are drawn count for the guild's quest of artifact chests") {
    const Player player;
    MaterialDataManager::AddMaterialCount(EnumMaterial::RelicScroll, 10);
    std::int64_t counted = 0;
    // The subscription is kept in a variable so that it is still there when the events are
    // dispatched below.
    const auto quest = engine::Events::Subscribe<TaskRenewEventArgs>([&](const TaskRenewEventArgs& done) {
        for (const FireTaskConditionDto& one : done.FireTaskConditionDtos)
            if (one.taskEnum == TaskEnums::GuildQuestArtifactChestsOpenPack) counted += one.condition;
    });
    Draw(10);
    // The sum is read after this, as the events of the draw are delivered here.
    engine::Events::Dispatch();
    CHECK(counted == 10);
}

TEST_CASE("who can't pay draws nothing") {
    const Player player;
    MaterialDataManager::AddMaterialCount(EnumMaterial::RelicScroll, 9);
    const LotteryReturnDto drawn = Draw(10);
    CHECK(drawn.Missing);
    CHECK_FALSE(drawn);
    // One scroll is missing for ten draws, and none is taken: there is no smaller draw instead.
    CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::RelicScroll) == 9);
}

TEST_CASE("the lucky wheel's free spin is a gift to newcomers, its advert comes each day") {
    const Player player;
    using enum ExtractionMethod;
    SetDay(0);
    MaterialDataManager::AddMaterialCount(EnumMaterial::LuckyRaffleTicket, 1);
    for (const ExtractionMethod next : {Free, Ticket, Ad}) {
        CHECK(WheelController::Info(1).NextMethod() == next);
        const LotteryReturnDto drawn = Spin(next);
        CHECK(drawn.WheelProbabilityId > 0);
        // Puts the number of tickets right for the next round: 1 after the free spin, so that
        // Ticket comes next, and 0 after the others. Without this a ticket won by chance would
        // change the order.
        MaterialDataManager::SetMaterialCount(EnumMaterial::LuckyRaffleTicket, next == Free);  // it may have won some
    }
    CHECK(WheelController::Info(1).NextMethod() == Diamond);
    for (const ExtractionMethod spent : {Free, Ticket, Ad}) CHECK(Spin(spent).Missing);
    SetDay(1);
    // A new day brings back the advert but not the free spin.
    CHECK(Spin(Free).Missing);
    CHECK(Spin(Ad));
    ServerTimeComponent::Reset();
}

TEST_CASE("spins of a week open boxes, each once, and then the count begins anew") {
    const Player player;
    SetDay(0);
    const std::int64_t end = WheelController::BoxesEndAt(1);
    const std::int64_t left = end - ServerTimeComponent::GetMillisecondTimestamp();
    CHECK(left > 0);
    CHECK(left <= 7 * 86'400'000);
    MaterialDataManager::SetMaterialCount(EnumMaterial::LuckyRaffleTicket, 19);
    Spin(ExtractionMethod::Ticket);
    // Filled up again, as the first spin took a ticket and may have won others.
    MaterialDataManager::SetMaterialCount(EnumMaterial::LuckyRaffleTicket, 19);
    // One spin so far, and the first box needs 5.
    CHECK_FALSE(WheelController::Boxes(1).HasReward());
    Spin(ExtractionMethod::Ticket, 10);
    CHECK(WheelController::Boxes(1).reached() == 11);
    CHECK(TakeBoxes() == 2);  // for 5 and for 10
    CHECK(TakeBoxes() == 0);
    SetDay(7);
    CHECK(WheelController::Boxes(1).reached() == 0);
    // The new period ends exactly one week after the old one, whenever it is first asked for.
    CHECK(WheelController::BoxesEndAt(1) == end + 7 * 86'400'000);
    MaterialDataManager::SetMaterialCount(EnumMaterial::LuckyRaffleTicket, 10);
    Spin(ExtractionMethod::Ticket, 10);
    // Exactly 10 spins are enough for the box at 10, and the boxes taken last week can be taken
    // again.
    CHECK(TakeBoxes() == 2);
    ServerTimeComponent::Reset();
}

TEST_CASE("a gala that comes again finds its wheel as on the first day") {
    const Player player;
    MemberWheelBoxRecord boxes;
    // The record is stored for event 10 but asked for by act 43, so the controller has to find the
    // one from the other. The five stored spins are what gives the free chance, and the reset
    // takes it away.
    boxes.EventId = 10;
    boxes.WheelTime = 5;
    WheelDataManager::SetMemberWheelBoxRecord(boxes);
    CHECK(WheelController::HasFreeChanceByAct(43));
    WheelController::ResetWheelByAct(43);
    CHECK_FALSE(WheelController::HasFreeChanceByAct(43));
}

TEST_CASE("what the server says of a wheel holds until it says something else") {
    const Player player;
    auto& wheels = GetData<DataSettingWheel>();
    // The first row is closed and its price of 5 is ignored. The open row names no price for one
    // spin, so the table's 30 stays, while its 50 for ten spins replaces 270. The high sequence
    // moves probability row 1 from the front to the back.
    wheels.LoadRemoteConfig({{.wheelId = 1, .status = 0, .gemOne = 5}, {.wheelId = 1, .status = 1, .gemTen = 50}},
                            {{.id = 1, .probability = 0.5, .sequence = 99}});
    CHECK(WheelController::Info(1).Gem4One == 30);  // the row that opens it counts
    CHECK(WheelController::Info(1).Gem4Ten == 50);
    CHECK(WheelController::GetWheelProbability(1).back().Row->Id == 1);
    // An empty configuration takes back all that the former one changed: price, order and
    // probability.
    wheels.LoadRemoteConfig({}, {});
    CHECK(WheelController::Info(1).Gem4Ten == 270);
    CHECK(WheelController::GetWheelProbability(1).front().Row->Id == 1);
    CHECK(WheelController::GetWheelProbability(1).front().Probability == doctest::Approx(0.004));
}

TEST_CASE("the server says when a limited chest is open and what it holds, and its page adds up") {
    const Player player;
    // The count is used as milliseconds, both for the limits of the chest and for the clock below.
    const std::int64_t day = 86'400'000, open = DateTimeUtility::Parse("2026-05-07").time_since_epoch().count();
    GetData<DataSettingWheel>().LoadRemoteConfig(
        {{.wheelId = 5, .status = 1, .startMs = open, .endMs = open + 4 * day}},
        {{.id = 56, .randomRewards = "1071105&1&Equip#1071205&1&Equip"}});
    // Days after the opening: the first moment belongs to the open time, the last one, after 4
    // days, no longer does.
    for (const auto& [after, isOpen] : {std::pair(-1, false), {0, true}, {3, true}, {4, false}}) {
        ServerTimeComponent::SetServerTime(DateTime(std::chrono::milliseconds(open + after * day)));
        CHECK(WheelController::Info(5).Enabled == isOpen);
    }
    // The loop left the clock at the end, where the chest is closed, so it goes back to the
    // opening.
    ServerTimeComponent::SetServerTime(DateTime(std::chrono::milliseconds(open)));
    CHECK(WheelController::Info(5).ObtainsAfter == std::map<int, int>{{53, 10}, {56, 40}});

    const RewardProbabilityPageVo page = WheelController::GetProbabilityPageData(5);
    REQUIRE(page.RewardGroups.size() == 5);
    CHECK(page.RewardGroups[0].EquipQuality == EquipmentQualityEnum::LEGEND);
    CHECK(page.RewardGroups[0].SuperEnum == EquipSuperEnum::S);
    CHECK(page.RewardGroups[0].Items.size() == 2);
    float total = 0;
    for (const RewardGroupVo& group : page.RewardGroups) {
        float items = 0;
        for (const RewardProbItemVo& item : group.Items) items += item.Probability;
        // Probabilities are percentages of the whole page and not of their group, so the items of
        // a group add up to its share and all of them to 100.
        CHECK(items == doctest::Approx(group.GroupProbability));
        total += items;
    }
    CHECK(total == doctest::Approx(100));
    ServerTimeComponent::Reset();
}
