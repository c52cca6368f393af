// Families of handlers that share a base class: each handler makes itself known, and whoever works with the family asks
// for all of them. A feature adds a handler without touching the code that uses it.
//   REGISTER_INSTANCE(SpecialUnlockHandler, TownUnlock);   beside the class TownUnlock
#pragma once

#include <memory>
#include <vector>

#include "engine/app/Registry.h"
#include "engine/base/Log.h"

namespace kelvrax {

class ReflectUtil {
public:
    template <class T>
    using Maker = std::unique_ptr<T> (*)();

    // A new one of each, in the order of their names. One that can't be made is logged and left out.
    template <class T>
    static std::vector<std::unique_ptr<T>> ConstructAll() {
        std::vector<std::unique_ptr<T>> made;
        for (const auto& [name, make] : engine::Registry<Maker<T>>::All()) {
            try {
                made.push_back(make());
            } catch (const std::exception& error) {
                engine::Log::Error("Construct {} failed. {}", name, error.what());
            }
        }
        return made;
    }
};

class InstanceManager {
public:
    // One of each for the whole run, also across sign-ins.
    template <class T>
    static const std::vector<std::unique_ptr<T>>& GetAll() {
        static const std::vector<std::unique_ptr<T>> all = ReflectUtil::ConstructAll<T>();
        return all;
    }
};

#define REGISTER_INSTANCE(Base, Class)                                                                           \
    static const bool registered##Class = ::kelvrax::engine::Registry<::kelvrax::ReflectUtil::Maker<Base>>::Add( \
        #Class, []() -> std::unique_ptr<Base> { return std::make_unique<Class>(); })

}  // namespace kelvrax
