/*
 * Sends requests to a small server run by the test and checks that each ends in exactly one
 * answer, good or bad. Ask turns the callback into a plain result by waiting for it; the handlers
 * given to HttpPeer decide what the server says.
 */
#include "engine/device/Http.h"

#include <doctest/doctest.h>

#include "UnreliableWay.h"

using namespace kelvrax::engine;

namespace {

HttpAnswer Ask(const HttpRequest& request) {
    int answers = 0;
    HttpAnswer answer;
    Http::Send(request, [&](const HttpAnswer& a) {
        ++answers;
        answer = a;
    });
    // The callback writes to local variables, so Ask must not go on before it has run.
    REQUIRE(HttpPeer::WaitFor([&] { return answers > 0; }));
    CHECK(answers == 1);
    return answer;
}

}  // namespace

TEST_CASE("a request arrives with its body and headers, and the answer comes back") {
    std::string seen;
    const HttpPeer peer([&](const std::string& request) {
        seen = request;
        return HttpPeer::Ok("史莱姆");
    });
    const HttpAnswer answer = Ask(
        {.url = peer.Url() + "/a?b=1", .method = "POST", .body = "x=1&y=2", .headers = {{"Area", "1"}, {"Area", "2"}}});
    CHECK(answer.Succeeded());
    CHECK(answer.status == 200);
    CHECK(answer.body == "史莱姆");
    CHECK(seen.starts_with("POST /a?b=1 HTTP/1.1\r\n"));
    CHECK(seen.ends_with("\r\n\r\nx=1&y=2"));
    CHECK(seen.find("Area: 2\r\n") != std::string::npos);
    // Of two headers with the same name, the later one replaces the earlier.
    CHECK(seen.find("Area: 1\r\n") == std::string::npos);
}

TEST_CASE("every way to fail ends in one answer that says why") {
    // Declared before the peer, whose handler reads it, so that it outlives the peer.
    std::atomic<bool> givenUp = false;
    const HttpPeer peer([&](const std::string& request) -> std::string {
        if (request.starts_with("GET /missing"))
            return "HTTP/1.1 404 Not Found\r\nContent-Length: 4\r\nConnection: close\r\n\r\nnone";
        // Promises 100 bytes and sends four: the status 200 has arrived, but the request must
        // still count as failed.
        if (request.starts_with("GET /short"))
            return "HTTP/1.1 200 OK\r\nContent-Length: 100\r\nConnection: close\r\n\r\nhalf";
        // 31457280 bytes, more than an answer may have.
        if (request.starts_with("GET /huge")) return HttpPeer::Ok(std::string(30 << 20, 'x'));
        // Holds the answer back for up to 60000 waits of a millisecond, far beyond the timeout of
        // one second that this path gets. givenUp ends the wait early, so the test needn't sit it
        // out.
        for (int i = 0; request.starts_with("GET /slow") && !givenUp && i < 60000; ++i) usleep(1000);
        return "";
    });
    const struct {
        std::string path;
        int status;
        std::string error;
    } cases[] = {
        {"/missing", 404, "404"}, {"/short", 200, ""},       {"/huge", 200, "too long"},
        {"/hang-up", 0, ""},      {"/slow", 0, "timed out"},
    };
    for (const auto& [path, status, error] : cases) {
        CAPTURE(path);
        const HttpAnswer answer = Ask({.url = peer.Url() + path, .timeout = path == "/slow" ? 1 : 60});
        CHECK_FALSE(answer.Succeeded());
        // A failure after the headers keeps the status it got; without headers it is 0.
        CHECK(answer.status == status);
        CHECK(answer.error.find(error) != std::string::npos);
    }
    givenUp = true;
    CHECK_FALSE(Ask({.url = "http://127.0.0.1:1/"}).Succeeded());
    CHECK_FALSE(Ask({.url = "file:///etc/hostname"}).Succeeded());
    CHECK_FALSE(Ask({.url = ""}).Succeeded());
}

TEST_CASE("who hangs up before asking anything doesn't end the way to the server for the others") {
    const HttpPeer server([](const std::string&) { return HttpPeer::Ok("here"); });
    const UnreliableWay way(server.Url());
    const std::string url = way.Url();
    sockaddr_in address{};
    address.sin_family = AF_INET;
    // The port is the part of the address after the last colon, put into network byte order.
    address.sin_port = htons(static_cast<std::uint16_t>(std::stoi(url.substr(url.rfind(':') + 1))));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    const int hasty = socket(AF_INET, SOCK_STREAM, 0);
    REQUIRE(connect(hasty, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0);
    // Connects and closes without sending a byte. The way must go on taking connections after
    // that.
    close(hasty);
    CHECK(Ask({.url = url}).body == "here");
    // The connection that asked nothing doesn't count as a request.
    CHECK(way.requests == 1);
}
