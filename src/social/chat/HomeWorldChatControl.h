// The chat of all players in an area, as it is shown at home.
#pragma once

#include "engine/app/Session.h"
#include "social/chat/ChatChannel.h"

namespace kelvrax {

class HomeWorldChatControl final : public ChatChannel, public engine::Singleton<HomeWorldChatControl> {
public:
    HomeWorldChatControl();

    std::string GroupId() const override;
    bool MaySpeak() const override;

    static engine::Task<> ReportMessageStub(ChatMessage line);

private:
    std::string ToSend(const ChatMessage& line) const override;
};

}  // namespace kelvrax
