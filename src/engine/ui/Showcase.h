// A form or an item with sample data on a screen of its own, as previews and tests look at it.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/SceneTree.h"
#include "engine/ui/Markup.h"

namespace kelvrax::engine {

class Showcase {
public:
    // With the view's own sample where none is given. Throws where there is no such view.
    explicit Showcase(Markup& markup, const std::string& name, const Sample* sample = nullptr);

    void AddBelow();  // what the sample wants to see below it

    SceneTree& Tree() { return tree_; }
    Node& View() { return *view_; }
    const std::vector<std::string>& UnknownIds() const { return unknown_; }  // that the sample names

    // A node's rectangle in units, from the screen's top left corner downwards, before any turning.
    static Rect OnScreen(const Node& node);

private:
    SceneTree tree_;
    Markup& markup_;
    Node* view_ = nullptr;
    std::vector<std::string> unknown_;
};

}  // namespace kelvrax::engine
