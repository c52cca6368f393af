/*
 * Keeps, by record name, how a record goes back to an older state: whole, or through a merge with
 * the present one.
 */
#include "server/Restored.h"

#include <map>

namespace kelvrax::server {
namespace {

using Merges = std::map<std::string, std::function<std::string(const std::string&, const std::string&)>, std::less<>>;

// Built on first use, since Restored objects in other files register while statics are still being
// set up.
Merges& ByName() {
    static Merges all;
    return all;
}

}  // namespace

Restored::Restored(std::string_view name, Merge merge) {
    ByName().emplace(name, std::move(merge));
}

bool Restored::Covers(std::string_view name) {
    return ByName().contains(name);
}

std::string Restored::Back(std::string_view name, const std::string& now, const std::string& then) {
    const auto known = ByName().find(name);
    return known != ByName().end() && known->second && !now.empty() ? known->second(now, then) : then;
}

}  // namespace kelvrax::server
