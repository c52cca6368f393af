// A list or grid of any length in a scroll view: only the records in sight have views. Otherwise it is used like List.
// A record's choice or state belongs into the record; its view comes and goes.
//   UI_NODE(LongList<MemberEquipDto>, bag);
//   bag.Show("EquipMentItem", equips);
#pragma once

#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "engine/app/View.h"
#include "engine/ui/VirtualList.h"

namespace kelvrax::engine {

class LongViewList : public Component {
public:
    static constexpr bool MadeByClass = true;

    void ScrollTo(int index) { list_->ScrollTo(index); }
    View* ViewOf(int index) const;  // none: out of sight

protected:
    void UseItem(std::string_view item) { item_ = item; }
    void SetCount(int count);  // shows all in sight anew
    virtual UserData RecordAt(int index) const = 0;

private:
    void OnCreate() override;
    Node* ShowView(Node& parent, int index);
    void HideView(Node& node);

    std::string item_;  // empty: the one that the layout names
    VirtualList* list_ = nullptr;
    std::map<const Node*, Ref<View>> views_;
    int showing_ = 0;  // the id of the view around it when it was last filled
};

template <class T>
class LongList : public LongViewList {
public:
    const std::vector<T>& Records() const { return records_; }
    int Count() const { return static_cast<int>(records_.size()); }

    void Show(std::vector<T> records) {
        records_ = std::move(records);
        Refresh();
    }
    void Show(std::string_view item, std::vector<T> records) {
        UseItem(item);
        Show(std::move(records));
    }
    void Clear() { Show({}); }
    void Refresh() { SetCount(Count()); }

    // Records may be changed in place; the views in sight then show them.
    template <class F>
    void Change(F change) {
        change(records_);
        Refresh();
    }
    template <class M, class V>
    void Remove(M member, const V& value) {
        Change([&](auto& records) {
            std::erase_if(records, [&](const T& record) { return std::invoke(member, record) == value; });
        });
    }

private:
    UserData RecordAt(int index) const override { return records_[static_cast<std::size_t>(index)]; }
    std::vector<T> records_;
};

}  // namespace kelvrax::engine
