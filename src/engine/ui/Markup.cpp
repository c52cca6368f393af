/*
 * Makes node trees out of markup in two steps. The text of all files is gathered first; then the
 * first request for a name expands that view into a tree of blueprints, which is kept, and later
 * requests build fresh nodes from it. Nodes that can be addressed or changed later carry a
 * MarkupOrigin, and through it the static functions find the blueprint and the Markup they came
 * from. Blueprints and samples stay as they were first made, so files have to be read before their
 * views are asked for.
 */
#include "engine/ui/Markup.h"

#include <charconv>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/app/ViewType.h"
#include "engine/base/Log.h"
#include "engine/ui/Backdrop.h"
#include "engine/ui/Blueprint.h"

namespace kelvrax::engine {
namespace {

constexpr int MostRows = 200;  // of a sample

// Text that does not start with a number leaves the 0 in place, and whatever follows the digits is
// ignored: "12px" gives 12.
int NumberOf(std::string_view text) {
    int number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

// Anything but an empty text and "0" counts as yes, even "false".
bool Flag(std::string_view text) {
    return !text.empty() && text != "0";
}

// The order of the values has to follow the order of the fields in Form.
Markup::Form FormOf(const MarkupElement& element) {
    return {std::string(element.Get("name")), NumberOf(element.Get("id")), std::string(element.Get("group")),
            Flag(element.Get("multi")), Flag(element.Get("pause"))};
}

// The children of a sample each fill one list, and their children are its rows, which are samples
// again. The "n" of a fill is its number of rows and so is kept out of the values.
Sample SampleIn(const MarkupElement& element) {
    Sample sample;
    for (const auto& [name, value] : element.attributes) {
        if (name == "under")
            sample.under = value;
        else if (name != "n")
            sample.values.emplace_back(name, value);
    }
    for (const MarkupElement& fill : element.children) {
        std::vector<Sample> given;
        for (const MarkupElement& row : fill.children) given.push_back(SampleIn(row));
        // One blank row stands in where none is written, so n="5" alone gives five blank rows and
        // the remainder below never divides by zero.
        if (given.empty()) given.emplace_back();
        const std::string_view count = fill.Get("n");
        auto& rows = sample.lists[std::string(fill.Get("id"))];
        // A later fill for the same list replaces the earlier one.
        rows.clear();
        // The rows repeat until there are n of them: two rows a and b with n="5" give a b a b a.
        // Without n each given row comes once.
        for (int i = 0; i < std::min(count.empty() ? static_cast<int>(given.size()) : NumberOf(count), MostRows); ++i)
            rows.push_back(given[static_cast<std::size_t>(i) % given.size()]);
    }
    return sample;
}

// Only what a message needs to name its line, without attributes and children.
MarkupElement PlaceOf(const MarkupElement& element) {
    MarkupElement place;
    place.tag = element.tag;
    place.where = element.where;
    place.caller = element.caller;
    return place;
}

void Apply(Node& node, const Blueprint& blueprint, const Attribute& attribute, std::string_view value) {
    const MarkupValue::Report report = [&](std::string_view problem) {
        blueprint.markup->Report(blueprint.place, problem);
    };
    attribute.set(node, MarkupValue(value, report));
}

// Turning off writes back the plain value of each attribute that has an on. variant, or an empty
// one where the markup gives none.
void ShowState(Node& node, bool on) {
    if (auto* origin = node.Get<MarkupOrigin>()) {
        origin->on = on;
        for (const Blueprint::Setting& setting : origin->blueprint.whenOn)
            Apply(node, origin->blueprint, *setting.attribute,
                  on ? setting.value : origin->blueprint.ValueOf(*setting.attribute));
    }
    for (std::size_t i = 0; i < node.ChildCount(); ++i) {
        const auto* origin = node.Child(i).Get<MarkupOrigin>();
        // Views inside and nodes with an on of their own keep their state, with all that lies in
        // them. A child without an origin is still visited, since something deeper may have one.
        if (!origin || !(origin->view || origin->blueprint.on)) ShowState(node.Child(i), on);
    }
}

}  // namespace

// Attributes are compared by address, so both sides must come from the same tag's Find.
std::string_view Blueprint::ValueOf(const Attribute& attribute) const {
    for (const Setting& setting : settings)
        if (setting.attribute == &attribute) return setting.value;
    return {};
}

// Turns the text's elements into blueprints, and blueprints into nodes.
class MarkupBuilder {
public:
    explicit MarkupBuilder(Markup& markup) : markup_(markup) {}

    void Read(const std::vector<MarkupElement>& elements, std::vector<Blueprint>& out) const {
        for (const MarkupElement& element : elements) {
            const Tag* tag = Tags::Find(element.tag);
            if (tag) {
                out.push_back(Read(element, *tag));
            } else {
                markup_.Report(element, fmt::format("unknown tag <{}>", element.tag));
                // The children of an unknown tag move up into its place, so the rest of the layout
                // still appears.
                Read(element.children, out);
            }
        }
    }

