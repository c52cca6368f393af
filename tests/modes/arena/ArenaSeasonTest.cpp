/*
 * Tells the arena's season what a server would answer and checks what it makes of it: phases,
 * remembered teams and rivals, the pass, the order of slimes in a duel, and tickets. Fighter's
 * Begin starts a season with given points and At moves the server's time, counted from a fixed
 * moment. ArenaSeason is one shared instance, so a case that calls Begin again shows what survives
 * within a season and what ends with it.
 */
#include "modes/arena/ArenaSeason.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/slimes/Slimes.h"
#include "framework/ServerTimeComponent.h"
#include "modes/arena/ArenaPass.h"
#include "modes/arena/ArenaTickets.h"
#include "modes/arena/SlimeChoicePvpChallengeHandler.h"
#include "store/DeliverGoodsUtility.h"

using namespace kelvrax;

namespace {

// In milliseconds: 24 * 60 * 60 * 1000.
constexpr std::int64_t Day = 86'400'000;

struct Fighter : Player {
    ArenaSeason& arena = ArenaSeason::Instance();
    const std::int64_t now = 1'778'000'000'000;

    Fighter() { At(0); }
    // The server's time is shared by all tests, so it must not stay at this fixture's date.
    ~Fighter() { ServerTimeComponent::Reset(); }
    void At(std::int64_t later) {
        ServerTimeComponent::SetServerTime(DateTime(std::chrono::milliseconds(now + later)));
    }

    // Battle, freeze and settlement last one day each. The 20 pass points lie between the 10 of
    // the first layer and the 50 of the second, so only the first can be claimed.
    void Begin(std::int64_t season, std::int64_t points, int slimes = 2) {
        InitUserArchiveResp told;
        told.arenaSchedule = {.arenaId = season,
                              .battleStartTime = now,
                              .battleEndTime = now + Day,
                              .freezeEndTime = now + 2 * Day,
                              .settlementEndTime = now + 3 * Day};
        told.arenaSchedule->passDto = {
            "1001&5", "1001&9", {{1, 10, "1001&1", "1001&2", "1001&4"}, {2, 50, "1001&10", "1001&20", "1001&40"}}};
        told.arenaUserArchive = {.arenaId = season, .points = points};
        told.rankConfig = {.rankLevel = 4, .rankArenaEnum = "SteelArena", .minPoints = 100, .maxPoints = 300};
        told.rankConfig->deployableSlimeCount = slimes;
        told.passPoint = 20;
        arena.SetCachedUserArchive(told);
    }
};

}  // namespace

TEST_CASE_FIXTURE(Fighter, "a season has its phases, and the player a way to the next arena") {
    CHECK(arena.DeployableSlimeCount() == 1);
    CHECK(arena.CurrentRankEnum() == RankArenaEnum::BedrockArena);
    CHECK_FALSE(arena.IsValid());
    CHECK(arena.TimeText(false).empty());

    Begin(8, 150);
    // The end of a phase already belongs to the next one: a second before Day it is still Battle,
    // at Day it is Freeze.
    const std::tuple<std::int64_t, std::string_view, std::string_view, std::string_view> phases[] = {
        {Day - 1000, ArenaSeason::Battle, "Ends in:", "Ends in:"},
        {Day, ArenaSeason::Freeze, "Game Locked:", "Ends in:"},
        {2 * Day, ArenaSeason::Settlement, "Settlement Timer:", "Settlement Timer:"},
        {3 * Day, EventRun::Over, "", ""}};
    for (const auto& [at, phase, inside, outside] : phases) {
        At(at);
        CHECK(arena.Phase() == phase);
        CHECK(arena.TimeText(false) == inside);
        CHECK(arena.TimeText(true) == outside);
    }
    // The arena reaches from 100 to 300 points, so 150 gives 50 / 200 = 0.25, while points outside
    // are held at 0 and 1.
    const std::pair<std::int64_t, float> ways[] = {{150, 0.25f}, {90, 0}, {400, 1}};
    for (const auto& [points, way] : ways) {
        Begin(8, points);
        CHECK(arena.CurrentRankPointSlider() == way);
    }
}

TEST_CASE_FIXTURE(Fighter, "what is remembered belongs to one season, and the team to an arena that has room for it") {
    Begin(7, 150);
    arena.RememberRank();
    arena.SetSlimeSelections({MultiTowerSelectDataDto(), MultiTowerSelectDataDto()});
    // Only the last five rounds are excluded, so {1, 2} drops out of these six. Player 2 is still
    // in the list, through the last round.
    for (const std::vector<std::int64_t>& round : {std::vector<std::int64_t>{1, 2}, {3}, {4}, {5}, {6}, {2, 7}})
        arena.SetMatchablePlayersId(round);
    CHECK(arena.GetExcludedPlayerIds() == std::vector<std::int64_t>{3, 4, 5, 6, 2, 7});
    CHECK(arena.MatchablePlayersId().size() == 2);
    CHECK(arena.LastRankLevel() == 4);
    CHECK(arena.SlimeSelections().size() == 2);
    // The same season, but with room for one slime: the team of two is dropped whole and not cut
    // down.
    Begin(7, 150, 1);
    CHECK(arena.SlimeSelections().empty());
    Begin(8, 150);
    CHECK(arena.LastRankLevel() == 0);
    CHECK(arena.MatchablePlayersId().empty());
}

