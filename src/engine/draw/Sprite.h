// A picture known by name, as content/sprites lists it. Its measures are there at once; its pixels are drawn on a
// worker when it is first needed, so layout and battles run without them.
#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"

namespace kelvrax::engine {

class Texture;

struct Sprite {
    std::string name;
    Vec2 size;        // in units
    float slice = 0;  // nine-slice: corners of this many units keep their size

    // Where its pixels lie, once they are drawn. `inside` is the part of the frame that isn't transparent, 0 to 1 from
    // the top left.
    const Texture* page = nullptr;
    Rect texels;
    Rect inside{0, 0, 1, 1};
    mutable bool used = false;  // painted or asked for since unused pictures were last released
};

class Sprites {
public:
    static const Sprite* Find(std::string_view name);  // none: unknown; logged once
    static bool Has(std::string_view name);
    static std::vector<const Sprite*> All();  // in the order of the lists

    // The parts of its drawing that a sprite consists of, from back to front; none: the whole drawing. Some of them
    // alone are a sprite as well, in the same frame, so that puppets can move them apart.
    static std::vector<std::string> Parts(const Sprite& sprite);
    static const Sprite& Cut(const Sprite& sprite, std::size_t firstPart, std::size_t endPart);

    // Pixels. A sprite that is painted asks for them by itself and shows up some frames later; who can't have that,
    // such as a scene that loads, asks before. One that is shown much larger than it is gets finer pixels, if `width`
    // says how many pixels it covers.
    static void Want(const Sprite& sprite, float width = 0);
    static int Missing();         // how many of the wanted ones are still being drawn
    static void Wait();           // until there are none
    static void ReleaseUnused();  // forgets the pictures that nothing has used since the last call; between scenes

    // How many pixels of the screen a unit covers. The window sets it; all pictures are drawn anew in their new size.
    static void SetScale(float pixelsPerUnit);
    static float Scale();

    // Reads the lists and drawings of another folder than content/. Every Sprite known before is gone.
    static void ReadFrom(const std::filesystem::path& content);

private:
    friend class SpriteStudio;
    static void Collect();  // pictures that are ready; posted to the main thread
};

}  // namespace kelvrax::engine
