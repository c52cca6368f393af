// Which version of the game has saved something. With what only a later one knows, this one would crash, or lose it
// with the next change. So it leaves such saves alone, and asks for the new version.
#pragma once

#include <stdexcept>
#include <string>

#include "engine/device/Device.h"

namespace kelvrax::engine {

class SavedByLater : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

class SavedVersion {
public:
    static bool IsLater(const std::string& version, const std::string& own = std::string(Device::Version()));
    static void EnterFolder();  // the save folder is this version's from now on; throws SavedByLater
};

}  // namespace kelvrax::engine
