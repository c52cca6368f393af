// How an artifact looks wherever one is shown.
#pragma once

#include <string>

namespace kelvrax {

inline std::string PictureOfArtifact(int artifactId) {
    return "artifact." + std::to_string(artifactId);
}

}  // namespace kelvrax
