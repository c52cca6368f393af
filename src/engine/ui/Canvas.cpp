#include "engine/ui/Canvas.h"

#include "engine/scene/SceneTree.h"
#include "engine/ui/Layout.h"

namespace kelvrax::engine {
namespace {

Vec2 pixels{1125, 2340};

}  // namespace

Node& Canvas::Of(SceneTree& tree) {
    if (Node* canvas = tree.Overlay().Find("Canvas")) return *canvas;
    Node& canvas = tree.Overlay().NewChild("Canvas");
    canvas.Add<Canvas>();
    return canvas;
}

void Canvas::SetPixels(Vec2 size) {
    if (size.x > 0 && size.y > 0) pixels = size;  // a minimised window has no shape
}

Vec2 Canvas::Pixels() { return pixels; }
float Canvas::PixelsPerUnit() { return Screen::PixelsPerUnit(pixels); }
Vec2 Canvas::Size() { return pixels * (1 / PixelsPerUnit()); }

void Canvas::Fit() {
    pixels_ = pixels;
    GetNode().SetPosition({pixels.x / 2, pixels.y / 2});
    GetNode().SetScale(PixelsPerUnit());
    for (Layout* layout : GetNode().GetAllInChildren<Layout>(true)) layout->Renew();
}

// Painting needs settled forms: what lies over the others is placed before any hook is called.
void Canvas::OnLateUpdate(FrameTime) {
    if (pixels_ != pixels) Fit();
    for (std::size_t i = 0; i < GetNode().ChildCount(); ++i)
        if (GetNode().Child(i).Active()) Layout::RebuildNow(GetNode().Child(i));
}

}  // namespace kelvrax::engine
