#include "engine/device/Http.h"

#include <curl/curl.h>

#include <atomic>
#include <map>
#include <thread>

#include "engine/base/MainThread.h"

namespace kelvrax::engine {
namespace {

constexpr std::size_t LargestAnswer = 20 << 20;
constexpr long MostConnections = 16;  // to one server; further requests wait for their turn
std::atomic<int> running = 0;

std::map<std::string, std::map<std::string, std::string>, std::less<>>& HeadersByServer() {
    static std::map<std::string, std::map<std::string, std::string>, std::less<>> headers;
    return headers;
}

struct Transfer {
    HttpRequest request;
    std::function<void(const HttpAnswer&)> done;
    HttpAnswer answer;
    std::unique_ptr<CURL, void (*)(CURL*)> handle{curl_easy_init(), curl_easy_cleanup};
    std::unique_ptr<curl_slist, void (*)(curl_slist*)> headers{nullptr, curl_slist_free_all};
    char error[CURL_ERROR_SIZE] = "";

    void Prepare();
    void Finish(CURLcode result);
    static std::size_t Receive(const char* data, std::size_t, std::size_t size, void* transfer);
};

std::size_t Transfer::Receive(const char* data, std::size_t, std::size_t size, void* transfer) {
    std::string& body = static_cast<Transfer*>(transfer)->answer.body;
    if (body.size() + size > LargestAnswer) return 0;  // ends the transfer
    body.append(data, size);
    return size;
}

void Transfer::Prepare() {
    CURL* curl = handle.get();
    const auto set = [curl](CURLoption option, auto value) { curl_easy_setopt(curl, option, value); };
    set(CURLOPT_URL, request.url.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, 5L);
    set(CURLOPT_NOPROXY, "127.0.0.1,localhost");
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_TIMEOUT, static_cast<long>(request.timeout));
    set(CURLOPT_ACCEPT_ENCODING, "");
    set(CURLOPT_ERRORBUFFER, error);
    set(CURLOPT_PRIVATE, this);
    set(CURLOPT_WRITEFUNCTION, &Receive);
    set(CURLOPT_WRITEDATA, this);
    if (request.method == "POST") {
        set(CURLOPT_POST, 1L);
        set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
        set(CURLOPT_POSTFIELDS, request.body.c_str());
    } else {
        set(CURLOPT_CUSTOMREQUEST, request.method.c_str());
    }
    std::map<std::string, std::string> byName;
    for (const auto& [name, value] : request.headers) byName[name] = value;
    byName.emplace("Expect", "");  // else curl waits for a permission before it sends a long body
    for (const auto& [name, value] : byName) {
        headers.reset(curl_slist_append(headers.release(),
                                        fmt::format("{}:{}{}", name, value.empty() ? "" : " ", value).c_str()));
    }
    set(CURLOPT_HTTPHEADER, headers.get());
}

void Transfer::Finish(CURLcode result) {
    long status = 0;
    curl_easy_getinfo(handle.get(), CURLINFO_RESPONSE_CODE, &status);
    answer.status = static_cast<int>(status);
    if (result == CURLE_WRITE_ERROR)
        answer.error = "the answer is too long";
    else if (result != CURLE_OK)
        answer.error = error[0] ? error : curl_easy_strerror(result);
    else if (status >= 400)
        answer.error = fmt::format("status {}", status);
}

// One thread for all transfers: the game's frames neither wait for them nor slow them down.
class Worker {
public:
    Worker() : thread_([this] { Run(); }) {}
    ~Worker() {
        stop_ = true;
        curl_multi_wakeup(multi_);
        thread_.join();
        for (const auto& [curl, transfer] : running_) curl_multi_remove_handle(multi_, curl);
        running_.clear();
        curl_multi_cleanup(multi_);
    }

    void Add(std::unique_ptr<Transfer> transfer) {
        {
            const std::lock_guard lock(mutex_);
            added_.push_back(std::move(transfer));
        }
        curl_multi_wakeup(multi_);
    }

private:
    void Run() {
        curl_multi_setopt(multi_, CURLMOPT_MAX_HOST_CONNECTIONS, MostConnections);
        while (!stop_) {
            Begin();
            int active = 0;
            curl_multi_perform(multi_, &active);
            int left = 0;
            while (const CURLMsg* message = curl_multi_info_read(multi_, &left)) {
                if (message->msg == CURLMSG_DONE) End(message->easy_handle, message->data.result);
            }
            curl_multi_poll(multi_, nullptr, 0, 1000, nullptr);
        }
    }

    void Begin() {
        std::vector<std::unique_ptr<Transfer>> added;
        {
            const std::lock_guard lock(mutex_);
            added.swap(added_);
        }
        for (auto& transfer : added) {
            transfer->Prepare();
            CURL* curl = transfer->handle.get();
            running_.emplace(curl, std::move(transfer));
            curl_multi_add_handle(multi_, curl);
        }
    }

    void End(CURL* curl, CURLcode result) {
        curl_multi_remove_handle(multi_, curl);
        const std::shared_ptr<Transfer> transfer = std::move(running_.extract(curl).mapped());
        transfer->Finish(result);
        MainThread::Post([transfer] {
            --running;
            if (transfer->done) transfer->done(transfer->answer);
        });
    }

    CURLM* multi_ = curl_multi_init();
    std::map<CURL*, std::unique_ptr<Transfer>> running_;
    std::mutex mutex_;
    std::vector<std::unique_ptr<Transfer>> added_;
    std::atomic<bool> stop_ = false;
    std::thread thread_;  // the last member: it uses the others
};

}  // namespace

void Http::Send(HttpRequest request, std::function<void(const HttpAnswer&)> done) {
    static Worker worker;
    ++running;
    auto transfer = std::make_unique<Transfer>();
    transfer->request = std::move(request);
    for (auto& header : HeadersFor(transfer->request.url)) transfer->request.headers.push_back(std::move(header));
    transfer->done = std::move(done);
    worker.Add(std::move(transfer));
}

int Http::Running() {
    return running;
}

void Http::SetHeader(const std::string& server, const std::string& name, const std::string& value) {
    HeadersByServer()[server][name] = value;
}

std::vector<std::pair<std::string, std::string>> Http::HeadersFor(std::string_view url) {
    const std::size_t scheme = url.find("://");
    if (scheme != url.npos) url.remove_prefix(scheme + 3);
    const auto found = HeadersByServer().find(url.substr(0, url.find_first_of("/?#")));
    if (found == HeadersByServer().end()) return {};
    return {found->second.begin(), found->second.end()};
}

}  // namespace kelvrax::engine
