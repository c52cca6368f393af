#include "server/ChatLog.h"

#include <ranges>

#include "net/chat/ChatApi.h"
#include "server/Serve.h"
#include "server/people/NeighbourTalk.h"

namespace kelvrax::server {
namespace {

constexpr const char* Name = "chat";
constexpr std::size_t Kept = 200, OnPage = 20, MostOnPage = 100;

void Insert(std::vector<ChatMessage>& lines, ChatMessage line) {
    lines.insert(std::ranges::upper_bound(lines, line.sendTime, {}, &ChatMessage::sendTime), std::move(line));
}

void Store(Caller& caller, const std::string& group, ChatLog& log) {
    if (log.lines.size() > Kept) log.lines.erase(log.lines.begin(), log.lines.end() - Kept);
    caller.AllState().Store(0, Name, log, group);
}

std::string WorldOf(Caller& caller) {
    const std::string area = caller.Load<std::string>("area");
    return "World_" + (area.empty() ? "area_default" : area);
}
REGISTER_CHAT(AreaGroupChat, WorldOf);

// ---- what was said before

std::optional<GroupChatRespDto> ChatHistory(Caller& caller, const ChatApi::Page& ask) {
    constexpr int NotTheirs = 403;
    const auto isIn = [&](const auto& chat) { return chat.second(caller) == ask.groupId; };
    if (std::ranges::none_of(engine::Registry<ChatOf>::All(), isIn))
        throw Refusal(NotTheirs, "That is somebody else's");
    const ChatLog log = ChatLog::Of(caller, ask.groupId);
    const std::int64_t now = caller.Milliseconds();
    GroupChatRespDto page{.memberId = caller.Member().id};
    auto end = std::ranges::upper_bound(log.lines, now, {}, &ChatMessage::sendTime);
    if (end == log.lines.begin()) return page;
    page.firstMessageId = log.lines.front().messageId;
    if (ask.messageId)
        end = std::find_if(log.lines.begin(), end,
                           [&](const ChatMessage& line) { return line.messageId == *ask.messageId; });
    const auto rows = std::clamp<std::size_t>(static_cast<std::size_t>(ask.rows.value_or(OnPage)), 1, MostOnPage);
    while (end != log.lines.begin() && page.messageList.size() < rows) page.messageList.push_back(*--end);
    return page;
}
const Serve history(ChatApi::GetHistoryMessage, ChatHistory);

Nothing Report(Caller& caller, const ChatApi::Report& report) {
    caller.Store("chatReport", report, report.chatMessageId);
    return {};
}
const Serve serveReport(ChatApi::ReportChat, Report);

}  // namespace

ChatLog ChatLog::Of(Caller& caller, const std::string& group) {
    constexpr std::chrono::hours Longest{24};
    auto log = caller.AllState().Load<ChatLog>(0, Name, group);
    if (caller.Trusted(log.until) != log.until) {  // nobody has said that yet
        std::erase_if(log.lines, [&](const ChatMessage& line) { return line.sendTime > caller.Milliseconds(); });
        log.until = log.lines.empty() ? 0 : log.lines.back().sendTime;
    }
    const DateTime until{std::chrono::milliseconds(log.until)};
    const auto moments = NeighbourTalk::Moments(group, std::max(until, caller.Now() - Longest), caller.Now());
    if (moments.empty()) return log;
    for (ChatMessage& line : NeighbourTalk(caller, group, log.lines).At(moments)) Insert(log.lines, std::move(line));
    log.until = moments.back().time_since_epoch().count();
    Store(caller, group, log);
    return log;
}

void ChatLog::Add(Caller& caller, const std::string& group, const ChatMessage& line) {
    ChatLog log = Of(caller, group);
    Insert(log.lines, line);
    if (auto reply = NeighbourTalk(caller, group, log.lines).Reply()) Insert(log.lines, std::move(*reply));
    Store(caller, group, log);
}

void ChatLog::Congratulate(Caller& caller) {
    for (const auto& [cmd, groupOf] : engine::Registry<ChatOf>::All()) {
        const std::string group = groupOf(caller);
        if (group.empty()) continue;
        ChatLog log = Of(caller, group);
        if (auto line = NeighbourTalk(caller, group, log.lines).Congratulate()) Insert(log.lines, std::move(*line));
        Store(caller, group, log);
    }
}

void ChatLog::Welcome(Caller& caller, const std::string& group) {
    ChatLog log = Of(caller, group);
    for (ChatMessage& line : NeighbourTalk(caller, group, log.lines).Welcome()) Insert(log.lines, std::move(line));
    Store(caller, group, log);
}

}  // namespace kelvrax::server
