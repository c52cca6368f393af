/*
 * Writes notes into the server's database file, then copies it, puts back an older one, removes it
 * or lets the disk fail, and checks which notes are still there. A StateFile stands in a block of
 * its own where the next step needs it closed. By the end of such a block the copy beside the file
 * is up to date, also without a call of Copy.
 */
#include "server/StateFile.h"

#include <doctest/doctest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>

#include "FaultyDisk.h"
#include "PlayerFile.h"

using namespace kelvrax;
using engine::SqlDatabase;
using server::StateFile;

namespace {

std::int64_t Notes(SqlDatabase& database) {
    return database.Number("SELECT count(*) FROM notes");
}

// Somebody who looks into the file while the game runs, with a program of their own.
void LookFromOutside(const std::string& file, const std::string& password) {
    // A process of its own and not just a second connection, because POSIX file locks belong to
    // the process.
    const pid_t child = fork();
    if (child == 0) {
        try {
            SqlDatabase database(file, password);
            // _exit leaves at once, without destructors or exit handlers, so the child doesn't go
            // on with the parent's tests. 0 means notes were found, 2 that there are none, and 1
            // that the file couldn't be opened or read.
            _exit(Notes(database) > 0 ? 0 : 2);
        } catch (const std::exception&) {
            _exit(1);
        }
    }
    int status = 0;
    waitpid(child, &status, 0);
    REQUIRE(status == 0);
}

}  // namespace

TEST_CASE("The server's file is stored with a password, also where it was in plain") {
    const TemporaryFolder folder;
    const std::string file = folder / "server.db", password = UseReadyKey();
    {
        SqlDatabase plain(file);
        plain.Run("CREATE TABLE notes (text TEXT)");
        plain.Run("INSERT INTO notes VALUES ('a secret')");
    }
    {
        // Opening the plain file with a password keeps its note. Once the block ends, neither the
        // file nor the copy may show the text.
        StateFile state(file, password);
        CHECK(Notes(state.Database()) == 1);
        state.Database().Run("INSERT INTO notes VALUES ('a secret')");
    }
    for (const std::string& name : {file, file + ".copy"}) {
        std::ifstream stream(name, std::ios::binary);
        const std::string bytes{std::istreambuf_iterator(stream), {}};
        // An empty or missing file would also pass the search for the text, so its size is checked
        // first.
        CHECK(bytes.size() > 1000);
        CHECK(bytes.find("a secret") == bytes.npos);
        CHECK_THROWS_AS(SqlDatabase(name, "another"), engine::SqlDamage);
    }
    StateFile again(file, password);
    CHECK(Notes(again.Database()) == 2);
}

TEST_CASE("A copy that knows more is never replaced, and one that can't be made takes nothing away") {
    const TemporaryFolder folder;
    const std::string file = folder / "server.db", copy = file + ".copy", password = UseReadyKey();
    {
        StateFile state(file, password);
        state.Database().Run("CREATE TABLE notes (text TEXT)");
    }
    // Taken before the note is written: this one has the table but no row.
    std::filesystem::copy_file(file, folder / "earlier");
    {
        StateFile state(file, password);
        state.Database().Run("INSERT INTO notes VALUES ('new')");
    }
    std::filesystem::rename(folder / "earlier", file);  // a backup program has put it back
    // doctest runs the whole case once for each SUBCASE, first with the number file in place and
    // then without it.
    SUBCASE("Its number stands beside it") {}
    SUBCASE("An earlier version of the game has made it") {
        std::filesystem::remove(copy + ".number");
    }
    {
        StateFile state(file, password);
        // The file put back has no notes, so this one comes from the copy, which was ahead of it.
        CHECK(Notes(state.Database()) == 1);
        // A folder with something in it takes the name that a new copy needs. The copy from before
        // has to stay readable.
        std::filesystem::create_directories(copy + ".new/in the way");
    }
    CHECK(SqlDatabase::VersionOf(copy, password) > 0);
    std::filesystem::remove(file);
    // With the file gone, only the copy can bring the note back.
    StateFile state(file, password);
    CHECK(Notes(state.Database()) == 1);
}

TEST_CASE("A disk that refuses any write of a copy, or of its start, takes nothing away") {
    FaultyDisk disk;
    const std::string password = UseReadyKey();
    int write = 0;
    // Refuses write 0, then 1, then 2 and so on, each time in a new folder. It ends with the first
    // round in which nothing was refused, since the copy then needs no more writes than were
    // tried.
    for (bool happened = true; happened; ++write) {
        CAPTURE(write);
        const TemporaryFolder folder;
        const std::string file = folder / "server.db";
        {
            StateFile state(file, password);
            state.Database().Run("CREATE TABLE notes (text TEXT)");
            state.Database().Run("INSERT INTO notes VALUES ('x')");
            // This copy is made while the disk still works and holds one note. The next one would
            // hold two, so either count is right for what is kept.
            state.Copy();
            state.Database().Run("INSERT INTO notes VALUES ('x')");
            disk.Set(FaultyDisk::Full, write);
            state.Copy();
            happened = disk.Happened();
            disk.Set(FaultyDisk::None);
            REQUIRE(Notes(state.Database()) == 2);
            REQUIRE(SqlDatabase::VersionOf(file + ".copy", password) > 0);
            // Set aside inside the block, because closing the StateFile can write another copy
            // over it.
            std::filesystem::copy_file(file + ".copy", folder / "kept");
        }
        SqlDatabase kept(folder / "kept", password);
        REQUIRE(Notes(kept) >= 1);
    }
    // The last round without a refusal is counted too, so more than 3 means that at least three
    // writes were refused.
    CHECK(write > 3);
}

TEST_CASE("A file that is read-only isn't begun with, and is as it was once it can be written") {
    FaultyDisk disk;
    const TemporaryFolder folder;
    const std::string file = folder / "server.db", password = UseReadyKey();
    // The temporary StateFile is closed at the end of this statement, before the disk becomes
    // read-only.
    StateFile(file, password).Database().Run("CREATE TABLE notes AS SELECT 'x'");
    disk.Set(FaultyDisk::ReadOnly);
    CHECK_THROWS_AS(StateFile(file, password), engine::SqlFullDisk);
    disk.Set(FaultyDisk::None);
    StateFile state(file, password);
    CHECK(Notes(state.Database()) == 1);
}

TEST_CASE("Whoever looks into the file while it is in use and copied takes nothing away") {
    const TemporaryFolder folder;
    const std::string file = folder / "server.db", password = UseReadyKey();
    {
        StateFile state(file, password);
        state.Database().Run("CREATE TABLE notes (text TEXT)");
        for (int i = 0; i < 3; ++i) {
            state.Database().Run("INSERT INTO notes VALUES ('x')");
            state.Copy();
            LookFromOutside(file, password);
        }
        // Written after the last look from outside, to see that the file still takes notes: 3 + 1
        // = 4.
        state.Database().Run("INSERT INTO notes VALUES ('x')");
    }
    StateFile again(file, password);
    CHECK(Notes(again.Database()) == 4);
}
