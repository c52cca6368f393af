/*
 * Makes wishes at the fountain and checks what they cost, what they bring and what is stored, also
 * across restarts and broken writes. Fountain prepares the building, the talents and the purse,
 * and its Wish runs one summon to its end. A drawn blessing goes straight to an empty place or
 * waits for the player, and while something waits the next wish is refused, so tests that wish
 * repeatedly call Discard in between. The counters for luck and belief are stored in
 * SlimeTownBuffs, where tests set them to get close to a limit.
 */
#include "data/player/town/FountainWish.h"

#include <doctest/doctest.h>

#include "data/player/materials/MaterialSync.h"
#include "data/player/rewards/Grant.h"
#include "data/player/talents/Talents.h"
#include "data/player/town/HolySpringBuffController.h"
#include "data/tables/town/DataSlimeTownBuff.h"
#include "store/GiftShop.h"

using namespace kelvrax;
using Rules = HolySpringBuffController;

namespace {

constexpr int Water = 84014, Tear = 84016;

struct Fountain : GiftShop {
    explicit Fountain(int level = 3) {
        MemberDataManager::SetOneSlimeTown(
            {.SlimeTownId = 103, .TownLv = level, .TownStatus = SlimeTownStatusEnum::UNLOCK});
        MemberDataManager::CompleteTalents();
        Grant gift({});
        for (const int water : {Water, Tear}) gift.Add(water, 1000);
        gift.Add(EnumMaterial::gold, 100'000'000);
        gift.Commit();
        HttpPeer::Settle();
    }
    static engine::Task<> Summon(int spring, int wishes, DrawnBlessings* result) {
        const DrawnBlessings drawn = co_await FountainWish::Summon(spring, 1, wishes);
        *result = drawn;
    }
    // A refused wish leaves the result empty, which reads as false. An exception from the summon
    // passes through to the caller, which the test with the broken writes relies on.
    static DrawnBlessings Wish(int spring, int wishes = 1) {
        DrawnBlessings drawn;
        Run(Summon(spring, wishes, &drawn));
        return drawn;
    }
    static std::int64_t Owned(int material) { return Wallet::Balance(material); }
};

// The quality is stored as text, so it is compared with a string and not with a number.
bool IsForGood(const SlimeTownBuffDetail& buff) {
    return buff.BuffQuality == "60";
}

}  // namespace

TEST_CASE("the goddess grants a blessing for good in the thirtieth wish, at the latest") {
    const Fountain fountain;
    int since = 0, granted = 0;
    for (int wish = 0; wish < 70; ++wish) {
        const DrawnBlessings drawn = Fountain::Wish(3);
        REQUIRE(drawn);
        FountainWish::Discard();
        since = IsForGood(drawn.Buffs[0]) ? 0 : since + 1;
        // After a wish without a permanent blessing since is at least 1, so 0 means that this very
        // wish granted one.
        granted += since == 0;
        CHECK(SlimeTownBuffs::Get().SummonCount == since);
        // 29 wishes in a row may go without, the next one may not.
        REQUIRE(since < 30);
    }
    CHECK(static_cast<int>(SlimeTownBuffs::Get().PermanentBuffs.size()) == granted);

    SlimeTownBuffs::Change([](SlimeTownBuffDto& town) { town.SummonCount = 25; });
    const auto ten = Fountain::Wish(3, 10).Buffs;
    // With 25 wishes counted, the fifth of these ten is the thirtieth, so a permanent blessing has
    // to be among the first five.
    CHECK(std::ranges::count_if(ten.begin(), ten.begin() + 5, IsForGood) > 0);
    // Counting starts again at the permanent blessing, even in the middle of a ten. If the first
    // one was it and no other followed, 9 are counted.
    CHECK(SlimeTownBuffs::Get().SummonCount < 10);
    // 70 single wishes and one of ten make 80, at 2 tears each.
    CHECK(Fountain::Owned(Tear) == 1000 - 2 * 80);
}

TEST_CASE("blessings that run out raise talents that the player has") {
    const Fountain fountain;
    for (int time = 0; time < 10; ++time) {
        for (const SlimeTownBuffDetail& buff : Fountain::Wish(1, 10).Buffs)
            CHECK(MemberDataManager::Talents::Has(buff.TalentId));
        FountainWish::Discard();
    }
}

TEST_CASE("what was paid for is there after a restart, and waits until the player has decided") {
    Fountain fountain;
    const DrawnBlessings first = Fountain::Wish(1);
    CHECK_FALSE(FountainWish::Waiting());  // its place was empty
    CHECK(SlimeTownBuffs::Get().DicSlimeTownBuff.at(1).BuffUid == first.Buffs[0].BuffUid);

    const DrawnBlessings ten = Fountain::Wish(1, 10);
    fountain.Reopen();
    REQUIRE(FountainWish::Waiting().Buffs.size() == 10);
    // One wish and then ten, at 2 waters each, leave 978. The refused wish below must not change
    // that.
    CHECK(Fountain::Owned(Water) == 1000 - 2 * 11);
    CHECK_FALSE(Fountain::Wish(1));  // the next one has to wait
    CHECK(Fountain::Owned(Water) == 1000 - 2 * 11);

    const std::string before = ServerTimeComponent::GetServerTimeStr();
    // Each pair is a place and what becomes of it: place 1 is cleared, place 2 gets the drawn
    // blessing with index 7, counted from 0, and place 3 stays as it is, which is empty. One
    // placed blessing remains.
    FountainWish::Keep({{1, FountainWish::Empty}, {2, 7}, {3, FountainWish::Stays}});
    fountain.Reopen();
    const auto& placed = SlimeTownBuffs::Get().DicSlimeTownBuff;
    REQUIRE(placed.size() == 1);
    CHECK(placed.at(2).BuffUid == ten.Buffs[7].BuffUid);
    CHECK(placed.at(2).SlotId == 2);
    CHECK(placed.at(2).SummonDate >= before);
    CHECK_FALSE(FountainWish::Waiting());
}

