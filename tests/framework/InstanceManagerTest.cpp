/*
 * Checks that registered types are constructed once per family and shared from then on. A type
 * whose constructor throws is logged and left out, so it doesn't stop the others.
 */
#include "framework/InstanceManager.h"

#include <doctest/doctest.h>

using namespace kelvrax;

namespace {

struct Greeter {
    virtual ~Greeter() = default;
    virtual std::string Greet() const = 0;
};
struct Polite : Greeter {
    std::string Greet() const override { return "good day"; }
};
struct Broken : Greeter {
    Broken() { throw std::runtime_error("no voice"); }
    std::string Greet() const override { return ""; }
};
struct Casual : Greeter {
    std::string Greet() const override { return "hi"; }
};
// The expected list has Casual before Polite, so handlers don't come in the order of registration.
REGISTER_INSTANCE(Greeter, Polite);
REGISTER_INSTANCE(Greeter, Broken);
REGISTER_INSTANCE(Greeter, Casual);

}  // namespace

TEST_CASE("all handlers of a family are found, without the ones that can't be made") {
    std::string logged;
    // Must be in place before the first GetAll, as that call constructs the handlers and logs the
    // failure.
    const engine::Log::Listening listening([&](engine::LogLevel, std::string_view line) { logged += line; });
    const auto& all = InstanceManager::GetAll<Greeter>();
    REQUIRE(all.size() == 2);
    CHECK(all[0]->Greet() == "hi");
    CHECK(all[1]->Greet() == "good day");
    CHECK(logged == "Construct Broken failed. no voice");
    CHECK(&InstanceManager::GetAll<Greeter>() == &all);
    // ConstructAll makes new objects at each call, so its pointers differ from the shared ones.
    CHECK(ReflectUtil::ConstructAll<Greeter>()[0] != all[0]);
}
