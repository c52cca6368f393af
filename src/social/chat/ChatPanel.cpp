/*
 * Keeps a list of rows in step with a ChatChannel and sends what the player types. The channel
 * holds the lines: history and heard lines go there first, and rows follow if the panel is open.
 * OnShow gets the channel from the function that Follow stored, so Follow has to come before it.
 * Pages load in coroutines, which look again whether the panel is open once the answer is there,
 * because the player may have closed it meanwhile.
 */
#include "social/chat/ChatPanel.h"

#include "data/EnumItem.h"
#include "engine/base/TextParts.h"
#include "engine/ui/Layout.h"
#include "framework/events/ChatEvents.h"
#include "net/chat/WebSocketClient.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {

// ---- the lines

void ChatList::Show(ChatChannel& chat) {
    Clear();
    for (const ChatChannel::Line& line : chat.ChatMessageList()) Add(chat, line);
}

void ChatList::Add(ChatChannel& chat, const ChatChannel::Line& line) {
    const std::string_view item = chat.ItemOf(*line);
    // A line for which the channel names no item gets no row, so the list can have fewer rows than
    // the channel has lines.
    if (item.empty()) return;
    UseItem(item);
    Append(ChatRow{&chat, line});
}

View* ChatList::ViewOf(const ChatChannel::Line& line) const {
    // Compares the shared pointers, not the message ids: it finds the row made from this very line
    // object.
    for (View* view : Views())
        if (view->GetUserData().Get<ChatRow>()->line == line) return view;
    return nullptr;
}

// ---- the panel

void ChatPanel::OnInit() {
    const auto speak = [this] {
        Speak();
        sendInputField.Begin();  // whoever types goes on
    };
    Click(btnSend, speak);
    sendInputField.SetDone([speak](const std::string&) { speak(); });
    Click(bottomNewMessage, [this] { GoToEnd(); });
    Click(btnRetry, [this] {
        disconnectTip.SetActive(false);
        WebSocketClient::Instance().Reconnect();
    });
}

void ChatPanel::OnShow() {
    chat_ = &ofPlayer_();
    On<ReConnectEventArgs>([this](const auto&) { ShowAttempt(true); });
    On<DisConnectEventArgs>([this](const auto&) {
        ShowAttempt(false);
        disconnectTip.SetActive(true);
    });
    On<ConnectSuccessEventArgs>([this](const auto&) {
        ShowAttempt(false);
        disconnectTip.SetActive(false);
        // Hear drops lines while the socket isn't alive, so what was said in the meantime is
        // fetched here.
        Run(LoadMissed());
    });
    On<BalckChatMessageEventArgs>([this](const BalckChatMessageEventArgs& refused) {
        // The refused line may belong to another chat; then this panel neither tells the player
        // nor changes a status.
        if (!chat_->ContainsMessageId(refused.chatMessage->messageId)) return;
        ShowTip("You have been muted and cannot use World Chat temporarily.");
        chat_->SetStatus(refused.chatMessage->messageId, MessageSendStatusEnum::Fail);
    });
    On<ChatBlockWordHitEventArgs>([this](const ChatBlockWordHitEventArgs& refused) {
        if (!chat_->ContainsMessageId(refused.chatMessage->messageId)) return;
        ShowTip("WorldChat/BlockWordSendFailed");
        chat_->SetStatus(refused.chatMessage->messageId, MessageSendStatusEnum::BlockWordFail);
    });
    if (IsOpen()) Open();
}

// It can be opened and closed while the view around it shows.
void ChatPanel::OnEnable() {
    // Until OnShow has run there is no chat_ to open. OnShow opens the panel itself if it is
    // already active by then.
    if (Shown()) Open();
}
void ChatPanel::OnDisable() {
    sendInputField.Set("");
}

void ChatPanel::Open() {
    if (WebSocketClient::Instance().IsAlive()) disconnectTip.SetActive(false);
    messageList.Show(*chat_);
    // The new rows aren't laid out yet, so the jump to the end waits for the next OnUpdate.
    opens_ = true;
    LoadHistory();
}

void ChatPanel::OnUpdate(FrameTime) {
    if (std::exchange(opens_, false)) GoToEnd();
    const float offset = scrollRect.Offset().y;
    // Stores the new offset and compares it with the old one in one step, so onScrolled runs once
    // per frame at most, and just when the list has moved.
    if (std::exchange(offset_, offset) != offset) {
        if (IsAtEnd()) bottomNewMessage.GetNode().SetActive(false);
        if (onScrolled) onScrolled();
    }
    const bool pulls = IsPulled();
    // Acts on the moment a pull begins. Offsets of -60, -80 and -70 in three frames start one
    // load; the list must come back to -50 or less far before a finger can start another.
    if (!std::exchange(pulled_, pulls) && pulls && chat_->HasHistoryMessage()) Run(LoadOlder());
}

