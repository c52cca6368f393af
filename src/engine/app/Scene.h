// The place where the game happens: a home, the town, a battlefield. There is one at a time. It has a camera, a
// background around the middle of the world, and a root for what lives there; all of it goes with the next place.
// What moves by itself in a background "bg.w04", and in a "bg.w04.home", is an <entity name="life.bg.w04">.
#pragma once

#include <string>
#include <string_view>

#include "engine/scene/Node.h"

namespace kelvrax::engine {

class Scene {
public:
    static constexpr std::string_view Ground = "Background";  // the node below Root that has it

    // "scene/Battle bg.w04". False: there is no such background, and the old place stays.
    static bool Load(std::string_view asset);
    static void Turn(std::string_view background);  // the same place in another land, which fades in once it is drawn
    static bool Ready();  // all pictures are there; until then those that are missing are drawn by and by
    static void Unload();

    static const std::string& Loaded();  // empty: no place
    static Node& Root();                 // of the place; entities that are shown without a parent hang below it
};

}  // namespace kelvrax::engine
