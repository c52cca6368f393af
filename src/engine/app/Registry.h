// Classes that make themselves known under a name, so that no list of them has to be kept:
// const bool known = Registry<Thing>::Add("Name", thing); in the file of the class.
#pragma once

#include <functional>
#include <map>
#include <stdexcept>
#include <string>
#include <string_view>

namespace kelvrax::engine {

template <class Entry>
class Registry {
public:
    static bool Add(std::string_view name, Entry entry) {
        if (!Entries().emplace(name, std::move(entry)).second)
            throw std::logic_error("There are two " + std::string(name));
        return true;
    }
    static const Entry* Find(std::string_view name) {
        const auto found = Entries().find(name);
        return found == Entries().end() ? nullptr : &found->second;
    }
    static const auto& All() { return Entries(); }

private:
    static std::map<std::string, Entry, std::less<>>& Entries() {
        static std::map<std::string, Entry, std::less<>> entries;
        return entries;
    }
};

}  // namespace kelvrax::engine
