/*
 * Turns a record into an HTTP request and its outcome into one callback. Sending builds address,
 * headers and body from the route and the current user, then adds the request id and the state of
 * the player's file. Each outcome, even a failure to build, passes through the same finishing
 * step, which hands on the body or, after noting a full disk or a lost sign-in, nothing. That step
 * is skipped once the sign-in that the request began under has ended. Base URL, access token
 * action and the full-disk mark are shared by all requests.
 */
#include "net/Requests.h"

#include "data/player/CurrentUserInfoManager.h"
#include "data/player/materials/MaterialSync.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/base/Ref.h"
#include "engine/device/Device.h"
#include "engine/device/Http.h"
#include "engine/record/Json.h"
#include "framework/ServerTimeComponent.h"
#include "framework/encoding/EncodeUtility.h"
#include "framework/encoding/EncryptUtility.h"
#include "net/FormText.h"

namespace kelvrax {
namespace {

using engine::HttpRequest;
using engine::Log;

std::string baseUrl;
std::function<void()> accessTokenAction;
bool metFullDisk = false;

// Ends with the sign-in: a request that holds a Ref to it sees that the player has left.
class SignedIn : public engine::Singleton<SignedIn>, public engine::Trackable {};

// Empty values are left out, so before the sign-in there is no header for the user's parts, and a
// MemberId of 0 sends none either.
void AddHeaders(HttpRequest& request, const CurrentUserInfoManager& user) {
    const auto add = [&request](const char* name, const std::string& value) {
        if (!value.empty()) request.headers.emplace_back(name, value);
    };
    add("token", Requests::getHttpToken());
    add("channel", user.Channel);
    add("ReservedFieldMemberId", user.MemberId ? std::to_string(user.MemberId) : "");
    add("ReservedFieldVersionName", std::string(engine::Device::Version()));
    add("Area-Code", user.AreaCode);
    add("Access-Token", user.AccessToken);
}

// The same ts goes into the signature and beside it, and data travels as the very text that was
// signed: written anew with other spacing or order, it would no longer match the signature.
std::string SignedBody(const std::string& data, const CurrentUserInfoManager& user) {
    const std::int64_t ts = ServerTimeComponent::GetMillisecondTimestamp();
    return rec::ToJson(SignedData{ts, Requests::Sign(data, user.UserId, ts), data, user.Channel});
}

FormText Form(const Route& route, const rec::Type& type, const void* ask, const std::string& channel) {
    FormText form;
    if (route.sending == Encrypted)
        form.Add("encryptedInfo", EncryptUtility::Encrypt(rec::WriteJson(type, ask)));
    else
        form.Add(type, ask);
    // Decided by the record's type, not its value: a record with a channel field of its own keeps
    // it even when it is empty, and the form never gets two. With Encrypted the added channel
    // stands outside the encrypted text.
    if (!channel.empty() && !type.Find("channel")) form.Add("channel", channel);
    return form;
}

HttpRequest Build(const Route& route, const rec::Type& type, const void* ask) {
    const auto& user = CurrentUserInfoManager::Instance();
    // Prefix and path are simply joined: "/cloud" and "/object/put" give the base URL followed by
    // "/cloud/object/put", so both must bring their own slash.
    HttpRequest request{
        .url = fmt::format("{}{}{}", baseUrl, route.prefix, route.path), .method = "POST", .timeout = route.timeout};
    AddHeaders(request, user);
    if (route.sending == AsQuery) {
        FormText query;
        query.Add(type, ask);
        query.Add("a", std::to_string(DateTimeUtility::LocalTicks()));  // no cache knows this address
        request.method = "GET";
        request.url += "?" + query.Text();
    } else if (route.sending == AsJson || route.sending == Signed || route.sending == Packed) {
        // Signing and packing both start from this finished JSON. Signed wraps it as a string
        // inside a second JSON object; Packed deflates it and writes the result as Base64, still
        // under the JSON content type.
        request.body = rec::WriteJson(type, ask);
        if (route.sending == Signed) request.body = SignedBody(request.body, user);
        if (route.sending == Packed)
            request.body = EncodeUtility::ToBase64(EncodeUtility::CompressDeflate(request.body));
        request.headers.emplace_back("Content-Type", "application/json");
    } else {
        request.body = Form(route, type, ask, user.Channel).Text();
        request.headers.emplace_back("Content-Type", "application/x-www-form-urlencoded");
    }
    return request;
}

void Finish(const Route& route, const engine::HttpAnswer& answer, const std::function<void(const std::string*)>& done) {
    if (answer.Succeeded()) return done(&answer.body);
    Log::Warning("{}{} got no answer: {}", route.prefix, route.path, answer.error);
    // Every failure sets this anew, so a timeout after a 507 clears it; a success has returned
    // above and leaves it alone.
    metFullDisk = answer.status == Requests::FullDisk;
    // Runs before the caller hears of the failure, and the caller is still told afterwards.
    if (answer.status == 401 && accessTokenAction) accessTokenAction();
    done(nullptr);
}

}  // namespace

void Requests::SetBaseUrl(std::string url) {
    baseUrl = std::move(url);
}
const std::string& Requests::BaseUrl() {
    return baseUrl;
}
void Requests::SetAccessTokenAction(std::function<void()> action) {
    accessTokenAction = std::move(action);
}

void Requests::Send(const Route& route, const rec::Type& askType, const void* ask,
                    std::function<void(const std::string*)> done, const std::string& requestId) {
    // Taken before anything is sent, so the answer is measured against the sign-in that asked.
    // After a logout the Ref is empty and the answer is dropped without a log line or a change to
    // the full-disk mark.
    const engine::Ref<SignedIn> signIn = SignedIn::Instance();
    const auto finish = [route, signIn, done = std::move(done)](const engine::HttpAnswer& answer) {
        if (signIn) Finish(route, answer, done);
    };
    try {
        HttpRequest request = Build(route, askType, ask);
        if (!requestId.empty()) request.headers.emplace_back("Request-Id", requestId);
        const std::string file = MaterialSync::FileState();
        if (!file.empty()) request.headers.emplace_back("Player-File", file);
        engine::Http::Send(std::move(request), finish);
    } catch (const std::exception& error) {
        // Posted instead of called, so that done doesn't run inside Send while the caller is still
        // setting up. The text is copied because the exception is gone by the time the post runs.
        engine::MainThread::Post([finish, why = std::string(error.what())] { finish({.error = why}); });
    }
}

// True means only that the envelope could be read; its code isn't looked at here, so a refusal
// gives true as well.
bool Requests::Read(const Route& route, const std::string* answer, const rec::Type& envelopeType, void* envelope) {
    if (!answer) return false;
    try {
        rec::ReadJson(*answer, envelopeType, envelope);
        return true;
    } catch (const std::exception& error) {
        Log::Error("{}{} got an answer that can't be read: {}", route.prefix, route.path, error.what());
        return false;
    }
}

void Requests::LogRefusal(const Route& route, int code, std::string_view text) {
    Log::Warning("{} {} failed with error {}:{}", route.sending == AsQuery ? "GET" : "POST to", route.path, code, text);
}

bool Requests::MetFullDisk() {
    return metFullDisk;
}
void Requests::MeetFullDisk() {
    metFullDisk = true;
}

// Before the sign-in the token carries the time alone; the user id is added once it is known. It
// is built anew for each request because the time is part of it.
std::string Requests::getHttpToken() {
    TokenDto token{ServerTimeComponent::GetServerTimeStr(), std::nullopt};
    const std::string& userId = CurrentUserInfoManager::Instance().UserId;
    if (!userId.empty()) token.GoogleUserId = userId;
    return EncryptUtility::Encrypt(rec::ToJson(token));
}

// User "u7", data "{}" and ts 5 give the MD5 of "@u7@{}@5@". The order and the closing @ are part
// of what is hashed.
std::string Requests::Sign(std::string_view data, std::string_view userId, std::int64_t ts) {
    return EncryptUtility::CalculateMD5(fmt::format("@{}@{}@{}@", userId, data, ts));
}

}  // namespace kelvrax
