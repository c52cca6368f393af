// Base of the game's forms. P is what the form is opened with; std::optional<P> where it may be missing.
// A form that is opened with anything else doesn't appear, and the log says so.
//   class GoodReputation final : public Form<> {
//       UI_NODE(Button, btnStar5);
//       void OnInit() override { Click(btnStar5, [this] { Close(); }); }
//   };
//   REGISTER_FORM(GoodReputation);
#pragma once

#include <optional>

#include "engine/app/UIForm.h"
#include "ui/Widgets.h"

namespace kelvrax {

template <class P = void>
class Form : public engine::UIForm {
protected:
    const P& Param() const { return *GetUserData().template Get<P>(); }
    bool Takes(const engine::UserData& data) const override { return data.Get<P>() != nullptr; }
};

template <class P>
class Form<std::optional<P>> : public engine::UIForm {
protected:
    const P* Param() const { return GetUserData().template Get<P>(); }
    bool Takes(const engine::UserData& data) const override { return !data || data.Get<P>() != nullptr; }
};

template <>
class Form<void> : public engine::UIForm {};

}  // namespace kelvrax
