/*
 * Tests the bookkeeping of a chat channel without server or view: which lines it takes, how it
 * sorts in pages of history, when it shows the time and when the player may send again. Chat is
 * the smallest channel that can be built, and Said and Page make lines and answers whose ids are
 * single letters. A channel's contents can therefore be compared as one string, with the oldest
 * line first.
 */
#include "social/chat/ChatChannel.h"

#include <doctest/doctest.h>

#include "Player.h"
#include "data/player/CurrentUserInfoManager.h"
#include "engine/base/Clock.h"
#include "framework/ServerTimeComponent.h"

using namespace kelvrax;

namespace {

constexpr std::int64_t Noon = 1'770'379'200'000, Minute = 60'000;  // 2026-02-06 12:00

struct Chat final : ChatChannel {
    Chat() : ChatChannel({"notice", "mine", "others"}) {}
    std::string GroupId() const override { return "World_1"; }
    std::string ToSend(const ChatMessage&) const override { return "{}"; }
    // Takes the role from a field, so a test can promote a speaker after their lines have been
    // heard.
    void Describe(ChatMessage& line) const override { line.memberRole = role; }
    std::string role = "member";

    std::string Ids() const {
        std::string ids;
        for (const Line& line : ChatMessageList()) ids += line->messageId;
        return ids;
    }
    std::string Types() const {
        std::string types;
        for (const Line& line : ChatMessageList()) types += std::to_string(line->LineType);
        return types;
    }
};

ChatMessage Said(char id, std::int64_t time = Noon) {
    ChatMessage line;
    line.messageId = id;
    line.sendTime = time;
    // Ann is 7, so these lines count as somebody else's.
    line.memberId = 9;
    line.messageType = "T";
    return line;
}

// The list runs from new to old, opposite to the channel's own order. The second argument is the
// id of the oldest line in the whole history, by which the channel knows whether there is more to
// fetch.
GroupChatRespDto Page(std::string_view newestFirst, std::string_view oldest = "a") {
    GroupChatRespDto page{.firstMessageId = std::string(oldest)};
    for (const char id : newestFirst) page.messageList.push_back(Said(id));
    return page;
}

struct Ann : Player {
    Ann() { CurrentUserInfoManager::Instance().MemberId = 7; }
    Chat chat;
};

}  // namespace

TEST_CASE_FIXTURE(Ann, "a line tells its time after a pause, and its day after a night") {
    // The second line comes one millisecond short of ten minutes and shows no time; the third, at
    // 20 minutes, shows the brief one. The fourth is dated before the third and shows none. Twelve
    // hours after the first, the full form returns.
    const std::int64_t times[] = {Noon, Noon + 9 * Minute + 59'999, Noon + 20 * Minute, Noon + 15 * Minute,
                                  Noon + 12 * 60 * Minute};
    const std::string_view full = ChatChannel::FullTimeFormatter, brief = ChatChannel::TimeFormatter;
    const std::string_view formats[] = {full, "", brief, "", full};
    for (std::size_t i = 0; i < std::size(times); ++i) {
        CHECK(chat.Hear(Said(static_cast<char>('a' + i), times[i])));
        CHECK(chat.ChatMessageList().back()->dateFormatter == formats[i]);
    }
    CHECK_FALSE(chat.Hear(Said('a')));
}

TEST_CASE_FIXTURE(Ann, "what comes in all languages is read in the player's") {
    ChatMessage line = Said('a');
    line.messageContent = R"({"Chinese":"你好","English":"Hello"})";
    CHECK(chat.GetTextMessageDisplayContent(line) == "你好");
    // Starts like JSON but isn't, so it is shown as it was written.
    line.messageContent = "{Hello}";
    CHECK(chat.GetTextMessageDisplayContent(line) == "{Hello}");
}

TEST_CASE_FIXTURE(Ann, "pages of history join what is there, each line once") {
    chat.Hear(Said('h'));
    chat.AddNewest(Page("hgf"));
    CHECK(chat.Ids() == "fgh");
    CHECK(chat.HasHistoryMessage());
    // Line f is known already, so c, d and e are added, and the newest of these is returned.
    const ChatChannel::Line newest = chat.AddOlder(Page("fedc"));
    REQUIRE(newest);
    CHECK(newest->messageId == "e");
    CHECK(chat.Ids() == "cdefgh");
    // Both pages start with a 0, at c and f, and the 2 marks e, where the older page ends.
    CHECK(chat.Types() == "012011");
    chat.AddOlder(Page("ba"));
    CHECK(chat.Ids() == "abcdefgh");
    CHECK_FALSE(chat.HasHistoryMessage());
    chat.ClearMessage();
    CHECK(chat.HasHistoryMessage());
    // An empty page means that there is nothing to fetch, whatever id it names as the oldest.
    chat.AddNewest(Page(""));
    CHECK_FALSE(chat.HasHistoryMessage());
}

TEST_CASE_FIXTURE(Ann, "who has risen since looks so beside older lines, too") {
    chat.AddNewest(Page("ba"));
    CHECK_FALSE(chat.RefreshSpeakers());
    chat.role = "leader";
    CHECK(chat.RefreshSpeakers());
    CHECK(chat.ChatMessageList().front()->memberRole == "leader");
}

TEST_CASE_FIXTURE(Ann, "after a lost connection comes what was missed") {
    for (const char id : {'a', 'b', 'x'}) chat.Hear(Said(id));
    chat.SetStatus("x", MessageSendStatusEnum::Fail);  // written meanwhile
    // The page overlaps at a and b, so c and d are appended behind the failed x and nothing is
    // dropped.
    CHECK_FALSE(chat.AddMissed(Page("dcba")));
    CHECK(chat.Ids() == "abxcd");
    // No line of this page is known, so there may be a gap before w. The channel starts over with
    // the page, and x goes too.
    CHECK(chat.AddMissed(Page("zyw", "t")));  // too much to be continued
    CHECK(chat.Ids() == "wyz");
    CHECK(chat.HasHistoryMessage());
}

TEST_CASE_FIXTURE(Ann, "what can't be sent stays and can be sent again; the next line waits a moment") {
    REQUIRE(chat.CanSendMessage());
    const ChatChannel::Line line = chat.Say("hello");  // there is no connection
    CHECK(line->MessageSendStatus == static_cast<int>(MessageSendStatusEnum::Fail));
    CHECK(chat.ItemOf(*line) == "mine");
    CHECK(chat.ItemOf(Said('a')) == "others");
    const auto wait = [](int tenths) {
        for (; tenths > 0; --tenths) engine::Clock::Advance(0.1f);
    };
    // The pause is five seconds, also after a line that failed: 4.9 are too short and 5.1 are
    // enough.
    wait(49);
    CHECK_FALSE(chat.CanSendMessage());
    wait(2);
    CHECK(chat.CanSendMessage());
}
