#include "engine/base/SaveFolder.h"

#include <fcntl.h>
#include <pwd.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <system_error>

namespace kelvrax::engine {
namespace {

std::filesystem::path current;

// A relative path would be another folder, and another player, wherever the game is started from.
bool IsAbsolute(const char* path) {
    return path && *path == '/';
}

std::filesystem::path Default() {
    if (const char* data = std::getenv("XDG_DATA_HOME"); IsAbsolute(data))
        return std::filesystem::path(data) / "kelvrax";
    const char* home = std::getenv("HOME");
    const passwd* user = IsAbsolute(home) ? nullptr : getpwuid(getuid());
    if (user) home = user->pw_dir;
    return IsAbsolute(home) ? std::filesystem::path(home) / ".local/share/kelvrax" : "save";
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
    if (isOurs) LetWrite();
}

void SaveFolder::LetWrite() {
    using std::filesystem::perms;
    std::error_code ignored;
    for (const auto& file : std::filesystem::directory_iterator(current, ignored))
        permissions(file, perms::owner_read | perms::owner_write, std::filesystem::perm_options::add, ignored);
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
