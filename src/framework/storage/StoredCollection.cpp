/*
 * Keeps each collection as one SQLite table of ids and BSON blobs in the file that DBComponent
 * opens, and hands out one shared object per name. Reads ask Exists first, so a collection whose
 * table was never made reads as empty. Writes call CopiesInMemory::Prepare, then look for the
 * table, then raise the generation by which keepers of records notice a change. The objects
 * outlive the file, so ForgetAll has to follow when it is replaced or rolled back.
 */
#include "framework/storage/StoredCollection.h"

#include "engine/base/Log.h"
#include "engine/record/Record.h"
#include "engine/record/SqlDatabase.h"
#include "framework/storage/CopiesInMemory.h"
#include "framework/storage/DBComponent.h"

namespace kelvrax {
namespace {

using engine::SqlBytes;
using engine::SqlDatabase;
using engine::SqlRow;

// Nothing is ever erased here, so the references that Named returns and Of caches stay valid.
// std::less<> lets find take a string_view without making a string of it.
std::map<std::string, std::unique_ptr<StoredCollection>, std::less<>>& All() {
    static std::map<std::string, std::unique_ptr<StoredCollection>, std::less<>> all;
    return all;
}

SqlDatabase& File() {
    return DBComponent::File();
}

}  // namespace

StoredCollection::StoredCollection(std::string_view name) : name_(name), table_(SqlDatabase::Quoted(name)) {}

StoredCollection& StoredCollection::Named(std::string_view name) {
    const auto found = All().find(name);
    if (found != All().end()) return *found->second;
    return *All().emplace(name, std::unique_ptr<StoredCollection>(new StoredCollection(name))).first->second;
}

void StoredCollection::ForgetAll() {
    for (const auto& [name, collection] : All()) {
        collection->exists_ = false;
        // Raised, not set back to 0: a keeper could otherwise meet the number it remembers and go
        // on with records of the old file.
        ++collection->generation_;
    }
}

bool StoredCollection::Exists() {
    SqlDatabase& file = File();
    // Only a found table is remembered. A missing one is looked for again at each call, so the
    // table that Insert makes is noticed by the next.
    exists_ = exists_ ||
              file.Number("SELECT count(*) FROM sqlite_master WHERE type = 'table' AND name = ?", {name_}) > 0 ||
              CopiesInMemory::Has(name_);
    return exists_;
}

void StoredCollection::Each(const std::function<void(std::string_view bson)>& read) {
    if (!Exists()) return;
    File().Each("SELECT _id, doc FROM " + table_ + " ORDER BY _id", {}, [&](const SqlRow& row) {
        // Caught row by row, so one damaged record costs only itself and the later ones are still
        // read.
        try {
            read(row.Bytes(1));
        } catch (const rec::FormatError& error) {
            engine::Log::Exception(fmt::format("Record {} of {} can't be read", row.Number(0), name_), error);
        }
    });
}

int StoredCollection::NextId() {
    // Goes by the highest id present: after 5 and 7 comes 8, but once 7 is deleted, 6 comes next.
    return Exists() ? static_cast<int>(File().Number("SELECT max(_id) FROM " + table_)) + 1 : 1;
}

int StoredCollection::Insert(const std::vector<Document>& documents) {
    CopiesInMemory::Prepare(name_);
    if (!Exists()) File().Run("CREATE TABLE " + table_ + CopiesInMemory::Columns);
    // Raised before the rows are written, so that keepers read again even when a write throws
    // halfway.
    ++generation_;
    const std::string insert = "INSERT INTO " + table_ + " VALUES (?, ?)";
    for (const Document& document : documents) File().Run(insert, {document.id, SqlBytes{document.bson}});
    return static_cast<int>(documents.size());
}

int StoredCollection::Update(const std::vector<Document>& documents) {
    CopiesInMemory::Prepare(name_);
    if (!Exists()) return 0;
    ++generation_;
    // OR FAIL: else SQLite first copies the page of every single row, encrypted, to undo half an update.
    const std::string update = "UPDATE OR FAIL " + table_ + " SET doc = ? WHERE _id = ?";
    int updated = 0;
    // An id without a row adds nothing, so the result may be smaller than the number of documents.
    for (const Document& document : documents) updated += File().Run(update, {SqlBytes{document.bson}, document.id});
    return updated;
}

int StoredCollection::Delete(const std::vector<int>& ids) {
    CopiesInMemory::Prepare(name_);
    if (!Exists()) return 0;
    ++generation_;
    const std::string remove = "DELETE FROM " + table_ + " WHERE _id = ?";
    int deleted = 0;
    for (const int id : ids) deleted += File().Run(remove, {id});
    return deleted;
}

int StoredCollection::DeleteAll() {
    CopiesInMemory::Prepare(name_);
    if (!Exists()) return 0;
    ++generation_;
    return File().Run("DELETE FROM " + table_);
}

}  // namespace kelvrax
