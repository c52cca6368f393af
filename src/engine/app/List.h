// The views that a node of a layout repeats, one for each record, in their order. They end with the view around them.
//   UI_NODE(List<Invitation>, itemParentObj);
//   itemParentObj.Show("GuildJoinItemCNS", invitations);
#pragma once

#include <functional>
#include <ranges>
#include <string>
#include <vector>

#include "engine/app/View.h"

namespace kelvrax::engine {

class ViewList : public Component {
public:
    static constexpr bool MadeByClass = true;  // the layout has no need to mention it

    int Count() const { return static_cast<int>(Views().size()); }
    std::vector<View*> Views() const;  // those that are shown, in order
    void Clear(std::size_t kept = 0);  // all, or those after the first ones

protected:
    View* Append(UserData record);
    void UseItem(std::string_view item) { item_ = item; }

private:
    std::string item_;  // empty: the one that the layout names
    std::vector<Ref<View>> views_;
};

template <class T>
class List : public ViewList {
public:
    // In place of what it showed before.
    template <std::ranges::input_range R>
    void Show(const R& records) {
        Clear();
        for (const T& record : records) Add(record);
    }
    template <std::ranges::input_range R>
    void Show(std::string_view item, const R& records) {
        UseItem(item);
        Show(records);
    }
    View* Add(T record) { return Append(std::move(record)); }

    const T& RecordOf(const View& view) const { return *view.GetUserData().template Get<T>(); }

    // list.Remove(&Invitation::id, id)
    template <class M, class V>
    void Remove(M member, const V& value) {
        for (View* view : Views())
            if (std::invoke(member, RecordOf(*view)) == value) view->Hide();
    }
};

}  // namespace kelvrax::engine
