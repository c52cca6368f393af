// Everything that one showing of a form, an item or an entity started. Reset undoes it all, so nothing has to be
// remembered and nothing outlives its owner.
#pragma once

#include <utility>
#include <vector>

#include "engine/app/Events.h"

namespace kelvrax::engine {

class Scope {
public:
    Scope() = default;
    Scope(const Scope&) = delete;
    Scope& operator=(const Scope&) = delete;
    ~Scope() { Reset(); }

    void Reset();

    template <class E, class F>
    void On(F handler) { subscriptions_.push_back(Events::Subscribe<E>(std::move(handler))); }

private:
    std::vector<Subscription> subscriptions_;
};

}  // namespace kelvrax::engine
