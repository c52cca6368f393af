#include "server/HttpListener.h"

#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>

#include <algorithm>
#include <list>
#include <mutex>
#include <thread>

#include "engine/base/Log.h"

namespace kelvrax::server {
namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = beast::http;
using Socket = asio::ip::tcp::socket;
using Request = http::request<http::string_body>;

constexpr std::uint64_t LongestBody = 64 << 20;

HttpCall ToCall(Request& request) {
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

}  // namespace

// A thread for each connection: the game holds a handful of them at most.
class HttpListener::Work {
public:
    explicit Work(Handle handle)
        : handle_(std::move(handle)),
          acceptor_(io_, {asio::ip::address_v4::loopback(), 0}),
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
            Answer(connection.socket, parser.release(), error);
        }
        const std::lock_guard lock(mutex_);
        connection.over = true;
        connection.socket.shutdown(Socket::shutdown_both, error);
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
    asio::io_context io_;
    asio::ip::tcp::acceptor acceptor_;
    std::mutex handling_, mutex_;
    std::list<Connection> connections_;
    bool stop_ = false;
    std::thread thread_;
};

HttpListener::HttpListener(Handle handle) : work_(std::make_unique<Work>(std::move(handle))) {}
HttpListener::~HttpListener() = default;
int HttpListener::Port() const {
    return work_->Port();
}

}  // namespace kelvrax::server
