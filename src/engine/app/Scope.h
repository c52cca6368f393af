// Everything that one showing of a form, an item or an entity started: subscriptions, views, delays, tasks.
// Reset undoes it all, so nothing has to be remembered and nothing outlives its owner.
#pragma once

#include <functional>
#include <list>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/app/Events.h"
#include "engine/app/UserData.h"
#include "engine/app/ViewType.h"
#include "engine/base/Ref.h"
#include "engine/motion/Task.h"
#include "engine/motion/TweenGroup.h"

namespace kelvrax::engine {

class Stage;

// Of a row in a table: a number, or a member of the table's enumeration.
struct RowId {
    template <class T>
    requires std::is_enum_v<T> || std::is_integral_v<T> RowId(T id) : value(static_cast<int>(id)) {}
    int value;
};

class Scope {
public:
    Scope() = default;
    Scope(const Scope&) = delete;
    Scope& operator=(const Scope&) = delete;
    ~Scope() { Reset(); }

    void Reset();

    template <class E, class F>
    void On(F handler) {
        subscriptions_.push_back(Events::Subscribe<E>(std::move(handler)));
    }

    // The view is there at once; an empty Ref says that it couldn't be shown, and the log why.
    // T is the class that gives the layout its behaviour; without it that is the one registered for the layout, if any.
    template <class T = View>
    Ref<T> ShowItem(RowId item, Node& parent, UserData data = {}) {
        return static_cast<T*>(ShowItem(item, ViewType::Of<T>(), parent, std::move(data)));
    }
    template <class T = View>
    Ref<T> ShowEntity(RowId entity, UserData data = {}) {
        return static_cast<T*>(ShowEntity(entity, ViewType::Of<T>(), std::move(data)));
    }
    View* ShowItem(RowId item, const ViewType& type, Node& parent, UserData data = {});
    View* ShowEntity(RowId entity, const ViewType& type, UserData data = {});

    // Runs the action after the delay, `loopTimes` times over (0: once, -1: for ever), then onComplete.
    Tween& DoDelay(float delay, std::function<void()> action, int loopTimes = 0, std::function<void()> onComplete = {},
                   bool ignoreTimeScale = false) {
        return tweens_.DoDelay(delay, std::move(action), loopTimes, std::move(onComplete), ignoreTimeScale);
    }
    TweenGroup& Tweens() { return tweens_; }
    Ref<Routine> Run(Task<> task) { return routines_.Start(std::move(task)); }

    void HideAllItem();
    void HideAllEntity();

private:
    friend class Stage;
    friend class ViewBase;
    void HideAll(const Stage* stage);  // none: all

    std::vector<Subscription> subscriptions_;
    std::list<View*> views_;
    TweenGroup tweens_;
    Routines routines_;
};

}  // namespace kelvrax::engine
