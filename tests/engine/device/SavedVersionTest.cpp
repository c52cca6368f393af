#include "engine/device/SavedVersion.h"

#include <doctest/doctest.h>

#include "TemporaryFolder.h"
#include "engine/base/SaveFolder.h"
#include "engine/device/SafeFile.h"

using namespace kelvrax::engine;

TEST_CASE("Where a later version has saved, this one doesn't enter, and changes nothing") {
    const TemporaryFolder folder;
    SaveFolder::Set(folder.Path());
    SavedVersion::EnterFolder();  // the first versions have noted nothing
    CHECK(SafeFile::Read(folder / "version") == Device::Version());
    SafeFile::Write(folder / "version", "99.0");
    CHECK_THROWS_AS(SavedVersion::EnterFolder(), SavedByLater);
    CHECK(SafeFile::Read(folder / "version") == "99.0");
    for (const auto& [version, own, isLater] :
         {std::tuple("", "1.0.0", false), {"1.9.2", "1.10.0", false}, {"1.10.0", "1.9.2", true}, {"2.0", "2.0", false}})
        CHECK(SavedVersion::IsLater(version, own) == isLater);
}
