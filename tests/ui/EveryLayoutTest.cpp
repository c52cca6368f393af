/*
 * Shows the forms and items with their samples on three pairs of screen and language, and looks
 * for faults that a player would notice. An Inspector walks the visible nodes from the top and
 * carries along the part of the screen in which a node can be seen. It reports text that doesn't
 * fit, tabs without a page, buttons that overlap and buttons that no finger reaches. Its findings
 * and the warnings from the log end up in one list, which must be empty.
 */
#include <doctest/doctest.h>

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/text/Label.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/ui/PageTab.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/Showcase.h"

using namespace kelvrax::engine;

namespace {

// Rectangles that don't meet give a negative size: 0 to 10 and 30 to 40 make a width of 10 - 30 =
// -20. The callers ask for more than 4 and so take this as no common part.
Rect Common(const Rect& a, const Rect& b) {
    const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::min(a.Right(), b.Right()) - x, std::min(a.Top(), b.Top()) - y};
}

// Looks at a view as a player with a ruler would.
class Inspector {
public:
    // The whole inspection happens in the constructor, so a temporary object is enough; what it
    // finds stays in problems.
    Inspector(Showcase& shown, std::vector<std::string>& problems) : shown_(shown), problems_(problems) {
        const Vec2 screen = Canvas::Size();
        std::vector<Found> buttons;
        Visit(shown.View(), {0, 0, screen.x, screen.y}, buttons);
    }

private:
    struct Found {
        const Node* node;
        Rect seen;
    };

    static std::string NameOf(const Node& node) {
        // Many nodes have no name, so the nearest named one above stands in for them in the
        // message.
        for (const Node* above = &node; above; above = above->Parent())
            if (!above->Name().empty()) return (above == &node ? "" : "something in ") + above->Name();
        return "something";
    }

    void Visit(const Node& node, Rect clip, std::vector<Found>& buttons) {
        // Leaving here skips the children as well, so nothing under a hidden node is judged.
        if (!node.Active() || !node.GetFrame()) return;
        if (node.Order()) {  // lies above all others
            // Such a node gets a list of its own and a clip wider than any screen: its buttons may
            // cover those beneath, and a scrolling area around it doesn't cut it off.
            std::vector<Found> above;
            return VisitShown(node, {-1e6f, -1e6f, 2e6f, 2e6f}, above);
        }
        VisitShown(node, clip, buttons);
    }

    void VisitShown(const Node& node, Rect clip, std::vector<Found>& buttons) {
        const Rect seen = Common(Showcase::OnScreen(node), clip);
        if (const auto* label = node.Get<Label>(); label && !label->Layout().Fits())
            problems_.push_back(fmt::format("the text of {} doesn't fit: {}", NameOf(node), label->Text()));
        if (const auto* tab = node.Get<PageTab>(); tab && !tab->PageNode())
            problems_.push_back(fmt::format("{} has no page", NameOf(node)));
        const auto* layout = node.Get<Layout>();
        const bool scrolls = layout && layout->GetKind() == Layout::Kind::Scroll;
        // What is left of a button at the rim of a scrolling area may be a strip of 4 units or
        // less, which nobody is meant to hit. The scrolling area takes the pointer too, but isn't
        // a button.
        if (node.Get<PointerTarget>() && !scrolls && seen.w > 4 && seen.h > 4) CheckButton({&node, seen}, buttons);
        // Just a scrolling area narrows the clip; children that stick out of other nodes remain
        // visible.
        for (std::size_t i = 0; i < node.ChildCount(); ++i) Visit(node.Child(i), scrolls ? seen : clip, buttons);
    }

