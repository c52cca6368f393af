/*
 * Runs purchases on a simulated disk that refuses writes or loses power, and compares what is
 * stored with what the calls reported. The first two tests move the fault one write further in
 * each round, until a round ends without reaching it. The third separates data stored only to be
 * shown, which holds even when the disk refuses it, from purchases, which must fail then.
 */
#include "FaultyDisk.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"
#include "framework/storage/StoreNowOrLater.h"
#include "framework/storage/StoredRecord.h"

using namespace kelvrax;

namespace {

// Payment and Goods go to separate collections within one transaction, so a half-stored purchase
// shows up as two different counts.
struct Payment : StoredRecord {
    static constexpr const char* Stored = "Test_Payments";
    std::string text = std::string(3000, 'x');  // crosses pages
    FIELDS_AFTER(StoredRecord, text)
};
struct Goods : StoredRecord {
    static constexpr const char* Stored = "Test_Goods";
    std::string text = std::string(3000, 'x');
    FIELDS_AFTER(StoredRecord, text)
};

struct Offer : StoredRecord {
    static constexpr const char* Stored = "Test_Offers";
    int price = 0;
    FIELDS_AFTER(StoredRecord, price)
};

// True means that the transaction was reported as stored. The tests add this result to their count
// as 0 or 1.
bool Buy() {
    return DBComponent::DoSaveInTrans([] {
        Payment payment;
        DBComponent::Insert(payment);
        Goods goods;
        DBComponent::Insert(goods);
    });
}

// How much was bought; both sides always agree.
int Bought() {
    const std::size_t payments = DBComponent::FindAll<Payment>().size();
    REQUIRE(DBComponent::FindAll<Goods>().size() == payments);
    // The data version rises by one with each stored purchase and must not move with a refused
    // one.
    REQUIRE(DBComponent::GetDataVersion() == static_cast<int>(payments));
    return static_cast<int>(payments);
}

}  // namespace

TEST_CASE("A disk that refuses any single write, or all from then on, takes nothing away, and play goes on after it") {
    FaultyDisk disk;
    for (const FaultyDisk::Fault fault : {FaultyDisk::Once, FaultyDisk::Full}) {
        int write = 0;
        // The loop ends after the first round in which the fault didn't strike, when "write" lies
        // beyond the last write of the three purchases.
        for (bool happened = true; happened; ++write) {
            CAPTURE(fault);
            CAPTURE(write);
            PlayerFile file;
            REQUIRE(Buy());
            disk.Set(fault, write);
            int bought = 1;
            for (int i = 0; i < 3; ++i) bought += Buy();
            happened = disk.Happened();
            disk.Set(FaultyDisk::None);
            // Compared before reopening, to show that a refused purchase left nothing behind in
            // the running game either. The check after Reopen then asks the file.
            REQUIRE(Bought() == bought);
            REQUIRE(Buy());
            file.Reopen();
            REQUIRE(Bought() == bought + 1);
        }
        // Guards against a loop that ends early because the fault never struck.
        CHECK(write > 10);
    }
}

TEST_CASE("A power cut at any write loses nothing that was called stored") {
    FaultyDisk disk;
    int write = 0;
    for (bool happened = true; happened; ++write) {
        for (unsigned seed = 0; seed < 4; ++seed) {
            CAPTURE(write);
            CAPTURE(seed);
            PlayerFile file;
            REQUIRE(Buy());
            disk.Set(FaultyDisk::PowerCut, write);
            int bought = 1;
            for (int i = 0; i < 3; ++i) bought += Buy();
            // The seed is used only after this, so the four rounds for one write agree on whether
            // the cut happened, and the last may decide for the outer loop.
            happened = disk.Happened();
            DBComponent::Close();
            disk.StartAgain(seed);
            file.Reopen();
            const int left = Bought();
            // A purchase reported as stored must survive. One cut off in its last step may be
            // there although Buy returned false, so with two reported successes in the loop, 3 or
            // 4 are allowed.
            REQUIRE(left >= bought);
            REQUIRE(left <= bought + 1);  // the answer to the last one came too late
            REQUIRE(Buy());
        }
    }
    CHECK(write > 10);
}

TEST_CASE("What is stored because somebody looks holds at once; what is paid for waits, and takes it along") {
    FaultyDisk disk;
    for (const auto fault : {FaultyDisk::None, FaultyDisk::Once, FaultyDisk::Full, FaultyDisk::ReadOnly}) {
        for (const bool isKnown : {false, true}) {  // the collection, in the file
            CAPTURE(fault);
            CAPTURE(isKnown);
            PlayerFile file;
            int bought = Buy();
            const auto look = [] {
                StoreToShow([] {
                    DBComponent::DeleteAll<Offer>();
                    Offer offer;
                    DBComponent::Insert(offer);
                });
                return DBComponent::FindAll<Offer>().size();
            };
            if (isKnown) look();
            disk.Set(fault);
            // Each look deletes the old offer and inserts a new one, so the count is one whether
            // or not the disk took it.
            for (int i = 0; i < 2; ++i) CHECK(look() == 1);
            CHECK(std::ranges::count(DBComponent::QueryVesselSystemCols(), Offer::Stored) == 1);  // for a whole copy
            CHECK(DBComponent::DoSaveInTrans([] {}, false));  // there is nothing to store
            const bool paid = Buy();
            // This relies on the order of the enumerators: None and Once come before Full,
            // ReadOnly doesn't.
            CHECK(paid == (fault < FaultyDisk::Full));
            bought += paid;
            CHECK(DBComponent::FindAll<Offer>().size() == 1);
            disk.Set(FaultyDisk::None);
            // The first purchase on the working disk must also write the offer that was waiting.
            // The count after Reopen proves it, as it comes from the file.
            bought += Buy();
            file.Reopen();
            CHECK(DBComponent::FindAll<Offer>().size() == 1);
            CHECK(DBComponent::FindAll<Goods>().size() == static_cast<std::size_t>(bought));
        }
    }
}
