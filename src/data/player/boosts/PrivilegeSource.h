// Somebody who makes the player better: a row of the table of privileges counts as long as its source says so.
//   const PrivilegeSource guild("GuildPrivilege", [](const DRSettingPrivilege& row) { return GuildLevel() >= …; });
// What that brings, everybody asks PrivilegeControl for.
#pragma once

#include <functional>
#include <string>

#include "data/tables/rows/PassRows.h"

namespace kelvrax {

class PrivilegeSource {
public:
    using Condition = std::function<bool(const DRSettingPrivilege&)>;

    PrivilegeSource(std::string name, Condition holds);  // the name of its rows
    ~PrivilegeSource();
    PrivilegeSource(const PrivilegeSource&) = delete;
    PrivilegeSource& operator=(const PrivilegeSource&) = delete;

    static bool Holds(const DRSettingPrivilege& row);  // false where nobody answers for it

private:
    const std::string name_;
    const Condition holds_;
};

}  // namespace kelvrax
