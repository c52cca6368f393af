// 1,000 requests to the game server, one after another and each encrypted or signed anew, against the same bytes sent
// with bare libcurl over one connection.
#include <curl/curl.h>

#include <thread>

#include "Compare.h"
#include "data/player/materials/MaterialGrantApi.h"
#include "data/player/materials/MaterialRemoteApi.h"
#include "engine/record/Json.h"
#include "framework/ServerTimeComponent.h"
#include "framework/encoding/EncryptUtility.h"
#include "net/FormText.h"
#include "tests/TestServer.h"

using namespace kelvrax;

namespace {

constexpr int Count = 1000;

template <class Ask, class Answer>
void SendAll(const Endpoint<Ask, Answer>& endpoint, const Ask& ask) {
    for (int i = 0; i < Count; ++i) {
        bool answered = false;
        endpoint.Send(ask, [&](const Reply<Answer>& reply) { answered = reply.Code() == 0; });
        while (!answered) {
            engine::MainThread::Run();
            std::this_thread::yield();
        }
    }
}

class BareCurl {
public:
    BareCurl(const Route& route, const std::string& body, const char* contentType) : body_(body) {
        const auto& user = CurrentUserInfoManager::Instance();
        const std::string token =
            EncryptUtility::Encrypt(rec::ToJson(TokenDto{ServerTimeComponent::GetServerTimeStr(), user.UserId}));
        for (const std::string& header :
             {"token: " + token, "channel: " + user.Channel, "Access-Token: " + user.AccessToken,
              "Content-Type: " + std::string(contentType), std::string("Expect:")}) {
            headers_ = curl_slist_append(headers_, header.c_str());
        }
        curl_easy_setopt(curl_, CURLOPT_URL,
                         fmt::format("{}{}{}", Requests::BaseUrl(), route.prefix, route.path).c_str());
        curl_easy_setopt(curl_, CURLOPT_POSTFIELDS, body_.c_str());
        curl_easy_setopt(curl_, CURLOPT_HTTPHEADER, headers_);
        curl_easy_setopt(
            curl_, CURLOPT_WRITEFUNCTION, +[](char*, std::size_t, std::size_t size, void*) { return size; });
    }
    ~BareCurl() {
        curl_easy_cleanup(curl_);
        curl_slist_free_all(headers_);
    }
    void SendAll() {
        for (int i = 0; i < Count; ++i)
            if (curl_easy_perform(curl_) != CURLE_OK) throw std::runtime_error("no answer");
    }

private:
    CURL* curl_ = curl_easy_init();
    curl_slist* headers_ = nullptr;
    std::string body_;
};

}  // namespace

int main() {
    const TestServer server;
    TestServer::SignIn("ann");

    // Both are changes that the server already knows: it doesn't write to the disk.
    const GrantAdTiacketDailyAutoReq tickets{10, "order"};
    FormText form;
    form.Add("encryptedInfo", EncryptUtility::Encrypt(rec::ToJson(tickets)));
    form.Add("channel", "7");
    BareCurl bareForm(MaterialRemoteApi::GetAdventurePrivilegeDailyTickets, form.Text(),
                      "application/x-www-form-urlencoded");
    Compare(
        "1,000 encrypted requests", 3, [&] { SendAll(MaterialRemoteApi::GetAdventurePrivilegeDailyTickets, tickets); },
        [&] { bareForm.SendAll(); });

    AssetChangeHisDto change;
    change.assetCode = "mt.1001";
    change.uniqueCode = "once";
    const std::string data = rec::ToJson(change);
    BareCurl bareJson(MaterialRemoteApi::ChangeMaterials,
                      rec::ToJson(SignedData{1, Requests::Sign(data, "ann", 1), data, "7"}), "application/json");
    Compare(
        "1,000 signed requests", 3, [&] { SendAll(MaterialRemoteApi::ChangeMaterials, change); },
        [&] { bareJson.SendAll(); });
}
