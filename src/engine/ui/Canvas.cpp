#include "engine/ui/Canvas.h"

#include "engine/scene/SceneTree.h"
#include "engine/text/Texts.h"
#include "engine/ui/Layout.h"

namespace kelvrax::engine {

Node& Canvas::Of(SceneTree& tree) {
    if (Node* canvas = tree.Overlay().Find("Canvas")) return *canvas;
    Node& canvas = tree.Overlay().NewChild("Canvas");
    canvas.Add<Canvas>();
    return canvas;
}

Vec2 Canvas::Size() {
    return Screen::Pixels() * (1 / Screen::PixelsPerUnit());
}

void Canvas::Fit() {
    pixels_ = Screen::Pixels();
    texts_ = Texts::Version();
    GetNode().SetPosition(pixels_ * 0.5f);
    GetNode().SetScale(Screen::PixelsPerUnit());
    Layout::RenewAll();
}

// Painting needs settled forms: what lies over the others is placed before any hook is called.
void Canvas::OnLateUpdate(FrameTime) {
    if (pixels_ != Screen::Pixels() || texts_ != Texts::Version()) Fit();
    for (std::size_t i = 0; i < GetNode().ChildCount(); ++i)
        if (GetNode().Child(i).Active()) Layout::RebuildNow(GetNode().Child(i));
}

}  // namespace kelvrax::engine
