// Players' files of earlier versions, as the game has written them. Whatever changes, they open, and nothing is
// missing.
#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/MemberInfo.h"
#include "data/player/Worlds.h"
#include "data/player/artifacts/ArtifactDataManager.h"
#include "data/player/equipment/InscriptionController.h"
#include "data/player/materials/MaterialDto.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/tasks/MemberTasks.h"
#include "engine/base/Log.h"

using namespace kelvrax;

TEST_CASE("The player's file of 24 December 2026 opens, and everything is found in it") {
    Player player;
    const TemporaryFolder folder;
    // Works on a copy, because opening a file may write to it and the saved one has to stay as it
    // was.
    std::filesystem::copy("tests/data/saves/2026-12-24", folder.Path(), std::filesystem::copy_options::recursive);
    engine::SaveFolder::Set(folder.Path());
    // Folder and password must both be set before Init opens the file.
    engine::Deployment::Set("DatabasePassword", "Kp2gAl0vRd3cDi9y");
    std::string log;
    // Listens from before the opening, so that warnings given while the file is read are caught
    // too.
    const engine::Log::Listening listening([&](engine::LogLevel level, std::string_view line) {
        if (level >= engine::LogLevel::Warning) log += std::string(line) + "\n";
    });
    DBComponent::Init("kelvrax_541848");
    CHECK(MemberInfo::Get().Name == "Player 1");
    CHECK(Records<&GameWorldDto::WorldId>::Find(4).MaxWave == 20);
    CHECK(Records<&MaterialDto::materialId>::Find("1001").count == 500);
    CHECK(Records<&MaterialDto::materialId>::Find("4003").count == 50);
    CHECK(RunesUnlocked.Get());
    CHECK(Collection<MemberArtifactInfo>::All().size() == 1);
    CHECK(Collection<TowerDataDto>::All().size() == 7);
    CHECK(Collection<TaskConditionDto>::All().size() == 15);
    // Compared as text so that a failure prints the warnings themselves. Values that are right
    // don't suffice if reading them raised a warning.
    CHECK(log == "");
    // Closes the file while the temporary folder still exists, as that goes at the end of the
    // test.
    DBComponent::Close();
}
