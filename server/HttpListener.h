// Takes requests on a port of this machine that nobody can reach from outside, and hands them on one at a time. Other
// programs and web pages of this machine can reach it: they are turned away before they have said much.
#pragma once

#include <chrono>
#include <functional>
#include <map>
#include <memory>
#include <string>

#include "engine/device/WebSocket.h"

namespace kelvrax::server {

struct HttpCall {
    std::string path, query;
    std::map<std::string, std::string> headers;  // names in lower case
    std::string body;

    const std::string& Header(const std::string& name) const {
        static const std::string none;
        const auto found = headers.find(name);
        return found == headers.end() ? none : found->second;
    }
};

struct HttpResult {
    int status = 200;
    std::string body;
};

// Somebody who stays connected, to send texts and to get some.
class Guest {
public:
    virtual ~Guest() = default;
    virtual void OnText(const std::string& text) = 0;
    virtual void OnLeave() = 0;
    void Send(std::string text) const {
        if (const auto link = link_.lock()) link->Send(std::move(text));
    }

private:
    friend class HttpListener;
    std::weak_ptr<engine::TextLink> link_;
};

class HttpListener {
public:
    struct Limits {
        std::size_t connections = 32;
        std::chrono::milliseconds patience{30'000};  // for a request to arrive; also between two of them
    };
    // On threads of the listener, but never two of them, or of the guests' functions, at once.
    struct Uses {
        std::function<std::size_t(const HttpCall& head)> admit;  // how many bytes may follow; none: nobody we know
        std::function<HttpResult(const HttpCall&)> handle;
        std::function<std::shared_ptr<Guest>(const HttpCall&)> welcome;  // none: they may not stay
        std::function<void()> look = {};                                 // now and then
    };

    explicit HttpListener(Uses uses);  // throws when no port can be had
    HttpListener(Uses uses, Limits limits);
    ~HttpListener();
    HttpListener(const HttpListener&) = delete;
    HttpListener& operator=(const HttpListener&) = delete;
    int Port() const;

private:
    class Work;
    std::unique_ptr<Work> work_;
};

}  // namespace kelvrax::server