TEST_CASE("a game that ends in the middle of a wish has taken the payment and brought the blessing, or neither") {
    Fountain fountain;
    int write = 0;
    for (DrawnBlessings drawn; !drawn;) {
        // Each round breaks off one write later than the round before, until a blessing survives
        // the restart. That way every write up to that point gets its turn as the last one.
        GiftShop::EndAtWrite(++write);
        try {
            drawn = Fountain::Wish(1);
        } catch (const std::exception&) {
        }
        GiftShop::EndAtWrite(0);
        fountain.Restart();
        MaterialDataManager::InitMaterial();
        // The balances can be compared once both collections are empty, as until then a payment
        // may still be on its way back. The sync is driven by hand, on every 20th poll.
        REQUIRE(HttpPeer::WaitFor([ticks = 0]() mutable {  // what was taken for nothing goes back
            if (++ticks % 20 == 0) MaterialSync::Instance().OnTick();
            return Collection<AssetChangeHisDto>::All().empty() && Collection<OpenSpendDto>::All().empty();
        }));
        const bool has = !SlimeTownBuffs::Get().DicSlimeTownBuff.empty();
        // A round without a blessing has to end with the full 1000, which is also what the next
        // round starts from.
        CHECK(Fountain::Owned(Water) == (has ? 998 : 1000));
        CHECK((Fountain::Owned(EnumMaterial::gold) < 100'000'000) == has);
        if (has) break;
        REQUIRE(write < 100);
    }
    // At least the first three places to break off must have left no blessing, or the loop would
    // have tested next to nothing.
    CHECK(write > 3);
}

TEST_CASE("who can't pay for a wish keeps everything") {
    const Fountain fountain;
    MemberDataManager::SubtractMemberCoin(Fountain::Owned(EnumMaterial::gold));
    CHECK_FALSE(Rules::CanSummonBuff());
    CHECK_FALSE(Fountain::Wish(3));
    // The tears would have been enough, but the gold is gone. A price of two materials is taken
    // whole or not at all.
    CHECK(Fountain::Owned(Tear) == 1000);
    CHECK(SlimeTownBuffs::Get().BeliefValue == 0);
}

TEST_CASE("no blessing for good grows beyond its limit, and without any left others come") {
    const Fountain fountain;
    const auto& rows = GetData<DataSlimeTownBuff>().GetAllPermanentBuffs();
    std::vector<SlimeTownBuffDetail> all;
    for (const DRSlimeTownBuff* row : rows)
        all.push_back({.BuffId = row->Id, .TalentId = row->TalentId, .Value = static_cast<float>(row->LimitValue)});
    const SlimeTownBuffDetail attack = all[0];
    // All permanent blessings are at their limit except the first, which has 0.01 left. With 29
    // wishes counted the next one must be permanent, so it can be no other than this one, and its
    // value is cut to the 0.01 that still fits.
    all[0].Value -= 0.01f;
    MemberDataManager::SetSlimeTownPermanentBuffs(all);
    SlimeTownBuffs::Change([](SlimeTownBuffDto& town) { town.SummonCount = 29; });
    const DrawnBlessings last = Fountain::Wish(3);
    CHECK(last.Buffs[0].BuffId == attack.BuffId);
    CHECK(last.Buffs[0].Value == doctest::Approx(0.01));
    CHECK(last.Buffs[0].BuffDesc == "Attack+1%");

    CHECK(Rules::IsPermanentBuffsReachedCap());
    SlimeTownBuffs::Change([](SlimeTownBuffDto& town) { town.SummonCount = 29; });
    CHECK_FALSE(IsForGood(Fountain::Wish(3).Buffs[0]));
    // With no permanent blessing left to give, the count runs on past 29 and is not set back.
    CHECK(SlimeTownBuffs::Get().SummonCount == 30);
    MemberDataManager::SetSlimeTownPermanentBuffs({});
    CHECK_FALSE(Rules::IsPermanentBuffsReachedCap());
}

TEST_CASE("wishes add to the belief, as far as the fountain lets it grow") {
    const Fountain fountain(1);
    const auto needed = [](int level) { return Rules::GetSpringBeliefLevel(1, level).MaxBeliefValue; };
    const int most = Rules::MaxBeliefLevel();
    REQUIRE(most > 2);
    SlimeTownBuffs::Change([&](SlimeTownBuffDto& town) { town.BeliefValue = needed(1) - 5; });
    Fountain::Wish(1);
    CHECK(MemberDataManager::GetSlimeTownBeliefLevel() == 2);
    // A wish at this spring adds 10. Starting 5 short of the next level, 5 fill it up and the
    // other 5 carry over.
    CHECK(SlimeTownBuffs::Get().BeliefValue == 5);
    SlimeTownBuffs::Change([&](SlimeTownBuffDto& town) {
        town.BeliefLevel = most - 1;
        // One short of the top level, so the first wish reaches it and the surplus is dropped. The
        // second wish starts at the top and must add nothing.
        town.BeliefValue = needed(most - 1) - 1;
    });
    for (int wish = 0; wish < 2; ++wish) {
        FountainWish::Discard();
        Fountain::Wish(1);
        CHECK(MemberDataManager::GetSlimeTownBeliefLevel() == most);
        CHECK(SlimeTownBuffs::Get().BeliefValue == 0);
    }
}