    void CheckButton(const Found& button, std::vector<Found>& others) {
        for (const Found& other : others) {
            const Rect both = Common(button.seen, other.seen);
            const auto inside = [&](const Rect& rect) { return both.w >= rect.w - 1 && both.h >= rect.h - 1; };
            // A button that lies within another, to 1 unit, is allowed, such as a small one on a
            // large card. Two of 100 x 100 that are shifted by 20 share 80 x 100, which is neither
            // of them, and are reported.
            if (both.w > 4 && both.h > 4 && !inside(button.seen) && !inside(other.seen))
                problems_.push_back(fmt::format("{} overlaps {} by {:.0f} x {:.0f}", NameOf(*button.node),
                                                NameOf(*other.node), both.w, both.h));
        }
        // Added after the comparison, so a button isn't measured against itself and a pair is
        // looked at once.
        others.push_back(button);
        if (!IsReached(button)) problems_.push_back(fmt::format("no finger reaches {}", NameOf(*button.node)));
    }

    // What is locked or done lies under something that one can look through.
    static bool IsVeil(const Node& node) { return node.Alpha() < 1 || (node.Parent() && node.Parent()->Alpha() < 1); }

    bool IsReached(const Found& button) const {
        constexpr int steps = 8;
        const Pointer pointer(shown_.Tree());
        for (int step = 0; step < steps * steps; ++step) {
            // The points form a grid of 8 x 8. Step 0 gives i = 36, which is column 4 of row 4 and
            // thus the middle; the others follow row by row and wrap round at 64. The corner, i =
            // 0, is left out.
            const int i = (step + steps * steps / 2 + steps / 2) % (steps * steps);  // from the middle
            if (i == 0) continue;
            const Vec2 share{static_cast<float>(i % steps) / steps, static_cast<float>(i / steps) / steps};
            // Layout counts upwards from the bottom and the pointer downwards from the top, so y
            // is turned over here; the units become pixels in the next step.
            const Vec2 at{button.seen.x + button.seen.w * share.x,
                          Canvas::Size().y - button.seen.y - button.seen.h * share.y};
            const Node* under = pointer.Under(at * Screen::PixelsPerUnit());
            const PointerTarget* target = under ? under->GetInParents<PointerTarget>() : nullptr;
            if (under && IsVeil(*under)) return true;
            // Where nothing takes the pointer, target is null and matches neither side, as the
            // button's own node is known to have a PointerTarget.
            if (dynamic_cast<const Button*>(target) || target == button.node->Get<PointerTarget>())
                return true;  // another one may stand for it
        }
        return false;
    }

    Showcase& shown_;
    std::vector<std::string>& problems_;
};

}  // namespace

TEST_CASE("every form and item shows its samples without a fault, on every shape of screen") {
    Markup& markup = Markup::Game();
    std::vector<std::string> problems;
    const Log::Listening listening([&](LogLevel level, std::string_view line) {
        // Warnings that are logged while a view is built count as problems too, beside those that
        // the Inspector finds.
        if (level >= LogLevel::Warning) problems.emplace_back(line);
    });
    std::vector<std::string> names = markup.Items();
    for (const Markup::Form& form : markup.Forms()) names.push_back(form.name);
    // Without this, markup that failed to load would leave nothing to look at, and the test would
    // pass.
    REQUIRE(names.size() > 800);
    const std::pair<Vec2, const char*> screens[] = {
        {{1125, 2436}, "Chinese"}, {{1125, 1940}, "English"}, {{1536, 2048}, "Chinese"}};
    for (const auto& [pixels, language] : screens) {
        Screen::SetPixels(pixels);
        Texts::SetLanguage(language);
        for (const std::string& name : names) {
            std::vector<Sample> samples = markup.SamplesOf(name);
            // A layout without samples is still shown once, with an empty one.
            if (samples.empty()) samples.emplace_back();
            for (const Sample& sample : samples) {
                // Whatever is added from here on belongs to this sample, including lines from the
                // log, and gets the layout's name and the screen's size put in front below.
                const std::size_t before = problems.size();
                Showcase shown(markup, name, &sample);
                for (const std::string& id : shown.UnknownIds()) problems.push_back("no id " + id);
                Inspector(shown, problems);
                for (std::size_t i = before; i < problems.size(); ++i)
                    problems[i] = fmt::format("{} at {}x{}: {}", name, pixels.x, pixels.y, problems[i]);
            }
        }
    }
    std::string list;
    for (const std::string& problem : problems) list += problem + "\n";
    CHECK(list == "");
}
