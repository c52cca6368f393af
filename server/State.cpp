#include "server/State.h"

namespace kelvrax::server {

using engine::SqlRow;

State::State(const std::filesystem::path& file, const std::string& password)
    : file_(file, password), database_(file_.Database()) {
    database_.Run(
        "CREATE TABLE IF NOT EXISTS records (name TEXT, member INTEGER, key TEXT, json TEXT, at INTEGER, PRIMARY KEY "
        "(name, member, key)) "
        "WITHOUT ROWID");
    bool hasTimes = false;
    database_.Each("PRAGMA table_info(records)", {}, [&](const SqlRow& row) { hasTimes |= row.Text(1) == "at"; });
    if (hasTimes) return;
    database_.Run("ALTER TABLE records ADD COLUMN at INTEGER");
    database_.Run("UPDATE records SET at = strftime('%s', 'now')");
}

std::string State::Find(std::int64_t member, std::string_view name, std::string_view key) {
    std::string json;
    database_.Each("SELECT json FROM records WHERE name = ? AND member = ? AND key = ?", {name, member, key},
                   [&](const SqlRow& row) { json = row.Text(0); });
    return json;
}

void State::Write(std::int64_t member, std::string_view name, std::string_view key, const std::string& json) {
    database_.Run(
        "INSERT OR REPLACE INTO records (name, member, key, json, at) VALUES (?, ?, ?, ?, strftime('%s', 'now'))",
        {name, member, key, json});
}

void State::Forget(std::int64_t member, std::string_view name, std::chrono::seconds olderThan) {
    database_.Run("DELETE FROM records WHERE name = ? AND member = ? AND at < strftime('%s', 'now') - ?",
                  {name, member, olderThan.count()});
}

void State::Remove(std::int64_t member, std::string_view name, std::string_view key) {
    database_.Run("DELETE FROM records WHERE name = ? AND member = ? AND key = ?", {name, member, key});
}

void State::RemoveAll(std::int64_t member) {
    database_.Run("DELETE FROM records WHERE member = ?", {member});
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
