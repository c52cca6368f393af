// Lets a loading screen wait for parts of the game that said they are still loading, but never longer than its limit.
#pragma once

#include <string_view>

namespace kelvrax {

class LoadingUtil {
public:
    static void SetModelLoading(std::string_view module);
    static void RemoveModelLoading(std::string_view module);
    static void Reset();                                               // the waiting begins now
    static bool CheckForLoading(float elapsedSeconds, float timeout);  // once a frame; true: keep waiting
};

}  // namespace kelvrax
