#include "engine/app/Layouts.h"

#include <sstream>

#include "engine/ui/Markup.h"

namespace kelvrax::engine {
namespace {

void SetPicture(Node& view, const std::string& sprite) {
    for (const char* id : {"imgIcon", "rewardIcon"}) {
        if (Node* picture = Markup::Find(view, id)) return Markup::Set(*picture, "src", sprite);
    }
}

}  // namespace

std::unique_ptr<Node> Layouts::Make(std::string_view asset) {
    const std::size_t slash = asset.find('/');
    const std::string_view kind = asset.substr(0, slash);
    std::istringstream words{std::string(asset.substr(slash + 1))};
    std::string name, sprite, quality;
    words >> name >> sprite >> quality;
    if (kind == "sprite" || kind == "puppet") sprite = std::exchange(name, kind == "sprite" ? "Picture" : "Figure");
    auto view = Markup::Game().Make(name);
    if (view && !sprite.empty()) SetPicture(*view, sprite);
    if (view && !quality.empty()) Markup::Set(*view, "src", "frame." + quality);
    return view;
}

}  // namespace kelvrax::engine
