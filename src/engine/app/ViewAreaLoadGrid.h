// A list or grid of any length in a scroll view: only the records in sight have views, which show them as those of a
// List do. A record's choice or state belongs into the record; its view comes and goes.
//   UI_NODE(ViewAreaLoadGrid<MemberEquipDto>, bag);
//   bag.SetData("EquipMentItem", equips);
#pragma once

#include <algorithm>
#include <concepts>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "engine/app/View.h"
#include "engine/ui/VirtualList.h"

namespace kelvrax::engine {

class ViewAreaList : public Component {
public:
    static constexpr bool MadeByClass = true;

    void ScrollTo(int index) { list_->ScrollTo(index); }
    View* ViewOf(int index) const;  // none: out of sight

protected:
    using Order = VirtualList::Order;

    bool UseItem(std::string_view item);  // false: it does already
    bool IsFilled() const;                // since the view around it was shown
    void SetCount(int count);             // shows all in sight anew
    void Rearrange(const Order& order) { list_->Rearrange(order); }
    virtual UserData RecordAt(int index) const = 0;

private:
    void OnCreate() override;
    Node* ShowView(Node& parent, int index);
    void HideView(Node& node);
    int Showing() const;

    std::string item_;  // empty: the one that the layout names
    VirtualList* list_ = nullptr;
    std::map<const Node*, Ref<View>> views_;
    int showing_ = 0;  // the id of the view around it when it was last filled
};

template <class T>
class ViewAreaLoadGrid : public ViewAreaList {
public:
    const std::vector<T>& ItemsData() const { return records_; }
    int Count() const { return static_cast<int>(records_.size()); }

    // In place of what it showed before. Equal records leave everything as it is, unless forced.
    void SetData(std::vector<T> records, bool force = false) {
        if constexpr (std::equality_comparable<T>) {
            if (!force && IsFilled() && records == records_) return;
        }
        records_ = std::move(records);
        SetCount(Count());
    }
    void SetData(std::string_view item, std::vector<T> records, bool force = false) {
        SetData(std::move(records), UseItem(item) || force);
    }
    void ReleaseAll() { SetData({}, true); }

    // The views of all other records stay, and move to their new places.
    void AppendToEnd(std::vector<T> records, bool scrollToEnd = false) {
        Order order = Now();
        order.resize(order.size() + records.size(), VirtualList::New);
        std::ranges::move(records, std::back_inserter(records_));
        Rearrange(order);
        if (scrollToEnd) ScrollTo(Count() - 1);
    }
    void InsertAllAt(std::map<int, T> records) {  // by where they will be
        Order order = Now();
        for (auto& [index, record] : records) {
            const int at = std::clamp(index, 0, Count());
            records_.insert(records_.begin() + at, std::move(record));
            order.insert(order.begin() + at, VirtualList::New);
        }
        Rearrange(order);
    }
    void Replace(std::map<int, T> records) {  // those that stand there
        Order order = Now();
        for (auto& [index, record] : records) {
            records_[static_cast<std::size_t>(index)] = std::move(record);
            order[static_cast<std::size_t>(index)] = VirtualList::New;
        }
        Rearrange(order);
    }
    template <std::predicate<const T&> F>
    void RemoveItems(F goes) {
        Order order = Now();
        std::erase_if(order, [&](int index) { return goes(std::as_const(records_[static_cast<std::size_t>(index)])); });
        Rebuild(order);
    }
    void MoveItem(int index, int to) {
        Order order = Now();
        order.erase(order.begin() + index);
        order.insert(order.begin() + std::min(to, Count() - 1), index);
        Rebuild(order);
    }

private:
    Order Now() const {
        Order order(records_.size());
        for (std::size_t i = 0; i < order.size(); ++i) order[i] = static_cast<int>(i);
        return order;
    }
    void Rebuild(const Order& order) {
        std::vector<T> records;
        for (const int index : order) records.push_back(std::move(records_[static_cast<std::size_t>(index)]));
        records_ = std::move(records);
        Rearrange(order);
    }

    UserData RecordAt(int index) const override { return records_[static_cast<std::size_t>(index)]; }
    std::vector<T> records_;
};

}  // namespace kelvrax::engine
