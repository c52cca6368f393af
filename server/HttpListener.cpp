#include "server/HttpListener.h"

#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>

#include <algorithm>
#include <list>
#include <mutex>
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

constexpr std::uint64_t LongestBody = 64 << 20;

HttpCall ToCall(Request request) {
    HttpCall call;
    const std::string target(request.target());
    const std::size_t question = std::min(target.find('?'), target.size());
    call.path = target.substr(0, question);
    call.query = target.substr(std::min(question + 1, target.size()));
    for (const auto& field : request) {
        std::string name(field.name_string());
        std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return std::tolower(c); });
        call.headers.insert_or_assign(std::move(name), std::string(field.value()));
    }
    call.body = std::move(request.body());
    return call;
}

// A connection that has become a web socket.
class Talk final : public engine::WebTalk<beast::tcp_stream> {
public:
    explicit Talk(Socket socket) : WebTalk(std::move(socket)) {}
    void Accept(const Request& request) {
        socket_.set_option(beast::websocket::stream_base::timeout::suggested(beast::role_type::server));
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
    Work(Handle handle, Welcome welcome)
        : handle_(std::move(handle)),
          welcome_(std::move(welcome)),
          acceptor_(io_, {asio::ip::address_v4::loopback(), 0}),
          talks_([this] { io_.run(); }),
          thread_([this] { Accept(); }) {}

    ~Work() {
        {
            const std::lock_guard lock(mutex_);
            stop_ = true;
            boost::system::error_code ignored;
            Socket wake(io_);
            wake.connect(acceptor_.local_endpoint(), ignored);  // ends the accept that waits
            for (Connection& connection : connections_) connection.socket.shutdown(Socket::shutdown_both, ignored);
        }
        thread_.join();
        for (Connection& connection : connections_) connection.thread.join();
        io_.stop();
        talks_.join();
    }

    int Port() const { return acceptor_.local_endpoint().port(); }

private:
    struct Connection {
        Socket socket;
        std::thread thread;
        bool over = false;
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
            Connection& connection = connections_.emplace_back(Connection{std::move(socket), {}});
            connection.thread = std::thread([this, &connection] { Serve(connection); });
        }
    }

    void Sweep() {
        connections_.remove_if([](Connection& connection) {
            if (connection.over) connection.thread.join();
            return connection.over;
        });
    }

    void Serve(Connection& connection) {
        beast::flat_buffer buffer;
        boost::system::error_code error;
        connection.socket.set_option(asio::ip::tcp::no_delay(true), error);
        while (!error) {
            http::request_parser<http::string_body> parser;
            parser.body_limit(LongestBody);
            http::read(connection.socket, buffer, parser, error);
            if (error) break;
            Request request = parser.release();
            if (beast::websocket::is_upgrade(request) && Stay(connection.socket, request)) break;
            Answer(connection.socket, std::move(request), error);
        }
        const std::lock_guard lock(mutex_);
        connection.over = true;
        connection.socket.shutdown(Socket::shutdown_both, error);
    }

    // False: they may not, and get an answer like everybody else.
    bool Stay(Socket& socket, const Request& request) {
        const std::scoped_lock locks(handling_, mutex_);
        const std::shared_ptr<Guest> guest = stop_ ? nullptr : welcome_(ToCall(request));
        if (!guest) return false;
        const auto talk = std::make_shared<Talk>(std::move(socket));
        guest->link_ = talk;
        talk->received = [this, guest](const std::string& text) { Tell([&] { guest->OnText(text); }); };
        talk->closed = [this, guest](int, const std::string&) { Tell([&] { guest->OnLeave(); }); };
        talk->Accept(request);
        return true;
    }

    void Tell(const std::function<void()>& what) {
        try {
            const std::lock_guard lock(handling_);
            what();
        } catch (const std::exception& failure) {
            engine::Log::Exception("The game server failed", failure);
        }
    }

    void Answer(Socket& socket, Request request, boost::system::error_code& error) {
        HttpResult result{500, ""};
        try {
            const std::lock_guard lock(handling_);
            result = handle_(ToCall(request));
        } catch (const std::exception& failure) {
            engine::Log::Exception("The game server failed", failure);
        }
        http::response<http::string_body> response{static_cast<http::status>(result.status), request.version()};
        response.set(http::field::content_type, "application/json; charset=utf-8");
        response.keep_alive(request.keep_alive());
        response.body() = std::move(result.body);
        response.prepare_payload();
        http::write(socket, response, error);
        if (!response.keep_alive()) error = http::error::end_of_stream;
    }

    Handle handle_;
    Welcome welcome_;
    asio::io_context io_;
    asio::executor_work_guard<asio::io_context::executor_type> work_ = asio::make_work_guard(io_);
    asio::ip::tcp::acceptor acceptor_;
    std::mutex handling_, mutex_;
    std::list<Connection> connections_;
    bool stop_ = false;
    std::thread talks_, thread_;
};

HttpListener::HttpListener(Handle handle, Welcome welcome)
    : work_(std::make_unique<Work>(std::move(handle), std::move(welcome))) {}
HttpListener::~HttpListener() = default;
int HttpListener::Port() const {
    return work_->Port();
}

}  // namespace kelvrax::server
