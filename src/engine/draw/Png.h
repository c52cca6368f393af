// Writes a picture to a PNG file, for screenshots and tools.
#pragma once

#include <filesystem>

namespace kelvrax::engine {

class Texture;

void WritePng(const Texture& picture, const std::filesystem::path& file);  // throws when it can't be written

}  // namespace kelvrax::engine
