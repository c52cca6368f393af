#include "server/StateFile.h"

#include <limits>
#include <optional>

#include "engine/base/Log.h"
#include "engine/device/SafeFile.h"

namespace kelvrax::server {

using engine::SafeFile;
using engine::SqlDatabase;

namespace {

constexpr std::chrono::minutes UntilFirst{1}, BetweenCopies{5};

// None: it is missing, empty or damaged. A file that can't be reached now is an error: it may hold everything.
std::optional<SqlDatabase> OpenGood(const std::string& file, const std::string& password) {
    std::error_code missing;
    if (const auto size = std::filesystem::file_size(file, missing); missing || size == 0) return {};
    try {
        SqlDatabase::Protect(file, password);
        return std::make_optional<SqlDatabase>(file, password);
    } catch (const engine::SqlDamage&) {
        SafeFile::KeepAside(file);
        return {};
    }
}

// The copy's number stands beside it: to look into the copy takes another key, which takes long to make.
std::string NumberOf(const std::string& copy) {
    return copy + ".number";
}

bool IsOlderThan(const std::string& copy, const std::string& password, SqlDatabase& database) {
    int known = std::numeric_limits<int>::max();
    try {
        known = std::stoi(SafeFile::Read(NumberOf(copy)));
    } catch (const std::exception&) {  // an earlier version of the game has made the copy
    }
    return database.Version() < known && database.Version() < SqlDatabase::VersionOf(copy, password);
}

}  // namespace

StateFile::StateFile(const std::filesystem::path& file, std::string password)
    : file_(file.string()),
      copy_(file_ + ".copy"),
      password_(std::move(password)),
      database_(Open()),
      nextCopy_(Clock::now() + UntilFirst) {
    database_.CheckWritable();
}

StateFile::~StateFile() {
    Copy();
}

// Each copy has a higher number than the one before, and the file gets it, too.
SqlDatabase StateFile::Open() {
    std::optional<SqlDatabase> database = OpenGood(file_, password_);
    if (database && !IsOlderThan(copy_, password_, *database)) return std::move(*database);
    const bool hasCopy = OpenGood(copy_, password_).has_value();
    if (!hasCopy) return database ? std::move(*database) : SqlDatabase(file_, password_);
    engine::Log::Error("{} is missing or older than its copy, which takes its place", file_);
    if (std::exchange(database, std::nullopt)) SafeFile::KeepAside(file_);
    std::filesystem::remove(file_ + "-wal");  // its changes fit to no other file
    SafeFile::Write(file_, SafeFile::Read(copy_));
    return SqlDatabase(file_, password_);
}

void StateFile::CopyNowAndThen() {
    if (Clock::now() >= nextCopy_) Copy();
}

void StateFile::Copy() {
    nextCopy_ = Clock::now() + BetweenCopies;
    try {
        database_.SetVersion(database_.Version() + 1);
        SafeFile::Write(NumberOf(copy_), std::to_string(database_.Version()));  // first, so that it is never too low
        database_.CopyTo(copy_, password_);
    } catch (const std::exception& error) {
        engine::Log::Exception("The game server's file can't be copied", error);
    }
}

}  // namespace kelvrax::server
