#include "framework/DBComponent.h"

#include <bson/bson.h>

#include <set>
#include <stdexcept>

#include "engine/base/Deployment.h"
#include "engine/base/Log.h"
#include "engine/base/SaveFolder.h"
#include "engine/record/SqlDatabase.h"

namespace kelvrax {
namespace {

using engine::SqlBytes;
using engine::SqlDatabase;
using engine::SqlRow;

struct State {
    std::unique_ptr<SqlDatabase> file;
    std::set<std::string, std::less<>> collections;  // those known to exist
    bool raise = false;                              // the running transaction raises the version
    std::int64_t generation = 0;

    void Forget() {
        collections.clear();
        ++generation;
    }
};
State state;

SqlDatabase& File() {
    if (!state.file) throw std::logic_error("No player's database is open.");
    return *state.file;
}

bool Exists(std::string_view collection) {
    if (state.collections.contains(collection)) return true;
    if (!File().Number("SELECT count(*) FROM sqlite_master WHERE type = 'table' AND name = ?", {collection})) return false;
    state.collections.emplace(collection);
    return true;
}

// The collection's table, made on first use.
std::string Table(std::string_view collection) {
    const std::string table = SqlDatabase::Quoted(collection);
    if (!Exists(collection)) File().Run("CREATE TABLE " + table + " (_id INTEGER PRIMARY KEY, doc BLOB NOT NULL)");
    return table;
}

std::int64_t IdOf(std::string_view document) {
    bson_t bson;
    bson_iter_t field;
    const bool readable = bson_init_static(&bson, reinterpret_cast<const std::uint8_t*>(document.data()), document.size()) &&
                          bson_validate(&bson, BSON_VALIDATE_NONE, nullptr);
    if (!readable) throw std::runtime_error("A stored document is damaged.");
    if (!bson_iter_init_find(&field, &bson, "_id") || !BSON_ITER_HOLDS_INT(&field)) {
        throw std::runtime_error("A stored document has no number as its _id.");
    }
    return bson_iter_as_int64(&field);
}

}  // namespace

void DBComponent::Init(std::string_view fileName) {
    std::string name(fileName);
    // The name is made from the server's answer: it must not lead out of the folder.
    if (name.empty() || name.find_first_of("/\\") != name.npos) throw std::invalid_argument("No name for the player's database.");
    const bool complete = name.size() >= 3 && strcasecmp(name.c_str() + name.size() - 3, ".db") == 0;
    if (!complete) name += ".db";
    Close();
    state.file = std::make_unique<SqlDatabase>((engine::SaveFolder::Get() / name).string(), engine::Deployment::Text("DatabasePassword"));
}

void DBComponent::Close() {
    state.file.reset();
    state.Forget();
}

int DBComponent::GetDataVersion() { return static_cast<int>(File().Number("PRAGMA user_version")); }
void DBComponent::SetDataVersion(int version) { File().Run(fmt::format("PRAGMA user_version = {}", version)); }
std::int64_t DBComponent::Generation() { return state.generation; }

void DBComponent::Transaction(const std::function<void()>& work, bool changeVersion) {
    SqlDatabase& file = File();
    const bool outermost = !file.InTransaction();
    const bool raised = !outermost && state.raise;
    try {
        file.Transaction([&] {
            work();
            state.raise |= changeVersion;
            if (outermost && std::exchange(state.raise, false)) SetDataVersion(GetDataVersion() + 1);
        });
    } catch (...) {
        state.raise = raised;
        state.Forget();
        throw;
    }
}

bool DBComponent::DoSaveInTrans(const std::function<void()>& work, bool changeVersion) {
    if (!work) return false;
    File();  // without one, the caller is at fault
    try {
        Transaction(work, changeVersion);
        return true;
    } catch (const std::exception& error) {
        engine::Log::Exception("DoSaveInTrans Exception", error);
        return false;
    }
}

std::vector<std::string> DBComponent::QueryVesselSystemCols() {
    std::vector<std::string> names;
    File().Each("SELECT name FROM sqlite_master WHERE type = 'table' ORDER BY rowid", {},
                [&](const SqlRow& row) { names.emplace_back(row.Text(0)); });
    return names;
}

std::vector<std::string> DBComponent::FindAll2BsonDocument(std::string_view collection) {
    std::vector<std::string> documents;
    if (!Exists(collection)) return documents;
    File().Each("SELECT doc FROM " + Table(collection) + " ORDER BY _id", {},
                [&](const SqlRow& row) { documents.emplace_back(row.Bytes(0)); });
    return documents;
}

int DBComponent::DeleteAll4CollectionName(std::string_view collection) {
    ++state.generation;
    return Exists(collection) ? File().Run("DELETE FROM " + Table(collection)) : 0;
}

int DBComponent::Insert4BsonDocument(std::string_view collection, const std::vector<std::string>& documents) {
    ++state.generation;
    Transaction(
        [&] {
            const std::string insert = "INSERT INTO " + Table(collection) + " VALUES (?, ?)";
            for (const std::string& document : documents) File().Run(insert, {IdOf(document), SqlBytes{document}});
        },
        false);
    return static_cast<int>(documents.size());
}

}  // namespace kelvrax
