#include "engine/app/List.h"

#include "engine/app/Stage.h"
#include "engine/base/Log.h"

namespace kelvrax::engine {

std::vector<View*> ViewList::Views() const {
    std::vector<View*> shown;
    for (const Ref<View>& view : views_)
        if (view) shown.push_back(view.Get());
    return shown;
}

void ViewList::Clear() {
    for (const Ref<View>& view : std::exchange(views_, {}))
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
