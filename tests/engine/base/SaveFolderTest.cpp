/*
 * Puts a save folder into states where it can't be locked or written, and checks the reason given
 * or the repair.
 */
#include "engine/base/SaveFolder.h"

#include <doctest/doctest.h>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <fstream>

#include "TemporaryFolder.h"

using kelvrax::engine::SaveFolder;

TEST_CASE("A save folder that can't be used says why") {
    const TemporaryFolder folder;
    const auto reason = [&folder] {
        SaveFolder::Set(folder.Path());
        try {
            SaveFolder::Lock();
        } catch (const std::exception& error) {
            return std::string(error.what());
        }
        return std::string();
    };
    // A directory can't be opened for writing as a lock file, which makes the system's own message
    // come through.
    std::filesystem::create_directory(folder / "lock");
    CHECK(reason().ends_with("Is a directory"));
    std::filesystem::remove(folder / "lock");
    // A lock by flock belongs to the opened file, so this second opening stands in for another
    // running game. Closing it gives the lock free.
    const int other = open((folder / "lock").c_str(), O_RDWR | O_CREAT, 0600);
    REQUIRE(flock(other, LOCK_EX) == 0);
    CHECK(reason().starts_with("The game already runs"));
    close(other);
    CHECK(reason().empty());
}

TEST_CASE("A save that comes back read-only from a copy can be written again") {
    using std::filesystem::perms;
    const TemporaryFolder folder;
    for (const char* name : {"device-id", "server.db"}) {
        std::ofstream(folder / name) << "x";
        std::filesystem::permissions(folder / name, perms::owner_read);
    }
    SaveFolder::Set(folder.Path());
    // Set alone gives the owner the right to write back.
    CHECK(std::filesystem::status(folder / "server.db").permissions() == (perms::owner_read | perms::owner_write));
}
