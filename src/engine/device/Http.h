// Requests over HTTP and HTTPS. They run beside the game; the answer comes back on the main thread, exactly once for
// each request, whatever happens. Connections are kept for the next request, certificates are checked.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace kelvrax::engine {

struct HttpRequest {
    std::string url;
    std::string method = "GET";
    std::string body;
    std::vector<std::pair<std::string, std::string>> headers;  // the last one of a name counts
    int timeout = 10;                                          // s
};

struct HttpAnswer {
    int status = 0;  // 0: no answer arrived
    std::string body;
    std::string error;  // why the request failed, in words
    bool Succeeded() const { return error.empty(); }
};

class Http {
public:
    static void Send(HttpRequest request, std::function<void(const HttpAnswer&)> done);
    static int Running();  // requests whose answer hasn't been handed over yet

    // What one server asks of everybody, such as a key: it goes with each request to "127.0.0.1:4711", by web socket
    // too, and to nobody else.
    static void SetHeader(const std::string& server, const std::string& name, const std::string& value);
    static std::vector<std::pair<std::string, std::string>> HeadersFor(std::string_view url);
};

}  // namespace kelvrax::engine
