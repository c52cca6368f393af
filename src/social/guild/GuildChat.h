// What the members of the player's guild say to each other.
#pragma once

#include "engine/app/Session.h"
#include "social/chat/ChatChannel.h"

namespace kelvrax {

class GuildChat final : public ChatChannel, public engine::Singleton<GuildChat> {
public:
    GuildChat();

    std::string GroupId() const override;
    std::int64_t MemberId() const override;

private:
    std::string ToSend(const ChatMessage& line) const override;
    void Describe(ChatMessage& line) const override;  // names, pictures and roles are those of today
    void OnSent() override;
};

}  // namespace kelvrax
