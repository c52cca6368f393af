#include "engine/record/SqlDatabase.h"

#include <fmt/core.h>
#include <sqlcipher/sqlite3.h>

#include <filesystem>
#include <fstream>

namespace kelvrax::engine {
namespace {

constexpr int LockTimeout = 3000;  // ms; another program may be looking into the file

std::string Escaped(std::string_view text, char quote) {
    std::string result(1, quote);
    for (const char c : text) {
        if (c == '\0') throw SqlError("A name or password can't hold a zero byte.");
        if (c == quote) result += c;
        result += c;
    }
    return result + quote;
}

}  // namespace

std::int64_t SqlRow::Number(int column) const {
    return sqlite3_column_int64(statement_, column);
}
double SqlRow::Real(int column) const {
    return sqlite3_column_double(statement_, column);
}
bool SqlRow::IsNull(int column) const {
    return sqlite3_column_type(statement_, column) == SQLITE_NULL;
}
std::string_view SqlRow::Text(int column) const {
    return Bytes(column);
}
std::string_view SqlRow::Bytes(int column) const {
    const auto* bytes = static_cast<const char*>(sqlite3_column_blob(statement_, column));
    return {bytes, static_cast<std::size_t>(sqlite3_column_bytes(statement_, column))};
}

// A statement in use: taken from the idle ones, so that it may be run again inside its own rows, and given back at the
// end.
class SqlDatabase::Running {
public:
    Running(SqlDatabase& owner, std::string_view sql, std::initializer_list<SqlValue> values)
        : owner_(owner), sql_(sql) {
        // Some failures, like a full disk, undo the whole transaction. What follows must not be stored on its own.
        if (owner.depth_ > 0 && sqlite3_get_autocommit(owner.database_.get()))
            throw SqlError("The transaction was undone.");
        if (const auto idle = owner.idle_.find(sql_); idle != owner.idle_.end()) {
            statement_ = std::move(idle->second);
            owner.idle_.erase(idle);
        } else {
            sqlite3_stmt* prepared = nullptr;
            if (sqlite3_prepare_v2(owner.database_.get(), sql_.c_str(), -1, &prepared, nullptr) != SQLITE_OK)
                owner.Fail(sql);
            statement_.reset(prepared);
        }
        int position = 0;
        for (const SqlValue& value : values) Bind(++position, value);
    }
    ~Running() {
        sqlite3_reset(statement_.get());
        sqlite3_clear_bindings(statement_.get());
        // A setting's value is part of its text: those would only pile up.
        if (!sql_.starts_with("PRAGMA")) owner_.idle_.try_emplace(std::move(sql_), std::move(statement_));
    }
    Running(const Running&) = delete;
    Running& operator=(const Running&) = delete;

    bool Step() {
        const int result = sqlite3_step(statement_.get());
        if (result != SQLITE_ROW && result != SQLITE_DONE) owner_.Fail(sql_);
        return result == SQLITE_ROW;
    }
    SqlRow Row() const { return SqlRow(statement_.get()); }

private:
    void Bind(int position, const SqlValue& value) {
        const auto size = static_cast<sqlite3_uint64>(value.text_.size());
        sqlite3_stmt* statement = statement_.get();
        const char* text = value.text_.data() ? value.text_.data() : "";  // a missing pointer would be stored as null
        switch (value.kind_) {
            case SqlValue::Kind::Null:
                sqlite3_bind_null(statement, position);
                break;
            case SqlValue::Kind::Number:
                sqlite3_bind_int64(statement, position, value.number_);
                break;
            case SqlValue::Kind::Real:
                sqlite3_bind_double(statement, position, value.real_);
                break;
            case SqlValue::Kind::Text:
                sqlite3_bind_text64(statement, position, text, size, SQLITE_STATIC, SQLITE_UTF8);
                break;
            case SqlValue::Kind::Bytes:
                sqlite3_bind_blob64(statement, position, text, size, SQLITE_STATIC);
                break;
        }
    }

