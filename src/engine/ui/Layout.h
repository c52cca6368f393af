// Finds the size and place of a UI node and of what lies in it. Each node of a form has one; together they are settled
// before the form is drawn or touched, and only where something has changed since. RebuildNow does it within the call.
// Code may do as it likes beside it: what it moves stays moved by that much, what it gives a size keeps it, and what it
// hides takes no room.
#pragma once

#include <optional>
#include <utility>
#include <vector>

#include "engine/scene/Node.h"

namespace kelvrax::engine {

class Layout : public Component {
public:
    enum class Kind {
        Box,   // children lie on each other
        Leaf,  // the same, but they have no part in its size
        Row,
        Column,
        Grid,    // equal columns over the whole width
        Scroll,  // clips what is larger than itself
        Form,    // as large as the screen
        Safe,    // the column of a form that no device covers
    };
    struct Rules {
        char across = 'c', down = 'c';  // l c r, t c b; f: fills its parent
        Vec2 offset;                    // inwards from that edge, else right and down
        Vec2 size;                      // 0: natural; where it fills its parent, how much smaller it is
        Vec2 pad;                       // inside, on each side
        float grow = 0;                 // share of a row's free room
        float gap = 0;
        char align = 'c';  // of a row's children: l c r, t c b, or s for the free room between them
        int columns = 1;
        bool centred = false;  // a grid's last line, where it isn't full
        bool wraps = false;    // never wider than its parent by itself
        bool yields = false;   // gets narrower where a row has too little room
    };
    // The size that a node without a size of its own asks for. With a width: how high it gets at it.
    using Measure = Vec2 (*)(const Node& node, std::optional<float> width);

    explicit Layout(Kind kind = Kind::Box, Measure measure = nullptr) : kind_(kind), measure_(measure) {}

    const Rules& GetRules() const { return rules_; }
    template <class F>
    void Change(F change) {  // of the rules
        change(rules_);
        OnReshaped();
    }
    Kind GetKind() const { return kind_; }

    void RebuildNow();  // the whole form, so that every size is right on the next line
    static void RebuildNow(Node& node);
    static void RenewAll();  // the screen or the language has changed; views that are away follow when they are back

    void OnReshaped() override;
    void OnPaint(Painter&) override;

private:
    enum Axis { X, Y };
    using Width = std::optional<float>;  // known already, or not

    Layout* Above() const;
    void Forget();
    void CatchUp();
    void Settle();
    Vec2 Room() const;  // for the topmost one, which no other settles
    const std::vector<Layout*>& Shown();
    char At(Axis axis) const { return axis == X ? rules_.across : rules_.down; }
    bool LiesAlong(Axis axis) const { return kind_ == (axis == X ? Kind::Row : Kind::Column); }

    float Own(Axis axis, Width width = {});      // where the parent doesn't stretch it
    float Natural(Axis axis, Width width = {});  // what its content asks for
    float Find(Axis axis, Width width);
    float FindLargest(Axis axis, Width room);
    float Across(Axis axis, float room, Width width = {});  // in a box, or across a row

    std::vector<float> Shares(float room, Axis axis, const std::vector<float>* widths = nullptr);
    std::vector<float> Lines(float cell);  // the heights of a grid's lines
    float Cell(float room) const;

    void Place(Vec2 at, Vec2 size, Vec2 room, Vec2 corner);
    void Arrange();
    void ArrangeLine(Vec2 at, Vec2 room);
    void ArrangeGrid(Vec2 at, Vec2 room);
    void ArrangeScroll(Layout& child, Vec2 at, Vec2 room);
    float Put(Axis axis, float from, float room, float size) const;
    void Hand(Layout& child, Vec2 at, Vec2 size) { child.Place(at, size, size_, corner_); }

    Kind kind_;
    Measure measure_;
    Rules rules_;
    bool stale_ = true;
    int round_ = 0;  // of renewing
    Vec2 size_;      // when it was last settled
    Vec2 room_;      // likewise, of the topmost one
    Vec2 corner_;    // its top left one in the form, counted downwards

    // Hold while it isn't stale.
    std::vector<Layout*> shown_;
    bool listed_ = false;
    std::optional<float> naturalWidth_;
    std::vector<std::pair<Width, float>> naturalHeights_;
};

}  // namespace kelvrax::engine
