/*
 * Reads XML into elements, sorts them by name into views, styles and templates, and expands a view
 * into plain elements on request. Nothing is resolved while reading, so a view may use a template
 * or style from a file that is read later, as long as that happens before Expand. Expanding
 * replaces parameters, drops what its "if" rules out and puts template bodies in place of their
 * calls; styles are worked in last, over the finished tree. Elements carry the places they come
 * from through all of this, for the messages.
 */
#include "engine/ui/MarkupText.h"

#include <pugixml.hpp>

#include <algorithm>
#include <array>

namespace kelvrax::engine {
namespace {

// No sound layout comes near these; a wrong one ends there and not with the memory.
constexpr int MostDeep = 100, MostCalls = 30, MostElements = 50000;

// Attributes of a template's call that also go to the element at its top.
bool GoesToTop(std::string_view name) {
    constexpr std::array names{"at",   "xy", "wh",   "grow", "hide", "alpha", "grey",
                               "turn", "on", "over", "exit", "id",   "s"};
    return name.starts_with("on.") || std::find(names.begin(), names.end(), name) != names.end();
}

bool IsWord(char c) {
    // The cast matters: isalnum is undefined for negative values, which the bytes of non-ASCII
    // letters can be.
    return std::isalnum(static_cast<unsigned char>(c)) || c == '_';
}

// Calls text(piece) and value(name) for "…$name…".
template <class Text, class Value>
void Split(std::string_view text, Text plain, Value value) {
    while (!text.empty()) {
        // Without a further sign the rest of the text is one plain piece.
        const std::size_t sign = std::min(text.find('$'), text.size());
        plain(text.substr(0, sign));
        text.remove_prefix(sign);
        const std::size_t end =
            text.empty()
                ? 0
                : static_cast<std::size_t>(std::find_if_not(text.begin() + 1, text.end(), IsWord) - text.begin());
        // The length includes the sign, so 1 means a "$" without a name, which stays as text.
        // "a$b-c" gives the piece "a", the value b and the piece "-c"; "5$" remains "5$".
        if (end > 1)
            value(text.substr(1, end - 1));
        else
            plain(text.substr(0, end));
        text.remove_prefix(end);
    }
}

// Collects the names that a template's body uses, at any depth, so that a call with an attribute
// nobody reads can be reported.
void FindParameters(const MarkupElement& element, std::set<std::string, std::less<>>& found) {
    for (const auto& [name, value] : element.attributes)
        Split(
            value, [](std::string_view) {}, [&](std::string_view parameter) { found.emplace(parameter); });
    for (const MarkupElement& child : element.children) FindParameters(child, found);
}

class Reader {
public:
    Reader(const std::string& file, std::string_view text) : file_(file) {
        for (std::size_t i = 0; i < text.size(); ++i)
            if (text[i] == '\n') lineEnds_.push_back(static_cast<std::ptrdiff_t>(i));
    }
    MarkupPlace PlaceAt(std::ptrdiff_t offset) const {
        return {&file_,
                static_cast<int>(std::lower_bound(lineEnds_.begin(), lineEnds_.end(), offset) - lineEnds_.begin()) + 1};
    }
    MarkupElement Read(const pugi::xml_node& node, int depth = 0) const {
        MarkupElement element;
        element.tag = node.name();
        element.where = PlaceAt(node.offset_debug());
        for (const pugi::xml_attribute& attribute : node.attributes())
            element.attributes.emplace_back(attribute.name(), attribute.value());
        // The element at the limit is kept, but without its children.
        if (depth == MostDeep) return element;
        for (const pugi::xml_node& child : node.children())
            if (child.type() == pugi::node_element) element.children.push_back(Read(child, depth + 1));
        return element;
    }

private:
    const std::string& file_;
    std::vector<std::ptrdiff_t> lineEnds_;
};

}  // namespace

std::string_view MarkupElement::Get(std::string_view name) const {
    for (const auto& [key, value] : attributes)
        if (key == name) return value;
    return {};
}

// A replaced value keeps its position among the attributes.
void MarkupElement::Set(std::string_view name, std::string value) {
    for (auto& [key, old] : attributes)
        if (key == name) {
            old = std::move(value);
            return;
        }
    attributes.emplace_back(name, std::move(value));
}

bool MarkupText::Call::Contains(std::string_view wanted) const {
    for (const Call* call = this; call; call = call->outer)
        if (call->name == wanted) return true;
    return false;
}

// For an element out of a template the line of the call comes first and the line in the template
// follows in brackets.
void MarkupText::Report(const MarkupElement& element, std::string_view problem) const {
    if (element.caller.file)
        report_(fmt::format("{}: {} ({})", element.caller.Text(), problem, element.where.Text()));
    else
        report_(fmt::format("{}: {}", element.where.Text(), problem));
}

void MarkupText::Read(const std::string& file, std::string_view text) {
    // Places point to this string. The map never moves its entries, so they stay valid when more
    // files are read.
    const std::string& name = files_.emplace(file, file).first->second;
    const Reader reader(name, text);
    pugi::xml_document document;
    const pugi::xml_parse_result result = document.load_buffer(text.data(), text.size());
    if (!result) report_(fmt::format("{}: broken XML: {}", reader.PlaceAt(result.offset).Text(), result.description()));
    for (const pugi::xml_node& node : document.document_element().children())  // what stood before the fault is there
        if (node.type() == pugi::node_element) Keep(reader.Read(node));
}

// Forms, items and entities share one set of names; styles and templates have their own. What is
// kept first stays, and a second one with its name is reported and dropped.
void MarkupText::Keep(MarkupElement element) {
    const std::string name(element.Get("name"));
    const bool isView = element.tag == "form" || element.tag == "item" || element.tag == "entity";
    const bool isTemplate = element.tag == "template";
    if (name.empty() || !(isView || isTemplate || element.tag == "style"))
        return Report(element,
                      fmt::format("<{}> here: only style, template, item, entity and form, with a name", element.tag));
    if (isTemplate) {
        if (element.children.size() != 1)
            Report(element, fmt::format("template {} needs exactly one element at its top", name));
        // The template's own attributes are parameters too, and their values serve as defaults.
        Template kept{element, {}};
        for (const auto& [key, value] : element.attributes) kept.parameters.insert(key);
        for (const MarkupElement& child : element.children) FindParameters(child, kept.parameters);
        if (templates_.try_emplace(name, std::move(kept)).second) return;
    } else if (const auto [kept, isNew] = (isView ? views_ : styles_).try_emplace(name, element); isNew) {
        // Views are never removed and the map does not move them, so these pointers last.
        if (isView) inOrder_.push_back(&kept->second);
        return;
    }
    Report(element, fmt::format("{} {} exists already", element.tag, name));
}

const MarkupElement* MarkupText::Find(std::string_view name) const {
    const auto found = views_.find(std::string(name));
    return found == views_.end() ? nullptr : &found->second;
}

std::vector<MarkupElement> MarkupText::Expand(const MarkupElement& view) {
    // A call only refers to its values and slot, so the empty ones must outlive it. With no
    // values, a parameter used outside a template becomes empty text.
    static const Values noValues;
    static const Elements noSlot;
    count_ = 0;
    Elements out;
    for (const MarkupElement& child : view.children)
        if (child.tag != "sample") Expand(child, {noValues, noSlot, {}, nullptr, {}, 0}, out);
    // Done once all is expanded, so the name of a style may itself come from a parameter.
    Finish(out, 0);
    return out;
}

void MarkupText::Finish(Elements& elements, int depth) const {
    for (MarkupElement& element : elements) {
        // The depth limit in Reader covers one file's nesting only; templates put into each other
        // can go deeper.
        if (depth == MostDeep && !element.children.empty()) {
            Report(element, "too many elements in each other");
            element.children.clear();
        }
        AddStyles(element);
        Finish(element.children, depth + 1);
    }
}

// Later styles win over earlier ones, and the element's own attributes over all.
void MarkupText::AddStyles(MarkupElement& element) const {
    std::string_view names = element.Get("s");
    if (names.empty()) return;
    MarkupElement styled;
    while (!names.empty()) {
        const std::string name(names.substr(0, names.find(' ')));
        // Skips the name and the space after it; the last name has none, hence the minimum. Two
        // spaces in a row give an empty name, which is passed over.
        names.remove_prefix(std::min(names.size(), name.size() + 1));
        const auto style = styles_.find(name);
        if (style == styles_.end()) {
            if (!name.empty()) Report(element, fmt::format("unknown style {}", name));
            continue;
        }
        for (const auto& [key, value] : style->second.attributes)
            if (key != "name") styled.Set(key, value);
    }
    for (const auto& [key, value] : element.attributes)
        if (key != "s") styled.Set(key, value);
    // Only now may the old attributes go, since the list of names above points into them.
    element.attributes = std::move(styled.attributes);
}

void MarkupText::Expand(const MarkupElement& element, const Call& call, Elements& out) {
    // The content of the call was expanded before the template's body, so it is copied here as it
    // is.
    if (element.tag == "slot") {
        count_ += static_cast<int>(call.slot.size());
        if (count_ <= MostElements) out.insert(out.end(), call.slot.begin(), call.slot.end());
        return;
    }
    if (++count_ > MostElements) {
        // The count goes on rising past the limit, so this is reported at most once per view.
        if (count_ == MostElements + 1) Report(element, "too many elements");
        return;
    }
    MarkupElement made;
    made.tag = element.tag;
    made.where = element.where;
    made.caller = call.place;
    for (const auto& [name, text] : element.attributes) {
        std::string value;
        Split(
            text, [&](std::string_view piece) { value += piece; },
            [&](std::string_view key) {
                if (const auto found = call.values.find(key); found != call.values.end()) value += found->second;
            });
        // if="$price" keeps the element only where a price is given that is not 0. Its children
        // are then not expanded either.
        if (name == "if" && (value.empty() || value == "0")) return;
        // An empty value counts as not given. So a template can pass icon="$icon" on to another
        // one, whose default remains when there is no icon.
        if (name != "if" && !value.empty()) made.attributes.emplace_back(name, std::move(value));
    }
    // Children see the values of the surrounding call, not those of the template they are handed
    // to. For this reason a panel may lie in the slot of another panel without counting as
    // containing itself.
    for (const MarkupElement& child : element.children) Expand(child, call, made.children);
    const auto found = templates_.find(made.tag);
    if (found == templates_.end())
        out.push_back(std::move(made));
    else
        ExpandTemplate(found->second, made, call, out);
}

void MarkupText::ExpandTemplate(const Template& found, const MarkupElement& element, const Call& outer, Elements& out) {
    // Looks through all calls around this one, so a template that comes back by way of another is
    // found as well.
    if (outer.Contains(element.tag) || outer.depth == MostCalls)
        return Report(element, fmt::format("<{}> contains itself", element.tag));
    // The defaults go in first and the call's attributes replace them. The map holds only views
    // into the template and the element, which both outlast it.
    Values values;
    for (const auto& [name, value] : found.text.attributes)
        if (name != "name") values[name] = value;
    for (const auto& [name, value] : element.attributes) {
        values[name] = value;
        if (!GoesToTop(name) && !found.parameters.contains(name))
            Report(element, fmt::format("<{}> has no attribute {}", element.tag, name));
    }
    // The place of the outermost call is handed inwards, so a message from nested templates names
    // the line in the view where it began.
    const Call call{values, element.children, outer.place.file ? outer.place : element.where,
                    &outer, element.tag,      outer.depth + 1};
    Elements body;
    for (const MarkupElement& child : found.text.children) Expand(child, call, body);
    // Set after the body is expanded, so they win over what the template writes at its top. The
    // body is empty if an "if" has removed that element.
    for (const auto& [name, value] : element.attributes)
        if (GoesToTop(name) && !body.empty()) body.front().Set(name, value);
    std::move(body.begin(), body.end(), std::back_inserter(out));
}

}  // namespace kelvrax::engine
