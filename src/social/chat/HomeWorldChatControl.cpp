/*
 * Sets up the channel for an area's chat and reports lines from it. The constructor names the
 * items for notices, own lines and others' lines, and the overrides give the channel its group,
 * the guest check and the form in which a line is sent. Reporting needs none of that state: it is
 * static and works on a copied line.
 */
#include "social/chat/HomeWorldChatControl.h"

#include "data/player/CurrentUserInfoManager.h"
#include "engine/record/Json.h"
#include "net/login/GuestFeatureGuard.h"
#include "ui/dialogs/Confirm.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {

HomeWorldChatControl::HomeWorldChatControl()
    : ChatChannel({.notice = "HomeWorldChatTextTips",
                   .mine = "HomeWorldChatMessageRight",
                   .others = "HomeWorldChatMessageLeft"}) {}

std::string HomeWorldChatControl::GroupId() const {
    // The group follows the player's current area code, so it is put together anew on each call.
    return "World_" + CurrentUserInfoManager::Instance().AreaCode;
}

bool HomeWorldChatControl::MaySpeak() const {
    return !GuestFeatureGuard::TryBlock(GuestRestrictedFeature::WorldChat);
}

std::string HomeWorldChatControl::ToSend(const ChatMessage& line) const {
    return rec::ToJson(ChatProtocol::CreateAreaChatMessage(line));
}

// Takes the line by value, as the caller's pointer may be gone while the player is still being
// asked.
Task<> HomeWorldChatControl::ReportMessageStub(ChatMessage line) {
    const bool sure = co_await AskPlayer("Tips", "Are you sure you wish to report this player's chat?");
    if (!sure) co_return;
    const ChatApi::Report report{.reportedMemberId = line.memberId,
                                 .reportedName = line.memberNickname,
                                 .chatMessageId = line.messageId,
                                 .chatContent = line.messageContent};
    const auto answer = co_await ChatApi::ReportChat(report);
    if (answer)
        ShowTip("Report Successful!");
    else if (answer.Code() == answer.NoAnswer)
        ShowNoAnswer("Not connected to internet! Please connect and retry!");
    else
        ShowTip("Report failed.");
}

}  // namespace kelvrax
