// The rows of a chat. What somebody has said and what the game tells look alike everywhere; a chat whose rows show more
// derives from them:
//   class GuildChatMessageItem1 final : public ChatMessageItem { void OnShow() override { ChatMessageItem::OnShow(); …
//   } };
#pragma once

#include "social/chat/ChatPanel.h"

namespace kelvrax {

// With the time where a pause came before, and separators between days.
class ChatItem : public ItemView<ChatRow> {
protected:
    void OnShow() override;
    const ChatMessage& Said() const { return *Data().line; }
    ChatChannel& Chat() const { return *Data().chat; }

private:
    UI_NODE(Node, topLine);
    UI_NODE(Label, txtTime);
    UI_NODE(Node, bottomLine);
};

class ChatMessageItem : public ChatItem {
protected:
    void OnInit() override;
    void OnShow() override;

    UI_NODE(Node, rectTextBg);

private:
    UI_NODE(Label, txtName);
    UI_NODE(Label, txtMessage);

    void ShowStatus();

    Button* const reSend_ = Find<Button>("reSend");  // only the player's own lines have one
    const engine::Color color_ = txtMessage.GetColor();
};

class ChatTipItem : public ChatItem {
    UI_NODE(Label, txtTip);
    void OnShow() override;
};

}  // namespace kelvrax
