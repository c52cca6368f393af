// Records that the game ships as files of their own, like the timelines that casts play: content/executions/NAME.json.
#pragma once

#include <filesystem>
#include <fstream>
#include <iterator>
#include <optional>
#include <string>
#include <string_view>

#include "engine/base/Log.h"
#include "engine/record/Json.h"

namespace kelvrax {

class AssetUtils {
public:
    // None when there is no such file, or when it can't be read: then the log names it.
    template <class T>
    static std::optional<T> Load(std::string_view name, const std::filesystem::path& folder = "content/executions") {
        std::ifstream file(folder / (std::string(name) + ".json"));
        if (!file) return std::nullopt;
        try {
            return engine::rec::FromJson<T>(std::string(std::istreambuf_iterator<char>(file), {}));
        } catch (const std::exception& error) {
            engine::Log::Exception(name, error);
            return std::nullopt;
        }
    }
};

}  // namespace kelvrax
