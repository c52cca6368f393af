/*
 * Runs SqlDatabase on real files in a temporary folder and judges it by what is left: rows read
 * after reopening, raw bytes, or counts after a rollback. FileContent and Write go around the
 * database and are used while no connection is open. Failures are expected as exceptions, which
 * ErrorOf turns into their message.
 */
#include "engine/record/SqlDatabase.h"

#include <doctest/doctest.h>
#include <sqlcipher/sqlite3.h>

#include <fstream>

#include "TemporaryFolder.h"

using namespace kelvrax::engine;

namespace {

// Binary mode and buffer iterators keep spaces and zero bytes. A file that can't be opened gives
// an empty string.
std::string FileContent(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    return {std::istreambuf_iterator<char>(file), {}};
}

void Write(const std::string& path, const std::string& content) {
    std::ofstream(path, std::ios::binary) << content;
}

// Catches SqlError alone; another exception passes through and fails the test. An empty result
// means that nothing was thrown.
std::string ErrorOf(const std::function<void()>& work) {
    try {
        work();
    } catch (const SqlError& error) {
        return error.what();
    }
    return "";
}

}  // namespace

TEST_CASE("values come back from a file, encrypted or plain, and never become part of a statement") {
    const TemporaryFolder folder;
    const std::string bytes("a\0\xff'", 4);
    const std::string name = "odd\"name'; DROP";
    for (const std::string password : {"", "it's secret"}) {
        const std::string path = folder / (password.empty() ? "plain" : "encrypted");
        const std::string table = SqlDatabase::Quoted(name);
        {
            // This block closes the first connection, so the values below are read from the file
            // by a new one.
            SqlDatabase database(path, password);
            database.Run("CREATE TABLE " + table + " (a, b, c, d, e)");
            CHECK(database.Run("INSERT INTO " + table + " VALUES (?, ?, ?, ?, ?)",
                               {std::int64_t{1} << 60, 0.1, "史莱姆 '", SqlBytes{bytes}, nullptr}) == 1);
        }
        SqlDatabase database(path, password);
        int rows = 0;
        database.Each("SELECT * FROM " + table, {}, [&](const SqlRow& row) {
            ++rows;
            CHECK(row.Number(0) == std::int64_t{1} << 60);
            CHECK(row.Real(1) == 0.1);
            CHECK(row.Text(2) == "史莱姆 '");
            CHECK(row.Bytes(3) == bytes);
            CHECK(row.IsNull(4));
        });
        CHECK(rows == 1);
        // 2 is FULL in SQLite. The setting belongs to a connection, not to the file, so it is
        // checked after reopening.
        CHECK(database.Number("PRAGMA synchronous") == 2);
    }
    CHECK(FileContent(folder / "plain").find("史莱姆") != std::string::npos);
    CHECK(FileContent(folder / "encrypted").find("史莱姆") == std::string::npos);
    CHECK(FileContent(folder / "encrypted").find("SQLite") == std::string::npos);
}

TEST_CASE("a wrong password or a damaged file is an error, and the file stays as it is") {
    const TemporaryFolder folder;
    const std::string path = folder / "player.db";
    {
        SqlDatabase database(path, "right");
        database.Run("CREATE TABLE t (a)");
        // At least 60,000 bytes of text, so the middle of the file lies far behind its header.
        for (int i = 0; i < 200; ++i) database.Run("INSERT INTO t VALUES (?)", {std::string(300, 'x')});
    }
    const std::string whole = FileContent(path);
    std::string scratched = whole;
    scratched[whole.size() / 2] ^= 1;
    const struct {
        std::string what, content, password;
    } cases[] = {
        {"wrong password", whole, "wrong"},
        {"one bit", scratched, "right"},
        {"cut off", whole.substr(0, whole.size() / 2), "right"},
        {"a stub", "SQ", "right"},
        {"another file", "<html></html>", "right"},
        {"no password", whole, ""},
    };
    for (const auto& [what, content, password] : cases) {
        CAPTURE(what);
        Write(path, content);
        // Nothing is run on the database: opening alone has to notice the damage, even one flipped
        // bit in the middle.
        const std::string error = ErrorOf([&] { SqlDatabase(path, password); });
        CHECK(error.find("player.db") != std::string::npos);
        CHECK(FileContent(path) == content);
    }
    Write(path, whole);
    CHECK(SqlDatabase(path, "right").Number("SELECT count(*) FROM t") == 200);
}

TEST_CASE("a failed transaction leaves nothing, a failed inner one only takes back its own part") {
    const TemporaryFolder folder;
    SqlDatabase database(folder / "test");
    database.Run("CREATE TABLE t (a PRIMARY KEY)");
    const auto insert = [&](int value) { database.Run("INSERT INTO t VALUES (?)", {value}); };
    const auto sum = [&] { return database.Number("SELECT sum(a) FROM t"); };

    // The second insert(1) breaks the primary key, which takes back the 10 as well. The inner
    // CHECK_THROWS swallows the error, so the outer transaction goes on: 1 + 100 = 101.
    database.Transaction([&] {
        insert(1);
        CHECK_THROWS(database.Transaction([&] {
            insert(10);
            insert(1);
        }));
        database.Transaction([&] { insert(100); });
    });
    CHECK(sum() == 101);
    // The inner transaction succeeds, but its 1000 goes with the outer one.
    CHECK_THROWS(database.Transaction([&] {
        database.Transaction([&] { insert(1000); });
        throw std::runtime_error("later");
    }));
    CHECK(sum() == 101);
    CHECK_FALSE(database.InTransaction());
}

TEST_CASE("after the file ran full, the rest of the transaction is not stored either") {
    const TemporaryFolder folder;
    SqlDatabase database(folder / "test");
    database.Run("CREATE TABLE t (a)");
    database.Run("PRAGMA max_page_count = 10");
    // SQLite may roll back the whole transaction by itself when the file is full. A later insert
    // would then run outside of it and be stored at once, which the count of 0 rules out.
    CHECK_THROWS(database.Transaction([&] {
        database.Run("INSERT INTO t VALUES (1)");
        CHECK_THROWS(
            database.Transaction([&] { database.Run("INSERT INTO t VALUES (?)", {std::string(100000, 'x')}); }));
        database.Run("INSERT INTO t VALUES (2)");
        throw std::runtime_error("later");
    }));
    CHECK(database.Number("SELECT count(*) FROM t") == 0);
}

TEST_CASE("a setting that is written again and again takes no more memory") {
    const TemporaryFolder folder;
    SqlDatabase database(folder / "test");
    // Each number makes a new statement text, so statements kept by their text would pile up.
    const auto memoryAfter = [&](int writes) {
        for (int i = 0; i < writes; ++i) database.Run(fmt::format("PRAGMA user_version = {}", i));
        return sqlite3_memory_used();
    };
    const auto before = memoryAfter(10);
    CHECK(memoryAfter(500) < before + 50'000);
}

TEST_CASE("a query can run again inside its own rows") {
    const TemporaryFolder folder;
    SqlDatabase database(folder / "test");
    database.Run("CREATE TABLE t (a)");
    database.Run("INSERT INTO t VALUES (1), (2), (3)");
    int pairs = 0;
    const std::string all = "SELECT a FROM t";
    // Both loops use the same text, and the inner one must not disturb the outer one's place: 3
    // rows times 3.
    database.Each(all, {}, [&](const SqlRow&) { database.Each(all, {}, [&](const SqlRow&) { ++pairs; }); });
    CHECK(pairs == 9);
}
