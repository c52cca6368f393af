// Builds nodes from the text files that describe forms, the views that lists repeat, and what stands in battles.
// Whatever is wrong in a file is logged with its line; the rest still loads. docs/forms.md explains the language; the
// folders that bring components add their own tags.
#pragma once

#include <memory>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/scene/Node.h"
#include "engine/ui/MarkupText.h"
#include "engine/ui/Sample.h"

namespace kelvrax::engine {

struct Blueprint;
struct ViewType;

class Markup {
public:
    struct Form {
        std::string name;
        int id = 0;
        std::string group;
        bool multi = false;  // several at once
        bool pause = false;  // what it covers stands still
    };

    static Markup& Game();  // everything in content/forms, read when it is first asked for

    Markup();
    ~Markup();
    void ReadFolder(const std::string& folder);
    void Read(const std::string& file, std::string_view text);  // `file` for messages

    const std::vector<Form>& Forms() const { return forms_; }
    const std::vector<std::string>& Items() const { return items_; }
    bool Has(std::string_view name) const;
    // The class that it names, class="IslandShop", else the one of its own name; none: a plain view.
    const ViewType* TypeOf(std::string_view name);
    // How it may look; for previews and tests. The first one is a typical moment, the others are further states.
    const std::vector<Sample>& SamplesOf(std::string_view name);
    static const Sample* SampleOf(const Node& view);

    // A form, an item or an entity; none: there is no such thing, which is logged.
    std::unique_ptr<Node> Make(std::string_view name);

    static bool IsView(const Node& node);  // the top node of something made here

    // The node with this id in a view that was made here. Ids in the rows of a list belong to the rows.
    static Node* Find(Node& view, std::string_view id);

    // Sets an attribute as the markup would, "src" to "coin"; the attribute that matters most where none is named.
    static void Set(Node& node, std::string_view attribute, const std::string& value);

    // The state that the markup writes as on="1": it shows in the node and in everything inside.
    static void SetOn(Node& node, bool on);
    static bool IsOn(const Node& node);

    static const std::string& ItemOf(const Node& list);  // the item that a list repeats; empty: it is no list
    static std::unique_ptr<Node> MakeRow(const Node& list);
    static Node* AddRow(Node& list);

    void Report(const MarkupElement& element, std::string_view problem);  // once each

private:
    static Node* FindInside(const Node& node, std::string_view id);
    const Blueprint* FindBlueprint(std::string_view name);

    MarkupText text_;
    std::unordered_map<std::string, std::unique_ptr<Blueprint>> blueprints_;
    std::unordered_map<std::string, std::vector<Sample>> samples_;
    std::vector<Form> forms_;
    std::vector<std::string> items_;
    std::set<std::string> reported_;
};

}  // namespace kelvrax::engine
