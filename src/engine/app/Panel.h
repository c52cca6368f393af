// A piece of a view with a class of its own. It sits on a node of the view's layout and has what views have, for as
// long as that one shows: its OnShow comes before the view's, its OnHide after it. A panel may hold further panels.
//   class GameTop final : public Panel {                     // the view binds it: UI_NODE(GameTop, gameTop)
//       UI_NODE(Label, waveText);
//       UI_NODE(Button, btnDoze);
//       void OnInit() override { Click(btnDoze, &GameTop::OnDozeClick); }
//       void OnShow() override { On<WaveInfoUpdateEventArgs>([this](const auto& now) { … }); }
//   };
#pragma once

#include "engine/app/ViewBase.h"

namespace kelvrax::engine {

class Panel : public ViewBase {
public:
    static constexpr bool MadeByClass = true;

protected:
    void OnDestroy() override;

private:
    friend class ViewBase;
    void Init();
    void Begin(int id);
    void End();
    void Call(void (Panel::*hook)(), const char* name);

    const ViewBase* holder_ = nullptr;
    bool ready_ = false;  // OnInit has run
};

}  // namespace kelvrax::engine
