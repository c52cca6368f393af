// Takes requests on a port of this machine that nobody else can reach from outside, and hands them on one at a time.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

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

class HttpListener {
public:
    using Handle = std::function<HttpResult(const HttpCall&)>;  // on a thread of the listener, never twice at once

    explicit HttpListener(Handle handle);  // throws when no port can be had
    ~HttpListener();
    HttpListener(const HttpListener&) = delete;
    HttpListener& operator=(const HttpListener&) = delete;
    int Port() const;

private:
    class Work;
    std::unique_ptr<Work> work_;
};

}  // namespace kelvrax::server
