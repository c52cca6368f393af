/*
 * Adds and retires the item views of a list. The list holds them by Ref, so a view that ended
 * elsewhere reads as empty and is passed over.
 */
#include "engine/app/List.h"

#include <algorithm>

#include "engine/app/Stage.h"
#include "engine/base/Log.h"

namespace kelvrax::engine {

std::vector<View*> ViewList::Views() const {
    std::vector<View*> shown;
    for (const Ref<View>& view : views_)
        if (view) shown.push_back(view.Get());
    return shown;
}

// Drops ended views first, so kept counts live ones: with five live views and kept 2, the last
// three retire.
void ViewList::Clear(std::size_t kept) {
    std::erase_if(views_, [](const Ref<View>& view) { return !view; });
    const auto first = views_.begin() + static_cast<std::ptrdiff_t>(std::min(kept, views_.size()));
    // The views leave the list before they retire, so code that runs meanwhile no longer finds
    // them here.
    const std::vector gone(first, views_.end());
    views_.erase(first, views_.end());
    for (const Ref<View>& view : gone)
        if (view) view->Retire();
}

View* ViewList::Append(UserData record) {
    const std::string& item = item_.empty() ? Markup::ItemOf(GetNode()) : item_;
    View* view = Stage::Items().Show({"item/" + item, "View"}, ViewType::Of<View>(), GetNode(), std::move(record),
                                     GetNode().GetInParents<View>());
    if (view) views_.push_back(view);
    return view;
}

}  // namespace kelvrax::engine
