#include "app/scenes/SortingGroupDiagnostic.h"

#include "battle/entities/EntityTargetable.h"
#include "engine/base/Log.h"

namespace kelvrax {
namespace {

using engine::Log;

using Owners = std::vector<std::pair<std::string_view, int>>;  // as they are met

std::string_view OwnerOf(const engine::Node& node) {
    if (node.GetInParents<EntityTargetable>()) return "EntityEnemy";
    return node.Parent() ? node.Parent()->Name() : node.Name();
}

void Count(const engine::Node& node, Owners& owners) {
    if (node.Order()) {
        const std::string_view name = OwnerOf(node);
        auto owner = std::ranges::find(owners, name, &Owners::value_type::first);
        if (owner == owners.end()) owner = owners.insert(owner, {name, 0});
        ++owner->second;
    }
    for (std::size_t i = 0; i < node.ChildCount(); ++i) Count(node.Child(i), owners);
}

}  // namespace

int SortingGroupDiagnostic::CheckSortingGroupCount(const engine::Node& top, bool logDetails) {
    Owners owners;
    Count(top, owners);
    int all = 0;
    for (const auto& [owner, count] : owners) all += count;
    Log::Info("[SortingGroup诊断] 场景中 SortingGroup 总数: {} (限制: {})", all, Limit);
    if (all > Limit)
        Log::Error("[SortingGroup诊断] 警告！数量超过限制！当前: {}, 限制: {}, 超出: {}", all, Limit, all - Limit);
    else if (all > Near)
        Log::Warning("[SortingGroup诊断] 接近限制！当前: {}, 剩余: {}", all, Limit - all);
    if (logDetails && all > 0) {
        Log::Info("[SortingGroup诊断] 按类型统计:");
        for (const auto& [owner, count] : owners) Log::Info("  - {}: {}", owner, count);
    }
    return all;
}

}  // namespace kelvrax
