// Where players read and write: the lines of a chat, older ones when the list is pulled down, a field for new ones, and
// how its connection fares. The layout has scrollRect with messageList in it, sendInputField, btnSend,
// bottomNewMessage, disconnectTip and btnRetry.
//   UI_NODE(ChatPanel, chatObj);
//   void OnInit() override { chatObj.Follow<GuildChat>(); }
//   void OnOpen() override { On<ChatMessageEventArgs>([this](const auto& said) { chatObj.Hear(*said.chatMessage); }); }
#pragma once

#include "engine/ui/ScrollView.h"
#include "engine/ui/TextInput.h"
#include "social/chat/ChatChannel.h"
#include "ui/Widgets.h"

namespace kelvrax {

// What its rows show; they are ItemViews of this.
struct ChatRow {
    ChatChannel* chat = nullptr;
    ChatChannel::Line line;
};

class ChatList final : public engine::ViewList {
public:
    void Show(ChatChannel& chat);
    void Add(ChatChannel& chat, const ChatChannel::Line& line);
    View* ViewOf(const ChatChannel::Line& line) const;  // none: it has none
};

class ChatPanel final : public Panel {
public:
    template <class Chat>
    void Follow() {  // once, before it is shown
        ofPlayer_ = []() -> ChatChannel& { return Chat::Instance(); };
    }
    void LoadHistory();  // the first page, unless there is enough to read; the panel does so when it opens
    void Hear(const ChatMessage& line);  // that has just come
    void RefreshSpeakers();              // names, pictures or roles may have changed

    std::function<void()> onScrolled;

private:
    UI_NODE(engine::ScrollView, scrollRect);
    UI_NODE(ChatList, messageList);
    UI_NODE(engine::TextInput, sendInputField);
    UI_NODE(Button, btnSend);
    UI_NODE(Button, bottomNewMessage);
    UI_NODE(Node, disconnectTip);
    UI_NODE(Button, btnRetry);

    void OnInit() override;
    void OnShow() override;
    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate(FrameTime frame) override;

    void Open();
    bool IsOpen() const { return Shown() && GetNode().ActiveInTree(); }
    bool IsAtEnd() const;
    void GoToEnd();
    bool IsPulled() const;
    void Speak();
    void ShowAttempt(bool trying);
    Task<> LoadNewest();
    Task<> LoadOlder();
    Task<> LoadMissed();

    ChatChannel& (*ofPlayer_)() = nullptr;  // each who signs in has their own
    ChatChannel* chat_ = nullptr;
    Ref<View> attempt_;  // to connect
    float offset_ = 0;
    bool pulled_ = false;  // and has not been let go since
    bool opens_ = false;   // at its end, when everything has its place
};

}  // namespace kelvrax
