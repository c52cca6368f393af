// One thing that a feature remembers about the player, stored under a key:
//     inline constexpr Value<ChestView> LastChest{"chest.last"};
// A key that ends in "." takes an id behind it: Unlocked.Get(buildingId). tests/data/stored.txt watches all keys, so
// they are written out where a Value is made.
#pragma once

#include <map>

#include "data/player/KeyValueDataManager.h"

namespace kelvrax {

template <class T>
class Value {
public:
    using Expiry = KeyValueDataManager::Expiry;

    consteval explicit Value(const char* key) : key_(key) {}

    template <class... Id>
    std::optional<T> Find(const Id&... id) const {  // none: nothing is stored
        T value{};
        if (!KeyValueDataManager::TryGetData(Key(id...), value)) return std::nullopt;
        return value;
    }
    template <class... Id>
    T Get(const Id&... id) const {  // as it is made when nothing is stored
        return Find(id...).value_or(T{});
    }
    void Set(const T& value) const { KeyValueDataManager::SetData(key_, value); }
    template <class Id>
    void Set(const Id& id, const T& value, Expiry expireAtSec = {}) const {
        KeyValueDataManager::SetData(Key(id), value, expireAtSec);
    }
    template <class... Id>
    void Remove(const Id&... id) const {
        KeyValueDataManager::Remove(Key(id...));
    }
    template <class F>
    void Change(F change) const {
        T value = Get();
        change(value);
        Set(value);
    }

    const char* Key() const { return key_; }

private:
    template <class Id>
    std::string Key(const Id& id) const {
        return fmt::format("{}{}", key_, id);
    }

    const char* key_;
};

// The same for one season, cycle or event: with another number than it was set for, it is as if nothing had been
// stored.
template <class T>
class PerSeason {
public:
    consteval explicit PerSeason(const char* key) : bySeason_(key) {}

    T Get(std::int64_t season) const {
        const std::map<std::int64_t, T> stored = bySeason_.Get();
        const auto found = stored.find(season);
        return found == stored.end() ? T{} : found->second;
    }
    void Set(std::int64_t season, const T& value) const { bySeason_.Set({{season, value}}); }
    void Remove() const { bySeason_.Remove(); }
    template <class F>
    void Change(std::int64_t season, F change) const {
        T value = Get(season);
        change(value);
        Set(season, value);
    }

private:
    Value<std::map<std::int64_t, T>> bySeason_;
};

// Another run of an event takes the place of the player's: `swap` changes what they have now for what they had of that
// one, which is nothing at first. The other way it happens once a clock that was ahead is right again: then they go on
// where they were.
template <class T, class F>
void ChangeRun(const Value<std::map<std::int32_t, T>>& others, std::int32_t from, std::int32_t to, F swap) {
    constexpr std::size_t Most = 4;
    others.Change([&](std::map<std::int32_t, T>& all) {
        T had = all[to];
        all.erase(to);
        swap(had);
        if (all.size() >= Most) all.erase(all.begin());
        all[from] = std::move(had);
    });
}

}  // namespace kelvrax
