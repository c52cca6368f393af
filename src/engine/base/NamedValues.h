// Small text files with a line "Name = value" for each setting; lines that begin with # are remarks.
#pragma once

#include <map>
#include <string>

namespace kelvrax::engine {

using NamedValues = std::map<std::string, std::string, std::less<>>;

NamedValues ReadNamedValues(const std::string& path);  // empty when there is no such file; the first of a name counts

}  // namespace kelvrax::engine