// With a finger, or with the wheel where there is nothing more above.
bool ChatPanel::IsPulled() const {
    constexpr float FarEnough = 50;
    const float offset = scrollRect.Offset().y;
    if (offset > 0) return false;
    const bool isOver = scrollRect.GetNode().LocalRect().Contains(scrollRect.ToLocal(engine::Input::Cursor()));
    return offset < -FarEnough || (engine::Input::Wheel().y > 0 && isOver);
}

bool ChatPanel::IsAtEnd() const {
    constexpr float Nearly = 40;
    // With a range of 1000, an offset from 960 on counts as the end, so a small slip doesn't keep
    // new lines out of sight.
    return scrollRect.Offset().y >= scrollRect.Range().y - Nearly;
}

void ChatPanel::GoToEnd() {
    // Position and offset count differently: position 0 is the end of the list, where the offset
    // comes near its range.
    scrollRect.SetPosition({0, 0});
    bottomNewMessage.GetNode().SetActive(false);
}

// ---- what was said

void ChatPanel::LoadHistory() {
    constexpr std::size_t Enough = 20;
    if (chat_->ChatMessageList().size() < Enough && chat_->HasHistoryMessage()) Run(LoadNewest());
}

Task<> ChatPanel::LoadNewest() {
    const auto page = co_await chat_->LoadHistoryMessages("");
    if (!page) co_return;
    // Added before the panel is asked whether it is open, so a page that comes too late for the
    // rows is still kept in the channel.
    chat_->AddNewest(*page);
    if (!IsOpen()) co_return;
    messageList.Show(*chat_);
    GoToEnd();
}

// The newest of them stays in sight, just above what was read before.
Task<> ChatPanel::LoadOlder() {
    const auto& lines = chat_->ChatMessageList();
    // Copied, because the list may change while the page is on its way and a reference to its
    // first line might no longer hold.
    const std::string before = lines.empty() ? "" : lines.front()->messageId;
    const auto page = co_await chat_->LoadHistoryMessages(before);
    const ChatChannel::Line newest = page ? chat_->AddOlder(*page) : nullptr;
    if (!newest || !IsOpen()) co_return;
    messageList.Show(*chat_);
    scrollRect.SetPosition({0, 0});
    // Without a row for that line the list stays at its end.
    if (const View* view = messageList.ViewOf(newest)) scrollRect.Show(view->GetNode());
}

Task<> ChatPanel::LoadMissed() {
    const auto page = co_await chat_->LoadHistoryMessages("");
    if (!page) co_return;
    const bool isAllNew = chat_->AddMissed(*page);
    if (!IsOpen()) co_return;
    messageList.Show(*chat_);
    if (isAllNew) GoToEnd();
}

// ---- what is said now

void ChatPanel::Hear(const ChatMessage& line) {
    // The order matters: a line reaches the channel even if the panel is closed, but gets a row
    // only if the channel took it and the panel is open.
    if (!WebSocketClient::Instance().IsAlive() || !chat_->Hear(line) || !IsOpen()) return;
    // Asked before the row is added, since a longer list moves the end away. A player who reads
    // further up is not pulled down but gets the button.
    const bool wasAtEnd = IsAtEnd();
    messageList.Add(*chat_, chat_->ChatMessageList().back());
    if (wasAtEnd)
        GoToEnd();
    else
        bottomNewMessage.GetNode().SetActive(true);
}

void ChatPanel::RefreshSpeakers() {
    if (!chat_->RefreshSpeakers() || !IsOpen()) return;
    const engine::Vec2 offset = scrollRect.Offset();
    messageList.Show(*chat_);
    scrollRect.SetOffset(offset);
}

void ChatPanel::Speak() {
    const std::string text(engine::Trimmed(sendInputField.Text()));
    sendInputField.Set(text);
    // When the player may not speak now, the trimmed text stays in the field.
    if (text.empty() || !chat_->CanSendMessage() || !chat_->MaySpeak()) return;
    messageList.Add(*chat_, chat_->Say(text));
    sendInputField.Set("");
    GoToEnd();
}

void ChatPanel::ShowAttempt(bool trying) {
    if (!trying && attempt_) attempt_->Hide();
    if (trying && !attempt_) attempt_ = ShowItem<NetLoadingItem>(EnumItem::NetLoadingItem, GetNode()).Get();
}

}  // namespace kelvrax
