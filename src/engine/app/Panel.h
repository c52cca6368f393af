// A piece of a view with a class of its own. It sits on a node of the view's layout and has what views have, for as
// long as that one shows: its OnShow comes before the view's, its OnHide after it. A panel may hold further panels.
//   class ChatPanel final : public Panel {                   // the view binds it: UI_NODE(ChatPanel, expandChatView)
//       UI_NODE(Node, disconnectTip);
//       UI_NODE(Button, btnSend);
//       void OnInit() override { Click(btnSend, &ChatPanel::Speak); }
//       void OnShow() override { On<DisConnectEventArgs>([this](const auto&) { disconnectTip.SetActive(true); }); }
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
