/*
 * Logs a player out and checks the order of what follows by a shared text to which the leaving
 * procedure, the dying session object and the login each add a word. Logout itself only asks for
 * the change; the next frame carries it out.
 */
#include "framework/AppUtility.h"

#include <doctest/doctest.h>

#include "engine/app/App.h"
#include "engine/app/Session.h"
#include "engine/base/Log.h"
#include "framework/PlayerWork.h"

using namespace kelvrax;
using engine::App;
using engine::Procedure;

namespace {

std::string order;

// Its destructor is the sign that the session has ended, so the test must create it first through
// Instance().
struct Friends : engine::Singleton<Friends> {
    ~Friends() override { order += "session "; }
};

struct TestHome : Procedure, IProcedureLoginBase {
    void OnLeave() override { order += "leave "; }
    void ToLogin() override { Procedure::Change("TestLogin"); }
};
struct TestLogin : Procedure {
    void OnEnter() override { order += "login"; }
};
REGISTER_PROCEDURE(TestHome);
REGISTER_PROCEDURE(TestLogin);

int worked = 0;
const bool ticking = PlayerWork::Add([](engine::FrameTime) { ++worked; });

}  // namespace

TEST_CASE(
    "a logout ends the player's work and session before the login begins, and needs a procedure that can return") {
    CHECK(ticking);
    worked = 0;
    Procedure::Change("TestHome");
    Friends::Instance();
    PlayerWork::Start();
    PlayerWork::Run({});
    AppUtility::Logout();
    // Nothing has been left or ended yet, as no frame has run since the request.
    CHECK(order.empty());
    App::Frame(0.01f);
    CHECK(order == "leave session login");
    // The work was stopped by the logout, so the count stays at the 1 from the run before it.
    PlayerWork::Run({});
    CHECK(worked == 1);

    std::string logged;
    const engine::Log::Listening listening([&](engine::LogLevel, std::string_view line) { logged = line; });
    // The current procedure is now TestLogin, which has no IProcedureLoginBase, so this logout is
    // refused with a log line.
    AppUtility::Logout();
    App::Frame(0.01f);
    CHECK(logged == "Logout failed. IProcedureLoginBase not found");
    Procedure::Leave();
}
