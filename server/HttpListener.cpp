/*
 * Serves HTTP and web sockets on a loopback port that the system picks. One thread accepts, and
 * each connection gets a blocking thread that reads a request's head, asks how long the body may
 * be, reads it and passes the call on. A web socket that is welcomed leaves its thread for the
 * io_context, whose single thread also runs the timer that hangs up silent connections. Two
 * mutexes are shared: handling_ lets one callback of Uses run at a time, mutex_ guards the list of
 * connections and the stop flag. The accepting thread must end before the others can be joined.
 */
#include "server/HttpListener.h"

#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>

#include <algorithm>
#include <limits>
#include <list>
#include <mutex>
#include <optional>
#include <thread>

#include "engine/base/Log.h"
#include "engine/device/WebTalk.h"

namespace kelvrax::server {
namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using Socket = asio::ip::tcp::socket;
using Request = http::request<http::string_body>;

// The longest pause between two looks; LookLater takes half the patience where that is shorter.
constexpr std::chrono::milliseconds BetweenLooks{500};

// Splits the target at the first question mark: "/a?b=1" gives the path "/a" and the query "b=1".
// The body stays empty, so this also works for a request of which only the head has arrived.
template <class Body>
HttpCall HeadOf(const http::request<Body>& request) {
    HttpCall call;
    const std::string target(request.target());
    // Without a question mark find gives npos, and npos + 1 would wrap to 0 and make the whole
    // target the query. Cut to the target's size, the query comes out empty.
    const std::size_t question = std::min(target.find('?'), target.size());
    call.path = target.substr(0, question);
    call.query = target.substr(std::min(question + 1, target.size()));
    for (const auto& field : request) {
        std::string name(field.name_string());
        std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return std::tolower(c); });
        // Of a header that is sent twice, the last value counts.
        call.headers.insert_or_assign(std::move(name), std::string(field.value()));
    }
    return call;
}

// Taken by value: Answer moves its request in, while Stay passes a copy because the handshake
// still needs the request.
HttpCall ToCall(Request request) {
    HttpCall call = HeadOf(request);
    call.body = std::move(request.body());
    return call;
}

// A connection that has become a web socket.
class Talk final : public engine::WebTalk<beast::tcp_stream> {
public:
    explicit Talk(Socket socket) : WebTalk(std::move(socket)) {}
    void Accept(const Request& request) {
        socket_.set_option(beast::websocket::stream_base::timeout::suggested(beast::role_type::server));
        // The handler holds a shared pointer, so the talk outlives Stay while the handshake is
        // under way. It runs on the thread of io_.
        socket_.async_accept(request, [self = std::static_pointer_cast<Talk>(shared_from_this())](Error error) {
            if (error)
                self->End(error);
            else
                self->Begin();
        });
    }
};

}  // namespace

// A thread for each connection: the game holds a handful of them at most. Web sockets share one.
class HttpListener::Work {
public:
    // Port 0 lets the system choose, so host_ can only be put together once acceptor_ is bound.
    // The threads start in the body, when every member they use exists.
    Work(Uses uses, Limits limits)
        : uses_(std::move(uses)),
          limits_(limits),
          acceptor_(io_, {asio::ip::address_v4::loopback(), 0}),
          host_("127.0.0.1:" + std::to_string(Port())) {
        LookLater();
        talks_ = std::thread([this] { io_.run(); });
        thread_ = std::thread([this] { Accept(); });
    }

    // stop_ is set under mutex_, which Accept takes after each accept: a new connection is either
    // in the list already and shut down here, or Accept sees stop_ and returns. Once that thread
    // is joined the list no longer changes.
    ~Work() {
        {
            const std::lock_guard lock(mutex_);
            stop_ = true;
            boost::system::error_code ignored;
            ::shutdown(acceptor_.native_handle(), SHUT_RDWR);  // ends the accept that waits, also behind a firewall
            for (Connection& connection : connections_) connection.socket.shutdown(Socket::shutdown_both, ignored);
        }
        thread_.join();
        // Joined without mutex_, as Serve takes it on its way out and would wait forever.
        for (Connection& connection : connections_) connection.thread.join();
        io_.stop();
        talks_.join();
    }

    int Port() const { return acceptor_.local_endpoint().port(); }

private:
    using Clock = std::chrono::steady_clock;
    // Its state is guarded by mutex_. leaving means that it was hung up on and no longer counts
    // against the limit; over means that Serve is done and Sweep may join the thread.
    struct Connection {
        Socket socket;
        std::thread thread;
        bool leaving = false, over = false;
        bool known = false;                        // it has sent a request that was admitted
        std::optional<Clock::time_point> waiting;  // for a request, since then
    };

