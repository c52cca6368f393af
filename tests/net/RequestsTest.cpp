/*
 * Sends requests to a peer whose raw answers each case chooses, and checks what reaches the
 * caller. Replies of all sorts must end in exactly one callback, a logout must silence those still
 * under way, and the headers must tell what is known of the player. Ending the session after each
 * case keeps one from reaching into the next.
 */
#include <doctest/doctest.h>

#include "TestServer.h"

using namespace kelvrax;

namespace {

constexpr Endpoint<Nothing, std::string> ask{"/ask", AsForm, 60};

// Points the requests at a peer that answers as the given function says. The session ends in the
// destructor's body, which runs before the peer itself is destroyed.
struct Peer {
    explicit Peer(HttpPeer::Answer answer) : peer(std::move(answer)) { Requests::SetBaseUrl(peer.Url()); }
    ~Peer() { engine::Session::End(); }
    HttpPeer peer;
};

}  // namespace

TEST_CASE("Every request ends once, whatever comes back") {
    struct Case {
        const char* name;
        std::string answer;
        int code;
        const char* data;
    };
    // Promises 500 bytes and sends nine.
    const std::string cut = "HTTP/1.1 200 OK\r\nContent-Length: 500\r\n\r\n{\"code\":0";
    // What the server refuses keeps its own code and data, as with 517. Answers that cannot be
    // used give -1 and no data, while a plain "{}" counts as success with code 0. The last answer
    // is 30 MiB of spaces, too much to be accepted.
    for (const Case& c :
         {Case{"data", HttpPeer::Ok(R"({"code":0,"data":"x"})"), 0, "x"}, Case{"no data", HttpPeer::Ok("{}"), 0, ""},
          Case{"refused", HttpPeer::Ok(R"({"code":517,"msg":"no","data":"until"})"), 517, "until"},
          Case{"no JSON", HttpPeer::Ok("<html>"), -1, ""},
          Case{"another shape", HttpPeer::Ok(R"({"data":{"a":1}})"), -1, ""},
          Case{"an error status", "HTTP/1.1 502 Bad\r\nContent-Length: 0\r\n\r\n", -1, ""},
          Case{"cut off", cut, -1, ""}, Case{"silence", "", -1, ""},
          Case{"too long", HttpPeer::Ok(std::string(30 << 20, ' ')), -1, ""}}) {
        CAPTURE(c.name);
        const Peer peer([&](const std::string&) { return c.answer; });
        int answers = 0;
        ask.Send({}, [&](const Reply<std::string>& reply) {
            ++answers;
            CHECK(reply.Code() == c.code);
            CHECK(*reply == c.data);
        });
        CHECK(HttpPeer::WaitFor([&] { return answers > 0; }));
        // A second callback would come only after the first, so the case waits a little longer
        // before it counts.
        HttpPeer::Settle();
        CHECK(answers == 1);
    }
}

TEST_CASE("An answer that comes after the logout reaches nobody") {
    // Atomic, because the peer answers on a thread of its own while the case goes on.
    std::atomic<bool> signedOut = false, answered = false;
    const Peer peer([&](const std::string&) {
        while (!signedOut) usleep(1000);
        answered = true;
        return HttpPeer::Ok("{}");
    });
    bool told = false;
    ask.Send({}, [&](const auto&) { told = true; });
    engine::Session::End();
    // Released only after the session has ended, so that the answer is certain to come too late.
    signedOut = true;
    HttpPeer::Settle();
    // Shows that an answer was really given; otherwise the silence would prove nothing.
    CHECK(answered);
    CHECK_FALSE(told);
}

TEST_CASE("A request says who asks, as far as that is known") {
    // Declared before the peer, whose function writes to it, and so still there when the peer
    // goes.
    std::string seen;
    const Peer peer([&](const std::string& request) {
        seen = request;
        return HttpPeer::Ok("{}");
    });
    // The line break in front ties the match to the beginning of a header, so that a name inside
    // another one or in the body does not count.
    const auto has = [&](const char* header) { return seen.find(std::string("\r\n") + header) != seen.npos; };
    TestServer::Ask(ask);
    CHECK(has("token: "));
    CHECK(has("ReservedFieldVersionName: "));
    // What is not known is left out altogether and not sent as an empty header.
    for (const char* unknown : {"channel:", "ReservedFieldMemberId:", "Area-Code:", "Access-Token:"})
        CHECK_FALSE(has(unknown));
    auto& user = CurrentUserInfoManager::Instance();
    user.Channel = "15";
    user.MemberId = 7;
    user.AccessToken = "secret";
    TestServer::Ask(ask);
    CHECK(has("channel: 15"));
    CHECK(has("ReservedFieldMemberId: 7"));
    CHECK(has("Access-Token: secret"));
    // The channel also goes into the form, although nothing was passed to ask: the blank line ends
    // the headers, and the body holds this one field.
    CHECK(seen.ends_with("\r\n\r\nchannel=15"));
}