    // What lies in a node of the world stands free as well.
    static std::unique_ptr<Node> Make(const Blueprint& blueprint, const Blueprint* view, bool on, bool world = false) {
        auto node = std::make_unique<Node>(blueprint.id);
        // A node's own on, be it 1 or 0, wins over the state around it and is handed down to its
        // children.
        on = blueprint.on.value_or(on);
        // Plain nodes get no origin, and Set leaves such nodes alone.
        if (view || !blueprint.id.empty() || !blueprint.item.empty() || !blueprint.whenOn.empty() || blueprint.on)
            node->Add<MarkupOrigin>(blueprint, view).on = on;
        const Tag& tag = *blueprint.tag;
        world = world || !tag.framed;
        if (!world) {
            node->MakeFrame();
            node->Add<Layout>(tag.kind, tag.measure);
        }
        if (tag.make) tag.make(*node);
        for (const Blueprint& child : blueprint.children) node->Add(Make(child, nullptr, on, world));
        // The children are already in place when the attributes are set, but the node itself has
        // no parent yet.
        for (const auto& [attribute, value] : blueprint.settings) Apply(*node, blueprint, *attribute, value);
        // These come last to override the plain values: alpha="1" with on.alpha="0.5" ends at 0.5
        // while on.
        if (on)
            for (const auto& [attribute, value] : blueprint.whenOn) Apply(*node, blueprint, *attribute, value);
        return node;
    }

private:
    // Sorts the attributes: id, on and item belong to the blueprint itself, the others must be
    // known to the tag. "on.alpha" is looked up as "alpha" and kept apart in whenOn.
    Blueprint Read(const MarkupElement& element, const Tag& tag) const {
        Blueprint made;
        made.markup = &markup_;
        made.tag = &tag;
        made.place = PlaceOf(element);
        for (const auto& [name, value] : element.attributes) {
            if (name == "id")
                made.id = value;
            else if (name == "on")
                made.on = value != "0";
            else if (name == "item")
                made.item = value;
            else if (const Attribute* attribute =
                         tag.Find(name.starts_with("on.") ? std::string_view(name).substr(3) : name))
                (name.starts_with("on.") ? made.whenOn : made.settings).push_back({attribute, value});
            else
                markup_.Report(element, fmt::format("<{}> has no attribute {}", element.tag, name));
        }
        // Only the name is checked here. The item's blueprint waits until a row is made, so an
        // item may contain a list of itself without endless building.
        if (!made.item.empty() && !markup_.Has(made.item))
            markup_.Report(element, fmt::format("unknown item {}", made.item));
        Read(element.children, made.children);
        return made;
    }

