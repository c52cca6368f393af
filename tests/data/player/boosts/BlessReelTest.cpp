/*
 * Spins the two blessing reels on a test server with a clock that the tests set. A spin is free
 * once a day, after which a reel with a price takes gems and one without refuses. What was won
 * shows up as a privilege with the reel as its source and lasts until the day ends. Midnight
 * during a spin, the fixed slot of a day and the choice of slots have tests of their own.
 */
#include "data/player/boosts/BlessReel.h"

#include <doctest/doctest.h>

#include "data/player/boosts/Privileges.h"
#include "data/player/equipment/InscriptionController.h"
#include "store/GiftShop.h"

using namespace kelvrax;

namespace {

struct Spinner : GiftShop {
    Spinner() { GoTo("2026-12-16 10:00:00"); }
    static void GoTo(const char* time) { ServerTimeComponent::SetServerTime(DateTimeUtility::Parse(time)); }
    // Starts a spin, lets the clock jump while its request is still open if a time is given, and
    // then settles the server. The stop is returned by value once the spin has written to it.
    static BlessReel::Stop Spin(const BlessReel& reel, const char* meanwhile = nullptr) {
        BlessReel::Stop stop;
        // Takes the reel and the target as parameters instead of capturing them: a coroutine
        // doesn't keep its lambda's captures alive, while both arguments outlive the spin.
        const auto spin = [](const BlessReel& from, BlessReel::Stop* at) -> engine::Task<> {
            const BlessReel::Stop stopped = co_await from.Spin(from.Slots());
            *at = stopped;
        };
        spin(reel, &stop).Start();
        if (meanwhile) GoTo(meanwhile);
        HttpPeer::Settle();
        return stop;
    }
    // Counts over the listed privilege types, as a spin may bless with a different one each time.
    static std::size_t InForce(const BlessReel& reel) {
        std::size_t all = 0;
        for (const PrivilegeType type :
             {PrivilegeType::GameGoldDropRate, PrivilegeType::GameMaterialDropRate,
              PrivilegeType::GameEquipmentDropRate, PrivilegeType::AdditionalAttribute, PrivilegeType::LuckIncrease,
              PrivilegeType::DailyShopDiscount, PrivilegeType::BlacksmithForgingCost, PrivilegeType::CrystalVeinYield,
              PrivilegeType::RuneRerollCost, PrivilegeType::SlimeCoreRerollCost})
            all += PrivilegeControl::GetEffectivePrivilegeDatas(type, reel.source).size();
        return all;
    }
};

}  // namespace

TEST_CASE("a reel blesses for the rest of the day, for free once, and with gems where it sells more") {
    const Spinner player;
    for (const BlessReel* reel : {&BlessReel::Christmas, &BlessReel::Gala}) {
        CAPTURE(std::string(reel->source));
        Spinner::GoTo("2026-12-16 10:00:00");
        CHECK(reel->Today(reel->Slots()) == -1);
        CHECK(Spinner::Spin(*reel).slot >= 0);
        CHECK_FALSE(reel->IsFree());
        CHECK(reel->Today(reel->Slots()) >= 0);
        CHECK(Spinner::InForce(*reel) == 1);

        const BlessReel::Stop poor = Spinner::Spin(*reel);
        CHECK(poor.slot == -1);
        // Missing gems are the reason just where gems could buy a spin. The reel without a price
        // refuses for good that day.
        CHECK(poor.isMissing == (reel->price > 0));
        MaterialDataManager::AddMaterialCount(EnumMaterial::gem, 60);
        HttpPeer::Settle();
        CHECK((Spinner::Spin(*reel).slot >= 0) == (reel->price > 0));
        // Holds for both reels: with a price of 0 the spin is refused and all 60 gems stay.
        CHECK(MaterialDataManager::GetMaterialCount(EnumMaterial::gem) == 60 - reel->price);
        // Still one: a second blessing takes the place of the first and doesn't add to it.
        CHECK(Spinner::InForce(*reel) == 1);

        Spinner::GoTo("2026-12-17 00:00:00");
        CHECK(reel->IsFree());
        CHECK(Spinner::InForce(*reel) == 0);
        // The next reel's second spin has to meet a player without gems.
        MaterialDataManager::SubtractMaterialCount(EnumMaterial::gem, 60);
        HttpPeer::Settle();
    }
}

TEST_CASE("a spin that was paid for at midnight leaves the new day its free one") {
    const Spinner player;
    // Uses up the free spin, so that the next one has to be paid for.
    Spinner::Spin(BlessReel::Gala);
    MaterialDataManager::AddMaterialCount(EnumMaterial::gem, 50);
    HttpPeer::Settle();
    CHECK(Spinner::Spin(BlessReel::Gala, "2026-12-17 00:00:01").slot >= 0);
    // The blessing counts for the day on which the spin ends, not the one on which it was paid.
    CHECK(Spinner::InForce(BlessReel::Gala) == 1);
    CHECK(BlessReel::Gala.IsFree());
}

TEST_CASE("everybody's free spin of a day stops on the same slot, and the reel still stands there later") {
    const Spinner player;
    for (const auto& [day, slot] : {std::pair("2026-12-16", 7), {"2026-12-17", 2}, {"2026-12-20", 8}}) {
        CAPTURE(day);
        Spinner::GoTo(day);
        // The expected slots are fixed for each date, so a change to how the day's slot is chosen
        // shows up here.
        CHECK(Spinner::Spin(BlessReel::Gala).slot == slot);
        CHECK(BlessReel::Gala.Today(BlessReel::Gala.Slots()) == slot);  // what slot 8 holds stands on slot 0, too
    }
}

TEST_CASE("a reel always has ten slots, of what the player can use") {
    const Spinner player;
    // Also checks the number of slots at each call, so the reel must stay at ten before and after
    // runes are unlocked.
    const auto has = [](int row) {
        const auto slots = BlessReel::Gala.Slots();
        CHECK(slots.size() == BlessReel::Count);
        return std::ranges::find(slots, row, &DRSettingPrivilege::Id) != slots.end();
    };
    constexpr int Gold = 201, Runes = 209;
    CHECK(has(Gold));
    CHECK_FALSE(has(Runes));
    // Reducing the cost of runes is of use just to those who have them, so its row joins the reel
    // from here on.
    RunesUnlocked.Set(true);
    CHECK(has(Runes));
}
