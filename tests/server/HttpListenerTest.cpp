#include "server/HttpListener.h"

#include <doctest/doctest.h>

#include "TestServer.h"

using namespace kelvrax;
using server::HttpCall;
using server::HttpListener;

namespace {

// Whatever program of this machine talks to the port.
class Stranger {
public:
    explicit Stranger(int port) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_port = htons(static_cast<std::uint16_t>(port));
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        REQUIRE(connect(socket_, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0);
    }
    ~Stranger() { close(socket_); }
    Stranger(const Stranger&) = delete;
    Stranger& operator=(const Stranger&) = delete;

    bool Say(std::string_view text) const {
        while (!text.empty()) {
            const ssize_t sent = send(socket_, text.data(), text.size(), MSG_NOSIGNAL);
            if (sent <= 0) return false;
            text.remove_prefix(static_cast<std::size_t>(sent));
        }
        return true;
    }
    // The status of the answer; 0: the other side has hung up without one.
    int Hear() const {
        char text[64] = "";
        return recv(socket_, text, sizeof text - 1, 0) > 12 ? std::atoi(text + 9) : 0;
    }

private:
    const int socket_ = socket(AF_INET, SOCK_STREAM, 0);
};

int PortOf(const std::string& url) {
    return std::atoi(url.substr(url.rfind(':') + 1).c_str());
}

}  // namespace

TEST_CASE("Only the game itself can talk to its server, however deep, long or false the request") {
    TestServer server;
    const auto ann = TestServer::SignIn("ann");
    const int port = PortOf(server->Url());
    const std::string own = "Host: 127.0.0.1:" + std::to_string(port) + "\r\n",
                      key = "Game-Key: " + server->Key() + "\r\n", json = "Content-Type: application/json\r\n",
                      token = "Access-Token: " + ann.accessToken + "\r\n";
    const auto status = [port](const std::string& headers, const std::string& body = "{}") {
        const Stranger stranger(port);
        stranger.Say("POST /x HTTP/1.1\r\n" + headers + "Content-Length: " + std::to_string(body.size()) + "\r\n\r\n" +
                     body);
        return stranger.Hear();
    };
    CHECK(status(own + key + json) == 200);
    CHECK(status(own + key + json, std::string(1'000'000, '[')) == 200);
    CHECK(status(own + json) == 403);
    CHECK(status(own + json + "Game-Key: guessed\r\n") == 403);
    CHECK(status(own + key + json + "Origin: http://127.0.0.1:" + std::to_string(port) + "\r\n") == 403);
    CHECK(status("Host: evil.example:" + std::to_string(port) + "\r\n" + key + json) == 403);
    CHECK(status(key + json) == 403);
    const std::string large(3'000'000, ' ');
    CHECK(status(own + key + json, large) != 200);
    CHECK(status(own + key + json + token, large) == 200);
    CHECK(TestServer::SignIn("ann").memberId == ann.memberId);
}

TEST_CASE("Strangers who say nothing, or say it slowly, don't keep the game out") {
    const HttpListener listener({.admit = [](const HttpCall& head) { return head.path == "/game" ? 100 : 0; },
                                 .handle =
                                     [](const HttpCall&) {
                                         return server::HttpResult{200, "hello"};
                                     },
                                 .welcome = [](const HttpCall&) { return nullptr; }},
                                {.connections = 4, .patience = std::chrono::milliseconds(300)});
    const int port = listener.Port();
    const std::string request = "GET /game HTTP/1.1\r\nHost: 127.0.0.1:" + std::to_string(port) + "\r\n\r\n";
    std::vector<std::unique_ptr<Stranger>> crowd;
    for (int i = 0; i < 40; ++i) {
        crowd.push_back(std::make_unique<Stranger>(port));
        crowd.back()->Say(request.substr(0, 20));
    }
    // On a busy machine the game itself may need longer than they wait, and comes again.
    const auto enter = [&] {
        std::unique_ptr<Stranger> game;
        int status = 0;
        for (int tries = 0; status == 0 && tries < 100; ++tries) {
            game = std::make_unique<Stranger>(port);
            game->Say(request);
            status = game->Hear();
        }
        CHECK(status == 200);
        return game;
    };
    const auto game = enter();
    for (const auto& stranger : crowd) CHECK(stranger->Hear() == 0);  // each was hung up on
    CHECK(game->Hear() == 0);                                         // it has rested for too long, too
    enter();
}
