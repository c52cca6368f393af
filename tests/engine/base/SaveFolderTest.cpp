#include "engine/base/SaveFolder.h"

#include <doctest/doctest.h>
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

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
    std::filesystem::create_directory(folder / "lock");
    CHECK(reason().ends_with("Is a directory"));
    std::filesystem::remove(folder / "lock");
    const int other = open((folder / "lock").c_str(), O_RDWR | O_CREAT, 0600);
    REQUIRE(flock(other, LOCK_EX) == 0);
    CHECK(reason().starts_with("The game already runs"));
    close(other);
    CHECK(reason().empty());
}
