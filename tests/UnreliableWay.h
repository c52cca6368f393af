// Stands between the game and its server: passes requests on, loses the answers, or lets nothing through.
#pragma once

#include <atomic>

#include "HttpPeer.h"

// An HTTP proxy on a port of its own: Pass runs on the peer's thread, sends each request on to the
// real server over a new connection and lets the mood decide what comes back. With LosesAnswers
// the server has done its work though the game hears nothing; with IsCut it never gets the
// request.
class UnreliableWay {
public:
    enum Mood { Passes, LosesAnswers, CutsAnswers, IsCut };

    explicit UnreliableWay(const std::string& serverUrl)
        : port_(std::stoi(serverUrl.substr(serverUrl.rfind(':') + 1))) {
        // Headers are kept by host, so those meant for the server are set for this address too.
        for (const auto& [name, value] : kelvrax::engine::Http::HeadersFor(serverUrl))
            kelvrax::engine::Http::SetHeader(HostOf(Url()), name, value);
    }

    std::string Url() const { return peer_.Url(); }
    std::atomic<Mood> mood = Passes;
    // Counts those that are cut off as well.
    std::atomic<int> requests = 0;
    std::atomic<int> delay = 0;          // ms, of each
    std::function<void()> whenAnswered;  // by the server; on another thread

private:
    std::string Pass(std::string request) {
        ++requests;
        usleep(delay * 1000);
        if (mood == IsCut) return "";
        const std::string own = HostOf(Url());  // the server knows its own name only
        request.replace(request.find(own), own.size(), "127.0.0.1:" + std::to_string(port_));
        // Ask reads until the server hangs up, which this header asks it to do after one answer.
        const std::string answer = Ask(request.insert(request.find("\r\n") + 2, "Connection: close\r\n"));
        if (whenAnswered) whenAnswered();
        // One byte short, so a Content-Length in the answer promises more than arrives.
        if (mood == CutsAnswers) return answer.substr(0, answer.size() - 1);
        return mood == LosesAnswers ? "" : answer;
    }
    static std::string HostOf(const std::string& url) { return url.substr(url.find("//") + 2); }
    std::string Ask(const std::string& request) const {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        address.sin_port = htons(static_cast<std::uint16_t>(port_));
        const int server = socket(AF_INET, SOCK_STREAM, 0);
        connect(server, reinterpret_cast<sockaddr*>(&address), sizeof address);
        send(server, request.data(), request.size(), MSG_NOSIGNAL);
        std::string answer;
        char block[4096];
        for (ssize_t got; (got = recv(server, block, sizeof block, 0)) > 0;)
            answer.append(block, static_cast<std::size_t>(got));
        close(server);
        return answer;
    }

    int port_;
    HttpPeer peer_{
        [this](const std::string& request) { return Pass(request); }};  // the last member: it uses the others
};
