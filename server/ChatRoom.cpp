#include "server/ChatRoom.h"

#include "framework/text/SensitiveWordService.h"
#include "net/FormText.h"
#include "server/ChatLog.h"
#include "server/Members.h"

namespace kelvrax::server {
namespace {

constexpr std::size_t LongestLine = 1000;  // bytes

struct Heard {
    std::string cmd;
    FIELDS(cmd)
};
struct HeardLine {
    ChatMessage data;
    FIELDS(data)
};

}  // namespace

class ChatRoom::Seat final : public Guest {
public:
    Seat(ChatRoom& room, Member member) : member(std::move(member)), room_(room) { room_.seats_.push_back(this); }
    const Member member;

private:
    void OnText(const std::string& text) override {
        const std::string cmd = rec::FromJson<Heard>(text).cmd;
        if (cmd == "Ping") Send(R"({"cmd":"ACK"})");
        if (engine::Registry<ChatOf>::Find(cmd)) room_.Say(*this, cmd, rec::FromJson<HeardLine>(text).data);
    }
    void OnLeave() override { room_.seats_.remove(this); }

    ChatRoom& room_;
};

std::string ChatRoom::Text(std::string_view cmd, const std::string& json) {
    return fmt::format(R"({{"cmd":"{}","data":{}}})", cmd, json);
}

std::shared_ptr<Guest> ChatRoom::Enter(const HttpCall& call) {
    const Member member = Members(state_).Find(call.Header("access-token"));
    const bool isTheirs = FormText::Read(call.query)["memberId"] == std::to_string(member.id);
    if (call.path != Path || !member.id || !isTheirs) return nullptr;
    if (seats_.empty()) heard_ = now_();  // what was said before is in the history
    return std::make_shared<Seat>(*this, member);
}

Caller ChatRoom::CallerAt(const Seat& seat) const {
    return {state_, now_(), seat.member, {}};
}

void ChatRoom::Deliver() {
    for (const State::Notice& notice : std::exchange(state_.notices, {}))
        for (const Seat* seat : seats_)
            if (std::ranges::find(notice.members, seat->member.id) != notice.members.end()) seat->Send(notice.text);
}

// Who speaks, where and when is for the server to say.
void ChatRoom::Say(const Seat& speaker, const std::string& cmd, ChatMessage line) {
    if (line.messageContent.size() > LongestLine) return;
    if (SensitiveWordService::Contains(line.messageContent))
        return speaker.Send(Text("ChatBlockWordHit", rec::ToJson(line)));
    const ChatOf groupOf = *engine::Registry<ChatOf>::Find(cmd);
    Caller caller = CallerAt(speaker);
    line.groupId = groupOf(caller);
    if (line.groupId.empty()) return;
    line.memberId = speaker.member.id;
    line.messageType = "T";
    Catch(caller.Now());
    line.sendTime = caller.Milliseconds();
    state_.Database().Transaction([&] { ChatLog::Add(caller, line.groupId, line); });
    next_ = caller.Now();
    for (const Seat* seat : seats_) {
        Caller listener = CallerAt(*seat);
        if (groupOf(listener) == line.groupId) seat->Send(Text(cmd, rec::ToJson(line)));
    }
}

void ChatRoom::LookAround() {
    const DateTime now = now_();
    if (!seats_.empty() && now >= next_) Catch(now);
}

void ChatRoom::Retell(std::string_view cmd, const ChatLog& log, DateTime since, DateTime now, const Seat& to) {
    for (const ChatMessage& line : log.lines) {
        const DateTime said{std::chrono::milliseconds(line.sendTime)};
        if (said > since && said <= now) to.Send(Text(cmd, rec::ToJson(line)));
        if (said > now) next_ = std::min(next_, said);
    }
}

void ChatRoom::Catch(DateTime now) {
    constexpr std::chrono::seconds Often{15}, Longest{600};
    const DateTime since = std::max(heard_, now - Longest);
    next_ = now + Often;
    for (const auto& [cmd, groupOf] : engine::Registry<ChatOf>::All()) {
        std::map<std::string, ChatLog> logs;
        for (const Seat* seat : seats_) {
            Caller listener = CallerAt(*seat);
            const std::string group = groupOf(listener);
            if (group.empty()) continue;
            if (!logs.contains(group))
                state_.Database().Transaction([&] { logs[group] = ChatLog::Of(listener, group); });
            Retell(cmd, logs[group], since, now, *seat);
        }
    }
    for (const Seat* seat : seats_) {
        Caller listener(state_, now, seat->member, {});  // the next news go on from exactly then
        for (const auto& [name, tells] : engine::Registry<News>::All()) tells(listener, heard_);
    }
    heard_ = now;
    Deliver();
}

}  // namespace kelvrax::server
