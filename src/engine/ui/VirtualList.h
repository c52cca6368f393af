// A list or grid of any length that has views only for the entries in sight. It sits on what a scroll view scrolls,
// takes the number of columns, the gap and the padding from there, and gives all views the height of the first.
#pragma once

#include <functional>
#include <map>
#include <optional>
#include <vector>

#include "engine/scene/Node.h"

namespace kelvrax::engine {

class ScrollView;

class VirtualList : public Component {
public:
    static constexpr bool MadeByClass = true;  // the layout has no need to mention it

    // Shows an entry in a view that has come into sight. By default views are what the layout repeats and are used
    // again.
    using Fill = std::function<void(Node& view, int index)>;
    void SetFill(Fill fill) { fill_ = std::move(fill); }

    // For views that come from elsewhere: `show` adds the view of an entry to a node, `hide` takes it back.
    using Show = std::function<Node*(Node& parent, int index)>;
    using Hide = std::function<void(Node& view)>;
    void SetViews(Show show, Hide hide);

    int Count() const { return count_; }
    void SetCount(int count);  // also when entries have changed: those in sight are shown anew

    // For each entry, which one it was before. Those that stay keep their views.
    using Order = std::vector<int>;
    static constexpr int New = -1;
    void Rearrange(const Order& order);

    Node* ViewOf(int index) const;              // none: out of sight
    void ScrollTo(int index, float above = 0);  // so that it lies at the top, with this much free above it

    void OnCreate() override;
    void OnUpdate(FrameTime) override;

private:
    struct Range {
        int from = 0, to = 0;
        bool Holds(int index) const { return index >= from && index < to; }
        friend bool operator==(const Range&, const Range&) = default;
    };

    void Settle();
    void Update();
    Range InSight() const;
    void Bring(int index);
    void TakeAway(Node& view);
    Vec2 PlaceOf(int index) const;
    int Lines() const { return (count_ + columns_ - 1) / columns_; }

    Node* cell_ = nullptr;  // as large as one; all views lie in it, moved to their places
    Fill fill_;
    Show show_;
    Hide hide_;
    std::map<int, Ref<Node>> views_;
    std::vector<Ref<Node>> idle_;
    int count_ = 0, columns_ = 1;
    float gap_ = 0, width_ = 0, height_ = 0;  // of a cell
    float roomFor_ = 0;                       // the node's width when it was last settled
    Vec2 pad_;
    std::optional<Range> shown_;
};

}  // namespace kelvrax::engine
