// Features that ship switched off: the table RestrictedModule lists them, and the game server opens all of them
// together for a version of the game. Once it has, the answer is kept, and it isn't asked again for that version.
#pragma once

#include <string>

#include "engine/motion/Task.h"

namespace kelvrax {

class RestrictedModuleReleaseController {
public:
    static bool IsRelease(const std::string& module);  // what isn't listed always is
    static bool IsRelease(const std::string& module, const std::string& parameter) {
        return IsRelease(parameter.empty() ? module : module + "_" + parameter);
    }
    static engine::Task<bool> Init();  // at each sign-in; false: the server gave no answer, the listed ones stay shut
};

}  // namespace kelvrax
