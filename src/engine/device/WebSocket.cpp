/*
 * Opens web sockets on one network thread and brings what happens there to the main thread. A Link
 * goes through Connect, Reach, Protect and Greet, each started by the completion of the one
 * before, and then hands over to WebTalk::Begin. Start wires its callbacks to MainThread::Post and
 * to a weak pointer to the socket's Told, so a destroyed WebSocket hears nothing more. The
 * handlers hold the Link by shared pointer, which lets it finish its work after the WebSocket is
 * gone.
 */
#include "engine/device/WebSocket.h"

#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl/host_name_verification.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket/ssl.hpp>

#include <stdexcept>
#include <thread>

#include "engine/base/MainThread.h"
#include "engine/device/Http.h"
#include "engine/device/WebTalk.h"

namespace kelvrax::engine {
namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
using Plain = beast::tcp_stream;
using Secure = beast::ssl_stream<beast::tcp_stream>;

// Covers the TCP connection and the TLS handshake together, but not the name lookup: Reach sets
// the deadline once and Greet lifts it.
constexpr std::chrono::seconds ConnectTimeout{10};

// Splits a URL into what the handshakes need. A server part "host:81" gives port 81, while "host"
// alone gives 443 or 80 by the scheme. The target always begins with a slash: nothing after the
// server gives "/", and "?a=b" gives "/?a=b".
struct Address {
    bool secure = false;
    std::string host, port, target;

    explicit Address(const std::string& url) : secure(url.starts_with("wss://")) {
        if (!secure && !url.starts_with("ws://")) throw std::invalid_argument("no web socket's address: " + url);
        const std::size_t begin = url.find("//") + 2, end = std::min(url.find_first_of("/?", begin), url.size());
        const std::string server = url.substr(begin, end - begin);
        const std::size_t colon = std::min(server.rfind(':'), server.size());
        host = server.substr(0, colon);
        port = colon < server.size() ? server.substr(colon + 1) : secure ? "443" : "80";
        target = end < url.size() && url[end] == '/' ? url.substr(end) : "/" + url.substr(end);
    }
};

// One thread for all sockets.
class Network {
public:
    static asio::io_context& Io() {
        static Network network;
        return network.io_;
    }
    static asio::ssl::context& Trust() {
        static asio::ssl::context trust = [] {
            asio::ssl::context context(asio::ssl::context::tls_client);
            context.set_default_verify_paths();
            context.set_verify_mode(asio::ssl::verify_peer);
            return context;
        }();
        return trust;
    }

private:
    Network() : thread_([this] { io_.run(); }) {}
    ~Network() {
        io_.stop();
        thread_.join();
    }
    asio::io_context io_;
    // Without this guard run() would return as soon as there is nothing to do, and later sockets
    // would have no thread.
    asio::executor_work_guard<asio::io_context::executor_type> work_ = asio::make_work_guard(io_);
    // Declared last because the thread starts at once and needs io_ and work_ to exist already.
    std::thread thread_;
};

template <class Stream>
class Link final : public WebTalk<Stream> {
    using typename WebTalk<Stream>::Error;
    using WebTalk<Stream>::socket_;

public:
    template <class... A>
    Link(Address address, WebSocket::Headers headers, A&... trust)
        : WebTalk<Stream>(Network::Io(), trust...),
          address_(std::move(address)),
          headers_(std::move(headers)),
          resolver_(Network::Io()) {}

    std::function<void()> opened;

    void Connect() {
        resolver_.async_resolve(address_.host, address_.port, [self = Self()](Error error, Places places) {
            if (self->GoesOn(error)) self->Reach(places);
        });
    }

private:
    using Places = asio::ip::tcp::resolver::results_type;

    std::shared_ptr<Link> Self() { return std::static_pointer_cast<Link>(this->shared_from_this()); }

    // Not when the last step failed, nor when somebody has closed the socket meanwhile.
    bool GoesOn(Error error) {
        // End marks the talk as over, so after an error the line below gives false as well.
        if (error) this->End(WebSocket::Lost, error.message());
        return !this->Over();
    }

