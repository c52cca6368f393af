// Pictures of places. Where more is seen than their frame holds, they go on as in a mirror, and their sky as far as it is
// seen. A window that is wider than the game shows the same place at both sides of it, darker.
#pragma once

#include "engine/draw/Painter.h"

namespace kelvrax::engine {

class Scenery {
public:
    // The picture lies at `at` and fills all of `seen`. `toScreen` leads from there to the screen's pixels.
    static void Paint(Painter& painter, const Sprite& picture, const Rect& at, const Rect& seen, const Affine& toScreen,
                      Color color = {});

    // Darkens all that is seen, below a window that stands over it.
    static void Shade(Painter& painter, const Rect& screen, Color color);
    static void ShadeSides(Color color);  // by whoever darkens the game in their own way

    // What lies beside the game; after everything else, since nothing may stick out of it.
    static void PaintSides(Painter& painter);
};

}  // namespace kelvrax::engine
