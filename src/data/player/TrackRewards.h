// Rewards that stand in two tracks, a free and a paid one: which of them were reached and which claimed, by their
// index. A record type may count for a time only; then it says so in InForce, and Begin makes a new record belong to
// now.
#pragma once

#include <map>

#include "data/player/Collection.h"

namespace kelvrax {

struct TrackReward : StoredRecord {
    bool IsFree = false;
    std::string Index;
    std::string Vlaue;  // "0" reached, "1" claimed
    FIELDS_AFTER(StoredRecord, IsFree, Index, Vlaue)

    bool InForce() const { return true; }
    void Begin() {}
};

template <class T>
class TrackRewards {
public:
    using Values = std::map<std::string, std::string>;

    static Values Get(bool isFree) {
        Values values;
        for (const auto& [id, reward] : Collection<T>::All())
            if (reward.IsFree == isFree && reward.InForce()) values.emplace(reward.Index, reward.Vlaue);
        return values;
    }
    // Those that are known already keep their value.
    static void Add(bool isFree, const Values& values) {
        DBComponent::Together([&] {
            const Values known = Get(isFree);
            for (const auto& [index, value] : values) {
                if (known.contains(index)) continue;
                T reward;
                reward.IsFree = isFree;
                reward.Index = index;
                reward.Vlaue = value;
                reward.Begin();
                Collection<T>::Add(std::move(reward));
            }
        });
    }
    static void Update(bool isFree, const std::string& index, const std::string& value) {
        for (const auto& [id, reward] : Collection<T>::All()) {
            if (reward.IsFree != isFree || reward.Index != index || !reward.InForce()) continue;
            return Collection<T>::Change(id, [&](T& changed) { changed.Vlaue = value; });
        }
    }
    static void Clear() {
        Collection<T>::RemoveIf([](const T&) { return true; });
    }
};

}  // namespace kelvrax
