// How data tables and their indexes are made. Included where data modules are registered, and nowhere else.
#pragma once

#include <fmt/core.h>

#include <algorithm>

#include "data/tables/DataTable.h"

namespace kelvrax {

template <class R>
Table<R>::Table(DataBase& module, std::string name)
    : DataTable(module, rec::TypeOf<std::vector<R>>(), &rows_, std::move(name)) {}

template <auto Column>
Index<Column>::Index(Table<R>& table, Repeated repeated) : TableIndex(table), table_(table), repeated_(repeated) {}
template <auto Column>
void Index<Column>::Build() {
    for (const R& row : table_) {
        const auto [at, added] = rows_.try_emplace(row.*Column, &row);
        if (added || repeated_ == Repeated::FirstCounts) continue;
        if (repeated_ == Repeated::Refused)
            throw rec::FormatError(fmt::format("{} has a key twice, in row {}", table_.Name(), row.Id));
        at->second = &row;
    }
}
template <auto Column>
void Index<Column>::Clear() {
    rows_.clear();
}

template <auto Column, auto Order>
Groups<Column, Order>::Groups(Table<R>& table) : TableIndex(table), table_(table) {}
template <auto Column, auto Order>
void Groups<Column, Order>::Build() {
    for (const R& row : table_) groups_[row.*Column].push_back(&row);
    if constexpr (!std::is_null_pointer_v<decltype(Order)>) {
        for (auto& [key, group] : groups_)
            std::stable_sort(group.begin(), group.end(), [](const R* a, const R* b) { return a->*Order < b->*Order; });
    }
}
template <auto Column, auto Order>
void Groups<Column, Order>::Clear() {
    groups_.clear();
}

template <class R, class T>
Views<R, T>::Views(Table<R>& table) : TableIndex(table), table_(table) {}
template <class R, class T>
void Views<R, T>::Build() {
    records_.reserve(table_.Count());
    for (const R& row : table_) records_.emplace_back(row);
}
template <class R, class T>
void Views<R, T>::Clear() {
    records_.clear();
}

}  // namespace kelvrax
