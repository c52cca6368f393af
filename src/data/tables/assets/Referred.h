// Rows that belong to a group. A group counts only when something belongs to it.
#pragma once

#include <algorithm>
#include <stdexcept>
#include <vector>

namespace kelvrax {

template <class G>
const G* GroupOf(const G* found, std::string_view table, int id) {
    if (!found) throw std::runtime_error(fmt::format("Can not find {} id :{}", table, id));
    return found;
}

// The members' groups, each once, in the order in which the members name them.
template <class T, class B, class G>
std::vector<const G*> Referred(const std::vector<T>& members, const G* B::*group) {
    std::vector<const G*> groups;
    for (const T& member : members) {
        if (std::find(groups.begin(), groups.end(), member.*group) == groups.end()) groups.push_back(member.*group);
    }
    return groups;
}

}  // namespace kelvrax
