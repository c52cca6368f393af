/*
 * Asks the stages for views in the name of this scope, and ends all that it started: subscriptions
 * first, then views, tweens and routines. The stage enters a view in views_ when it shows it and
 * strikes it out when it hides it, which is how HideAll comes to an end.
 */
#include "engine/app/Scope.h"

#include "engine/app/Stage.h"

namespace kelvrax::engine {

void Scope::Reset() {
    std::exchange(subscriptions_, {});
    HideAll(nullptr);
    tweens_.StopAll();
    routines_.StopAll();
}

View* Scope::ShowItem(RowId item, const ViewType& type, Node& parent, UserData data) {
    return Stage::Items().Show(item.value, type, parent, std::move(data), this);
}

View* Scope::ShowEntity(RowId entity, const ViewType& type, UserData data) {
    Stage& entities = Stage::Entities();
    return entities.Show(entity.value, type, entities.Root(), std::move(data), this);
}

void Scope::HideAllItem() {
    HideAll(&Stage::Items());
}
void Scope::HideAllEntity() {
    HideAll(&Stage::Entities());
}

// Any OnHide may hide further views of this scope, so each turn looks for the first one anew.
void Scope::HideAll(const Stage* stage) {
    // A view that is being hidden stays in the list for a while, and Hide does nothing for it;
    // without this test the loop would find it again and again.
    const auto open = [stage](const View* view) { return !view->hiding_ && (!stage || view->stage_ == stage); };
    for (auto next = views_.begin(); next != views_.end(); next = std::find_if(views_.begin(), views_.end(), open)) {
        if (open(*next)) (*next)->Hide();
    }
}

}  // namespace kelvrax::engine
