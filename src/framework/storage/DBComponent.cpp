/*
 * Holds the one open database and runs work on it in transactions that can nest. Writes end up in
 * Transaction, which runs the work and the writes put off by it; the outermost call then takes in
 * copies from memory, raises the data version and, after the commit, runs the actions that were
 * waiting for it. Reads run the put-off writes first, so that they see them. Nested calls share
 * the version flag and both lists, so a failing part puts them back for those around it.
 */
#include "framework/storage/DBComponent.h"

#include <bson/bson.h>

#include <stdexcept>

#include "engine/app/Events.h"
#include "engine/base/Deployment.h"
#include "engine/base/Log.h"
#include "engine/base/SaveFolder.h"
#include "engine/record/SqlDatabase.h"
#include "framework/PlayerWork.h"
#include "framework/events/FileEvents.h"
#include "framework/storage/CopiesInMemory.h"
#include "framework/storage/StoreNowOrLater.h"

namespace kelvrax {
namespace {

using engine::SqlDatabase;

std::unique_ptr<SqlDatabase> open;
int filesOpened = 0;

// Of the running transaction.
bool raisesVersion = false;
std::vector<std::function<void()>> pending;
struct Following {
    std::string name;
    std::function<void()> action;
};
std::vector<Following> afterCommit;

void RunAfterCommit() {
    // Taking the list out first lets an action start a transaction with actions of its own. One
    // that fails is logged, and the rest still run.
    for (const Following& following : std::exchange(afterCommit, {})) {
        try {
            following.action();
        } catch (const std::exception& error) {
            engine::Log::Exception("What follows a stored change failed", error);
        }
    }
}

int IdOf(std::string_view document) {
    bson_t bson;
    bson_iter_t field;
    const bool readable =
        bson_init_static(&bson, reinterpret_cast<const std::uint8_t*>(document.data()), document.size()) &&
        bson_validate(&bson, BSON_VALIDATE_NONE, nullptr);
    if (!readable) throw std::runtime_error("A stored document is damaged.");
    if (!bson_iter_init_find(&field, &bson, "_id") || !BSON_ITER_HOLDS_INT(&field)) {
        throw std::runtime_error("A stored document has no number as its _id.");
    }
    return static_cast<int>(bson_iter_as_int64(&field));
}

}  // namespace

bool DBComponent::IsOpen() {
    return open != nullptr;
}

void DBComponent::Init(std::string_view fileName) {
    std::string name(fileName);
    // The name is made from the server's answer: it must not lead out of the folder.
    if (name.empty() || name.find_first_of("/\\") != name.npos)
        throw std::invalid_argument("No name for the player's database.");
    // The ending counts in either case: "abc" becomes "abc.db", while "abc.DB" stays.
    const bool complete = name.size() >= 3 && strcasecmp(name.c_str() + name.size() - 3, ".db") == 0;
    if (!complete) name += ".db";
    // The old file closes before the new one is tried, so none is open when that fails.
    Close();
    auto file = std::make_unique<SqlDatabase>((engine::SaveFolder::Get() / name).string(),
                                              engine::Deployment::Text("DatabasePassword"));
    file->CheckWritable();
    open = std::move(file);
    ++filesOpened;
}

void DBComponent::Close() {
    open.reset();
    // Temporary tables end with their connection, so no copies are left.
    CopiesInMemory::exist = false;
    StoredCollection::ForgetAll();
}

SqlDatabase& DBComponent::File() {
    if (!open) throw std::logic_error("No player's database is open.");
    return *open;
}

int DBComponent::FilesOpened() {
    return filesOpened;
}
int DBComponent::GetDataVersion() {
    return File().Version();
}
void DBComponent::SetDataVersion(int version) {
    File().SetVersion(version);
}
bool DBComponent::InTransaction() {
    return open && open->InTransaction();
}

void DBComponent::Transaction(const std::function<void()>& work, bool changeVersion) {
    SqlDatabase& file = File();
    const bool outermost = !file.InTransaction();
    WritePending();  // what was changed before must survive when only this part fails
    const bool raisedBefore = raisesVersion;
    const std::size_t actionsBefore = afterCommit.size();
    // Back to the start of this call: with two actions noted before and one added since, two stay.
    // No writes were pending then, as WritePending had just run.
    const auto undo = [&] {
        raisesVersion = raisedBefore;
        pending.clear();
        afterCommit.resize(actionsBefore);
        StoredCollection::ForgetAll();
    };
    // While areChanged is set, the work goes to memory and leaves the file's version alone.
    const bool isStored = !CopiesInMemory::areChanged;
    // Not in a nested call, which would wipe what the work around it has already marked.
    if (outermost) CopiesInMemory::areDue = false;
    try {
        file.Transaction(
            [&] {
                work();
                WritePending();
                const bool takesCopies = outermost && isStored && CopiesInMemory::exist && CopiesInMemory::areDue;
                if (takesCopies) CopiesInMemory::Store();
                raisesVersion |= changeVersion || takesCopies;
                // The exchange comes before isStored, so the flag is cleared after work in memory
                // too. Three nested changes that set it take the version from 7 to 8, not to 10.
                if (outermost && std::exchange(raisesVersion, false) && isStored) SetDataVersion(GetDataVersion() + 1);
            },
            isStored);
    } catch (const engine::SqlError&) {
        undo();
        // Nested calls only throw on, so an error that passes through several levels fires one
        // event.
        if (outermost) engine::Events::Fire(FileTroubleEventArgs{IsTriedAgain() || PlayerWork::IsAtWork()});
        throw;
    } catch (...) {
        undo();
        throw;
    }
    if (!outermost) return;
    // After a stored transaction, copies remain only if nothing was due; otherwise Store has just
    // moved them into the file. areChanged falls before the actions run, so that their changes go
    // to the file.
    const bool stay = CopiesInMemory::exist && !CopiesInMemory::areDue;
    CopiesInMemory::exist = std::exchange(CopiesInMemory::areChanged, false) || stay;  // what follows needs the file
    RunAfterCommit();
}

// Inside another transaction a failure undoes this part alone, and the outer one goes on if the
// caller accepts false.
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

void DBComponent::WriteLater(std::function<void()> write) {
    if (!InTransaction()) throw std::logic_error("Only a transaction can write later.");
    pending.push_back(std::move(write));
}

void DBComponent::AfterCommit(std::function<void()> action, std::string_view name) {
    if (!InTransaction()) return action();
    // The first action under a name keeps its place; later ones are dropped.
    const bool known = !name.empty() && std::ranges::find(afterCommit, name, &Following::name) != afterCommit.end();
    if (!known) afterCommit.push_back({std::string(name), std::move(action)});
}

void DBComponent::WritePending() {
    // The list is emptied first, since a write may open a transaction, which calls this again.
    for (const auto& write : std::exchange(pending, {})) write();
}

int DBComponent::Change(bool changeVersion, const std::function<int()>& write) {
    int changed = 0;
    Transaction(
        [&] {
            changed = write();
            // Transaction gets false and reads this flag after the work, so updating a record that
            // isn't stored leaves the version as it was.
            raisesVersion |= changeVersion && changed > 0;
        },
        false);
    return changed;
}

std::vector<std::string> DBComponent::QueryVesselSystemCols() {
    WritePending();
    std::vector<std::string> names;
    const auto add = [&](const engine::SqlRow& row) { names.emplace_back(row.Text(0)); };
    File().Each("SELECT name FROM sqlite_master WHERE type = 'table' ORDER BY rowid", {}, add);
    // Those that are in memory and not yet in the file.
    File().Each("SELECT name FROM sqlite_temp_master WHERE name NOT IN (SELECT name FROM sqlite_master)", {}, add);
    return names;
}

std::vector<std::string> DBComponent::FindAll2BsonDocument(std::string_view collection) {
    WritePending();
    std::vector<std::string> documents;
    StoredCollection::Named(collection).Each([&](std::string_view bson) { documents.emplace_back(bson); });
    return documents;
}

int DBComponent::DeleteAll4CollectionName(std::string_view collection) {
    return Change(false, [&] { return StoredCollection::Named(collection).DeleteAll(); });
}

int DBComponent::Insert4BsonDocument(std::string_view collection, const std::vector<std::string>& documents) {
    std::vector<StoredCollection::Document> byId;
    // The ids are read before the transaction, so a damaged document throws before anything is
    // written.
    for (const std::string& document : documents) byId.push_back({IdOf(document), document});
    return Change(false, [&] { return StoredCollection::Named(collection).Insert(byId); });
}

}  // namespace kelvrax
