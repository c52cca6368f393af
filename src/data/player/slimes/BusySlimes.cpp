/*
 * Keeps one function for each place and calls it when somebody asks, so the answer follows the
 * feature's current state.
 */
#include "data/player/slimes/BusySlimes.h"

#include <algorithm>
#include <map>

namespace kelvrax {
namespace {

// Created on first use, because features may register while static objects are still being
// initialised.
std::map<std::string, std::function<std::vector<int>()>>& Places() {
    static std::map<std::string, std::function<std::vector<int>()>> all;
    return all;
}

}  // namespace

// False: the name was known, and its function has been replaced.
bool BusySlimes::Add(std::string where, std::function<std::vector<int>()> ids) {
    return Places().insert_or_assign(std::move(where), std::move(ids)).second;
}

std::string BusySlimes::Where(int towerId) {
    for (const auto& [where, ids] : Places()) {
        const std::vector<int> away = ids();
        if (std::ranges::find(away, towerId) != away.end()) return where;
    }
    return {};
}

}  // namespace kelvrax
