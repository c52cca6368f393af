// A connection over which both sides send texts whenever they like, at ws://… or, with the certificate checked,
// wss://…. It runs beside the game.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace kelvrax::engine {

class TextLink {  // an open connection, as either end sees it; from any thread
public:
    virtual ~TextLink() = default;
    virtual void Send(std::string text, std::function<void(bool sent)> done = {}) = 0;
    virtual void Close(int code, std::string reason) = 0;
};

class WebSocket {
public:
    static constexpr int NoCode = 1005, Lost = 1006;  // closed without a code, or not at all

    // On the main thread, and none after the socket is gone. `closed` comes once, also when it never opened.
    struct Callbacks {
        std::function<void()> opened;
        std::function<void(const std::string& text)> received;
        std::function<void(int code, const std::string& reason)> closed;
    };
    using Headers = std::vector<std::pair<std::string, std::string>>;

    WebSocket(const std::string& url, Headers headers, Callbacks callbacks);
    ~WebSocket();  // closes it
    WebSocket(const WebSocket&) = delete;
    WebSocket& operator=(const WebSocket&) = delete;

    bool IsOpen() const { return told_->open; }
    void Send(std::string text, std::function<void(bool sent)> done = {});  // `done` on the main thread, if at all
    void Close(int code, std::string reason) { link_->Close(code, std::move(reason)); }

private:
    struct Told : Callbacks {
        bool open = false;
    };
    std::shared_ptr<Told> told_;
    std::shared_ptr<TextLink> link_;
};

}  // namespace kelvrax::engine
