#include "server/ChatRoom.h"

#include "net/FormText.h"
#include "net/chat/ChatProtocol.h"

namespace kelvrax::server {
namespace {

struct Heard {
    std::string cmd;
    FIELDS(cmd)
};
struct HeardLine {
    ChatMessage data;
    FIELDS(data)
};
struct Said {
    std::string cmd;
    std::optional<ChatMessage> data;
    FIELDS(cmd, data)
};

}  // namespace

class ChatRoom::Seat final : public Guest {
public:
    Seat(ChatRoom& room, Member member) : room_(room), member_(std::move(member)) { room_.seats_.push_back(this); }

private:
    void OnText(const std::string& text) override {
        const Heard heard = rec::FromJson<Heard>(text);
        const std::string& cmd = heard.cmd;
        if (cmd == "Ping") Send(rec::ToJson(Said{"ACK", std::nullopt}));
        if (cmd == "AreaGroupChat") room_.Say(member_, rec::FromJson<HeardLine>(text).data);
    }
    void OnLeave() override { room_.seats_.remove(this); }

    ChatRoom& room_;
    const Member member_;
};

std::shared_ptr<Guest> ChatRoom::Enter(const HttpCall& call) {
    const Member member = Members(state_).Find(call.Header("access-token"));
    const bool isTheirs = FormText::Read(call.query)["memberId"] == std::to_string(member.id);
    if (call.path != Path || !member.id || !isTheirs) return nullptr;
    return std::make_shared<Seat>(*this, member);
}

void ChatRoom::Say(const Member& speaker, ChatMessage line) {
    line.memberId = speaker.id;
    const std::string said = rec::ToJson(Said{"AreaGroupChat", std::move(line)});
    for (const Seat* seat : seats_) seat->Send(said);
}

}  // namespace kelvrax::server
