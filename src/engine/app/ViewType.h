// A class of views as a value, for code that shows views whose class it doesn't name.
#pragma once

#include <string_view>

#include "engine/base/TypeName.h"
#include "engine/scene/Node.h"

namespace kelvrax::engine {

class View;

struct ViewType {
    std::string_view name;
    View& (*add)(Node& node);

    template <class T>
    static const ViewType& Of() {
        static constexpr ViewType type{TypeName<T>(), [](Node& node) -> View& { return node.Add<T>(); }};
        return type;
    }
};

}  // namespace kelvrax::engine
