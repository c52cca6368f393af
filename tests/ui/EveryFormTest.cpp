#include <doctest/doctest.h>

#include <set>

#include "engine/app/View.h"
#include "engine/app/ViewType.h"
#include "engine/base/Log.h"

using namespace kelvrax::engine;

TEST_CASE("every form and item has a class that is there, and all the parts that the class uses") {
    std::string wrong;
    const Log::Listening listening([&](LogLevel level, std::string_view line) {
        const bool isWrong = line.find("has no") != line.npos || line.find("unknown class") != line.npos;
        if (level >= LogLevel::Error && isWrong) wrong += std::string(line) + "\n";
    });
    Markup& markup = Markup::Game();
    std::vector<std::string> names = markup.Items();
    for (const Markup::Form& form : markup.Forms()) names.push_back(form.name);
    std::set<const ViewType*> served;
    for (const std::string& name : names) {
        const ViewType* type = markup.TypeOf(name);
        if (!type || name.starts_with("Test")) continue;  // those of other tests
        served.insert(type);
        type->add(*markup.Make(name));
    }
    CHECK(wrong == "");
    for (const auto& [name, type] : Registry<const ViewType*>::All()) {
        const bool shared = name.starts_with("Entity") || name.starts_with("MMEntity") ||
                            name.starts_with("MMHellEntity") || name.starts_with("Test");
        if (!shared) CHECK_MESSAGE(served.contains(type), "no layout for ", name);
    }
}
