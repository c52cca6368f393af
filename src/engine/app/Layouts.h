// Makes the nodes behind the asset paths of the tables:
//   form/NAME, item/NAME         the layout of that name
//   item/NAME SPRITE [QUALITY]   its picture shows the sprite, and it has that quality's frame
//   sprite/SPRITE                the picture alone, filling its place
//   puppet/SPRITE                a figure that moves by the clips
//   entity/SPRITE                what stands or flies on the battlefield; its own layout, if there is one of that name
#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace kelvrax::engine {

class Node;

class Layouts {
public:
    static std::unique_ptr<Node> Make(std::string_view asset);  // none: there is no such layout, which is logged
    static std::string NameOf(std::string_view asset);          // of the layout
    static void Dress(Node& view,
                      std::string_view asset);  // shows its sprite and frame in a view that is there already
};

}  // namespace kelvrax::engine
