/*
 * Keeps views for the entries inside the scroll window and lets the others go. Settle works out
 * columns, cell size and total height from the layout beside it, then Update compares the range in
 * sight with the last one and lets Bring and TakeAway fill or empty views_. New entries come
 * through Rearrange, which carries kept views over before it settles; a changed width settles on
 * the next update. shown_ holds the last range, so it has to be reset when entries or places
 * change, or Update returns before it brings anything.
 */
#include "engine/ui/VirtualList.h"

#include <algorithm>

#include "engine/ui/Layout.h"
#include "engine/ui/Markup.h"
#include "engine/ui/ScrollView.h"

namespace kelvrax::engine {

void VirtualList::OnCreate() {
    // Without a layout of its own it is left alone by the one around it.
    cell_ = &GetNode().NewChild();
    cell_->MakeFrame();
    show_ = [this](Node& parent, int) {
        auto view = Markup::MakeRow(GetNode());
        return view ? &parent.Add(std::move(view)) : nullptr;
    };
}

void VirtualList::SetViews(Show show, Hide hide) {
    // The old views have to go back through the old hide_ before it is replaced.
    SetCount(0);
    show_ = std::move(show);
    hide_ = std::move(hide);
}

void VirtualList::SetCount(int count) {
    Rearrange(Order(static_cast<std::size_t>(count), New));
}

// order[i] is the old index of what is now entry i: {1, 0, New} swaps two views and leaves the
// third to be filled. New is no key of views_, so extract finds nothing for it. Kept views are
// moved but not filled again, and an old index named twice yields its view just the first time.
void VirtualList::Rearrange(const Order& order) {
    auto before = std::exchange(views_, {});
    count_ = static_cast<int>(order.size());
    for (int index = 0; index < count_; ++index) {
        if (auto view = before.extract(order[static_cast<std::size_t>(index)])) {
            view.key() = index;
            views_.insert(std::move(view));
        }
    }
    for (const auto& [index, view] : before)
        if (view) TakeAway(*view);
    Settle();
}

Node* VirtualList::ViewOf(int index) const {
    const auto found = views_.find(index);
    return found == views_.end() ? nullptr : found->second.Get();
}

// The node gets as high as all entries would make it.
void VirtualList::Settle() {
    auto& layout = *GetNode().Get<Layout>();
    const Layout::Rules& rules = layout.GetRules();
    columns_ = layout.GetKind() == Layout::Kind::Grid ? rules.columns : 1;
    gap_ = rules.gap;
    pad_ = rules.pad;
    layout.RebuildNow();
    // Another width may change how high the content gets, so the height is measured anew.
    if (const float room = GetNode().Size().x; std::exchange(roomFor_, room) != room) height_ = 0;
    // With 500 of room, 10 of padding, a gap of 15 and 3 columns: (500 - 20 - 30) / 3 = 150.
    width_ = (roomFor_ - 2 * pad_.x - gap_ * static_cast<float>(columns_ - 1)) / static_cast<float>(columns_);
    cell_->GetFrame()->size = {width_, height_};
    // Zero means not measured: entry 0 is brought even when out of sight, and Update drops it
    // again.
    if (count_ > 0 && height_ == 0) {
        Bring(0);
        if (const Node* first = ViewOf(0)) height_ = first->Size().y;
        cell_->GetFrame()->size = {width_, height_};
    }
    // There is one gap less than lines: 2 lines of 100, gap 10, padding 5 give 10 + 220 - 10 =
    // 220. Without entries this can fall below zero, hence the minimum of 1.
    const float height = 2 * pad_.y + static_cast<float>(Lines()) * (height_ + gap_) - gap_;
    layout.Change([height](auto& rules) { rules.size.y = std::max(1.0f, height); });
    layout.RebuildNow();
    GetNode().MakeFrame().size.y = layout.GetRules().size.y;  // while it is hidden, no layout has done so
    if (auto* scroll = GetNode().GetInParents<ScrollView>()) scroll->StayInRange();
    shown_.reset();
    // Entry 0 may have been placed while the height was still zero, and kept views still lie at
    // their old places.
    for (const auto& [index, view] : views_)
        if (view) view->GetFrame()->anchored = PlaceOf(index);
    Update();
}

Vec2 VirtualList::PlaceOf(int index) const {
    const Vec2 size = GetNode().Size();
    const float column = static_cast<float>(index % columns_), line = static_cast<float>(index / columns_);
    return {pad_.x + (column + 0.5f) * width_ + column * gap_ - size.x / 2,
            size.y / 2 - pad_.y - (line + 0.5f) * height_ - line * gap_};
}

VirtualList::Range VirtualList::InSight() const {
    const auto* scroll = GetNode().GetInParents<ScrollView>();
    if (!scroll || count_ == 0 || height_ <= 0) return {0, scroll ? 0 : count_};
    const Affine toHere = GetNode().WorldMatrix().Inverse() * scroll->GetNode().WorldMatrix();
    const Rect window = scroll->GetNode().LocalRect();
    const float start = GetNode().Size().y / 2 - pad_.y, line = height_ + gap_;
    const float top = (start - (toHere * Vec2{0, window.Top()}).y) / line,
                bottom = (start - (toHere * Vec2{0, window.y}).y) / line;
    const int from = std::clamp(static_cast<int>(std::floor(top)), 0, Lines()),
              to = std::clamp(static_cast<int>(std::ceil(bottom)), 0, Lines());
    return {from * columns_, std::min(count_, to * columns_)};
}

void VirtualList::OnUpdate(FrameTime) {
    if (GetNode().Size().x == roomFor_)
        Update();
    else
        Settle();
}

void VirtualList::Update() {
    const Range range = InSight();
    if (range == shown_) return;
    shown_ = range;
    for (auto view = views_.begin(); view != views_.end();) {
        if (range.Holds(view->first)) {
            ++view;
            continue;
        }
        if (view->second) TakeAway(*view->second);
        view = views_.erase(view);
    }
    for (int index = range.from; index < range.to; ++index) Bring(index);
}

void VirtualList::Bring(int index) {
    // The key is made even if show_ returns no view, which is why others test for null; the next
    // change of range tries again.
    Ref<Node>& place = views_[index];
    if (!place) {
        while (!idle_.empty() && !place) {
            place = idle_.back();
            idle_.pop_back();
        }
        if (place)
            place->SetActive(true);
        else
            place = show_(*cell_, index);
        if (place && fill_) fill_(*place, index);
    }
    if (!place) return;
    place->MakeFrame().anchored = PlaceOf(index);
    Layout::RebuildNow(*place);
}

void VirtualList::TakeAway(Node& view) {
    if (hide_) return hide_(view);
    view.SetActive(false);
    idle_.emplace_back(view);
}

void VirtualList::ScrollTo(int index, float above) {
    auto* scroll = GetNode().GetInParents<ScrollView>();
    if (!scroll) return;
    Layout::RebuildNow(scroll->GetNode());
    const Affine toScroll = scroll->GetNode().WorldMatrix().Inverse() * GetNode().WorldMatrix();
    const float top = (toScroll * Vec2{0, PlaceOf(index).y + height_ / 2}).y;
    // Offset 50, window top 300, entry top 120 and 20 above give 50 + 300 - 120 - 20 = 210.
    const float offset = scroll->Offset().y + scroll->GetNode().LocalRect().Top() - top - above;
    scroll->Stop();
    scroll->SetOffset({scroll->Offset().x, offset});
    scroll->StayInRange();
    Update();
}

}  // namespace kelvrax::engine
