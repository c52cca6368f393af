// Whole files. After a crash or a power cut a written file holds either all of the old or all of the new content.
#pragma once

#include <filesystem>
#include <string>
#include <string_view>

namespace kelvrax::engine {

class SafeFile {
public:
    static std::string Read(const std::filesystem::path& path);  // both throw std::system_error with the path
    static void Write(const std::filesystem::path& path, std::string_view content);

    // For a file whose content makes no sense: it stays under another name, and its place is free.
    static void KeepAside(const std::filesystem::path& path);
};

}  // namespace kelvrax::engine
