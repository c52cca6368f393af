// The file of the game server, which holds what players own, and a copy of it from some minutes ago. Where the file is
// missing, damaged or older than its copy, the copy takes its place.
#pragma once

#include <chrono>
#include <filesystem>

#include "engine/record/SqlDatabase.h"

namespace kelvrax::server {

class StateFile {
public:
    StateFile(const std::filesystem::path& file, std::string password);
    ~StateFile();  // with a last copy
    StateFile(const StateFile&) = delete;
    StateFile& operator=(const StateFile&) = delete;

    engine::SqlDatabase& Database() { return database_; }
    void CopyNowAndThen();  // after each change
    void CopyAfterThis() { nextCopy_ = {}; }
    void Copy();

private:
    using Clock = std::chrono::steady_clock;
    engine::SqlDatabase Open();

    const std::string file_, copy_, password_;
    engine::SqlDatabase database_;
    Clock::time_point nextCopy_;
};

}  // namespace kelvrax::server
