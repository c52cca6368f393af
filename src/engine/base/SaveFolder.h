// Where everything that belongs to this device's players is kept. Each run of a test or a script can have its own.
#pragma once

#include <filesystem>

namespace kelvrax::engine {

class SaveFolder {
public:
    static const std::filesystem::path& Get();  // exists
    static void Set(const std::filesystem::path& folder);
    // Two games that write to one folder would undo each other's changes. The lock ends with the program; throws when
    // somebody else has it.
    static void Lock();
};

}  // namespace kelvrax::engine
