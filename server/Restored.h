// Who goes on from an older copy of their file has lost what they took from the server since. So the server goes back
// to that moment as well, and it can be taken once more. Each feature names the records that say what was taken:
//     const Restored shaft("mine");
// Where a record holds more than that, only a part of it goes back:
//     const Restored letters("letter", +[](Letter& now, const Letter& then) { now.claimed = then.claimed; });
#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/record/Json.h"

namespace kelvrax::server {

class Restored {
public:
    explicit Restored(std::string_view name) : Restored(name, Merge()) {}
    template <class T>
    Restored(std::string_view name, void (*goBack)(T& now, const T& then))
        : Restored(name, [goBack](const std::string& now, const std::string& then) {
              T record = rec::FromJson<T>(now);
              goBack(record, then.empty() ? T{} : rec::FromJson<T>(then));
              return rec::ToJson(record);
          }) {}

    static bool Covers(std::string_view name);
    // The record as it shall be, as JSON. Empty: there is none.
    static std::string Back(std::string_view name, const std::string& now, const std::string& then);

private:
    using Merge = std::function<std::string(const std::string& now, const std::string& then)>;
    Restored(std::string_view name, Merge merge);
};

}  // namespace kelvrax::server