TEST_CASE_FIXTURE(Fighter, "who is left of the last team stands in the first places, which are always shown") {
    constexpr int Gone = 103, Left = 104;
    Begin(7, 150);
    // Only this slime is unlocked, so the other one falls out of the team, and this one moves from
    // place 2 to 1.
    MemberDataManager::SetTowerInfoById(Left, [](TowerDataDto& slime) { slime.Unlock = true; });
    arena.SetSlimeSelections({{{}, Gone, 1, "Pvp"}, {{}, Left, 2, "Pvp"}});
    const auto team = SlimeChoicePvpChallengeHandler({}).GetSelectedTower();
    REQUIRE(team.size() == 1);
    CHECK(team.front().TowerId == Left);
    CHECK(team.front().EquipIndex == 1);
}

TEST_CASE_FIXTURE(Fighter, "the pass gives each layer once, and what an order has opened closes with its refund") {
    Begin(8, 150);
    const Ladder pass = ArenaPass::Rewards();
    CHECK(pass.Due() == std::vector<Ladder::Claim>{{1, 0}});
    const StoreData premium = *GetData<DataStore>().GetData(EnumStore::PvpPassPremium);
    const PaidGoods order{premium, "o1"};
    DBComponent::Transaction([&] { DeliverGoodsUtility::Give(order); });
    // A claim is a layer and a column. The order opens the second column of layer 1, while the
    // first remains due until it is recorded.
    CHECK(pass.Due() == std::vector<Ladder::Claim>{{1, 0}, {1, 1}});
    // Due() is called once, before the loop, so recording a claim doesn't change the list being
    // walked.
    for (const Ladder::Claim& claim : pass.Due()) pass.record(claim);
    CHECK_FALSE(pass.HasReward());
    // Neither the bought column nor the recorded claims reach into season 9; both are there again
    // when season 8 is back.
    Begin(9, 150);
    CHECK(pass.Due() == std::vector<Ladder::Claim>{{1, 0}});
    Begin(8, 150);
    DBComponent::Transaction([&] { engine::Registry<SoldGoods>::Find("Pvp_Pass")->undo(order); });
    CHECK_FALSE(ArenaPass::HasUnlocked(PvpPassTier::Premium));
    DBComponent::Transaction([&] { DeliverGoodsUtility::Give({premium, "o2"}); });
    // The refund has also taken back the claim in the bought column, so a new order makes it due
    // again. The claim in the free column stays recorded.
    CHECK(pass.Due() == std::vector<Ladder::Claim>{{1, 1}});

    ArenaSchedule unknown = arena.CurrentSeasonInfo();  // the order waits until the pass can give what it promised
    unknown.passDto.reset();
    arena.SetSeason(unknown);
    CHECK_THROWS(DBComponent::Transaction([&] { DeliverGoodsUtility::Give({premium, "o3"}); }));
}

TEST_CASE_FIXTURE(Fighter, "both sides of a duel send as many slimes, in their order") {
    const auto team = [](std::initializer_list<int> places) {
        std::vector<PresetTowerDataDto> slimes;
        for (const int place : places) slimes.push_back({.socketId = place, .towerId = 100 + place});
        return slimes;
    };
    ChallengeResp answer;
    answer.firstWaveMonsterLevel = 7;
    answer.presetDefender = PresetAAllDataDto{.presetSlimeDefender = rec::ToJson(team({2, 0, 5}))};
    const PvpGameConfig config = answer.ToPvpGameConfig({.presetSlimeDefender = team({3, 1})}, {});
    const auto& theirs = config.presetDefender.presetSlimeDefender;
    // Their places 2, 0 and 5 are sorted to 0, 2 and 5 and cut to two, since the attacker sends
    // only two. The slimes left are 100 and 102, and their places are numbered anew as 0 and 1.
    REQUIRE(theirs.size() == 2);
    CHECK(theirs[0].towerId == 100);
    CHECK(theirs[1].towerId == 102);
    CHECK(theirs[1].socketId == 1);
    CHECK(config.presetAttacker.presetSlimeDefender[0].towerId == 101);
    CHECK(config.HpLevel() == 7);
}

TEST_CASE_FIXTURE(Fighter, "tickets of one day get dearer, and one refresh a day is free") {
    CHECK(ArenaTickets::FreeRefreshes() == 1);
    ArenaTickets::TakeFreeRefresh();
    CHECK(ArenaTickets::FreeRefreshes() == 0);
    At(Day);
    CHECK(ArenaTickets::FreeRefreshes() == 1);

    // The first number is how many tickets are bought, the second how many the day already has.
    // Buying none costs nothing, the 15th alone costs 150, and 15 from the start cost 1200.
    CHECK(ArenaTickets::GetTotalPriceForTickets(0, 3) == 0);
    CHECK(ArenaTickets::GetTotalPriceForTickets(3, 2) == 120);
    CHECK(ArenaTickets::GetTotalPriceForTickets(1, 14) == 150);
    CHECK(ArenaTickets::GetTotalPriceForTickets(15, 0) == 1200);
}
