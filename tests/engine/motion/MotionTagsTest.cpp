#include <doctest/doctest.h>

#include "engine/base/Log.h"
#include "engine/motion/Particles.h"
#include "engine/motion/Puppet.h"
#include "engine/scene/Trigger.h"
#include "engine/ui/Markup.h"

using namespace kelvrax::engine;

TEST_CASE("an enemy is a few lines of markup, and wrong ones are reported") {
    std::string errors;
    const Log::Listening listening([&](LogLevel, std::string_view line) { errors += line; });
    Markup markup;
    markup.Read("foes.xml", R"(<ui><entity name="Wolf">
  <puppet id="body" src="foe.BossBoreas" clip="walk" scale=".5"/>
  <trigger id="hull" xy="0 -60" wh="80 120" tag="monster"/>
  <particles id="dust" kind="puff" tint="#ff0000" wait="1"/>
  <particles kind="confetti"/>
  <puppet src="foe.BossBoreas" clip="waltz"/>
</entity></ui>)");
    const std::unique_ptr<Node> wolf = markup.Make("Wolf");
    REQUIRE(wolf);
    CHECK(wolf->Find("body")->Get<Puppet>()->Size() == 0.5f);
    CHECK(wolf->Find("hull")->Get<Trigger>()->Contains({0.39f, 1.19f}));
    CHECK_FALSE(wolf->Find("hull")->Get<Trigger>()->Contains({0.41f, 1.19f}));
    CHECK(wolf->Find("hull")->Tag() == "monster");
    CHECK(wolf->Find("dust")->Get<Particles>()->Finished());
    CHECK(errors.find("foes.xml:5") != errors.npos);
    CHECK(errors.find("foes.xml:6") != errors.npos);
    CHECK(errors.find("foes.xml:4") == errors.npos);
}
