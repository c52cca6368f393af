// Letters ready to be painted. Small ones are drawn for each whole size, to be sharp; large ones for a few sizes only
// and scaled from there, so that they don't fill the pages. Pages that no text has used for longest are written over.
#pragma once

#include "engine/base/Geometry.h"

namespace kelvrax::engine {

class Texture;

struct Glyph {
    const Texture* page = nullptr;  // none: nothing to see, as with a space
    Rect texels;                    // from the page's top left
    Rect box;                       // as many texels, from the start of the baseline
    float size = 1;                 // of the letter, in texels
};

class Glyphs {
public:
    // `pixels`: the size on the screen, `outline` how many pixels wider on each side. The answer holds for this frame.
    static const Glyph& Find(char32_t letter, float pixels, float outline = 0);
};

}  // namespace kelvrax::engine