    Markup& markup_;
};

Markup& Markup::Game() {
    // Never deleted, so the pointers that blueprints hold to it stay valid until the program ends.
    static auto& game = *[] {
        auto* markup = new Markup;
        markup->ReadFolder("content/forms");
        return markup;
    }();
    return game;
}

// Messages contain their place, so a bad value in an item is logged once however many rows are
// made, while the same mistake on another line is logged too.
Markup::Markup()
    : text_([this](const std::string& problem) {
          if (reported_.insert(problem).second) Log::Error("{}", problem);
      }) {}

// Defined here because the header only declares Blueprint, and deleting one needs the whole type.
Markup::~Markup() = default;

void Markup::ReadFolder(const std::string& folder) {
    // The set sorts the paths. Of two definitions with one name the first stays, so the order must
    // not depend on the file system.
    std::set<std::filesystem::path> files;
    // With an error code a folder that cannot be opened counts as empty instead of throwing.
    std::error_code none;
    for (const auto& entry : std::filesystem::directory_iterator(folder, none))
        if (entry.path().extension() == ".xml") files.insert(entry.path());
    for (const auto& path : files) {
        std::stringstream text;
        text << std::ifstream(path).rdbuf();
        Read(path.string(), text.view());
    }
}

void Markup::Read(const std::string& file, std::string_view text) {
    text_.Read(file, text);
    // The views of all files read so far are listed anew, so nothing appears twice. Entities are
    // listed among the items.
    forms_.clear();
    items_.clear();
    for (const MarkupElement* view : text_.Views()) {
        if (view->tag == "form")
            forms_.push_back(FormOf(*view));
        else
            items_.emplace_back(view->Get("name"));
    }
}

void Markup::Report(const MarkupElement& element, std::string_view problem) {
    text_.Report(element, problem);
}
bool Markup::Has(std::string_view name) const {
    return text_.Find(name) != nullptr;
}

// A missing class is a mistake only where the markup names one; that no class has the view's own
// name is normal.
const ViewType* Markup::TypeOf(std::string_view name) {
    const MarkupElement* view = text_.Find(name);
    const std::string_view named = view ? view->Get("class") : std::string_view();
    const ViewType* type = ViewType::Named(named.empty() ? name : named);
    if (!type && !named.empty()) Report(*view, fmt::format("unknown class {}", named));
    return type;
}

const Blueprint* Markup::FindBlueprint(std::string_view name) {
    const auto known = blueprints_.find(std::string(name));
    // The map holds pointers, so a blueprint stays at its address when others are added.
    if (known != blueprints_.end()) return known->second.get();
    const MarkupElement* view = text_.Find(name);
    if (!view) {
        Log::Error("There is no form or item '{}'.", name);
        return nullptr;
    }
    // The root stands for the view itself and bears its name as id, which SampleOf relies on to
    // find the samples again.
    auto made = std::make_unique<Blueprint>();
    made->markup = this;
    made->id = name;
    made->place = PlaceOf(*view);
    MarkupBuilder(*this).Read(text_.Expand(*view), made->children);
    if (view->tag == "form") {
        made->tag = Tags::Find("form");
        // Of a form's own attributes only these two reach the node. They are taken as written,
        // without replacing parameters, and the form tag has to define both.
        for (const char* name : {"bg", "dim"})
            if (const std::string_view value = view->Get(name); !value.empty())
                made->settings.push_back({made->tag->Find(name), std::string(value)});
    } else {
        made->tag = Tags::Find(view->tag == "entity" ? "node" : "box");
    }
    return blueprints_.emplace(name, std::move(made)).first->second.get();
}

const std::vector<Sample>& Markup::SamplesOf(std::string_view name) {
    // The entry is made even for an unknown name, so the text is searched only once per name.
    // References to it survive later additions to the map.
    const auto [known, isNew] = samples_.try_emplace(std::string(name));
    const MarkupElement* view = isNew ? text_.Find(name) : nullptr;
    if (view)
        for (const MarkupElement& child : view->children)
            if (child.tag == "sample") known->second.push_back(SampleIn(child));
    return known->second;
}

const Sample* Markup::SampleOf(const Node& view) {
    const auto* origin = view.Get<MarkupOrigin>();
    if (!origin || !origin->view) return nullptr;
    const auto& samples = origin->blueprint.markup->SamplesOf(origin->view->id);
    return samples.empty() ? nullptr : &samples.front();
}

std::unique_ptr<Node> Markup::Make(std::string_view name) {
    const Blueprint* blueprint = FindBlueprint(name);
    if (!blueprint) return nullptr;
    // An item with one element at its top is that element: in a row it is placed by its own attributes.
    const bool isItem = blueprint->tag->framed && blueprint->tag->kind != Layout::Kind::Form;
    // The blueprint of the item is still passed as the view, so such a node has the id of its
    // element but counts as the top of the item.
    const Blueprint& top = isItem && blueprint->children.size() == 1 ? blueprint->children.front() : *blueprint;
    return MarkupBuilder::Make(top, blueprint, false);
}

bool Markup::IsView(const Node& node) {
    const auto* origin = node.Get<MarkupOrigin>();
    return origin && origin->view;
}

Node* Markup::Find(Node& view, std::string_view id) {
    return view.Name() == id ? &view : FindInside(view, id);
}

// Goes depth first and returns the first match. Views inside are skipped before their name is
// compared, so not even their top node is found.
Node* Markup::FindInside(const Node& node, std::string_view id) {
    for (std::size_t i = 0; i < node.ChildCount(); ++i) {
        Node& child = node.Child(i);
        if (IsView(child)) continue;
        if (child.Name() == id) return &child;
        if (Node* found = FindInside(child, id)) return found;
    }
    return nullptr;
}

// The blueprint keeps its own value: when the state next changes, an attribute with an on. variant
// is overwritten from there.
void Markup::Set(Node& node, std::string_view attribute, const std::string& value) {
    const auto* origin = node.Get<MarkupOrigin>();
    if (!origin) return;
    const Tag& tag = *origin->blueprint.tag;
    // The state comes before the tag's attributes, as it concerns the nodes inside as well.
    if (attribute == "on") return SetOn(node, Flag(value));
    if (const Attribute* found = tag.Find(attribute.empty() ? tag.main : attribute))
        Apply(node, origin->blueprint, *found, value);
    else
        Log::Error("<{}> has no attribute {}", tag.name, attribute);
}

void Markup::SetOn(Node& node, bool on) {
    ShowState(node, on);
}

bool Markup::IsOn(const Node& node) {
    const auto* origin = node.Get<MarkupOrigin>();
    return origin && origin->on;
}

const std::string& Markup::ItemOf(const Node& list) {
    // Gives the returned reference something lasting to point to when the node has no origin.
    static const std::string none;
    const auto* origin = list.Get<MarkupOrigin>();
    return origin ? origin->blueprint.item : none;
}

// The row comes from the Markup that made the list, which need not be Game().
std::unique_ptr<Node> Markup::MakeRow(const Node& list) {
    const auto* origin = list.Get<MarkupOrigin>();
    return origin ? origin->blueprint.markup->Make(origin->blueprint.item) : nullptr;
}

// The list owns the new row; the returned pointer is null if none could be made.
Node* Markup::AddRow(Node& list) {
    auto row = MakeRow(list);
    return row ? &list.Add(std::move(row)) : nullptr;
}

}  // namespace kelvrax::engine
