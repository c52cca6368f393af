// What somebody remembers of each enemy or each hero. It is forgotten with whom it is about.
//   PerEnemy<int> hits_;   ++hits_[enemy];
#pragma once

#include <map>

#include "engine/app/View.h"

namespace kelvrax {

class EntityEnemy;
class EntityTower;

template <class Who, class T>
class PerFighter {
public:
    T& operator[](const Who& who) {
        if (kept_.size() > Many) std::erase_if(kept_, [](const auto& entry) { return !entry.second.view; });
        Entry& entry = kept_[who.Id()];
        if (!entry.view) entry.view = const_cast<Who*>(&who);
        return entry.value;
    }
    const T* Find(const Who& who) const {
        const auto found = kept_.find(who.Id());
        return found == kept_.end() ? nullptr : &found->second.value;
    }
    void Forget(const Who& who) { kept_.erase(who.Id()); }
    void Clear() { kept_.clear(); }

private:
    static constexpr std::size_t Many = 64;
    struct Entry {
        engine::Ref<engine::View> view;
        T value{};
    };
    std::map<int, Entry> kept_;  // by the showing, which is never used again
};

template <class T>
using PerTower = PerFighter<EntityTower, T>;
template <class T>
using PerEnemy = PerFighter<EntityEnemy, T>;

}  // namespace kelvrax
