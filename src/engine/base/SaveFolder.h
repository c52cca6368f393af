// Where everything that belongs to this device's players is kept. Each run of a test or a script can have its own.
#pragma once

#include <filesystem>
#include <stdexcept>

namespace kelvrax::engine {

class FolderInUse : public std::runtime_error {  // by another game
    using std::runtime_error::runtime_error;
};

class SaveFolder {
public:
    static const std::filesystem::path& Get();  // exists
    static void Set(const std::filesystem::path& folder);
    static void LetWrite();  // files that come back from a copy often are read-only
    // Two games that write to one folder would undo each other's changes. The lock ends with the program. Throws
    // FolderInUse, or std::system_error where nothing can be written.
    static void Lock();
};

}  // namespace kelvrax::engine
