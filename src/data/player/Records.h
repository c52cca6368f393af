// The player's records of one type, found by one of their members: Records<&CrystalStoreData::StoreId>.
// Single<MemberInfoDto> is for types with just one record.
#pragma once

#include <unordered_map>

#include "data/player/Collection.h"

namespace kelvrax {

template <auto Key>
class Records;

template <class T, class K, K T::*Key>
class Records<Key> {
public:
    // Absent: a record as it is made, with nothing in it.
    static const T& Find(const K& key) {
        static const T none;
        const T* found = Get(key);
        return found ? *found : none;
    }
    static const T* Get(const K& key) {
        const Index& index = Current();
        const auto found = index.ids.find(key);
        return found == index.ids.end() ? nullptr : &Collection<T>::All().at(found->second);
    }
    static bool Has(const K& key) { return Get(key) != nullptr; }
    static const std::map<int, T>& All() { return Collection<T>::All(); }

    // Stores what the change makes of the record; an absent one is made first.
    template <class F>
    static void Change(const K& key, F change) {
        if (const T* found = Get(key)) return Collection<T>::Change(found->_id, change);
        T record;
        record.*Key = key;
        change(record);
        record._id = 0;  // whatever was copied into it
        Index& index = Current();
        index.ids.emplace(key, Collection<T>::Add(std::move(record))._id);
        index.shape = Collection<T>::Shape();
    }
    static bool Remove(const K& key) {
        return Collection<T>::RemoveIf([&](const T& record) { return record.*Key == key; }) > 0;
    }

private:
    struct Index {
        std::unordered_map<K, int> ids;
        std::int64_t shape = -1;
    };

    // Of two records with the same key the first one counts.
    static Index& Current() {
        static Index index;
        if (index.shape == Collection<T>::Shape()) return index;
        index.ids.clear();
        for (const auto& [id, record] : Collection<T>::All()) index.ids.emplace(record.*Key, id);
        index.shape = Collection<T>::Shape();
        return index;
    }
};

template <class T>
class Single {
public:
    static const T& Get() {  // until the first change: as it is made
        static const T none;
        const auto& records = Collection<T>::All();
        return records.empty() ? none : records.begin()->second;
    }
    template <class F>
    static void Change(F change) {
        const auto& records = Collection<T>::All();
        Collection<T>::Change(records.empty() ? Collection<T>::Add(T())._id : records.begin()->first, change);
    }
};

}  // namespace kelvrax
