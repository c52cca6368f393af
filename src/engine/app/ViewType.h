// A class of views as a value, for code that shows views whose class it doesn't name. Layouts find theirs by the name:
//   REGISTER_ITEM(MemberRow);    serves <item name="MemberRow"> and <item name="ChatRow" class="MemberRow">
// The names of a list are those by which tables call a class: REGISTER_ITEM(SwiftShot, "EntityEnemySwiftArrow");
#pragma once

#include <initializer_list>
#include <string_view>

#include "engine/app/Registry.h"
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

    static const ViewType* Named(std::string_view name) {
        const auto* found = Registry<const ViewType*>::Find(name);
        return found ? *found : nullptr;
    }
    template <class T>
    static bool Register(std::string_view className, std::initializer_list<std::string_view> names) {
        for (const std::string_view name : names) Registry<const ViewType*>::Add(name, &Of<T>());
        return names.size() > 0 || Registry<const ViewType*>::Add(className, &Of<T>());
    }
};

}  // namespace kelvrax::engine

#define REGISTER_ITEM(Class, ...) \
    static const bool registered##Class = ::kelvrax::engine::ViewType::Register<Class>(#Class, {__VA_ARGS__})
#define REGISTER_FORM(Class, ...) REGISTER_ITEM(Class, __VA_ARGS__)
