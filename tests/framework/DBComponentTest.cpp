/*
 * Tests the record store against a real file: naming and opening it, changing typed records,
 * transactions, work put off until the commit, and raw documents. Most checks use the data
 * version, which VersionsRaisedBy compares before and after a step. Each test opens its own file,
 * and the ids expected later in a test depend on the inserts before them.
 */
#include "framework/storage/DBComponent.h"

#include <doctest/doctest.h>

#include "PlayerFile.h"

using namespace kelvrax;

namespace {

struct Pet : StoredRecord {
    static constexpr const char* Stored = "Test_Pet";
    std::string Name;
    std::int64_t Age = 0;
    FIELDS_AFTER(StoredRecord, Name, Age)
};

// An id of 0 lets the insert choose the next free one.
Pet Named(std::string name, std::int64_t age = 0, int id = 0) {
    Pet pet;
    pet._id = id;
    pet.Name = std::move(name);
    pet.Age = age;
    return pet;
}

// Joins name and id in the order that FindAll returns, such as "a1 b2 ", so one comparison covers
// content, ids and order.
std::string Names() {
    std::string names;
    for (const Pet& pet : DBComponent::FindAll<Pet>()) names += fmt::format("{}{} ", pet.Name, pet._id);
    return names;
}

}  // namespace

TEST_CASE("the player's file is named as asked for, in the save folder and nowhere else") {
    const TemporaryFolder folder;
    engine::SaveFolder::Set(folder.Path());
    // ".db" is added only where the name doesn't end in it already, in small or capital letters.
    for (const auto& [name, file] :
         std::map<std::string, std::string>{{"abc", "abc.db"}, {"kelvrax_42.db", "kelvrax_42.db"}, {"X.DB", "X.DB"}}) {
        DBComponent::Init(name);
        CHECK(std::filesystem::exists(folder / file));
    }
    DBComponent::Close();
    CHECK_THROWS(DBComponent::Init(""));
    CHECK_THROWS(DBComponent::Init("../abc"));
    // With no file open, even reading throws.
    CHECK_THROWS(DBComponent::FindAll<Pet>());
}

TEST_CASE(
    "records get the next free id, are found in its order, changed and deleted; each real change raises the version") {
    const PlayerFile file;
    Pet first = Named("a");
    Pet far = Named("far", 3, 70);
    std::vector<Pet> more = {Named("b"), Named("c", 3)};
    std::vector<Pet> none;
    CHECK(PlayerFile::VersionsRaisedBy([&] { CHECK(DBComponent::Insert(first) == 1); }) == 1);
    // With false as second argument the record is stored but the version stays.
    CHECK(PlayerFile::VersionsRaisedBy([&] { CHECK(DBComponent::Insert(far, false) == 70); }) == 0);
    // A list gives back the number stored, not an id, and raises the version once for all its
    // records.
    CHECK(PlayerFile::VersionsRaisedBy([&] { CHECK(DBComponent::Insert(more) == 2); }) == 1);
    // An empty list stores nothing and still raises the version.
    CHECK(PlayerFile::VersionsRaisedBy([&] { CHECK(DBComponent::Insert(none) == 0); }) == 1);
    // The next id follows the greatest one in use: after 70 come 71 and 72, not 2 and 3.
    CHECK(Names() == "a1 far70 b71 c72 ");
    CHECK(DBComponent::FindOne<Pet>()->Name == "a");
    CHECK(DBComponent::Find<Pet>([](const Pet& pet) { return pet.Age == 3; }).size() == 2);
    // Its id 70 is already stored.
    CHECK_THROWS(DBComponent::Insert(far));

    first.Name = "A";
    Pet unknown = Named("x", 0, 5);
    CHECK(PlayerFile::VersionsRaisedBy([&] { CHECK(DBComponent::UpdateOne(first)); }) == 1);
    CHECK(PlayerFile::VersionsRaisedBy([&] { CHECK_FALSE(DBComponent::UpdateOne(unknown)); }) == 0);
    // The change comes first and the filter second. "far" and "c" are 3 years old, so two records
    // change under one raise.
    CHECK(PlayerFile::VersionsRaisedBy([&] {
              CHECK(DBComponent::UpdateMany<Pet>([](Pet& pet) { pet.Name += "!"; },
                                                 [](const Pet& pet) { return pet.Age == 3; }) == 2);
          }) == 1);
    far.Name = "F";
    // Upsert returns true only when it inserts. Here id 70 exists and is replaced as a whole, so
    // the "!" added above is lost too.
    CHECK(PlayerFile::VersionsRaisedBy([&] { CHECK_FALSE(DBComponent::Upsert(far)); }) == 1);
    CHECK(PlayerFile::VersionsRaisedBy([&] { CHECK(DBComponent::Upsert(unknown)); }) == 1);
    // The order is that of the ids: x5 was stored last but stands second.
    CHECK(Names() == "A1 x5 F70 b71 c!72 ");

    CHECK(PlayerFile::VersionsRaisedBy([&] { CHECK(DBComponent::Delete<Pet>(5)); }) == 1);
    CHECK(PlayerFile::VersionsRaisedBy([&] { CHECK_FALSE(DBComponent::Delete<Pet>(5)); }) == 0);
    CHECK(DBComponent::DeleteMany<Pet>([](const Pet& pet) { return pet.Age == 3; }) == 2);
    CHECK(Names() == "A1 b71 ");
    CHECK(PlayerFile::VersionsRaisedBy([&] { CHECK(DBComponent::DeleteAll<Pet>() == 2); }) == 1);
    // Deleting from an empty collection changes nothing, so the version stays.
    CHECK(PlayerFile::VersionsRaisedBy([&] { CHECK(DBComponent::DeleteAll<Pet>() == 0); }) == 0);
    CHECK_FALSE(DBComponent::FindOne<Pet>());
}

