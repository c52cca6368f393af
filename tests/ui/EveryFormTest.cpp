/*
 * Builds the forms and items from the game's markup and checks them against two rules. The first
 * looks for windows, and hidden covers within them, that have no exit button. The second adds the
 * class of each layout to its nodes, gathers the errors logged meanwhile, and then turns round to
 * find registered classes without a layout. Both collect names in a string that must stay empty,
 * so one run tells all the faults.
 */
#include <doctest/doctest.h>

#include <set>

#include "engine/app/View.h"
#include "engine/app/ViewType.h"
#include "engine/base/Log.h"
#include "engine/draw/Image.h"
#include "engine/ui/Button.h"
#include "engine/ui/Layout.h"

using namespace kelvrax::engine;

namespace {

bool HasExit(const Node& node) {
    // With true, buttons on hidden nodes are looked at too; this is needed because the covers are
    // hidden at first.
    return std::ranges::any_of(node.GetAllInChildren<Button>(true), &Button::IsExit);
}

// What lies over a form until it is closed: hidden at first, as large as it, with a panel, and above or darkening it.
void FindOver(const Node& node, std::vector<const Node*>& found) {
    const auto* layout = node.Get<Layout>();
    const bool isWhole = layout && layout->GetRules().across == 'f' && layout->GetRules().down == 'f';
    // An order of its own is enough to lie above. Otherwise the dark picture must be a direct
    // child, as a deeper one darkens just something inside.
    bool isOver = node.Order().has_value(), hasPanel = false;
    for (const Image* image : node.GetAllInChildren<Image>(true)) {
        isOver |= image->GetSprite() == Sprites::Find("dark") && image->GetNode().Parent() == &node;
        hasPanel |= image->GetSprite() == Sprites::Find("panel");
    }
    // The search stops at a match, so whatever lies inside a cover is judged together with it. A
    // hidden node that doesn't match is still searched further down.
    if (!node.Active() && isWhole && isOver && hasPanel) return found.push_back(&node);
    for (std::size_t i = 0; i < node.ChildCount(); ++i) FindOver(node.Child(i), found);
}

}  // namespace

TEST_CASE("the key that closes gets out of every window and scene, and of all that lies over one") {
    // This frees the form itself from needing an exit, but not the covers inside it, which are
    // checked below in any case.
    const std::set<std::string_view> wait{"PrivacyConsent", "ArchiveConflict",
                                          "DrawTenReward",  "LeagueGameStartCountDown",
                                          "NetLoading",     "GameTalents"};  // for something else
    Markup& markup = Markup::Game();
    std::string stuck;
    for (const Markup::Form& form : markup.Forms()) {
        if (form.name.starts_with("Test")) continue;  // those of other tests
        const auto node = markup.Make(form.name);
        const bool isHome = form.group == "main" && form.name.starts_with("Home");
        const bool leadsOut = !isHome && form.group != "bar" && form.group != "tip" && !wait.contains(form.name);
        // A form without a button has nothing to tap, so no exit is asked of it.
        const bool isTapped = !node->GetAllInChildren<Button>(true).empty();
        if (leadsOut && isTapped && !HasExit(*node)) stuck += form.name + " ";
        // These point into the tree that node owns, so they are used up before the next form is
        // made.
        std::vector<const Node*> over;
        FindOver(*node, over);
        for (const Node* one : over)
            if (!HasExit(*one)) stuck += form.name + "." + one->Name() + " ";
    }
    CHECK(stuck == "");
}

TEST_CASE("every form and item has a class that is there, and all the parts that the class uses") {
    std::string wrong;
    // A missing part or class shows itself as a line in the log, so the listener has to be there
    // before the first layout is made.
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
        // Adding the class to a fresh tree makes it look for its parts. The tree is a temporary
        // and is gone after this statement, so nothing of it may be kept.
        type->add(*markup.Make(name));
    }
    CHECK(wrong == "");
    // Now the other way round: a registered class that was not met above has no layout. Classes
    // with the prefixes below are excused from having one of their own.
    for (const auto& [name, type] : Registry<const ViewType*>::All()) {
        const bool shared = name.starts_with("Entity") || name.starts_with("MMEntity") ||
                            name.starts_with("MMHellEntity") || name.starts_with("Test");
        if (!shared) CHECK_MESSAGE(served.contains(type), "no layout for ", name);
    }
}
