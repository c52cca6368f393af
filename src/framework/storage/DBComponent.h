// The player's own file: a collection for each kind of stored record, encrypted as a whole. It also holds the data
// version, a number that each change raises by one, so that the newer of two copies is known. Errors of the file reach
// the caller. Main thread only; a transaction can't last longer than the call that runs it.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/record/Bson.h"
#include "framework/storage/StoredCollection.h"
#include "framework/storage/StoredRecord.h"

namespace kelvrax::engine {
class SqlDatabase;
}

namespace kelvrax {

class DBComponent {
public:
    static void Init(std::string_view fileName);  // in the save folder; closes the file that was open
    static void Close();
    static bool IsOpen();
    static engine::SqlDatabase& File();  // throws when none is open
    static int FilesOpened();            // so far; tells one sign-in from the next

    static int GetDataVersion();
    static void SetDataVersion(int version);

    // All writes of the work or, when it throws, none. However many there are, the version rises once at the end.
    static void Transaction(const std::function<void()>& work, bool changeVersion = true);
    static bool DoSaveInTrans(const std::function<void()>& work, bool changeVersion = true);  // logs the error, false
    static bool InTransaction();
    // Changes that belong together but can't fail by themselves: part of the running transaction, or one of its own.
    static void Together(const std::function<void()>& work) { InTransaction() ? work() : Transaction(work, false); }
    // For what changes often within one transaction: runs at its end, or before anything is read from the file.
    static void WriteLater(std::function<void()> write);
    // For what others may only learn of once it is certain: events, requests. Outside of a transaction: at once.
    // With a name it runs once, however often the transaction asked for it.
    static void AfterCommit(std::function<void()> action, std::string_view name = "");

    // A write raises the version when it is asked to and changed something; inserting always counts.
    template <class T>
    static std::vector<T> FindAll() {  // by ascending _id
        return Find<T>([](const T&) { return true; });
    }
    template <class T>
    static std::optional<T> FindOne();  // the one with the smallest _id
    template <class T, class P>
    static std::vector<T> Find(P predicate);
    template <class T>
    static int Insert(T& record, bool changeVersion = true);  // an _id of 0 becomes the next free one; returns it
    template <class T>
    static int Insert(std::vector<T>& records, bool changeVersion = true);  // how many
    template <class T>
    static bool UpdateOne(const T& record, bool changeVersion = true);  // false: it isn't stored
    template <class T>
    static int UpdateList(const std::vector<T>& records, bool changeVersion = true);
    template <class T, class F, class P>
    static int UpdateMany(F transform, P predicate, bool changeVersion = true);
    template <class T>
    static bool Upsert(T& record, bool changeVersion = true);  // whether it is a new one
    template <class T>
    static bool Delete(int id, bool changeVersion = true);
    template <class T>
    static int DeleteAll(bool changeVersion = true);
    template <class T, class P>
    static int DeleteMany(P predicate, bool changeVersion = true);

    // Collections by name, for copies of the whole file. These leave the version alone.
    static std::vector<std::string> QueryVesselSystemCols();
    static std::vector<std::string> FindAll2BsonDocument(std::string_view collection);
    static int DeleteAll4CollectionName(std::string_view collection);
    static int Insert4BsonDocument(std::string_view collection, const std::vector<std::string>& documents);

private:
    static void WritePending();
    static int Change(bool changeVersion, const std::function<int()>& write);
    template <class T>
    static std::vector<StoredCollection::Document> ToDocuments(const std::vector<T>& records);
};

template <class T>
std::optional<T> DBComponent::FindOne() {
    WritePending();
    std::optional<T> found;
    StoredCollection::Of<T>().Each([&](std::string_view bson) {
        if (!found) found = rec::FromBson<T>(bson);
    });
    return found;
}

template <class T, class P>
std::vector<T> DBComponent::Find(P predicate) {
    WritePending();
    std::vector<T> found;
    StoredCollection::Of<T>().Each([&](std::string_view bson) {
        T record = rec::FromBson<T>(bson);
        if (predicate(std::as_const(record))) found.push_back(std::move(record));
    });
    return found;
}

template <class T>
int DBComponent::Insert(T& record, bool changeVersion) {
    StoredCollection& collection = StoredCollection::Of<T>();
    if (record._id == 0) record._id = collection.NextId();
    Transaction([&] { collection.Insert({{record._id, rec::ToBson(record)}}); }, changeVersion);
    return record._id;
}

template <class T>
int DBComponent::Insert(std::vector<T>& records, bool changeVersion) {
    StoredCollection& collection = StoredCollection::Of<T>();
    int next = collection.NextId();
    for (T& record : records) {
        if (record._id == 0) record._id = next;
        next = std::max(next, record._id + 1);
    }
    Transaction([&] { collection.Insert(ToDocuments(records)); }, changeVersion);
    return static_cast<int>(records.size());
}

template <class T>
bool DBComponent::UpdateOne(const T& record, bool changeVersion) {
    return Change(changeVersion, [&] {
               return StoredCollection::Of<T>().Update({{record._id, rec::ToBson(record)}});
           }) > 0;
}

template <class T>
int DBComponent::UpdateList(const std::vector<T>& records, bool changeVersion) {
    return Change(changeVersion, [&] { return StoredCollection::Of<T>().Update(ToDocuments(records)); });
}

template <class T, class F, class P>
int DBComponent::UpdateMany(F transform, P predicate, bool changeVersion) {
    std::vector<T> records = Find<T>(predicate);
    for (T& record : records) transform(record);
    return UpdateList(records, changeVersion);
}

template <class T>
bool DBComponent::Upsert(T& record, bool changeVersion) {
    if (record._id != 0 && UpdateOne(record, changeVersion)) return false;
    Insert(record, changeVersion);
    return true;
}

template <class T>
bool DBComponent::Delete(int id, bool changeVersion) {
    return Change(changeVersion, [&] { return StoredCollection::Of<T>().Delete({id}); }) > 0;
}

template <class T>
int DBComponent::DeleteAll(bool changeVersion) {
    return Change(changeVersion, [&] { return StoredCollection::Of<T>().DeleteAll(); });
}

template <class T, class P>
int DBComponent::DeleteMany(P predicate, bool changeVersion) {
    std::vector<int> ids;
    for (const T& record : Find<T>(predicate)) ids.push_back(record._id);
    return Change(changeVersion, [&] { return StoredCollection::Of<T>().Delete(ids); });
}

template <class T>
std::vector<StoredCollection::Document> DBComponent::ToDocuments(const std::vector<T>& records) {
    std::vector<StoredCollection::Document> documents;
    documents.reserve(records.size());
    for (const T& record : records) documents.push_back({record._id, rec::ToBson(record)});
    return documents;
}

}  // namespace kelvrax