    void Accept() {
        while (true) {
            Socket socket(io_);
            boost::system::error_code error;
            acceptor_.accept(socket, error);
            const std::lock_guard lock(mutex_);
            if (stop_) return;
            if (error) continue;
            Sweep();
            // When every place is held by a connection that is known, the new socket is closed as
            // it goes out of scope.
            if (Staying() >= limits_.connections && !MakeRoom()) continue;
            Connection& connection = connections_.emplace_back(Connection{std::move(socket), {}});
            connection.waiting = Clock::now();
            // The thread keeps a reference, which stays valid because a std::list doesn't move its
            // elements. mutex_ is held until the thread is assigned, so Sweep can't meet a
            // half-made connection.
            connection.thread = std::thread([this, &connection] { Serve(connection); });
        }
    }

    // Those that were hung up on are gone in a moment.
    std::size_t Staying() const {
        return static_cast<std::size_t>(
            std::ranges::count_if(connections_, [](const Connection& one) { return !one.leaving; }));
    }

    // Strangers can't keep the game out: who came first and has sent no proper request yet goes.
    bool MakeRoom() {
        const auto stranger =
            std::ranges::find_if(connections_, [](const Connection& one) { return !one.known && !one.leaving; });
        if (stranger == connections_.end()) return false;
        HangUp(*stranger);
        return true;
    }

    // Needs mutex_. It doesn't remove the connection, whose thread still uses the socket: that
    // thread sees its read fail and marks itself over.
    void HangUp(Connection& connection) {
        boost::system::error_code ignored;
        connection.socket.shutdown(Socket::shutdown_both, ignored);  // what it waits for ends at once
        connection.leaving = true;
    }

    // Sets the timer for one look, and each look sets it again. With a patience of 100 ms it looks
    // every 50 ms, with 30 s every 500 ms.
    void LookLater() {
        timer_.expires_after(std::min(BetweenLooks, limits_.patience / 2));
        timer_.async_wait([this](boost::system::error_code error) {
            if (error) return;
            HangUpSilent();
            if (uses_.look) Tell(uses_.look);
            LookLater();
        });
    }

    // waiting is empty while a request is being handled and once a web socket has taken over, so
    // neither a slow answer nor a quiet talk is hung up on here.
    void HangUpSilent() {
        const std::lock_guard lock(mutex_);
        for (Connection& connection : connections_)
            if (connection.waiting && Clock::now() - *connection.waiting > limits_.patience) HangUp(connection);
    }

    // Needs mutex_. Serve sets over while it holds the same mutex and takes no lock afterwards, so
    // the join is short and can't deadlock.
    void Sweep() {
        connections_.remove_if([](Connection& connection) {
            if (connection.over) connection.thread.join();
            return connection.over;
        });
    }

    void Serve(Connection& connection) {
        // Outlives the single request, as a read may already have fetched the start of the next
        // one.
        beast::flat_buffer buffer;
        boost::system::error_code error;
        connection.socket.set_option(asio::ip::tcp::no_delay(true), error);
        while (!error) {
            std::optional<Request> request = Receive(connection, buffer, error);
            if (!request) break;
            if (beast::websocket::is_upgrade(*request) && Stay(connection.socket, *request)) break;
            Answer(connection.socket, std::move(*request), error);
        }
        const std::lock_guard lock(mutex_);
        connection.over = true;
        connection.socket.shutdown(Socket::shutdown_both, error);
    }

    // None: it didn't arrive, or comes from somebody who isn't let in.
    std::optional<Request> Receive(Connection& connection, beast::flat_buffer& buffer,
                                   boost::system::error_code& error) {
        http::request_parser<http::string_body> parser;
        parser.body_limit(std::numeric_limits<std::uint64_t>::max());  // how much is allowed depends on its head
        // Counts from here until the whole body is in, so a request that trickles in runs out of
        // patience too.
        SetWaiting(connection, Clock::now());
        http::read_header(connection.socket, buffer, parser, error);
        if (error) return {};
        const std::size_t most = LongestBody(HeadOf(parser.get()));
        // A body without a stated length counts as 0 here and is stopped by the parser's limit
        // while it is read. With 1000 bytes allowed, a stated 1001 is refused before any of it is
        // awaited.
        if (most == 0 || parser.content_length().value_or(0) > most) {
            Refuse(connection.socket, most == 0 ? http::status::forbidden : http::status::payload_too_large);
            return {};
        }
        parser.body_limit(most);
        http::read(connection.socket, buffer, parser, error);
        if (error) return {};
        SetWaiting(connection, {});
        return parser.release();
    }