    SqlDatabase& owner_;
    std::string sql_;
    std::unique_ptr<sqlite3_stmt, Closer> statement_;
};

SqlDatabase::SqlDatabase(Unchecked, const std::string& path, const std::string& password) : path_(path) {
    sqlite3* database = nullptr;
    const int result = sqlite3_open_v2(path.c_str(), &database, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE, nullptr);
    database_.reset(database);
    if (result != SQLITE_OK) Fail("open");
    sqlite3_busy_timeout(database, LockTimeout);
    if (!password.empty()) Unlock(password);
}

SqlDatabase::SqlDatabase(const std::string& path, const std::string& password)
    : SqlDatabase(Unchecked{}, path, password) {
    // Reads every page, each with its checksum. A wrong password shows here, too, before anything is written.
    Each("PRAGMA quick_check(1)", {}, [&](const SqlRow& row) {
        if (row.Text(0) != "ok") throw SqlDamage(fmt::format("{}: the file is damaged: {}", path_, row.Text(0)));
    });
    Run("PRAGMA journal_mode = WAL");
    Run("PRAGMA synchronous = FULL");  // an acknowledged write outlives a power cut
}

void SqlDatabase::Unlock(const std::string& password) {
    // Linked with a plain SQLite, the key would be ignored and the file stored for everyone to read.
    bool encrypts = false;
    Each("PRAGMA cipher_version", {}, [&](const SqlRow&) { encrypts = true; });
    if (!encrypts) throw SqlError("This SQLite can't encrypt.");
    // Not through Run: that keeps statements, and this one holds the password. Later versions of the library would
    // write another format, and not read this one.
    const std::string key =
        "PRAGMA key = " + Escaped(password, '\'') + "; PRAGMA cipher_compatibility = 3; PRAGMA cipher_page_size = 4096";
    if (sqlite3_exec(database_.get(), key.c_str(), nullptr, nullptr, nullptr) != SQLITE_OK) Fail("key");
}

void SqlDatabase::Closer::operator()(sqlite3* database) const {
    sqlite3_close(database);
}
void SqlDatabase::Closer::operator()(sqlite3_stmt* statement) const {
    sqlite3_finalize(statement);
}

void SqlDatabase::Fail(std::string_view doing) const {
    const int code = sqlite3_errcode(database_.get());
    const std::string_view reason =
        code == SQLITE_NOTADB ? "the password is wrong or the file is damaged" : sqlite3_errmsg(database_.get());
    const std::string message = fmt::format("{}: {} ({})", path_, reason, doing);
    if (code == SQLITE_NOTADB || code == SQLITE_CORRUPT) throw SqlDamage(message);
    // The second one comes when a file is opened that was there before.
    if (code == SQLITE_FULL || sqlite3_extended_errcode(database_.get()) == SQLITE_IOERR_SHMSIZE)
        throw SqlFullDisk(message);
    throw SqlError(message);
}

int SqlDatabase::Run(std::string_view sql, std::initializer_list<SqlValue> values) {
    Running statement(*this, sql, values);
    while (statement.Step()) continue;
    return sqlite3_changes(database_.get());
}

void SqlDatabase::Each(std::string_view sql, std::initializer_list<SqlValue> values,
                       const std::function<void(const SqlRow&)>& row) {
    Running statement(*this, sql, values);
    while (statement.Step()) row(statement.Row());
}

std::int64_t SqlDatabase::Number(std::string_view sql, std::initializer_list<SqlValue> values) {
    Running statement(*this, sql, values);
    return statement.Step() ? statement.Row().Number(0) : 0;
}

void SqlDatabase::Transaction(const std::function<void()>& work, bool stores) {
    const bool outermost = depth_ == 0;
    Run(!outermost ? "SAVEPOINT inner" : stores ? "BEGIN IMMEDIATE" : "BEGIN");
    ++depth_;
    try {
        work();
        Run(outermost ? "COMMIT" : "RELEASE inner");
        --depth_;
    } catch (...) {
        --depth_;
        if (!sqlite3_get_autocommit(database_.get())) {
            if (!outermost) Run("ROLLBACK TO inner");
            Run(outermost ? "ROLLBACK" : "RELEASE inner");
        }
        throw;
    }
}

void SqlDatabase::CheckWritable() const {
    if (sqlite3_db_readonly(database_.get(), "main")) throw SqlFullDisk(path_ + " is read-only");
}

void SqlDatabase::SetVersion(int version) {
    Run(fmt::format("PRAGMA user_version = {}", version));
}

int SqlDatabase::VersionOf(const std::string& path, const std::string& password) {
    if (!std::filesystem::exists(path)) return -1;
    try {
        return SqlDatabase(Unchecked{}, path, password).Version();
    } catch (const SqlError&) {
        return -1;
    }
}

void SqlDatabase::CopyTo(const std::string& path, const std::string& password) const {
    const std::string fresh = path + ".new";
    std::filesystem::remove(fresh);
    {
        const SqlDatabase copy(Unchecked{}, fresh, password);
        sqlite3_backup* backup = sqlite3_backup_init(copy.database_.get(), "main", database_.get(), "main");
        if (!backup) copy.Fail("copy");
        sqlite3_backup_step(backup, -1);
        if (sqlite3_backup_finish(backup) != SQLITE_OK) copy.Fail("copy");
    }
    std::filesystem::rename(fresh, path);
}

void SqlDatabase::Protect(const std::string& path, const std::string& password) {
    constexpr std::string_view Plain = "SQLite format 3";
    std::string head(Plain.size(), '\0');
    if (!std::ifstream(path, std::ios::binary).read(head.data(), static_cast<std::streamsize>(head.size()))) return;
    if (head != Plain || password.empty()) return;
    const std::string fresh = path + ".new";
    std::filesystem::remove(fresh);
    {
        SqlDatabase plain(path);
        plain.Run("PRAGMA journal_mode = DELETE");  // nothing of it stays in a second file
        plain.Run("ATTACH ? AS fresh KEY ?", {fresh, password});
        plain.Run("PRAGMA fresh.cipher_compatibility = 3");
        plain.Run("PRAGMA fresh.cipher_page_size = 4096");
        plain.Run("SELECT sqlcipher_export('fresh')");
        plain.Run(fmt::format("PRAGMA fresh.user_version = {}", plain.Version()));
    }
    std::filesystem::rename(fresh, path);
}

std::string SqlDatabase::Quoted(std::string_view name) {
    return Escaped(name, '"');
}

}  // namespace kelvrax::engine
