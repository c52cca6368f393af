/*
 * Keeps a list of the living sources: each enters itself when built and leaves when destroyed. A
 * row holds as soon as one source of its name agrees.
 */
#include "data/player/boosts/PrivilegeSource.h"

#include <algorithm>

namespace kelvrax {
namespace {

std::vector<const PrivilegeSource*>& Sources() {
    // Inside the function, so that it is ready for sources built as globals of other files.
    static std::vector<const PrivilegeSource*> sources;
    return sources;
}

}  // namespace

PrivilegeSource::PrivilegeSource(std::string name, Condition holds) : name_(std::move(name)), holds_(std::move(holds)) {
    Sources().push_back(this);
}
PrivilegeSource::~PrivilegeSource() {
    std::erase(Sources(), this);
}

bool PrivilegeSource::Holds(const DRSettingPrivilege& row) {
    return std::ranges::any_of(Sources(), [&](const PrivilegeSource* source) {
        return source->name_ == row.PrivilegeSource && source->holds_(row);
    });
}

}  // namespace kelvrax
