#include "framework/LoadingUtil.h"

#include <fmt/ranges.h>

#include "engine/base/Log.h"

namespace kelvrax {
namespace {

std::set<std::string, std::less<>> loading;
float waited = 0;

}  // namespace

void LoadingUtil::SetModelLoading(std::string_view module) {
    loading.emplace(module);
}
void LoadingUtil::Reset() {
    waited = 0;
}

void LoadingUtil::RemoveModelLoading(std::string_view module) {
    if (const auto found = loading.find(module); found != loading.end()) loading.erase(found);
}

bool LoadingUtil::CheckForLoading(float elapsedSeconds, float timeout) {
    waited += elapsedSeconds;
    if (waited <= timeout && !loading.empty()) return true;
    if (!loading.empty()) {
        engine::Log::Error("Modules {} are not ready when exit loading, waited for {}sec.", fmt::join(loading, ","),
                           waited);
    }
    loading.clear();
    Reset();
    return false;
}

}  // namespace kelvrax
