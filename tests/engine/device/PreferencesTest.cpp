#include "engine/device/Preferences.h"

#include <doctest/doctest.h>

#include "TemporaryFolder.h"
#include "engine/base/Log.h"
#include "engine/base/SaveFolder.h"
#include "engine/device/Device.h"
#include "engine/device/SafeFile.h"

using namespace kelvrax::engine;

TEST_CASE("Preferences and the device's id outlive the game") {
    const TemporaryFolder folder, other;
    SaveFolder::Set(folder.Path());
    Preferences::Set("Setting.UI.Volume", 0.3f);
    Preferences::Set("Muted", true);
    Preferences::Set("Start", std::int64_t{1700000000123});
    Preferences::Set("Name", "史莱姆 \"x\"\n");
    Preferences::Set("Gone", 1);
    Preferences::Delete("Gone");
    REQUIRE(Preferences::Save());
    const std::string id = Device::UniqueId();

    SaveFolder::Set(other.Path());
    CHECK_FALSE(Preferences::Has("Muted"));
    CHECK(Device::UniqueId() != id);

    SaveFolder::Set(folder.Path());
    CHECK(Preferences::Get("Setting.UI.Volume", 1.0f) == 0.3f);
    CHECK(Preferences::Get("Muted", false));
    CHECK(Preferences::Get<std::int64_t>("Start") == 1700000000123);
    CHECK(Preferences::Get<std::string>("Name") == "史莱姆 \"x\"\n");
    CHECK(Preferences::Get("Name", 7) == 7);
    CHECK(Preferences::Get("Gone", 5) == 5);
    CHECK(Device::UniqueId() == id);
}

TEST_CASE("Damaged preferences are kept aside and reported") {
    for (const char* damaged : {"{\"Muted\":\"tr", "", "[1,2]", "\0\0\0"}) {
        const TemporaryFolder folder;
        SafeFile::Write(folder / "preferences.json", damaged);
        SaveFolder::Set(folder.Path());
        int errors = 0;
        const Log::Listening listening([&](LogLevel level, std::string_view) { errors += level == LogLevel::Error; });
        CHECK(Preferences::Get("Muted", true));
        CHECK(errors == 1);
        CHECK(SafeFile::Read(folder / "preferences-damaged-1.json") == damaged);
        Preferences::Set("Muted", false);
        CHECK(Preferences::Save());
        CHECK(SafeFile::Read(folder / "preferences.json").find("Muted") != std::string::npos);
    }
}
