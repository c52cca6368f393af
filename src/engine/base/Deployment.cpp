#include "engine/base/Deployment.h"

#include <fstream>
#include <map>
#include <mutex>
#include <stdexcept>

namespace kelvrax::engine {
namespace {

constexpr const char* File = "content/deployment.txt";

std::string_view Trimmed(std::string_view text) {
    constexpr std::string_view spaces = " \t\r";
    const auto first = text.find_first_not_of(spaces);
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of(spaces) - first + 1);
}

struct Settings {
    std::mutex mutex;  // the local server's threads read here too
    std::map<std::string, std::string, std::less<>> values;

    Settings() {
        std::ifstream file(File);
        for (std::string line; std::getline(file, line);) {
            const auto equals = line.find('=');
            if (line.starts_with('#') || equals == line.npos) continue;
            values.emplace(Trimmed(std::string_view(line).substr(0, equals)), Trimmed(std::string_view(line).substr(equals + 1)));
        }
    }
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
    if (found == settings.values.end()) throw std::runtime_error(fmt::format("{} has no setting '{}'.", File, name));
    return found->second;
}

void Deployment::Set(std::string_view name, std::string value) {
    Settings& settings = TheSettings();
    const std::lock_guard lock(settings.mutex);
    settings.values.insert_or_assign(std::string(name), std::move(value));
}

}  // namespace kelvrax::engine
