/*
 * Looks numbers up in a table that is read from the file on the first call and kept, so later
 * edits need a restart.
 */
#include "framework/ConfigComponent.h"

#include "engine/base/NamedValues.h"
#include "engine/record/Record.h"

namespace kelvrax {

int ConfigComponent::GetInt(std::string_view name) {
    constexpr const char* file = "content/DefaultConfig.txt";
    static const engine::NamedValues values = engine::ReadNamedValues(file);
    const auto found = values.find(name);
    int number = 0;
    // Text that isn't a number fails just like a missing name.
    if (found == values.end() || !rec::SetText(rec::TypeOf<int>(), &number, found->second)) {
        throw std::runtime_error(fmt::format("{} has no number '{}'", file, name));
    }
    return number;
}

}  // namespace kelvrax