    void Reach(const Places& places) {
        // The lowest layer is the TCP stream, in plain and secure sockets alike.
        beast::get_lowest_layer(socket_).expires_after(ConnectTimeout);
        beast::get_lowest_layer(socket_).async_connect(places, [self = Self()](Error error, const auto&) {
            if (self->GoesOn(error)) self->Protect();
        });
    }

    void Protect() {
        if constexpr (std::is_same_v<Stream, Secure>) {
            Secure& stream = socket_.next_layer();
            // Tells the server which host is meant, so that one with several can choose the
            // fitting certificate. It has to be set before the handshake.
            SSL_set_tlsext_host_name(stream.native_handle(), address_.host.c_str());
            stream.set_verify_callback(asio::ssl::host_name_verification(address_.host));
            stream.async_handshake(asio::ssl::stream_base::client, [self = Self()](Error error) {
                if (self->GoesOn(error)) self->Greet();
            });
        } else {
            Greet();
        }
    }

    void Greet() {
        beast::get_lowest_layer(socket_).expires_never();  // from here on the socket minds the time itself
        socket_.set_option(beast::websocket::stream_base::timeout::suggested(beast::role_type::client));
        socket_.set_option(
            beast::websocket::stream_base::decorator([headers = headers_](beast::websocket::request_type& request) {
                for (const auto& [name, value] : headers) request.set(name, value);
            }));
        socket_.async_handshake(address_.host + ":" + address_.port, address_.target, [self = Self()](Error error) {
            if (!self->GoesOn(error)) return;
            // This goes out before Begin starts to read, so it is posted ahead of the first text.
            self->opened();
            self->Begin();
        });
    }

    Address address_;
    WebSocket::Headers headers_;
    asio::ip::tcp::resolver resolver_;
};

template <class L, class T>
std::shared_ptr<TextLink> Start(std::shared_ptr<L> link, const std::weak_ptr<T>& told) {
    // Runs `what` on the main thread with the Told, if that still exists when its turn comes. The
    // lock is taken there and not here, as the socket may be destroyed in between.
    const auto tell = [told](auto what) {
        MainThread::Post([told, what] {
            if (const std::shared_ptr<T> to = told.lock()) what(*to);
        });
    };
    link->opened = [tell] {
        tell([](T& to) {
            to.open = true;
            if (to.opened) to.opened();
        });
    };
    link->received = [tell](const std::string& text) {
        tell([text](T& to) {
            if (to.received) to.received(text);
        });
    };
    link->closed = [tell](int code, const std::string& reason) {
        tell([code, reason](T& to) {
            to.open = false;
            if (to.closed) to.closed(code, reason);
        });
    };
    link->Connect();
    return link;
}

}  // namespace

WebSocket::WebSocket(const std::string& url, Headers headers, Callbacks callbacks)
    : told_(std::make_shared<Told>(Told{std::move(callbacks)})) {
    const Address address(url);
    // These follow the caller's own, and Greet applies them with set(), so where a name occurs
    // twice the later value replaces the earlier.
    for (auto& header : Http::HeadersFor(url)) headers.push_back(std::move(header));
    const std::weak_ptr<Told> told = told_;
    if (address.secure)
        link_ = Start(std::make_shared<Link<Secure>>(address, std::move(headers), Network::Trust()), told);
    else
        link_ = Start(std::make_shared<Link<Plain>>(address, std::move(headers)), told);
}

WebSocket::~WebSocket() {
    link_->Close(1000, "");
}

void WebSocket::Send(std::string text, std::function<void(bool)> done) {
    // Unlike the callbacks, `done` isn't bound to told_, so it may still run after this WebSocket
    // is destroyed; what it captures has to live long enough.
    link_->Send(std::move(text), [done = std::move(done)](bool sent) {
        if (done) MainThread::Post([done, sent] { done(sent); });
    });
}

}  // namespace kelvrax::engine
