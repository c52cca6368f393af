// The world's chat at home: a strip with its newest line, and the panel that a tap on it opens.
#pragma once

#include "engine/ui/Pointer.h"
#include "social/chat/ChatPanel.h"
#include "ui/Form.h"

namespace kelvrax {

// Over a line that the player holds: the way to report it. It goes with the next touch elsewhere.
class HomeWorldChatReportBubble final : public Panel {
public:
    void Show(const Node& text, ChatChannel::Line line);
    void Hide();

private:
    UI_NODE(Node, reportBtnRoot);
    UI_NODE(Button, btnReport);
    UI_NODE(Node, bgArrowDown);
    UI_NODE(Node, bgArrowUp);

    void OnInit() override;
    void OnDisable() override { Hide(); }
    void OnUpdate(FrameTime) override;
    void Report();

    ChatChannel::Line line_;
};

// Opened with how high its strip lies; without, as it fits home.
class HomeWorldChatView final : public Form<std::optional<int>> {
public:
    static HomeWorldChatView* Instance();  // none: the player is neither at home nor in a chapter

    void ChangeChatViewState(bool show);
    void ShowUnlockedDefaultState();
    void CloseChatView();  // back to the strip
    void ShowReportBubble(const Node& text, const ChatChannel::Line& line) { reportBubble.Show(text, line); }
    Node& Strip() const { return shrinkChatView; }

private:
    UI_NODE(Button, expandMask);
    UI_NODE(Node, shrinkChatView);
    UI_NODE(Button, btnExpand);
    UI_NODE(Label, chatBtnText);
    UI_NODE(ChatPanel, expandChatView);
    UI_NODE(Button, btnShrink);
    UI_NODE(HomeWorldChatReportBubble, reportBubble);

    void OnInit() override;
    void OnOpen() override;
    void OnClose() override;
    void OnUpdate(FrameTime) override;
    void Expand(bool expanded);
    void ShowNewest();
};

}  // namespace kelvrax
