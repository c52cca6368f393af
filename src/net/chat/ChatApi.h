// What was said in a chat before, and reports of lines. New lines come over the chat's connection (WebSocketClient.h).
#pragma once

#include "net/Endpoint.h"
#include "net/chat/ChatProtocol.h"

namespace kelvrax {

struct GroupChatRespDto {
    std::int64_t memberId = 0;
    std::int32_t remainUnReadNum = 0;
    std::string firstMessageId;            // of the oldest line that the server has
    std::vector<ChatMessage> messageList;  // the newest first
    FIELDS(memberId, remainUnReadNum, firstMessageId, messageList)
};

namespace ChatApi {

struct Page {
    std::string groupId;
    std::int64_t memberId = 0;
    std::optional<std::string> messageId;  // the lines before this one; none: the newest
    std::optional<std::int32_t> rows;
    FIELDS(groupId, memberId, messageId, rows)
};
inline constexpr Endpoint<Page, std::optional<GroupChatRespDto>> GetHistoryMessage{
    "/groupChatMessage/getHistoryMessage", AsForm, 10, "/imApi"};

struct Report {
    std::int64_t reportedMemberId = 0;
    std::string reportedName, chatMessageId, chatContent;
    FIELDS(reportedMemberId, reportedName, chatMessageId, chatContent)
};
inline constexpr Endpoint<Report> ReportChat{"/worldChat/reportChat", Encrypted};

}  // namespace ChatApi
}  // namespace kelvrax
