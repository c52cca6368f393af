/*
 * Keeps the members' records as JSON text in a table, each under its name, member and key, and
 * lets a member go back to an earlier moment. Write and Remove first have KeepEarlier copy the
 * present record to a second table, if Restored covers its name; GoBack reads these copies to undo
 * what came after the moment. Put, Forget and RemoveAll make no such copies. The copies pile up
 * until ForgetEarlier, GoBack or RemoveAll deletes them.
 */
#include "server/State.h"

#include "engine/base/Clock.h"
#include "server/Restored.h"

namespace kelvrax::server {

using engine::SqlRow;

State::State(const std::filesystem::path& file, const std::string& password)
    : file_(file, password), database_(file_.Database()) {
    database_.Run(
        "CREATE TABLE IF NOT EXISTS records (name TEXT, member INTEGER, key TEXT, json TEXT, at INTEGER, PRIMARY KEY "
        "(name, member, key)) "
        "WITHOUT ROWID");
    database_.Run("CREATE TABLE IF NOT EXISTS earlier (member INTEGER, at INTEGER, name TEXT, key TEXT, json TEXT)");
    database_.Run("CREATE INDEX IF NOT EXISTS earlierOf ON earlier (member, at)");
    bool hasTimes = false;
    database_.Each("PRAGMA table_info(records)", {}, [&](const SqlRow& row) { hasTimes |= row.Text(1) == "at"; });
    if (hasTimes) return;
    // A table made without this column isn't changed by the CREATE above. Its rows get the present
    // time, since Forget's comparison never holds for NULL and would keep them for good.
    database_.Run("ALTER TABLE records ADD COLUMN at INTEGER");
    database_.Run("UPDATE records SET at = strftime('%s', 'now')");
}

// Empty when there is no such record.
std::string State::Find(std::int64_t member, std::string_view name, std::string_view key) {
    std::string json;
    database_.Each("SELECT json FROM records WHERE name = ? AND member = ? AND key = ?", {name, member, key},
                   [&](const SqlRow& row) { json = row.Text(0); });
    return json;
}

// The copy has to come first, as it reads the record that Put replaces.
void State::Write(std::int64_t member, std::string_view name, std::string_view key, const std::string& json) {
    KeepEarlier(member, name, key);
    Put(member, name, key, json);
}

void State::Put(std::int64_t member, std::string_view name, std::string_view key, const std::string& json) {
    // The time is in seconds here, but in milliseconds in the earlier table.
    database_.Run(
        "INSERT OR REPLACE INTO records (name, member, key, json, at) VALUES (?, ?, ?, ?, strftime('%s', 'now'))",
        {name, member, key, json});
}

void State::Forget(std::int64_t member, std::string_view name, std::chrono::seconds olderThan) {
    database_.Run("DELETE FROM records WHERE name = ? AND member = ? AND at < strftime('%s', 'now') - ?",
                  {name, member, olderThan.count()});
}

void State::Remove(std::int64_t member, std::string_view name, std::string_view key) {
    KeepEarlier(member, name, key);
    database_.Run("DELETE FROM records WHERE name = ? AND member = ? AND key = ?", {name, member, key});
}

void State::RemoveAll(std::int64_t member) {
    database_.Run("DELETE FROM records WHERE member = ?", {member});
    database_.Run("DELETE FROM earlier WHERE member = ?", {member});
}

// ---- how it was

void State::KeepEarlier(std::int64_t member, std::string_view name, std::string_view key) {
    if (!Restored::Covers(name)) return;
    // A record that doesn't exist yet is noted as an empty text, which lets GoBack delete it again
    // unless a merge keeps part of it.
    database_.Run("INSERT INTO earlier (member, at, name, key, json) VALUES (?, ?, ?, ?, ?)",
                  {member, engine::Clock::UtcMilliseconds(), name, key, Find(member, name, key)});
}

void State::GoBack(std::int64_t member, std::int64_t moment) {
    std::map<std::pair<std::string, std::string>, std::string> then;
    // The oldest copy after the moment shows how the record was at the moment, and emplace keeps
    // the first one for each key. Going back to 100 with copies from 120 and 150 takes that of
    // 120; rowid settles equal times.
    database_.Each("SELECT name, key, json FROM earlier WHERE member = ? AND at > ? ORDER BY at, rowid",
                   {member, moment},
                   [&](const SqlRow& row) { then.emplace(std::pair(row.Text(0), row.Text(1)), row.Text(2)); });
    for (const auto& [record, json] : then) {
        const auto& [name, key] = record;
        // Put instead of Write, so that going back isn't itself noted as a change.
        if (const std::string back = Restored::Back(name, Find(member, name, key), json); !back.empty())
            Put(member, name, key, back);
        else
            database_.Run("DELETE FROM records WHERE name = ? AND member = ? AND key = ?", {name, member, key});
    }
    database_.Run("DELETE FROM earlier WHERE member = ? AND at > ?", {member, moment});
}

void State::ForgetEarlier(std::int64_t member, std::chrono::milliseconds olderThan) {
    database_.Run("DELETE FROM earlier WHERE member = ? AND at < ?",
                  {member, engine::Clock::UtcMilliseconds() - olderThan.count()});
}

void State::EachKey(std::int64_t member, std::string_view name,
                    const std::function<void(std::string_view, std::string_view)>& found) {
    database_.Each("SELECT key, json FROM records WHERE name = ? AND member = ? ORDER BY key", {name, member},
                   [&](const SqlRow& row) { found(row.Text(0), row.Text(1)); });
}

void State::EachMember(std::string_view name, std::string_view key,
                       const std::function<void(std::int64_t, std::string_view)>& found) {
    database_.Each("SELECT member, json FROM records WHERE name = ? AND key = ? ORDER BY member", {name, key},
                   [&](const SqlRow& row) { found(row.Number(0), row.Text(1)); });
}

}  // namespace kelvrax::server
