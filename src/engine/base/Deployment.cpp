/*
 * Keeps the settings in one map behind a mutex. The first call of either method reads the file,
 * and later calls work on memory alone, so what Set changes is gone after a restart.
 */
#include "engine/base/Deployment.h"

#include <mutex>
#include <stdexcept>

#include "engine/base/NamedValues.h"

namespace kelvrax::engine {
namespace {

constexpr const char* File = "content/deployment.txt";

struct Settings {
    std::mutex mutex;  // the local server's threads read here too
    NamedValues values = ReadNamedValues(File);
};

Settings& TheSettings() {
    static Settings settings;
    return settings;
}

}  // namespace

std::string Deployment::Text(std::string_view name) {
    Settings& settings = TheSettings();
    const std::lock_guard lock(settings.mutex);
    const auto found = settings.values.find(name);
    // With no file the map is empty, so a lookup throws unless Set gave the name first.
    if (found == settings.values.end()) throw std::runtime_error(fmt::format("{} has no setting '{}'.", File, name));
    // Copied while the lock is held, so a later Set can't change the caller's text.
    return found->second;
}

void Deployment::Set(std::string_view name, std::string value) {
    Settings& settings = TheSettings();
    const std::lock_guard lock(settings.mutex);
    settings.values.insert_or_assign(std::string(name), std::move(value));
}

}  // namespace kelvrax::engine
