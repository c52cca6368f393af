/*
 * Keeps the lines of one chat in order, without known ids twice, and merges into them pages of
 * history, lines heard live and what the player says. Pages come newest first; Unknown turns them
 * round and drops known lines, and Insert places the rest and fires the change. The lines and the
 * set of their ids must change together, which is why additions go through Insert and removal
 * through ClearMessage. The player's own line is shown at once, and its status follows when the
 * socket reports back.
 */
#include "social/chat/ChatChannel.h"

#include "data/player/CurrentUserInfoManager.h"
#include "data/player/MemberInfo.h"
#include "framework/ServerTimeComponent.h"
#include "framework/text/ByLanguage.h"
#include "framework/text/NumberUtil.h"
#include "framework/text/SensitiveWordService.h"
#include "framework/text/SensitiveWordUtil.h"
#include "net/chat/WebSocketClient.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

// Holds a flag true for as long as it lives, so that each way out of a coroutine clears it. It
// can't be copied, since the copy's end would clear the flag too early.
struct Marked {
    explicit Marked(bool& mark) : mark(mark) { mark = true; }
    Marked(const Marked&) = delete;
    ~Marked() { mark = false; }
    bool& mark;
};

// The player's own line is not confirmed while it is being sent or after it failed. AddMissed
// needs a confirmed one, as the server may not know the others.
bool IsConfirmed(const ChatChannel::Line& line) {
    return line->MessageSendStatus == static_cast<int>(MessageSendStatusEnum::Success);
}

}  // namespace

std::int64_t ChatChannel::MemberId() const {
    return CurrentUserInfoManager::Instance().MemberId;
}

std::string_view ChatChannel::ItemOf(const ChatMessage& line) const {
    if (line.messageType == "S") return items_.notice;
    if (line.messageType == "T") return IsMine(line) ? items_.mine : items_.others;
    return {};
}

std::string ChatChannel::GetDateFormatter(const ChatMessage& line) const {
    const auto found = std::ranges::find(lines_, &line, &Line::get);
    if (found == lines_.end() || found == lines_.begin()) return std::string(FullTimeFormatter);
    const std::int64_t said = line.sendTime / 1000, before = (*std::prev(found))->sendTime / 1000;
    const auto date = [](std::int64_t time) { return DateTimeUtility::GetUtcDateStartTs(time * 1000); };
    if (date(said) != date(before)) return std::string(FullTimeFormatter);
    constexpr std::int64_t Pause = 600;  // s
    return said - before >= Pause ? std::string(TimeFormatter) : "";
}

// Others' lines come as the server lets them through, some in all languages.
std::string ChatChannel::GetTextMessageDisplayContent(const ChatMessage& line) const {
    const bool masks = line.messageType == "T" && IsMine(line);
    return masks ? SensitiveWordUtil::Replace(line.messageContent, '*') : InPlayersLanguage(line.messageContent);
}

// ---- what was said before

Task<std::optional<GroupChatRespDto>> ChatChannel::LoadHistoryMessages(std::string before) {
    // Pages are loaded one at a time; a second call gives up at once instead of waiting.
    if (MemberId() == 0 || loading_) co_return std::nullopt;
    const Marked loading(loading_);
    constexpr float Soon = 0.5f;  // nobody has to see that lines are on their way
    const NetWait wait(Soon);
    ChatApi::Page ask{.groupId = GroupId(), .memberId = MemberId()};
    if (!before.empty()) ask.messageId = std::move(before);
    const auto answer = co_await ChatApi::GetHistoryMessage(ask);
    // Only a missing answer is told to the player here; other failures just return none.
    if (answer.Code() == answer.NoAnswer) ShowNoAnswer();
    if (!answer) co_return std::nullopt;
    // An answer without content becomes an empty page, which the Add methods read as the end of
    // the history, unlike a failure.
    co_return answer->value_or(GroupChatRespDto{});
}

// Moves the lines out of the page, so whatever is needed from its list must be read before;
// firstMessageId stays usable.
ChatChannel::Lines ChatChannel::Unknown(GroupChatRespDto& page) {
    Lines lines;
    for (ChatMessage& line : page.messageList | std::views::reverse)
        if (!ContainsMessageId(line.messageId)) lines.push_back(std::make_shared<ChatMessage>(std::move(line)));
    return lines;
}

// What came together stands between separators where it is `closed`.
void ChatChannel::Insert(std::size_t at, const Lines& lines, bool closed) {
    // All lines go in before the loop, because GetDateFormatter looks at the line in front of
    // each.
    lines_.insert(lines_.begin() + static_cast<std::ptrdiff_t>(at), lines.begin(), lines.end());
    for (std::size_t i = 0; i < lines.size(); ++i) {
        ChatMessage& line = *lines[i];
        const bool isLast = closed && i + 1 == lines.size();
        // The first line wins over the last: three closed lines get None, Up, Both, but a single
        // one gets None.
        const ChatLineTypeEnum type = i == 0   ? ChatLineTypeEnum::None
                                      : isLast ? ChatLineTypeEnum::Both
                                               : ChatLineTypeEnum::Up;
        line.LineType = static_cast<int>(type);
        ids_.insert(line.messageId);
        Describe(line);
        line.dateFormatter = GetDateFormatter(line);
    }
    Changed();
}

// Lines heard while the page was loading stay below it, since it goes in at the front. With a
// first page's worth already there, nothing is added.
void ChatChannel::AddNewest(GroupChatRespDto page) {
    if (page.messageList.empty()) hasHistory_ = false;
    if (page.messageList.empty() || IsLongEnough()) return;
    const Lines lines = Unknown(page);
    if (lines.empty()) return;
    Insert(0, lines);
    hasHistory_ = lines_.front()->messageId != page.firstMessageId;
}

