#include "engine/ui/Layout.h"

#include <algorithm>
#include <numeric>

#include "engine/ui/Canvas.h"

namespace kelvrax::engine {
namespace {

int renewals = 0;

float Part(Vec2 pair, int axis) {
    return axis == 0 ? pair.x : pair.y;
}

float Sum(const std::vector<float>& sizes, std::size_t count) {
    return std::accumulate(sizes.begin(), sizes.begin() + static_cast<std::ptrdiff_t>(count), 0.0f);
}

float Sum(const std::vector<float>& sizes) {
    return Sum(sizes, sizes.size());
}

float Gaps(float gap, std::size_t count) {
    return gap * (static_cast<float>(count) - 1);
}

}  // namespace

// ---- what has to be settled again

Layout* Layout::Above() const {
    const Node* parent = GetNode().Parent();
    return parent ? parent->Get<Layout>() : nullptr;
}

// Upwards, because a node's size depends on its content. A hidden node tells nobody until it is shown.
void Layout::OnReshaped() {
    for (Layout* layout = this; layout; layout = layout->GetNode().Active() ? layout->Above() : nullptr) {
        if (layout->stale_ && layout != this) return;
        layout->Forget();
    }
}

void Layout::Forget() {
    stale_ = true;
    listed_ = false;
    naturalWidth_.reset();
    naturalHeights_.clear();
}

void Layout::RenewAll() {
    ++renewals;
}

void Layout::CatchUp() {
    if (round_ != renewals) Forget();
    round_ = renewals;
}

void Layout::OnPaint(Painter&) {
    CatchUp();
    if (stale_) RebuildNow();
}

void Layout::RebuildNow(Node& node) {
    if (auto* layout = node.Get<Layout>()) layout->RebuildNow();
}

void Layout::RebuildNow() {
    Layout* top = this;
    while (Layout* above = top->Above()) top = above;
    top->CatchUp();
    if (top->stale_ || top->room_ != top->Room()) top->Settle();
}

Vec2 Layout::Room() const {
    const Node* parent = GetNode().Parent();
    return kind_ == Kind::Form ? Canvas::Size() : parent ? parent->Size() : Vec2{};
}

void Layout::Settle() {
    const Node* parent = GetNode().Parent();
    const Vec2 room = room_ = Room();
    const float width = kind_ == Kind::Form ? room.x : Across(X, room.x);
    const Vec2 size{width, kind_ == Kind::Form ? room.y : Across(Y, room.y, width)};
    // Where nothing around it has a size, it stands on its parent's point.
    const bool inside = kind_ != Kind::Form && parent && parent->GetFrame();
    Place(inside ? Vec2{Put(X, 0, room.x, size.x), Put(Y, 0, room.y, size.y)} : (room - size) * 0.5f, size, room, {});
}

const std::vector<Layout*>& Layout::Shown() {
    CatchUp();
    if (listed_) return shown_;
    listed_ = true;
    shown_.clear();
    const Node& node = GetNode();
    for (std::size_t i = 0; i < node.ChildCount(); ++i)
        if (node.Child(i).Active())
            if (auto* layout = node.Child(i).Get<Layout>()) shown_.push_back(layout);
    return shown_;
}

// ---- sizes

float Layout::Own(Axis axis, Width width) {
    const Frame* frame = GetNode().GetFrame();
    const float fixed = Part(frame && frame->sized ? frame->size : rules_.size, axis);
    return fixed > 0 ? fixed : Natural(axis, width);
}

float Layout::Natural(Axis axis, Width width) {
    CatchUp();
    if (axis == X) {
        if (!naturalWidth_) naturalWidth_ = Find(X, {});
        return *naturalWidth_;
    }
    for (const auto& [known, height] : naturalHeights_)
        if (known == width) return height;
    const float height = Find(Y, width);
    naturalHeights_.emplace_back(width, height);
    return height;
}

float Layout::Find(Axis axis, Width width) {
    const auto& children = Shown();
    if (measure_ && (children.empty() || kind_ == Kind::Leaf)) {
        const Vec2 size = measure_(GetNode(), width);
        if (size != Vec2{}) return Part(size, axis);
    }
    const float pad = 2 * Part(rules_.pad, axis);
    if (children.empty()) return pad;
    const Width room = width ? Width(*width - 2 * rules_.pad.x) : Width();
    if (kind_ == Kind::Grid) {
        if (axis == Y) {
            const std::vector<float> lines = Lines(Cell(room.value_or(0)));
            return pad + Sum(lines) + Gaps(rules_.gap, lines.size());
        }
        float widest = 0;
        for (Layout* child : children) widest = std::max(widest, child->Own(X));
        return pad + static_cast<float>(rules_.columns) * widest +
               Gaps(rules_.gap, static_cast<std::size_t>(rules_.columns));
    }
    if (!LiesAlong(axis)) return pad + FindLargest(axis, room);
    float sum = Gaps(rules_.gap, children.size());
    for (Layout* child : children)
        sum += axis == X ? child->Own(X) : child->Own(Y, room ? child->Across(X, *room) : Width());
    return pad + sum;
}

float Layout::FindLargest(Axis axis, Width room) {
    const auto& children = Shown();
    std::vector<float> widths;
    if (axis == Y && room && kind_ == Kind::Row) widths = Shares(*room, X);
    float largest = 0;
    for (std::size_t i = 0; i < children.size(); ++i) {
        Layout& child = *children[i];
        Width width;
        if (!widths.empty())
            width = widths[i];
        else if (axis == Y && room)
            width = child.Across(X, *room);
        const char at = child.At(axis);
        const float size = at == 'f' ? child.Natural(axis, width) + Part(child.rules_.size, axis)
                                     : child.Own(axis, width) + (at == 'c' ? 0 : Part(child.rules_.offset, axis));
        largest = std::max(largest, size);
    }
    return largest;
}

float Layout::Across(Axis axis, float room, Width width) {
    const Frame* frame = GetNode().GetFrame();
    const bool sized = frame && frame->sized && Part(frame->size, axis) > 0;
    if (At(axis) == 'f' && !sized) return std::max(0.0f, room - Part(rules_.size, axis));
    const float size = Own(axis, width);
    return axis == X && rules_.wraps && !sized && rules_.size.x <= 0 ? std::min(size, room) : size;
}

// Own sizes along a row or column; what is left goes to those that grow, what lacks is taken from texts.
std::vector<float> Layout::Shares(float room, Axis axis, const std::vector<float>* widths) {
    const auto& children = Shown();
    std::vector<float> sizes;
    float growing = 0, yielding = 0;
    for (std::size_t i = 0; i < children.size(); ++i) {
        Layout& child = *children[i];
        const Rules& rules = child.rules_;
        sizes.push_back(rules.grow ? std::max(0.0f, Part(rules.size, axis))
                                   : child.Own(axis, widths ? Width((*widths)[i]) : Width()));
        growing += rules.grow;
    }
    const float rest = room - Sum(sizes) - Gaps(rules_.gap, children.size());
    if (growing && rest > 0)
        for (std::size_t i = 0; i < sizes.size(); ++i) sizes[i] += rest * children[i]->rules_.grow / growing;
    if (axis == Y || rest >= 0) return sizes;
    const auto yields = [&](std::size_t i) { return children[i]->rules_.yields && children[i]->rules_.size.x <= 0; };
    for (std::size_t i = 0; i < sizes.size(); ++i)
        if (yields(i)) yielding += sizes[i];
    for (std::size_t i = 0; i < sizes.size(); ++i)
        if (yielding && yields(i)) sizes[i] *= 1 + std::max(-1.0f, rest / yielding);
    return sizes;
}

float Layout::Cell(float room) const {
    return (room - Gaps(rules_.gap, static_cast<std::size_t>(rules_.columns))) / static_cast<float>(rules_.columns);
}

std::vector<float> Layout::Lines(float cell) {
    std::vector<float> lines;
    const auto& children = Shown();
    for (std::size_t i = 0; i < children.size(); ++i) {
        const float height = children[i]->Own(Y, children[i]->Across(X, cell));
        if (i % static_cast<std::size_t>(rules_.columns) == 0)
            lines.push_back(height);
        else
            lines.back() = std::max(lines.back(), height);
    }
    return lines;
}

// ---- places; all of it counted from the top left corner, downwards

void Layout::Place(Vec2 at, Vec2 size, Vec2 room, Vec2 corner) {
    Frame& frame = GetNode().MakeFrame();
    frame.place = {at.x + (size.x - room.x) / 2, (room.y - size.y) / 2 - at.y};
    frame.size = size;
    CatchUp();
    if (!stale_ && size_ == size) return;
    size_ = size;
    corner_ = corner + at;
    stale_ = false;
    Arrange();
}

void Layout::Arrange() {
    if (Shown().empty()) return;
    const Vec2 at = rules_.pad, room = size_ - rules_.pad * 2;
    if (kind_ == Kind::Row || kind_ == Kind::Column) return ArrangeLine(at, room);
    if (kind_ == Kind::Grid) return ArrangeGrid(at, room);
    for (Layout* child : Shown()) {
        if (child->kind_ == Kind::Safe) {
            const Vec2 screen = Canvas::Size();
            const float width = std::min(screen.x, Screen::Width);
            const Vec2 corner{(screen.x - width) / 2, Canvas::SafeTop};
            Hand(*child, corner - corner_, {width, screen.y - Canvas::SafeTop - Canvas::SafeBottom});
        } else if (kind_ == Kind::Scroll) {
            ArrangeScroll(*child, at, room);
        } else {
            const float width = child->Across(X, room.x), height = child->Across(Y, room.y, width);
            Hand(*child, {child->Put(X, at.x, room.x, width), child->Put(Y, at.y, room.y, height)}, {width, height});
        }
    }
}

void Layout::ArrangeLine(Vec2 at, Vec2 room) {
    const auto& children = Shown();
    const Axis along = kind_ == Kind::Row ? X : Y;
    std::vector<float> widths;
    if (along == Y)
        for (Layout* child : children) widths.push_back(child->Across(X, room.x));
    const std::vector<float> sizes = Shares(Part(room, along), along, along == Y ? &widths : nullptr);
    float gap = rules_.gap, next = Part(at, along);
    const float rest = Part(room, along) - Sum(sizes) - Gaps(gap, children.size());
    if (rules_.align == 's' && children.size() > 1)
        gap += rest / (static_cast<float>(children.size()) - 1);
    else if (rules_.align == 'r' || rules_.align == 'b')
        next += rest;
    else if (rules_.align == 'c' || rules_.align == 's')
        next += rest / 2;
    for (std::size_t i = 0; i < children.size(); ++i) {
        Layout& child = *children[i];
        const float start = next + Part(child.rules_.offset, along);
        if (along == X) {
            const float height = child.Across(Y, room.y, sizes[i]);
            Hand(child, {start, child.Put(Y, at.y, room.y, height)}, {sizes[i], height});
        } else {
            Hand(child, {child.Put(X, at.x, room.x, widths[i]), start}, {widths[i], sizes[i]});
        }
        next += sizes[i] + gap;
    }
}

void Layout::ArrangeGrid(Vec2 at, Vec2 room) {
    const auto& children = Shown();
    const float cell = Cell(room.x);
    const std::vector<float> lines = Lines(cell);
    const auto columns = static_cast<std::size_t>(rules_.columns);
    const std::size_t full = rules_.centred ? children.size() / columns * columns : children.size();
    const float shift = static_cast<float>(columns - children.size() % columns) * (cell + rules_.gap) / 2;
    for (std::size_t i = 0; i < children.size(); ++i) {
        Layout& child = *children[i];
        const std::size_t line = i / columns;
        const float x = at.x + static_cast<float>(i % columns) * (cell + rules_.gap) + (i < full ? 0 : shift);
        const float y = at.y + Sum(lines, line) + rules_.gap * static_cast<float>(line);
        const float width = child.Across(X, cell);
        const float height = child.rules_.down == 'f' ? lines[line] : child.Own(Y, width);
        Hand(child, {child.Put(X, x, cell, width), child.Put(Y, y, lines[line], height)}, {width, height});
    }
}

void Layout::ArrangeScroll(Layout& child, Vec2 at, Vec2 room) {
    const Vec2 offset = child.rules_.offset;
    if (child.kind_ == Kind::Row) {
        const float width = child.Own(X), height = child.Across(Y, room.y, width);
        return Hand(child, {at.x + offset.x, child.Put(Y, at.y, room.y, height)}, {width, height});
    }
    const float width = child.Across(X, room.x), height = child.Own(Y, width);
    Hand(child, {child.Put(X, at.x, room.x, width), at.y + offset.y}, {width, height});
}

float Layout::Put(Axis axis, float from, float room, float size) const {
    const float offset = Part(rules_.offset, axis);
    switch (At(axis)) {
        case 'l':
        case 't':
            return from + offset;
        case 'r':
        case 'b':
            return from + room - size - offset;
        default:
            return from + (room - size) / 2 + offset;
    }
}

}  // namespace kelvrax::engine
