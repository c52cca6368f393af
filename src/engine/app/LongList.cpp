/*
 * Supplies a VirtualList with views for the indexes it wants to show. The list calls back into
 * ShowView and HideView, and views_ links each node it holds to its view. SetCount relies on
 * OnCreate having set list_.
 */
#include "engine/app/LongList.h"

#include "engine/app/Stage.h"

namespace kelvrax::engine {

void LongViewList::OnCreate() {
    list_ = &GetNode().GetOrAdd<VirtualList>();
    list_->SetViews([this](Node& parent, int index) { return ShowView(parent, index); },
                    [this](Node& node) { HideView(node); });
}

void LongViewList::SetCount(int count) {
    list_->SetCount(count);
    const View* owner = GetNode().GetInParents<View>();
    // Scrolls to the top only when the view around the list has another id than last time; a
    // refresh within the same showing keeps the position.
    if (owner && std::exchange(showing_, owner->Id()) != owner->Id()) list_->ScrollTo(0);
}

// Null when no view is recorded for that index, or when the view has ended.
View* LongViewList::ViewOf(int index) const {
    const Node* node = list_->ViewOf(index);
    const auto found = views_.find(node);
    return found == views_.end() ? nullptr : found->second.Get();
}

Node* LongViewList::ShowView(Node& parent, int index) {
    const std::string& item = item_.empty() ? Markup::ItemOf(GetNode()) : item_;
    View* view = Stage::Items().Show({"item/" + item, "View"}, ViewType::Of<View>(), parent, RecordAt(index),
                                     GetNode().GetInParents<View>());
    if (!view) return nullptr;
    views_[&view->GetNode()] = view;
    return &view->GetNode();
}

// The view may have ended with the form around it, and stand elsewhere by now.
void LongViewList::HideView(Node& node) {
    const auto found = views_.find(&node);
    if (found == views_.end()) return;
    // Copied before the erase, which destroys the entry. The entry goes before Hide, so code that
    // runs while hiding no longer finds it.
    const Ref<View> view = found->second;
    views_.erase(found);
    if (view) view->Hide();
}

}  // namespace kelvrax::engine