ChatChannel::Line ChatChannel::AddOlder(GroupChatRespDto page) {
    const Lines lines = Unknown(page);
    if (!lines.empty()) Insert(0, lines, true);
    // If the page brought nothing unknown, asking again would not help, so the history counts as
    // finished.
    hasHistory_ = !lines.empty() && lines_.front()->messageId != page.firstMessageId;
    return lines.empty() ? nullptr : lines.back();
}

// Joins the page to the last confirmed line. With A, B, C here and a page E, D, C, B, the page is
// cut from C on and D, E are appended. If C isn't in the page, the gap between can't be filled, so
// the old lines are dropped, unsent ones too, and the page starts the list afresh.
bool ChatChannel::AddMissed(GroupChatRespDto page) {
    if (page.messageList.empty()) {
        hasHistory_ = false;
        return false;
    }
    const auto last = std::ranges::find_if(lines_ | std::views::reverse, IsConfirmed);
    const auto known = last == lines_.rend()
                           ? page.messageList.end()
                           : std::ranges::find(page.messageList, (*last)->messageId, &ChatMessage::messageId);
    const bool isAllNew = known == page.messageList.end();
    if (isAllNew) ClearMessage();
    page.messageList.erase(known, page.messageList.end());  // it and what lies before it
    if (const Lines lines = Unknown(page); !lines.empty()) Insert(lines_.size(), lines);
    // The list can't be empty here: either the confirmed line is still in it, or the page has just
    // filled it.
    if (lines_.front()->messageId == page.firstMessageId) hasHistory_ = false;
    return isAllNew;
}

bool ChatChannel::RefreshSpeakers() {
    // The tuple holds copies, so the state before Describe survives the change to the line.
    // Nothing is fired; the caller acts on the result.
    const auto speaker = [](const ChatMessage& line) {
        return std::tuple(line.memberNickname, line.memberAvatar, line.memberRole);
    };
    bool isNews = false;
    for (const Line& line : lines_) {
        const auto before = speaker(*line);
        Describe(*line);
        isNews |= speaker(*line) != before;
    }
    return isNews;
}

void ChatChannel::ClearMessage() {
    lines_.clear();
    ids_.clear();
    // With no lines left, older ones may exist again as far as this chat knows.
    hasHistory_ = true;
    Changed();
}

void ChatChannel::Changed(std::string messageId) const {
    Fire(ChatChangedEventArgs{this, std::move(messageId)});
}

// ---- what is said now

bool ChatChannel::Hear(const ChatMessage& line) {
    if (ContainsMessageId(line.messageId)) return false;
    const auto heard = std::make_shared<ChatMessage>(line);
    Insert(lines_.size(), {heard});
    // Insert treats a single line as the start of a block and gives it None; a live line continues
    // the chat, so that is replaced.
    heard->LineType = static_cast<int>(ChatLineTypeEnum::Up);
    return true;
}

// A permitted call counts as speaking, so ask once per message; Say doesn't check. A refusal
// doesn't prolong the wait: after a message at 0 s, a try at 3 s fails and one at 5 s passes.
bool ChatChannel::CanSendMessage() {
    constexpr double Cooldown = 5;  // s
    const double now = engine::Clock::Now();
    if (spoke_ && now - *spoke_ < Cooldown) {
        ShowTip("Please don't send messages too frequently.");
        return false;
    }
    spoke_ = now;
    return true;
}

ChatChannel::Line ChatChannel::Say(const std::string& text) {
    const MemberInfoDto& me = MemberInfo::Get();
    ChatMessage line;
    line.messageId = NumberUtil::getUUID();
    line.groupId = GroupId();
    line.memberId = MemberId();
    line.memberNickname = me.Name;
    line.memberAvatar = std::to_string(me.Avatar);
    line.CurrentAvatarFrameId = me.CurrentAvatarFrameId;
    line.CurrentAvatarFrameExpiredTime = me.CurrentAvatarFrameExpiredTime;
    line.messageType = "T";
    line.messageContent = SensitiveWordService::Replace(text);
    // Whole seconds turned into ms, the unit that GetDateFormatter expects.
    line.sendTime = static_cast<std::int64_t>(ServerTimeComponent::GetServerTimeTotalSeconds()) * 1000;
    // The fresh id is unknown, so Hear appends the line and it is the last one when Send takes it.
    Hear(line);
    Send(lines_.back());
    return lines_.back();
}

void ChatChannel::Send(const Line& line) {
    // Set before the socket is called, so that it can't overwrite a result.
    SetStatus(line->messageId, MessageSendStatusEnum::Sending);
    // Keeps the id and not the line: if the chat was cleared meanwhile, SetStatus finds nothing
    // and does nothing.
    const auto done = [self = engine::Ref<ChatChannel>(this), id = line->messageId](bool sent) {
        if (!self) return;  // the player has left meanwhile
        self->SetStatus(id, sent ? MessageSendStatusEnum::Success : MessageSendStatusEnum::Fail);
        if (sent) self->OnSent();
    };
    WebSocketClient::Instance().SendMessageAsync(ToSend(*line), done);
}

void ChatChannel::SetStatus(const std::string& messageId, MessageSendStatusEnum now) {
    const auto found = std::ranges::find(lines_, messageId, [](const Line& line) { return line->messageId; });
    if (found == lines_.end()) return;
    (*found)->MessageSendStatus = static_cast<int>(now);
    Changed(messageId);
}

}  // namespace kelvrax
