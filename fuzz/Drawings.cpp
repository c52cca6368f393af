#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <sstream>

#include "Fuzz.h"
#include "engine/draw/SpriteArtist.h"
#include "engine/draw/SpriteList.h"

using namespace kelvrax::engine;

namespace {

std::string Content(const char* file) {
    std::ostringstream text;
    text << std::ifstream(file).rdbuf();
    return text.str();
}

const Fuzz lines("sprites",
                 {"hero.101 hero.svg 240x240 b-curl w-water@10,-2 m=#3fb2ff a=#bff3ff slice=40",
                  "bg.w01 bg_w01.svg 1125x2436 res=0.8"},
                 [](std::string_view input) { SpriteList::ReadLine(input); });

// A drawing's file is damaged, then a sprite made of its parts and one of the whole are drawn from it.
const Fuzz drawing("drawings", {Content("content/art/ui.svg"), Content("content/art/forms.svg")},
                   [](std::string_view input) {
                       const std::filesystem::path folder =
                           std::filesystem::temp_directory_path() / fmt::format("kelvrax-drawings-{}", getpid());
                       std::filesystem::create_directories(folder);
                       std::ofstream(folder / "damaged.svg") << input;
                       SpriteArtist artist(folder);
                       for (const char* line : {"whole damaged.svg 96x96", "button damaged.svg 96x96 btn m=#5cc83b",
                                                "back damaged.svg 100x100 back"}) {
                           try {
                               artist.Draw(SpriteList::ReadLine(line), 0.5f);
                           } catch (const std::exception&) {
                               // the next one may be whole
                           }
                       }
                       std::filesystem::remove_all(folder);
                   });

}  // namespace
