#include "engine/base/SaveFolder.h"

#include <fcntl.h>
#include <sys/file.h>

#include <cerrno>
#include <cstdlib>
#include <system_error>

namespace kelvrax::engine {
namespace {

std::filesystem::path current;

std::filesystem::path Default() {
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data) return std::filesystem::path(data) / "kelvrax";
    if (const char* home = std::getenv("HOME"); home && *home)
        return std::filesystem::path(home) / ".local/share/kelvrax";
    return "save";
}

}  // namespace

const std::filesystem::path& SaveFolder::Get() {
    if (current.empty()) Set(Default());
    return current;
}

void SaveFolder::Set(const std::filesystem::path& folder) {
    // What it holds is its owner's alone, also where an earlier version has made it.
    const bool isOurs = std::filesystem::create_directories(folder) || std::filesystem::exists(folder / "device-id");
    std::error_code ignored;
    if (isOurs) std::filesystem::permissions(folder, std::filesystem::perms::owner_all, ignored);
    current = folder;
}

void SaveFolder::Lock() {
    const std::filesystem::path file = Get() / "lock";
    const int handle = open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    if (handle >= 0 && flock(handle, LOCK_EX | LOCK_NB) == 0) return;
    if (handle >= 0 && errno == EWOULDBLOCK)
        throw FolderInUse("The game already runs with the save folder " + file.parent_path().string());
    throw std::system_error(errno, std::generic_category(), "The game can't write to " + file.string());
}

}  // namespace kelvrax::engine
