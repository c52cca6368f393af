#include <doctest/doctest.h>

#include "engine/app/View.h"
#include "engine/app/ViewType.h"
#include "engine/base/Log.h"

using namespace kelvrax::engine;

TEST_CASE("every form and item has a layout with all the parts that its class uses") {
    std::string missing;
    const Log::Listening listening([&](LogLevel level, std::string_view line) {
        if (level >= LogLevel::Error && line.find("has no") != std::string_view::npos)
            missing += std::string(line) + "\n";
    });
    for (const auto& [name, type] : Registry<const ViewType*>::All()) {
        if (name.starts_with("Test")) continue;
        const bool entity =
            name.starts_with("Entity") || name.starts_with("MMEntity") || name.starts_with("MMHellEntity");
        if (entity && !Markup::Game().Has(name)) continue;  // they share layouts
        CHECK_MESSAGE(Markup::Game().Has(name), "no layout for ", name);
        if (auto node = Markup::Game().Make(name)) type->add(*node);
    }
    CHECK(missing == "");
}
