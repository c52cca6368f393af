/*
 * Plays through the world chat at home as a player would: the view connects to the test server's
 * chat, loads lines, sends some and opens the report button on another player's line. Views and
 * input move on only with frames, so the tests run these themselves, either one by one with Frame
 * or through Comes until something has happened. Buttons are clicked directly, while holding a
 * line goes through real touches and the pointer.
 */
#include "social/chat/HomeWorldChatView.h"

#include <doctest/doctest.h>

#include "TestServer.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/GameTables.h"
#include "engine/app/App.h"
#include "engine/device/Input.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Pointer.h"
#include "net/chat/ChatWebSocketHelper.h"
#include "net/chat/WebSocketClient.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

namespace {

// A player at home, who may chat.
struct AtHome : TestServer, PlayerFile {
    AtHome() {
        LoadGameTables();
        engine::Screen::SetPixels({1125, 2340});
        engine::UIForms::CloseAll();  // what earlier tests have left would lie over the chat
        SignIn("ann");
        CurrentUserInfoManager::Instance().AreaCode = "area_2";
        MemberDataManager::AddMemberUnlockModelRecord("104");
        // The address has to be there before the home procedure is entered and the view opens; the
        // tests then wait for the connection.
        WebSocketClient::SetUrl((*this)->ChatUrl());
        ChatWebSocketHelper::OnProcedureEnter("ProcedureHome");
        OpenUIForm(EnumUIForm::HomeWorldChatView);
    }
    // Runs before the bases are destroyed, so the views are closed while the server and the
    // player's file still exist. Resetting the input lifts a finger that a failed test has left
    // down.
    ~AtHome() {
        engine::UIForms::CloseAll();
        WebSocketClient::SetUrl("");
        engine::Input::Reset();
    }

    // The order counts: input moves on first, the pointer then hands the touches to the views, and
    // the app's frame acts on them.
    static void Frame(float seconds = 0.05f) {
        engine::Input::NextFrame();
        pointer.Update(engine::Input::Touches());
        engine::App::Frame(seconds);
        engine::App::FrameEnd();
    }
    // Runs a frame before each look, as an answer that has arrived may need one to show in the
    // view.
    static bool Comes(const std::function<bool()>& condition) {
        return HttpPeer::WaitFor([&] {
            Frame();
            return condition();
        });
    }
    static Node& At(std::string_view id) { return *Markup::Find(HomeWorldChatView::Instance()->GetNode(), id); }
    static std::vector<View*> Rows() { return At("messageList").Get<ChatList>()->Views(); }
    // Puts a finger on the middle of the node and leaves it there until Release.
    static void Press(const Node& node) { engine::Input::Press(node.WorldMatrix() * node.LocalRect().Center()); }

    // Static like Frame, so it outlives a single test and keeps its state from one frame to the
    // next.
    static inline engine::Pointer pointer{engine::App::Tree()};
};

}  // namespace

TEST_CASE_FIXTURE(AtHome, "players read and write, and hold another one's line to report it") {
    REQUIRE(Comes([] { return WebSocketClient::Instance().IsAlive(); }));
    CHECK(Comes([] { return !At("chatBtnText").Get<Label>()->Text().empty(); }));  // the newest line
    At("btnExpand").Get<Button>()->Click();
    REQUIRE(Comes([] { return Rows().size() == 20; }));
    // One more frame lays out the new rows; after that the list must stand at its lower end.
    Frame();
    const engine::ScrollView& scroll = *At("scrollRect").Get<engine::ScrollView>();
    CHECK(scroll.Offset().y == doctest::Approx(scroll.Range().y));

    At("sendInputField").Get<engine::TextInput>()->Set("  <b>hello ");
    At("btnSend").Get<Button>()->Click();
    // The line appears at once, before the server has answered: 20 + 1.
    REQUIRE(Rows().size() == 21);
    const Node& mine = Rows().back()->GetNode();
    CHECK(Markup::Find(const_cast<Node&>(mine), "reSend"));  // only the player's own lines have it
    CHECK(At("sendInputField").Get<engine::TextInput>()->Text().empty());
    CHECK(At("sendInputField").Get<engine::TextInput>()->Typing());  // the next line
    CHECK(Comes([] { return Rows().back()->GetUserData().Get<ChatRow>()->line->MessageSendStatus == 1; }));

    Frame();
    // Index 19 is the last of the loaded lines, right above the player's own at 20.
    Node& text = *Markup::Find(Rows()[19]->GetNode(), "rectTextBg");
    Press(text);
    // 14 frames of 0.05 seconds hold the finger for 0.7 seconds, long enough to count as holding.
    for (int i = 0; i < 14; ++i) Frame();
    CHECK(At("reportBtnRoot").Active());
    engine::Input::Release();
    Frame();
    CHECK(At("reportBtnRoot").Active());
    // Letting go keeps the button open, but the next press elsewhere closes it, already before the
    // finger is lifted.
    Press(At("btnSend"));
    Frame();
    CHECK_FALSE(At("reportBtnRoot").Active());
    engine::Input::Release();
    Frame();

    At("expandMask").Get<Button>()->Click();
    CHECK_FALSE(At("expandChatView").Active());
    CHECK(At("shrinkChatView").Active());
}

TEST_CASE_FIXTURE(AtHome, "whoever sends a line with Enter types the next one at once") {
    REQUIRE(Comes([] { return WebSocketClient::Instance().IsAlive(); }));
    At("btnExpand").Get<Button>()->Click();
    REQUIRE(Comes([] { return Rows().size() == 20; }));
    auto& line = *At("sendInputField").Get<engine::TextInput>();
    line.Begin();
    // All three inputs arrive within one frame. "hello" must be sent at Enter, and "all" must land
    // in the emptied field, neither lost nor added to the first line.
    engine::Input::Type({.text = "hello"});
    engine::Input::Type({engine::Typing::Key::Enter});
    engine::Input::Type({.text = "all"});
    Frame();
    CHECK(Rows().size() == 21);
    CHECK(line.Text() == "all");
}
