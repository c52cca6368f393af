/*
 * Exercises stored records on two small types, a single Purse and Goods found by their code.
 * Changes are made through functions that edit the record in place, alone or inside a transaction.
 * Versions of the file and the generation of a collection show how often something was really
 * written, and reopening shows what has lasted.
 */
#include "data/player/Records.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"

using namespace kelvrax;

namespace {

struct Purse : StoredRecord {
    static constexpr const char* Stored = "Test_Purse";
    std::int64_t Coins = 5;
    std::string Owner;
    FIELDS_AFTER(StoredRecord, Coins, Owner)
};

struct Good : StoredRecord {
    static constexpr const char* Stored = "Test_Good";
    std::string Code;
    int Count = 0;
    FIELDS_AFTER(StoredRecord, Code, Count)
};
using Goods = Records<&Good::Code>;

void AddGoods(const char* code, int count) {
    // Needs no check whether the good exists: a missing one starts from a count of 0.
    Goods::Change(code, [&](Good& good) { good.Count += count; });
}
void AddCoins(int count) {
    Single<Purse>::Change([&](Purse& purse) { purse.Coins += count; });
}

}  // namespace

TEST_CASE("records are found by their key, made when they are missing, and outlive a restart") {
    PlayerFile file;
    CHECK(Goods::Find("key").Count == 0);
    CHECK_FALSE(Goods::Has("key"));
    CHECK(PlayerFile::VersionsRaisedBy([] { AddGoods("key", 2); }) == 1);
    CHECK(PlayerFile::VersionsRaisedBy([] { AddGoods("key", 3); }) == 1);
    AddGoods("map", 1);
    CHECK(PlayerFile::VersionsRaisedBy([] { CHECK(Single<Purse>::Get().Coins == 5); }) == 0);  // reading writes nothing
    AddCoins(5);
    // A fresh record, whose assignment below replaces the inherited fields as well as the coins.
    // The stored purse must keep its identity all the same.
    Purse whole;
    whole.Coins = 15;
    Single<Purse>::Change([&](Purse& purse) { purse = whole; });  // it is still the same record
    file.Reopen();
    CHECK(Goods::Find("key").Count == 5);
    CHECK(Single<Purse>::Get().Coins == 15);
    CHECK(Goods::Remove("key"));
    // The second removal reports that there was nothing left to remove.
    CHECK_FALSE(Goods::Remove("key"));
    file.Reopen();
    CHECK_FALSE(Goods::Has("key"));
    CHECK(Goods::Find("map").Count == 1);

    const PlayerFile another;
    CHECK_FALSE(Goods::Has("map"));
    CHECK(Single<Purse>::Get().Coins == 5);
}

TEST_CASE("changes of one transaction see each other, are written once and vanish together") {
    const PlayerFile file;
    // Makes sure that the purse is stored, with its 5 coins, before its writes are counted.
    AddCoins(0);
    AddGoods("old", 1);
    const auto writes = [] { return StoredCollection::Of<Purse>().Generation(); };
    const std::int64_t before = writes();
    CHECK(PlayerFile::VersionsRaisedBy([&] {
              DBComponent::Transaction([&] {
                  for (int i = 0; i < 10; ++i) AddCoins(1);
                  CHECK(Single<Purse>::Get().Coins == 15);
                  AddGoods("new", 1);
                  // The ten changes above have cost one write together, not ten.
                  CHECK(writes() == before + 1);
                  AddCoins(1);
                  CHECK(DBComponent::FindOne<Purse>()->Coins == 16);  // also for whoever asks the file
                  AddCoins(1);
              });
          }) == 1);
    // One write for the first ten coins, one so that the file could answer 16, and one for the
    // last coin. The file's version still rises just once.
    CHECK(writes() == before + 3);

    const auto fail = [] { throw std::runtime_error("on purpose"); };
    DBComponent::Transaction([&] {
        AddCoins(100);
        CHECK_THROWS(DBComponent::Transaction([&] {
            AddCoins(1000);
            AddGoods("lost", 1);
            Goods::Remove("old");
            fail();
        }));
        // 17 coins from before and the 100 of the outer transaction. The inner one's 1000, its new
        // good and its removal are undone, but the outer goes on.
        CHECK(Single<Purse>::Get().Coins == 117);
        CHECK(Goods::Has("old"));
        CHECK_FALSE(Goods::Has("lost"));
        // A change that throws halfway leaves the record as it was, so the zero is never seen.
        CHECK_THROWS(Single<Purse>::Change([&](Purse& purse) {
            purse.Coins = 0;
            fail();
        }));
    });
    CHECK_THROWS(DBComponent::Transaction([&] {
        AddCoins(10000);
        fail();
    }));
    CHECK(Single<Purse>::Get().Coins == 117);
    // Memory and file must agree after the rollback.
    CHECK(DBComponent::FindOne<Purse>()->Coins == 117);
}
