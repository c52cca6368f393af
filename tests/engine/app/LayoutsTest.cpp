/*
 * Asks Layouts::Make for asset paths and checks which sprite the node shows. The part before the
 * slash chooses the kind of layout, the rest names what it shows. A path that leads to nothing
 * gives null and an entry in the log.
 */
#include "engine/app/Layouts.h"

#include <doctest/doctest.h>

#include "engine/base/Log.h"
#include "engine/draw/Image.h"
#include "engine/motion/Puppet.h"
#include "engine/ui/Markup.h"

using namespace kelvrax::engine;

TEST_CASE("asset paths become layouts that show the sprite they name") {
    std::string errors;
    const Log::Listening listening([&](LogLevel, std::string_view line) { errors += line; });
    // Tells an animated figure from a still image by the prefix "puppet ". Markup::Find takes a
    // node that isn't const, hence the cast.
    const auto picture = [](const Node& view) -> std::string {
        Node* icon = Markup::Find(const_cast<Node&>(view), "imgIcon");
        if (const auto* puppet = icon->Get<Puppet>()) return "puppet " + puppet->GetSprite()->name;
        return icon->Get<Image>()->GetSprite()->name;
    };
    // The words after the layout's name fill it in: item.1002 becomes the icon and EPIC the frame,
    // frame.EPIC.
    const auto icon = Layouts::Make("item/Goods item.1002 EPIC");
    CHECK(picture(*icon) == "item.1002");
    CHECK(icon->Get<Image>()->GetSprite()->name == "frame.EPIC");
    CHECK(picture(*Layouts::Make("sprite/coin")) == "coin");
    CHECK(picture(*Layouts::Make("puppet/hero.101")) == "puppet hero.101");
    const auto foe = Layouts::Make("entity/foe.RoyalGuard");
    CHECK(picture(*foe) == "puppet foe.RoyalGuard");
    CHECK(foe->GetFrame() == nullptr);
    CHECK(picture(*Layouts::Make("entity/shot.101")) == "shot.101");
    // Has to come before the bad path, which writes to the same string.
    CHECK(errors == "");
    CHECK(Layouts::Make("item/Nothing") == nullptr);
    CHECK(errors != "");
}
