// One thing that a feature remembers about the player, stored under a key:
//     inline const Value<ChestView> LastChest{"chest.last"};
// A key that ends in "." takes an id behind it: Unlocked.Get(buildingId).
#pragma once

#include <map>

#include "data/player/KeyValueDataManager.h"

namespace kelvrax {

template <class T>
class Value {
public:
    constexpr explicit Value(const char* key) : key_(key) {}

    T Get() const { return Read(key_); }  // as it is made when nothing is stored
    void Set(const T& value) const { KeyValueDataManager::SetData(key_, value); }
    void Remove() const { KeyValueDataManager::Remove(key_); }
    template <class F>
    void Change(F change) const {
        T value = Get();
        change(value);
        Set(value);
    }

    template <class Id>
    T Get(const Id& id) const {
        return Read(Key(id));
    }
    template <class Id>
    void Set(const Id& id, const T& value) const {
        KeyValueDataManager::SetData(Key(id), value);
    }

private:
    static T Read(const std::string& key) {
        T value{};
        KeyValueDataManager::TryGetData(key, value);
        return value;
    }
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
    constexpr explicit PerSeason(const char* key) : bySeason_(key) {}

    T Get(std::int64_t season) const {
        const std::map<std::int64_t, T> stored = bySeason_.Get();
        const auto found = stored.find(season);
        return found == stored.end() ? T{} : found->second;
    }
    void Set(std::int64_t season, const T& value) const { bySeason_.Set({{season, value}}); }
    template <class F>
    void Change(std::int64_t season, F change) const {
        T value = Get(season);
        change(value);
        Set(season, value);
    }

private:
    Value<std::map<std::int64_t, T>> bySeason_;
};

}  // namespace kelvrax