    // An empty time means that a whole request was admitted and has arrived, which makes the
    // connection known for good.
    void SetWaiting(Connection& connection, std::optional<Clock::time_point> since) {
        const std::lock_guard lock(mutex_);
        connection.waiting = since;
        connection.known = connection.known || !since;
    }

    // A page of a browser names itself as the origin, and where another name leads to this machine, that name as host.
    std::size_t LongestBody(const HttpCall& head) {
        // The host must match to the letter, so "localhost" with the right port is refused as
        // well. If admit throws, Tell swallows it and most stays 0, which also refuses.
        if (head.Header("host") != host_ || head.headers.contains("origin")) return 0;
        std::size_t most = 0;
        Tell([&] { most = uses_.admit(head); });
        return most;
    }

    static void Refuse(Socket& socket, http::status status) {
        http::response<http::empty_body> response{status, 11};
        // The body was never read, and its bytes would pass for the next request if the connection
        // went on.
        response.keep_alive(false);
        response.prepare_payload();
        boost::system::error_code ignored;
        http::write(socket, response, ignored);
    }

    // False: they may not, and get an answer like everybody else.
    bool Stay(Socket& socket, const Request& request) {
        // handling_ because welcome is a callback like the others, mutex_ because the socket is
        // moved away while HangUp or the destructor might use it. scoped_lock takes both without a
        // deadlock.
        const std::scoped_lock locks(handling_, mutex_);
        const std::shared_ptr<Guest> guest = stop_ ? nullptr : uses_.welcome(ToCall(request));
        if (!guest) return false;
        const auto talk = std::make_shared<Talk>(std::move(socket));
        // The talk owns the guest through its two callbacks, and the guest points back weakly, so
        // they don't keep each other alive. All this is set before Accept, after which the other
        // thread may call.
        guest->link_ = talk;
        talk->received = [this, guest](const std::string& text) { Tell([&] { guest->OnText(text); }); };
        talk->closed = [this, guest](int, const std::string&) { Tell([&] { guest->OnLeave(); }); };
        talk->Accept(request);
        return true;
    }

    // Mustn't be called with handling_ held, as the mutex isn't recursive. Failures end in the
    // log, so the caller has to tell from its own variables whether what ran through.
    void Tell(const std::function<void()>& what) {
        try {
            const std::lock_guard lock(handling_);
            what();
        } catch (const std::exception& failure) {
            engine::Log::Exception("The game server failed", failure);
        }
    }

    void Answer(Socket& socket, Request request, boost::system::error_code& error) {
        // Stands if the handler throws, so the client gets a 500 instead of silence.
        HttpResult result{500, ""};
        // Read now, since the request is moved into the handler's call below.
        const bool goesOn = request.keep_alive();
        const unsigned version = request.version();
        try {
            const std::lock_guard lock(handling_);
            result = uses_.handle(ToCall(std::move(request)));
        } catch (const std::exception& failure) {
            engine::Log::Exception("The game server failed", failure);
        }
        http::response<http::string_body> response{static_cast<http::status>(result.status), version};
        response.set(http::field::content_type, "application/json; charset=utf-8");
        response.keep_alive(goesOn);
        response.body() = std::move(result.body);
        response.prepare_payload();
        http::write(socket, response, error);
        // A planned end is reported as an error too, which is what stops the loop in Serve.
        if (!response.keep_alive()) error = http::error::end_of_stream;
    }

    const Uses uses_;
    const Limits limits_;
    // Declared before the acceptor, the timer and the connections, so it is destroyed after them:
    // their sockets belong to it.
    asio::io_context io_;
    // Keeps run() from returning while no web socket or timer has anything to do.
    asio::executor_work_guard<asio::io_context::executor_type> work_ = asio::make_work_guard(io_);
    asio::ip::tcp::acceptor acceptor_;
    const std::string host_;
    asio::steady_timer timer_{io_};
    std::mutex handling_, mutex_;
    std::list<Connection> connections_;
    bool stop_ = false;
    std::thread talks_, thread_;
};

HttpListener::HttpListener(Uses uses) : HttpListener(std::move(uses), Limits()) {}
HttpListener::HttpListener(Uses uses, Limits limits) : work_(std::make_unique<Work>(std::move(uses), limits)) {}
HttpListener::~HttpListener() = default;
int HttpListener::Port() const {
    return work_->Port();
}

}  // namespace kelvrax::server
