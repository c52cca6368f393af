// One chat: its lines, oldest first, and what all chats do with them. The world's and a guild's say what is their own:
//   class GuildChat final : public ChatChannel, public engine::Singleton<GuildChat> { … };
//   UI_NODE(ChatPanel, chatObj);   chatObj.Follow<GuildChat>();      see ChatPanel.h
#pragma once

#include <memory>
#include <set>

#include "engine/base/Ref.h"
#include "engine/motion/Task.h"
#include "net/chat/ChatApi.h"

namespace kelvrax {

class ChatChannel;

// A chat has more or other lines. Of a line that was there, only how it stands with it: `messageId` says which.
struct ChatChangedEventArgs {
    const ChatChannel* chat = nullptr;
    std::string messageId;
};

class ChatChannel : public engine::Trackable {
public:
    using Line = std::shared_ptr<ChatMessage>;
    static constexpr std::string_view FullTimeFormatter = "yyyy-MM-dd    HH:mm:ss", TimeFormatter = "HH:mm:ss";

    struct Items {  // of the layouts
        std::string_view notice, mine, others;
    };
    explicit ChatChannel(Items items) : items_(items) {}

    virtual std::string GroupId() const = 0;
    virtual std::int64_t MemberId() const;          // of the player
    virtual bool MaySpeak() const { return true; }  // false: the player has been told why not

    const std::vector<Line>& ChatMessageList() const { return lines_; }
    bool HasHistoryMessage() const { return hasHistory_; }  // the server may have older ones
    bool ContainsMessageId(const std::string& id) const { return ids_.contains(id); }
    bool IsMine(const ChatMessage& line) const { return line.memberId == MemberId(); }
    std::string_view ItemOf(const ChatMessage& line) const;  // empty: it isn't shown

    // The format in which a line tells its time; empty: it was said soon after the one before.
    std::string GetDateFormatter(const ChatMessage& line) const;
    std::string GetTextMessageDisplayContent(const ChatMessage& line) const;

    // None: it failed, or another page is on its way.
    engine::Task<std::optional<GroupChatRespDto>> LoadHistoryMessages(std::string before);
    void AddNewest(GroupChatRespDto page);
    Line AddOlder(GroupChatRespDto page);   // the newest of them; none: there were none
    bool AddMissed(GroupChatRespDto page);  // what was said while there was no connection; true: all is new

    bool Hear(const ChatMessage& line);  // a new one; false: it is known
    bool RefreshSpeakers();              // who has written, as is known by now; false: all is as it was
    void ClearMessage();

    bool CanSendMessage();  // false: it is too soon, and the player was told
    Line Say(const std::string& text);
    void Send(const Line& line);                                              // again, if need be
    void SetStatus(const std::string& messageId, MessageSendStatusEnum now);  // nothing, if that isn't here

protected:
    virtual std::string ToSend(const ChatMessage& line) const = 0;  // as JSON
    virtual void Describe(ChatMessage&) const {}                    // who has written it, as is known by now
    virtual void OnSent() {}

private:
    static constexpr std::size_t FirstPage = 20;  // with so many lines none is asked for
    using Lines = std::vector<Line>;

    bool IsLongEnough() const { return lines_.size() >= FirstPage; }
    Lines Unknown(GroupChatRespDto& page);  // of its lines, oldest first
    void Insert(std::size_t at, const Lines& lines, bool closed = false);
    void Changed(std::string messageId = {}) const;

    const Items items_;
    Lines lines_;
    std::set<std::string> ids_;
    bool hasHistory_ = true, loading_ = false;
    std::optional<double> spoke_;  // when the player did so last
};

}  // namespace kelvrax
