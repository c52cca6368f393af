// The longest frame on a walk through the tabs of the home and the pages behind them: 16 ms are as long as a picture.
#include <unistd.h>

#include <cstdio>
#include <filesystem>

#include "app/Game.h"
#include "engine/app/App.h"
#include "engine/base/Log.h"
#include "engine/base/SaveFolder.h"

using namespace kelvrax;

int main() {
    const auto folder = std::filesystem::temp_directory_path() / fmt::format("WalkBench{}", getpid());
    std::filesystem::create_directory(folder);
    engine::SaveFolder::Set(folder);
    engine::Log::ToFile(folder / "log.txt");
    Options options;
    options.size = {1125, 2436};
    options.development = true;
    options.script = "reach 4.18; wait txtGold; wait 3; measure;";
    for (const char* tab : {"btnTalents", "btnMagic", "btnSkills", "btnDailyEvent", "btnShop", "btnHome"})
        options.script += fmt::format("tap {}; wait 2;", tab);
    for (const char* page :
         {"RelicHome", "ArtifactAltar", "HomePedia", "HomeSetting", "HomeQuest", "Merge", "HomeWelcomBack"})
        options.script += fmt::format("open {}; wait 1.5; key back; wait 0.5;", page);
    Game(options).Run();
    std::filesystem::remove_all(folder);
    std::printf("longest frame: %.1f ms of work\n", Game::LongestFrame());
    return Game::LongestFrame() <= 16 ? 0 : 1;
}
