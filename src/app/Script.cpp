/*
 * Works through a queue of steps, a little in each frame. The constructor reads them all, so a
 * misspelt step is reported before the first one runs. Advance first plays one pending movement of
 * the finger from touch_, and only when none is left does it try the step in front. Do answers
 * false for a step that can't be done yet; it then stays in front and is tried again in the next
 * frame. waited_ and frames_ start anew with each finished step.
 */
#include "app/Script.h"

#include <algorithm>
#include <sstream>

#include "app/DeveloperSteps.h"
#include "engine/app/TapClose.h"
#include "engine/app/UIForm.h"
#include "engine/base/TextParts.h"
#include "engine/device/Input.h"
#include "engine/scene/Camera.h"
#include "engine/scene/SceneTree.h"
#include "engine/ui/ScrollView.h"

namespace kelvrax {
namespace {

using engine::Input;
using engine::Node;
using engine::Vec2;

constexpr float Patience = 60;     // s; a busy machine may need long for the start
constexpr int BetweenLooks = 120;  // frames

// Depth first, in the order of the children. An inactive node hides everything below it, and the
// node asked about is not compared itself.
void Collect(const Node& node, std::string_view name, std::vector<Node*>& found) {
    for (std::size_t i = 0; i < node.ChildCount(); ++i) {
        Node& child = node.Child(i);
        if (!child.Active()) continue;
        if (child.Name() == name) found.push_back(&child);
        Collect(child, name, found);
    }
}

// "shop/list/btnBuy#2": the second btnBuy somewhere in a list somewhere in a shop
std::vector<Node*> FindAll(Node& top, std::string_view path) {
    std::vector<Node*> places{&top};
    while (!path.empty()) {
        std::string_view name = path.substr(0, path.find('/'));
        // The last name has no slash after it; the minimum keeps the cut within the path.
        path.remove_prefix(std::min(name.size() + 1, path.size()));
        const std::size_t hash = std::min(name.find('#'), name.size());
        // Without '#' the text is empty and atoi gives 0, which keeps all that was found. Numbers
        // start at 1 and count over all places together; one beyond the end gives an empty list,
        // as if the node weren't there yet.
        const int number = std::atoi(std::string(name.substr(std::min(hash + 1, name.size()))).c_str());
        std::vector<Node*> found;
        for (const Node* place : places) Collect(*place, name.substr(0, hash), found);
        if (number > 0)
            found = number <= static_cast<int>(found.size()) ? std::vector{found[static_cast<std::size_t>(number - 1)]}
                                                             : std::vector<Node*>{};
        places = std::move(found);
    }
    return places;
}

bool IsPartOf(const Node* node, const Node* whole) {
    while (node && node != whole) node = node->Parent();
    return node != nullptr;
}

// As a player does who looks for something further down a page.
void ScrollTo(const Node& node) {
    // A page may scroll inside another one, so every view around the node is moved, the innermost
    // first.
    for (const Node* around = node.Parent(); around; around = around->Parent())
        if (auto* view = around->Get<engine::ScrollView>()) view->Show(node);
}

// Offers open by themselves, some only on certain days. The scene stays.
void CloseWhatCovers(const Node& node, const engine::Pointer& pointer) {
    if (!engine::TopWindow()) return;
    const Node* above = pointer.Under(node.WorldMatrix() * node.LocalRect().Center());
    // Compares forms, not nodes: what covers the node within its own form is left alone.
    if (above && above->GetInParents<engine::UIForm>() != node.GetInParents<engine::UIForm>()) engine::TapClose();
}

}  // namespace

Script::Script(std::string_view steps) {
    std::string text(steps);
    // A semicolon always separates, even within the text of a type step.
    std::replace(text.begin(), text.end(), ';', '\n');
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        const std::string step(engine::Trimmed(line));
        if (!step.empty() && step[0] != '#') steps_.push_back(Read(step));
    }
}

Script::Step Script::Read(const std::string& line) {
    std::istringstream words(line);
    Step step;
    words >> step.action >> std::ws;
    const auto fail = [&line] { return std::invalid_argument("This step isn't known: " + line); };
    // These take the rest of the line as it is, with its spaces, and it may be empty.
    if (step.action == "type" || DeveloperStep::Has(step.action)) {
        std::getline(words, step.text);
        return step;
    }
    if (!(words >> step.text)) throw fail();
    if (step.action == "drag" && !(words >> step.pull.x >> step.pull.y)) throw fail();
    if (step.action == "hold" && !(words >> step.amount)) throw fail();
    // "wait 2.5" becomes an amount with an empty text, "wait btnBuy" keeps its text. Do and
    // Advance tell the two apart by that.
    if (step.action == "frames" ||
        (step.action == "wait" && step.text.find_first_not_of("0123456789.") == step.text.npos)) {
        step.amount = std::strtof(step.text.c_str(), nullptr);
        step.text.clear();
    }
    constexpr std::string_view actions[] = {"tap", "drag", "hold", "wait", "frames", "shot", "key"};
    std::string more;
    if (std::find(std::begin(actions), std::end(actions), step.action) == std::end(actions) || words >> more)
        throw fail();
    return step;
}

