// One SQLite file, encrypted when it has a password. Values go in through question marks, never into the statement's
// text. Every failure throws an SqlError; a file that can't be read is never changed. For one thread at a time.
#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>

struct sqlite3;
struct sqlite3_stmt;

namespace kelvrax::engine {

class SqlError : public std::runtime_error {
    using std::runtime_error::runtime_error;
};
class SqlDamage : public SqlError {  // the file itself is unreadable: trying again won't help
    using SqlError::SqlError;
};
class SqlFullDisk : public SqlError {  // the file is in order: it goes on once there is space, or it may be written
    using SqlError::SqlError;
};

struct SqlBytes {
    std::string_view bytes;
};

class SqlValue {
public:
    SqlValue(std::nullptr_t) {}
    SqlValue(std::integral auto value) : kind_(Kind::Number), number_(static_cast<std::int64_t>(value)) {}
    SqlValue(double value) : kind_(Kind::Real), real_(value) {}
    SqlValue(std::string_view text) : kind_(Kind::Text), text_(text) {}
    SqlValue(const std::string& text) : SqlValue(std::string_view(text)) {}
    SqlValue(const char* text) : SqlValue(std::string_view(text)) {}
    SqlValue(SqlBytes value) : kind_(Kind::Bytes), text_(value.bytes) {}

private:
    friend class SqlDatabase;
    enum class Kind { Null, Number, Real, Text, Bytes } kind_ = Kind::Null;
    std::int64_t number_ = 0;
    double real_ = 0;
    std::string_view text_;
};

// The current row of a query; its texts and bytes are valid until the next row.
class SqlRow {
public:
    explicit SqlRow(sqlite3_stmt* statement) : statement_(statement) {}
    std::int64_t Number(int column) const;
    double Real(int column) const;
    std::string_view Text(int column) const;
    std::string_view Bytes(int column) const;
    bool IsNull(int column) const;

private:
    sqlite3_stmt* statement_;
};

class SqlDatabase {
public:
    explicit SqlDatabase(const std::string& path, const std::string& password = "");

    int Run(std::string_view sql, std::initializer_list<SqlValue> values = {});  // the number of rows changed
    void Each(std::string_view sql, std::initializer_list<SqlValue> values,
              const std::function<void(const SqlRow&)>& row);
    std::int64_t Number(std::string_view sql,
                        std::initializer_list<SqlValue> values = {});  // the first value; 0 without a row

    // All of the work's changes or, when it throws, none. A transaction inside another one can fail by itself.
    // `stores`: false where it only changes temporary tables, which also works while nobody can write the file.
    void Transaction(const std::function<void()>& work, bool stores = true);
    bool InTransaction() const { return depth_ > 0; }
    void CheckWritable() const;  // one that was read-only when it was opened stays so until it is opened anew

    static std::string Quoted(std::string_view name);  // a table's name inside a statement

    // A number of the file's owner, kept in the file.
    int Version() { return static_cast<int>(Number("PRAGMA user_version")); }
    void SetVersion(int version);
    static int VersionOf(const std::string& path, const std::string& password);  // -1: it can't be read

    // All of it as it is now, also while it is in use. What was there before goes only once the copy is complete.
    void CopyTo(const std::string& path, const std::string& password) const;
    // A file that was stored for everyone to read gets the password; others stay as they are.
    static void Protect(const std::string& path, const std::string& password);

private:
    class Running;
    struct Closer {
        void operator()(sqlite3* database) const;
        void operator()(sqlite3_stmt* statement) const;
    };
    struct Unchecked {};
    SqlDatabase(Unchecked, const std::string& path, const std::string& password);
    void Unlock(const std::string& password);
    [[noreturn]] void Fail(std::string_view doing) const;

    std::string path_;
    std::unique_ptr<sqlite3, Closer> database_;
    std::unordered_map<std::string, std::unique_ptr<sqlite3_stmt, Closer>> idle_;  // prepared statements, by their text
    int depth_ = 0;
};

}  // namespace kelvrax::engine
