/*
 * Compares the home icons in the unlock table with the pages they open, in two languages. For each
 * icon at the left or right of home, its title must appear as a label on the page with its form
 * id, and no icon with another name may use its picture.
 */
#include <doctest/doctest.h>

#include <map>

#include "data/tables/GameTables.h"
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "engine/text/Label.h"
#include "engine/text/Texts.h"
#include "engine/ui/Showcase.h"

using namespace kelvrax;

namespace {

// Searches the node and everything below it, and accepts only a label whose whole text is equal.
bool Says(const Node& node, const std::string& text) {
    if (const auto* label = node.Get<Label>(); label && label->Text() == text) return true;
    for (std::size_t i = 0; i < node.ChildCount(); ++i)
        if (Says(node.Child(i), text)) return true;
    return false;
}

}  // namespace

TEST_CASE("an icon at home and its page bear one name, and no other icon has its picture") {
    LoadGameTables();
    Markup& markup = Markup::Game();
    std::map<std::string, std::string> pictures;
    for (const char* language : {"English", "Chinese"}) {
        engine::Texts::SetLanguage(language);
        for (const DRSettingUnlockModel* module : GetData<DataSettingUnlockModel>().FindAll()) {
            if (module->HomePosition != "L" && module->HomePosition != "R") continue;
            const std::string& name = engine::Texts::Get(module->Title);
            // emplace keeps an existing entry, so the first icon with a picture stays its owner
            // and a later one with a different name fails. The language is part of the key because
            // the same icon has another name in each.
            const auto& [picture, owner] = *pictures.emplace(language + module->UnlockImage, name).first;
            CHECK_MESSAGE(owner == name, picture);
            // An icon whose form id has no markup form passes without a look at a page.
            for (const engine::Markup::Form& form : markup.Forms())
                if (form.id == module->FormId)
                    CHECK_MESSAGE(Says(engine::Showcase(markup, form.name).View(), name), form.name, ": ", name);
        }
    }
}
