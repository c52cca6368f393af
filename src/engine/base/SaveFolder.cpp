#include "engine/base/SaveFolder.h"

#include <cstdlib>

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
    std::filesystem::create_directories(folder);
    current = folder;
}

}  // namespace kelvrax::engine
