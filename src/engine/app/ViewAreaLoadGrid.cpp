/*
 * Fills a virtual list with pooled item views. The list calls ShowView to get a node for a record
 * and HideView to give it back; views_ leads from that node to its view. The id of the showing
 * around it tells whether the contents are still current.
 */
#include "engine/app/ViewAreaLoadGrid.h"

#include "engine/app/Stage.h"
#include "engine/ui/ScrollView.h"

namespace kelvrax::engine {

void ViewAreaList::OnCreate() {
    list_ = &GetNode().GetOrAdd<VirtualList>();
    list_->SetViews([this](Node& parent, int index) { return ShowView(parent, index); },
                    [this](Node& node) { HideView(node); });
}

bool ViewAreaList::UseItem(std::string_view item) {
    return std::exchange(item_, item) != item;
}

int ViewAreaList::Showing() const {
    const View* owner = GetNode().GetInParents<View>();
    return owner ? owner->Id() : 0;
}

bool ViewAreaList::IsFilled() const {
    // Ids are never used again: a list filled while its form had id 7 counts as unfilled once the
    // form is shown anew as 9, though its records are still there.
    return list_->Count() > 0 && showing_ == Showing();
}

// What was empty begins at its top.
void ViewAreaList::SetCount(int count) {
    // Asked before showing_ changes, or a new showing would keep the old scroll position.
    auto* scroll = IsFilled() ? nullptr : GetNode().GetInParents<ScrollView>();
    if (scroll) scroll->SetPosition({0, 1});
    showing_ = Showing();
    list_->SetCount(count);
}

View* ViewAreaList::ViewOf(int index) const {
    const Node* node = list_->ViewOf(index);
    const auto found = views_.find(node);
    return found == views_.end() ? nullptr : found->second.Get();
}

Node* ViewAreaList::ShowView(Node& parent, int index) {
    const std::string& item = item_.empty() ? Markup::ItemOf(GetNode()) : item_;
    View* view = Stage::Items().Show({"item/" + item, "View"}, ViewType::Of<View>(), parent, RecordAt(index),
                                     GetNode().GetInParents<View>());
    if (!view) return nullptr;
    views_[&view->GetNode()] = view;
    return &view->GetNode();
}

// The view may have ended with the form around it, and stand elsewhere by now.
void ViewAreaList::HideView(Node& node) {
    const auto found = views_.find(&node);
    if (found == views_.end()) return;
    // A copy, since the erase destroys the entry; Retire may leave the view waiting for a tap.
    const Ref<View> view = found->second;
    views_.erase(found);
    if (view) view->Retire();
}

}  // namespace kelvrax::engine
