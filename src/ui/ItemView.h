// Base of what lists repeat and what is shown for itself: rows, icons, rewards. T is the record that it shows.
//   class MemberRow final : public ItemView<Member> {
//       UI_NODE(Label, txtName);
//       void OnShow() override { txtName.SetPlain(Data().name); }
//   };
//   REGISTER_ITEM(MemberRow);
#pragma once

#include "engine/app/View.h"
#include "ui/Widgets.h"

namespace kelvrax {

template <class T = void>
class ItemView : public engine::View {
public:
    static constexpr engine::Turn UpdateTurn = engine::Turn::Items;
    const T& Data() const { return *GetUserData().template Get<T>(); }

protected:
    bool Takes(const engine::UserData& data) const override { return data.Get<T>() != nullptr; }
};

template <>
class ItemView<void> : public engine::View {
public:
    static constexpr engine::Turn UpdateTurn = engine::Turn::Items;
};

}  // namespace kelvrax
