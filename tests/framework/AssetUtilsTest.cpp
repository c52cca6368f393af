/*
 * Writes small JSON files into a temporary folder and loads them as typed records; a failed load
 * gives an empty result and doesn't throw.
 */
#include "framework/AssetUtils.h"

#include <doctest/doctest.h>

#include <fstream>

#include "TemporaryFolder.h"

using namespace kelvrax;

namespace {

struct Timeline {
    float length = 1;
    std::string sound;
    FIELDS(length, sound)
};

}  // namespace

TEST_CASE("a shipped record loads by its name, and a missing or damaged one is none") {
    const TemporaryFolder folder;
    std::ofstream(folder.Path() / "Execution_7.json") << R"({"length": 2.5, "sound": "hit"})";
    // Cut off after the key, so the file exists but can't be parsed.
    std::ofstream(folder.Path() / "Execution_8.json") << R"({"length": )";
    const auto timeline = AssetUtils::Load<Timeline>("Execution_7", folder.Path());
    REQUIRE(timeline);
    CHECK(timeline->length == 2.5f);
    CHECK(timeline->sound == "hit");
    CHECK_FALSE(AssetUtils::Load<Timeline>("Execution_8", folder.Path()));
    // No file was written under this name.
    CHECK_FALSE(AssetUtils::Load<Timeline>("Execution_9", folder.Path()));
}
