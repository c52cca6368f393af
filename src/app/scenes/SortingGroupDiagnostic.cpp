#include "app/scenes/SortingGroupDiagnostic.h"

#include "engine/base/Log.h"

namespace kelvrax {
namespace {

using engine::Log;

void Count(const engine::Node& node, std::map<std::string, int>& byOwner) {
    if (node.Order()) ++byOwner[(node.Parent() ? *node.Parent() : node).Name()];
    for (std::size_t i = 0; i < node.ChildCount(); ++i) Count(node.Child(i), byOwner);
}

}  // namespace

int SortingGroupDiagnostic::CheckSortingGroupCount(const engine::Node& top, bool logDetails) {
    std::map<std::string, int> byOwner;
    Count(top, byOwner);
    int all = 0;
    for (const auto& [owner, count] : byOwner) all += count;
    Log::Info("[SortingGroup诊断] 场景中 SortingGroup 总数: {} (限制: {})", all, Limit);
    if (all > Limit)
        Log::Error("[SortingGroup诊断] 警告！数量超过限制！当前: {}, 限制: {}, 超出: {}", all, Limit, all - Limit);
    else if (all > Near)
        Log::Warning("[SortingGroup诊断] 接近限制！当前: {}, 剩余: {}", all, Limit - all);
    if (logDetails)
        for (const auto& [owner, count] : byOwner) Log::Info("  - {}: {}", owner, count);
    return all;
}

}  // namespace kelvrax
