// Whole files. After a crash or a power cut a written file holds either all of the old or all of the new content.
#pragma once

#include <filesystem>
#include <functional>
#include <string>
#include <string_view>

namespace kelvrax::engine {

class SafeFile {
public:
    static std::string Read(const std::filesystem::path& path);  // both throw std::system_error with the path
    static void Write(const std::filesystem::path& path, std::string_view content);

    // What can't be had again has a second copy beside it, which counts where the file is missing or makes no sense to
    // `read`; that tells by an exception. False: there is neither.
    static void WriteTwice(const std::filesystem::path& path, std::string_view content);
    static bool ReadEither(const std::filesystem::path& path, const std::function<void(const std::string&)>& read);

    // For a file whose content makes no sense: it stays under another name, and its place is free.
    static void KeepAside(const std::filesystem::path& path);
};

}  // namespace kelvrax::engine