TEST_CASE("a transaction is kept whole or not at all, and raises the version once") {
    const PlayerFile file;
    const auto insert = [](const char* name) {
        Pet pet = Named(name);
        DBComponent::Insert(pet);
    };
    const auto fail = [] { throw std::runtime_error("on purpose"); };
    CHECK(PlayerFile::VersionsRaisedBy([&] {
              CHECK(DBComponent::DoSaveInTrans([&] {
                  insert("a");
                  insert("b");
                  // The inner failure takes back only its own insert and doesn't reach the outer
                  // function, so a and b are stored.
                  DBComponent::DoSaveInTrans([&] {
                      insert("lost");
                      fail();
                  });
              }));
          }) == 1);
    CHECK(Names() == "a1 b2 ");
    // The other way round: the inner part succeeds, but the outer one fails afterwards and takes
    // "c" back with it.
    CHECK(PlayerFile::VersionsRaisedBy([&] {
              CHECK_FALSE(DBComponent::DoSaveInTrans([&] {
                  DBComponent::DoSaveInTrans([&] { insert("c"); });
                  fail();
              }));
              // No function counts as a failure; an empty one succeeds, and its false keeps the
              // version as it is.
              CHECK_FALSE(DBComponent::DoSaveInTrans(nullptr));
              CHECK(DBComponent::DoSaveInTrans([] {}, false));
          }) == 0);
    CHECK(Names() == "a1 b2 ");
}

TEST_CASE("what follows a transaction runs once it is stored, and not at all for the parts that were taken back") {
    const PlayerFile file;
    std::string told;
    // The text pointer is copied into the closure, because that may run long after tell has
    // returned.
    const auto tell = [&](const char* what) { DBComponent::AfterCommit([&told, what] { told += what; }); };
    // Outside a transaction there is nothing to wait for, so it runs at once.
    tell("now ");
    CHECK(told == "now ");
    DBComponent::Transaction([&] {
        tell("a ");
        // Transaction passes the exception on, where DoSaveInTrans returns false.
        CHECK_THROWS(DBComponent::Transaction([&] {
            tell("lost ");
            throw std::runtime_error("on purpose");
        }));
        DBComponent::Transaction([&] { tell("b "); });
        // The inner transaction of "b " is over, but its text waits for the outermost commit.
        CHECK(told == "now ");
    });
    CHECK(told == "now a b ");
    CHECK_THROWS(DBComponent::Transaction([&] {
        tell("lost ");
        throw std::runtime_error("on purpose");
    }));
    CHECK(told == "now a b ");
}

TEST_CASE("whole collections can be carried to another file as documents") {
    // Lives outside the block, as the first file is closed before the second is opened.
    std::map<std::string, std::vector<std::string>> copy;
    {
        const PlayerFile file;
        std::vector<Pet> pets = {Named("a", 1), Named("史莱姆", 2)};
        DBComponent::Insert(pets);
        for (const std::string& name : DBComponent::QueryVesselSystemCols())
            copy[name] = DBComponent::FindAll2BsonDocument(name);
    }
    CHECK(copy.size() == 1);
    const PlayerFile file;
    CHECK(DBComponent::FindAll2BsonDocument("Test_Pet").empty());
    CHECK(DBComponent::DeleteAll4CollectionName("Test_Pet") == 0);
    // Raw documents don't raise the version by themselves.
    CHECK(PlayerFile::VersionsRaisedBy([&] {
              for (const auto& [name, documents] : copy) CHECK(DBComponent::Insert4BsonDocument(name, documents) == 2);
          }) == 0);
    // The ids travel inside the documents, so the records keep them in the new file.
    CHECK(Names() == "a1 史莱姆2 ");
    CHECK_THROWS(DBComponent::Insert4BsonDocument("Test_Pet", {"no document"}));
    CHECK(DBComponent::DeleteAll4CollectionName("Test_Pet") == 2);
}
