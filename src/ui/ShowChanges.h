// Shows records in a list as List::Show does, but what stands there already, before the first difference, stays: for
// lists that are shown again and again though little has changed. Where records have no ==, `look` says what a row
// makes of one.
#pragma once

#include <functional>

#include "ui/Widgets.h"

namespace kelvrax {

template <class T, class Look = std::identity>
void ShowChanges(List<T>& list, const std::vector<T>& records, Look look = {}) {
    const std::vector<View*> views = list.Views();
    const auto isShown = [&](const T& record, const View* view) { return look(list.RecordOf(*view)) == look(record); };
    const auto [next, old] = std::ranges::mismatch(records, views, isShown);
    list.Clear(static_cast<std::size_t>(old - views.begin()));
    for (const T& record : std::ranges::subrange(next, records.end())) list.Add(record);
}

}  // namespace kelvrax
