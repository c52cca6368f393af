/*
 * Makes the guild's chat out of the shared channel, with the player's guild as its group and the
 * member's id from GuildControl. Describe fills a line's speaker from the guild's current member
 * list, and the message row then shows the role found there as well. What has been sent counts as
 * a deed.
 */
#include "social/guild/GuildChat.h"

#include "data/player/MemberInfo.h"
#include "data/player/tasks/Deeds.h"
#include "engine/record/Json.h"
#include "guild/GuildControl.h"
#include "social/chat/ChatItems.h"
#include "social/guild/ShowGuild.h"

namespace kelvrax {
namespace {

class GuildChatMessageItem final : public ChatMessageItem {
    void OnShow() override {
        ChatMessageItem::OnShow();
        // A role name that isn't in the enum is shown as a plain member.
        ShowGuildRole(*this, rec::FromName<GuildRoleEnum>(Said().memberRole).value_or(GuildRoleEnum::member));
    }
};
REGISTER_ITEM(GuildChatMessageItem);

}  // namespace

GuildChat::GuildChat()
    : ChatChannel({.notice = "GuildChatTipItem1", .mine = "GuildChatMessageRight", .others = "GuildChatMessageItem1"}) {
}

std::string GuildChat::GroupId() const {
    return "Guild_" + std::to_string(GuildControl::GuildId());
}
std::int64_t GuildChat::MemberId() const {
    return GuildControl::Instance().MemberId;
}
std::string GuildChat::ToSend(const ChatMessage& line) const {
    return rec::ToJson(ChatProtocol::CreateChatMessage(line));
}

void GuildChat::Describe(ChatMessage& line) const {
    const auto& guild = GuildControl::Instance().GuildDetail;
    if (!guild) return;
    const auto member = std::ranges::find(guild->guildMembers, line.memberId, &GuildMemberInfoDto::memberId);
    // Someone who is no longer in the guild, or not yet in the list, keeps the name, picture and
    // role that the line already has.
    if (member == guild->guildMembers.end()) return;
    line.memberRole = member->role;
    const MemberInfoDto& me = MemberInfo::Get();  // the guild hears later of a new name or picture
    line.memberNickname = IsMine(line) ? me.Name : member->name;
    line.memberAvatar = IsMine(line) ? std::to_string(me.Avatar) : member->avatar;
}

void GuildChat::OnSent() {
    Did(Deed::GuildChat);
}

}  // namespace kelvrax
