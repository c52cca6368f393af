/*
 * Translates an asset path into a layout name, a sprite and a quality, then builds or dresses a
 * view with them. Path does the parsing for all three public methods, so they agree on what a path
 * means. Make builds the layout and leaves the pictures to Dress, which also works on an existing
 * view.
 */
#include "engine/app/Layouts.h"

#include <sstream>

#include "engine/ui/Markup.h"

namespace kelvrax::engine {
namespace {

// Only the first id found gets the sprite, imgIcon before rewardIcon; a view with neither stays as
// it is.
void SetPicture(Node& view, const std::string& sprite) {
    for (const char* id : {"imgIcon", "rewardIcon"}) {
        if (Node* picture = Markup::Find(view, id)) return Markup::Set(*picture, "src", sprite);
    }
}

// The layout that shows a sprite which has none of its own.
std::string_view LayoutFor(std::string_view kind, std::string_view sprite) {
    if (kind == "sprite") return "Picture";
    if (kind == "puppet") return "Figure";
    if (sprite.starts_with("hero.")) return "Fighter";
    return sprite.starts_with("foe") ? "Foe" : "Missile";
}

struct Path {
    explicit Path(std::string_view asset) {
        const std::size_t slash = asset.find('/');
        const std::string_view kind = asset.substr(0, slash);
        // Without a slash, npos + 1 wraps to 0 and the whole text is both kind and name.
        std::istringstream words{std::string(asset.substr(slash + 1))};
        words >> name >> sprite >> quality;
        const bool namesLayout = kind == "form" || kind == "item" || (kind == "entity" && Markup::Game().Has(name));
        // The word read as a name was the sprite: "entity/foe3" without a layout foe3 becomes
        // layout Foe with sprite foe3.
        if (!namesLayout) sprite = std::exchange(name, LayoutFor(kind, name));
    }
    std::string name, sprite, quality;
};

}  // namespace

std::string Layouts::NameOf(std::string_view asset) {
    return Path(asset).name;
}

std::unique_ptr<Node> Layouts::Make(std::string_view asset) {
    auto view = Markup::Game().Make(NameOf(asset));
    if (view) Dress(*view, asset);
    return view;
}

void Layouts::Dress(Node& view, std::string_view asset) {
    const Path path(asset);
    if (!path.sprite.empty()) SetPicture(view, path.sprite);
    if (!path.quality.empty()) Markup::Set(view, "src", "frame." + path.quality);
}

}  // namespace kelvrax::engine
