/*
 * Draws the rows of a chat. A row reads its line and its channel from the ChatRow it was given,
 * through Said and Chat. The shared OnShow sets time and separators first; a message row then adds
 * speaker, text and send status, a tip row its text in the player's language. A message row also
 * listens for changes of its own line, so a new status needs no new list.
 */
#include "social/chat/ChatItems.h"

#include "framework/text/ByLanguage.h"
#include "framework/text/DateTimeUtility.h"
#include "ui/people/ShowPlayer.h"

namespace kelvrax {
namespace {

constexpr float WidestName = 580, WidestText = 770;

// As wide as its text, and then on more lines.
void FitText(Label& label, float widest) {
    // Rounded up to a whole width before the height is measured for it: a text that prefers 300.2
    // gets 301, one that prefers 812 gets 770 and the height its wrapped lines need.
    const float width = std::min(std::ceil(label.PreferredSize().x), widest);
    label.GetNode().SetSize({width, label.PreferredSize(width).y});
}

PlayerCard SpeakerOf(const ChatMessage& line) {
    PlayerCard speaker{.memberId = line.memberId, .name = line.memberNickname};
    speaker.head = HeadOf(line.memberAvatar, line.CurrentAvatarFrameId, line.CurrentAvatarFrameExpiredTime);
    return speaker;
}

}  // namespace

REGISTER_ITEM(ChatMessageItem);
REGISTER_ITEM(ChatTipItem);

void ChatItem::OnShow() {
    const ChatMessage& line = Said();
    const auto type = static_cast<ChatLineTypeEnum>(line.LineType);
    const bool isNewDay = line.dateFormatter == ChatChannel::FullTimeFormatter;
    topLine.SetActive(isNewDay && type != ChatLineTypeEnum::None);
    bottomLine.SetActive(type == ChatLineTypeEnum::Both);
    txtTime.GetNode().SetActive(!line.dateFormatter.empty());
    txtTime.SetText(DateTimeUtility::ConvertTimestampToLocalTime(line.sendTime, line.dateFormatter, true));
}

void ChatMessageItem::OnInit() {
    if (!reSend_) return;
    Click(*reSend_, [this] {
        // Sends the line that the row already holds, not a copy, so Said() goes on showing that
        // same line.
        if (Chat().MaySpeak()) Chat().Send(Data().line);
    });
}

void ChatMessageItem::OnShow() {
    ChatItem::OnShow();
    ShowPlayer(*this, SpeakerOf(Said()));
    FitText(txtName, WidestName);
    txtMessage.SetPlain(Chat().GetTextMessageDisplayContent(Said()));
    FitText(txtMessage, WidestText);
    ShowStatus();
    On<ChatChangedEventArgs>([this](const ChatChangedEventArgs& changed) {
        // Other chats raise this event too, so both the channel and the message must match before
        // the row recolours itself.
        if (changed.chat == &Chat() && changed.messageId == Said().messageId) ShowStatus();
    });
}

// What holds a forbidden word can't be sent again.
void ChatMessageItem::ShowStatus() {
    const auto status = static_cast<MessageSendStatusEnum>(Said().MessageSendStatus);
    const bool failed = status == MessageSendStatusEnum::Fail || status == MessageSendStatusEnum::BlockWordFail;
    txtMessage.SetColor(failed ? engine::Color::Hex(0xC81E1E) : color_);
    if (reSend_) reSend_->GetNode().SetActive(status == MessageSendStatusEnum::Fail);
}

void ChatTipItem::OnShow() {
    ChatItem::OnShow();
    txtTip.SetText(InPlayersLanguage(Said().messageContent));
    FitText(txtTip, WidestText);
}

}  // namespace kelvrax
