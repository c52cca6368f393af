/*
 * Compares version texts and notes this version in the save folder, unless a later one is noted
 * there, in which case EnterFolder throws before it writes anything.
 */
#include "engine/device/SavedVersion.h"

#include <cstring>
#include <fstream>

#include "engine/base/SaveFolder.h"
#include "engine/device/SafeFile.h"

namespace kelvrax::engine {

bool SavedVersion::IsLater(const std::string& version, const std::string& own) {
    // strverscmp takes digits as numbers, so "1.10" is later than "1.9".
    return strverscmp(version.c_str(), own.c_str()) > 0;
}

void SavedVersion::EnterFolder() {
    const std::filesystem::path file = SaveFolder::Get() / "version";
    const std::string own(Device::Version());
    std::string last;
    std::ifstream(file) >> last;  // the first versions have noted none
    if (IsLater(last))
        throw SavedByLater("Version " + last + " has saved in " + SaveFolder::Get().string() + ". This is " + own +
                           " and leaves it as it is");
    if (last != own) SafeFile::Write(file, own);
}

}  // namespace kelvrax::engine
