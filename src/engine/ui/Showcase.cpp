#include "engine/ui/Showcase.h"

#include <stdexcept>

#include "engine/draw/Sprite.h"
#include "engine/ui/Backdrop.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"

namespace kelvrax::engine {
namespace {

Node& AddScreen(Node& canvas) {
    Node& screen = canvas.NewChild("Screen");
    screen.MakeFrame();
    screen.Add<Layout>(Layout::Kind::Form);
    return screen;
}

}  // namespace

Showcase::Showcase(Markup& markup, const std::string& name, const Sample* sample) {
    auto view = markup.Make(name);
    if (!view) throw std::runtime_error("there is no form or item " + name);
    const Sample* own = markup.SampleOf(name);
    Node& canvas = Canvas::Of(tree_);
    const bool isForm = view->Get<Layout>()->GetKind() == Layout::Kind::Form;
    ShowBelow(markup, *view, own, name);
    if (isForm) {
        view_ = &canvas.Add(std::move(view));
    } else {
        Node& screen = AddScreen(canvas);
        screen.Add<Backdrop>().SetDims(true);
        view_ = &screen.Add(std::move(view));
    }
    if (sample ? sample : own) unknown_ = (sample ? sample : own)->FillInto(*view_);
    tree_.Step({});
}

void Showcase::ShowBelow(Markup& markup, const Node& view, const Sample* sample, const std::string& name) {
    const auto* backdrop = view.Get<Backdrop>();
    if (backdrop && backdrop->HasPicture()) return;
    const std::string below = sample && !sample->under.empty() ? sample->under : "bg.home";
    if (below == name) return;
    if (!markup.Has(below)) {
        AddScreen(Canvas::Of(tree_)).Add<Backdrop>().SetPicture(Sprites::Find(below));
        return;
    }
    auto form = markup.Make(below);
    const Sample* its = markup.SampleOf(below);
    ShowBelow(markup, *form, its, below);
    Node& shown = Canvas::Of(tree_).Add(std::move(form));
    if (its) its->FillInto(shown);
}

Rect Showcase::OnScreen(const Node& node) {
    const Vec2 size = node.Size();
    Vec2 middle;  // from the middle of the screen
    for (const Node* above = &node; above && above->GetFrame(); above = above->Parent()) middle = middle + above->GetFrame()->place + above->GetFrame()->anchored;
    const Vec2 screen = Canvas::Size();
    return {screen.x / 2 + middle.x - size.x / 2, screen.y / 2 - middle.y - size.y / 2, size.x, size.y};
}

}  // namespace kelvrax::engine
