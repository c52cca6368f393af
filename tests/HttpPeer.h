// A server for one test: answers each request with what the given function makes of its text.
#pragma once

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <functional>
#include <stdexcept>
#include <string>
#include <thread>

#include "engine/base/MainThread.h"
#include "engine/device/Http.h"

class HttpPeer {
public:
    using Answer = std::function<std::string(const std::string& request)>;  // the whole answer; empty: hang up

    explicit HttpPeer(Answer answer) : answer_(std::move(answer)) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        bind(listener_, reinterpret_cast<sockaddr*>(&address), size);
        listen(listener_, 8);
        getsockname(listener_, reinterpret_cast<sockaddr*>(&address), &size);
        port_ = ntohs(address.sin_port);
        thread_ = std::thread([this] { Serve(); });
    }
    ~HttpPeer() {
        shutdown(listener_, SHUT_RDWR);
        thread_.join();
        close(listener_);
    }

    std::string Url() const { return "http://127.0.0.1:" + std::to_string(port_); }

    static std::string Ok(const std::string& body) {
        return "HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(body.size()) + "\r\nConnection: close\r\n\r\n" +
               body;
    }

    // Runs what arrives for the main thread until the condition holds; false when it never does.
    static bool WaitFor(const std::function<bool()>& condition) {
        const auto end = std::chrono::steady_clock::now() + Patience;
        while (std::chrono::steady_clock::now() < end) {
            kelvrax::engine::MainThread::Run();
            if (condition()) return true;
            usleep(1000);
        }
        return false;
    }
    // Until every request has its answer, and for a moment none follows.
    static void Settle() {
        int quiet = 0;
        const auto rests = [&] { return (quiet = kelvrax::engine::Http::Running() ? 0 : quiet + 1) > 50; };
        if (!WaitFor(rests)) throw std::runtime_error("the requests don't end");
    }
    static constexpr std::chrono::seconds Patience{60};  // only a fault takes that long, even on a busy machine

private:
    void Serve() {
        for (int peer; (peer = accept(listener_, nullptr, nullptr)) >= 0; close(peer)) {
            const std::string request = Read(peer);
            const std::string answer = request.empty() ? "" : answer_(request);
            if (!answer.empty()) send(peer, answer.data(), answer.size(), MSG_NOSIGNAL);
        }
    }
    // Empty: whoever waited too long for their turn has hung up before the whole request was sent.
    static std::string Read(int peer) {
        std::string request;
        std::size_t length = std::string::npos;
        char block[4096];
        while (request.size() < length) {
            const ssize_t got = recv(peer, block, sizeof block, 0);
            if (got <= 0) return "";
            request.append(block, static_cast<std::size_t>(got));
            const std::size_t end = request.find("\r\n\r\n");
            if (end == std::string::npos) continue;
            const std::size_t body = request.find("Content-Length: ");
            length = end + 4 + (body < end ? std::stoul(request.substr(body + 16)) : 0);
        }
        return request;
    }

    Answer answer_;
    int listener_ = socket(AF_INET, SOCK_STREAM, 0);
    int port_ = 0;
    std::thread thread_;
};
