// All records of one type, read from the player's file once and then kept in memory. Changes are stored with the
// transaction that they belong to, or at once outside of one; each record is written once per transaction, however
// often it changes. References to records hold until the next change of the collection.
#pragma once

#include <map>
#include <set>
#include <utility>
#include <vector>

#include "framework/storage/DBComponent.h"

namespace kelvrax {

template <class T>
class Collection {
public:
    static const std::map<int, T>& All() { return Current().records; }  // by _id

    static const T& Add(T record) {
        Cache& cache = Current();
        DBComponent::Insert(record);
        const T& added = cache.records.insert_or_assign(record._id, std::move(record)).first->second;
        cache.KeepUp();
        return added;
    }

    // What was there before goes.
    static void Replace(const std::vector<T>& records) {
        DBComponent::Together([&] {
            RemoveIf([](const T&) { return true; });
            for (const T& record : records) Add(record);
        });
    }

    // The record must exist, and keeps its _id whatever is copied into it; the change touches nothing else.
    template <class F>
    static void Change(int id, F change) {
        if (!DBComponent::InTransaction()) return DBComponent::Together([&] { Change(id, change); });
        Cache& cache = Current();
        T& record = cache.records.at(id);
        const T before = record;
        try {
            change(record);
            record._id = id;
        } catch (...) {
            record = before;
            throw;
        }
        if (cache.changed.empty()) DBComponent::WriteLater(Store);
        cache.changed.insert(id);
    }

    static bool Remove(int id) {
        return RemoveIf([id](const T& record) { return record._id == id; }) > 0;
    }

    template <class P>
    static int RemoveIf(P predicate) {
        std::vector<int> ids;
        for (const auto& [id, record] : All())
            if (predicate(record)) ids.push_back(id);
        if (ids.empty()) return 0;
        DBComponent::Transaction([&] { StoredCollection::Of<T>().Delete(ids); });
        Cache& cache = TheCache();
        for (const int id : ids) cache.records.erase(id);
        cache.KeepUp();
        return static_cast<int>(ids.size());
    }

    // Another number means that records came or went.
    static std::int64_t Shape() { return Current().shape; }

private:
    struct Cache {
        std::map<int, T> records;
        std::set<int> changed;  // but not yet written
        std::int64_t generation = -1;
        std::int64_t shape = 0;

        // What was just written is what is in memory.
        void KeepUp() {
            generation = StoredCollection::Of<T>().Generation();
            ++shape;
        }
    };

    static Cache& TheCache() {
        static Cache cache;
        return cache;
    }

    static Cache& Current() {
        Cache& cache = TheCache();
        if (cache.generation == StoredCollection::Of<T>().Generation()) return cache;
        cache.changed.clear();
        cache.records.clear();
        for (T& record : DBComponent::FindAll<T>())
            cache.records.emplace_hint(cache.records.end(), record._id, std::move(record));
        cache.KeepUp();
        return cache;
    }

    static void Store() {
        Cache& cache = TheCache();
        std::vector<T> records;
        for (const int id : std::exchange(cache.changed, {})) {
            if (const auto found = cache.records.find(id); found != cache.records.end())
                records.push_back(found->second);
        }
        DBComponent::UpdateList(records);
        cache.generation = StoredCollection::Of<T>().Generation();
    }
};

}  // namespace kelvrax