void Script::Advance(engine::SceneTree& tree, const engine::Pointer& pointer, float real) {
    waited_ += real;
    ++frames_;
    if (!touch_.empty()) {
        // Taken out of the list before it runs, because a hold puts itself back into touch_ while
        // running.
        const auto next = std::move(touch_.back());
        touch_.pop_back();
        return next();
    }
    // Several steps can be done in one frame, until one has to wait or leaves movements for the
    // finger.
    while (!steps_.empty() && touch_.empty()) {
        const Step step = steps_.front();
        if (!Do(step, tree, pointer)) {
            // Steps with an amount only may take longer than Patience, as they wait on purpose.
            const bool isTimed = step.text.empty();
            if (!isTimed && waited_ > Patience)
                throw std::runtime_error(fmt::format("'{} {}' can't be done", step.action, step.text));
            return;
        }
        steps_.pop_front();
        waited_ = 0;
        frames_ = 0;
    }
}

bool Script::Do(const Step& step, engine::SceneTree& tree, const engine::Pointer& pointer) {
    if (DeveloperStep::Has(step.action)) return DeveloperStep::Do(step.action, step.text);
    if (step.action == "key") {
        Input::Type({step.text == "menu" ? engine::Typing::Key::Menu : engine::Typing::Key::Escape});
        return true;
    }
    // As the first step, "frames 30" is done at the 31st call, when 30 frames have run.
    if (step.action == "frames") return frames_ > static_cast<int>(step.amount);
    if (step.action == "wait")
        return step.text.empty() ? waited_ >= step.amount : PlaceOf(step.text, tree, nullptr).has_value();
    if (step.action == "shot") {
        takePicture(step.text);
        return true;
    }
    if (step.action == "type") {
        Input::Type({engine::Typing::Key::Text, step.text});
        touch_ = {[] {}};  // it arrives before anything else is touched
        return true;
    }
    const std::optional<Vec2> place = PlaceOf(step.text, tree, &pointer);
    if (!place) {
        if (const auto hidden = FindAll(tree.Overlay(), step.text); !hidden.empty()) {
            ScrollTo(*hidden.front());
            if (frames_ % BetweenLooks == 0) CloseWhatCovers(*hidden.front(), pointer);
        }
        return false;
    }
    // Waits until the pointer would no longer take this for the second tap of a pair.
    if (step.action != "drag" && pointer.IsSecondTap(*place)) return false;
    const Vec2 to = *place + step.pull;
    // The list is played from its end. For a pull of 100 pixels the moves go to 10, 20 and so on
    // up to 100, as i = 9 is pushed last and i = 0, the full way, first. Then comes the release,
    // and last a frame in which nothing happens.
    touch_ = {[] {}, [] { Input::Release(); }};
    constexpr int moves = 10;  // a pull takes time, like a finger's
    for (int i = step.action == "drag" ? 0 : moves; i < moves; ++i) {
        touch_.push_back([=] { Input::Move(to + (*place - to) * (static_cast<float>(i) / moves)); });
    }
    if (step.action == "hold") Hold(step.amount);
    Input::Press(*place);
    return true;
}

// Puts itself back in each frame until the time is over, which keeps the release waiting below it.
// waited_ was set to 0 when the step left the queue, so it counts from the press.
void Script::Hold(float seconds) {
    touch_.push_back([this, seconds] {
        if (waited_ < seconds) Hold(seconds);
    });
}

// In pixels. With a pointer: only where a touch would reach it.
std::optional<Vec2> Script::PlaceOf(std::string_view name, engine::SceneTree& tree,
                                    const engine::Pointer* pointer) const {
    // Either may contain the other: a button's target may lie inside the named node, or the name
    // may be that of a label inside the button.
    const auto reaches = [pointer](Vec2 place, const Node* node) {
        const engine::PointerTarget* target = pointer->TargetUnder(place);
        return target && (IsPartOf(&target->GetNode(), node) || IsPartOf(node, &target->GetNode()));
    };
    for (Node* node : FindAll(tree.Overlay(), name)) {
        const Vec2 middle = node->WorldMatrix() * node->LocalRect().Center();
        if (!pointer || reaches(middle, node)) return middle;
    }
    // Without a pointer the world isn't searched, so "wait NAME" sees only nodes of the overlay.
    if (const engine::Camera* camera = pointer ? engine::Camera::Main() : nullptr)
        for (Node* node : FindAll(tree.World(), name)) {  // a slime in its battle
            const Vec2 place = camera->ToScreen(node->WorldPosition());
            if (reaches(place, node)) return place;
        }
    return {};
}

}  // namespace kelvrax
