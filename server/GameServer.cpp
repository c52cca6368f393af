#include "server/GameServer.h"

#include <rapidjson/document.h>

#include "data/player/materials/MaterialRemoteApi.h"
#include "engine/app/Registry.h"
#include "engine/base/Clock.h"
#include "engine/base/Deployment.h"
#include "engine/base/Log.h"
#include "engine/device/Http.h"
#include "framework/encoding/EncodeUtility.h"
#include "framework/encoding/EncryptUtility.h"
#include "net/FormText.h"
#include "server/Assets.h"
#include "server/Members.h"
#include "server/Restored.h"
#include "server/Serve.h"

namespace kelvrax::server {
namespace {

using engine::Log;
using Fields = std::map<std::string, std::string>;

constexpr const char *KeyHeader = "game-key", *Answered = "answered";
const Restored answered(Answered);
constexpr int BadRequest = 400, Forbidden = 403, NotThere = 404;  // codes of the envelope

std::string Envelope(int code, const std::string& message, const std::string& data) {
    return fmt::format(R"({{"code":{},"message":{},"data":{}}})", code, rec::ToJson(message),
                       data.empty() ? "null" : data);
}

std::string Decrypted(const std::string& text) {
    try {
        return EncryptUtility::Decrypt(text);
    } catch (const std::exception&) {
        throw Refusal(BadRequest, "The encryption is wrong");
    }
}

void AddMembers(const std::string& json, Fields& fields) {
    rapidjson::Document document;
    document.Parse<rapidjson::kParseIterativeFlag>(json.c_str());  // however deep it goes
    if (!document.IsObject()) return;
    for (const auto& member : document.GetObject()) {
        if (member.value.IsString())
            fields[member.name.GetString()] = member.value.GetString();
        else if (member.value.IsInt64())
            fields[member.name.GetString()] = std::to_string(member.value.GetInt64());
    }
}

// All that the request says by name, however it was sent.
Fields FieldsOf(const HttpCall& call) {
    Fields fields = FormText::Read(call.query);
    if (call.Header("content-type") == "application/json") {
        AddMembers(call.body, fields);
    } else {
        fields.merge(FormText::Read(call.body));
        if (const auto record = fields.find("encryptedInfo"); record != fields.end())
            AddMembers(Decrypted(record->second), fields);
    }
    return fields;
}

std::string CheckedData(const std::string& body, const Member& member) {
    const auto sent = rec::FromJson<SignedData>(body);
    if (Requests::Sign(sent.data, member.userId, sent.ts) != sent.sign)
        throw Refusal(Forbidden, "The signature is wrong");
    return sent.data;
}

std::string Unpacked(const std::string& body) {
    try {
        return EncodeUtility::DecompressDeflate(EncodeUtility::FromBase64(body));
    } catch (const std::exception&) {
        throw Refusal(BadRequest, "The compression is wrong");
    }
}

Asked AskedIn(const HttpCall& call, Sending sending, const Fields& fields, const Member& member) {
    switch (sending) {
        case AsForm:
            return {call.body, true};
        case AsQuery:
            return {call.query, true};
        case AsJson:
            return {call.body};
        case Signed:
            return {CheckedData(call.body, member)};
        case Packed:
            return {Unpacked(call.body)};
        case Encrypted:
            break;
    }
    const auto record = fields.find("encryptedInfo");
    if (record == fields.end()) throw Refusal(BadRequest, "There is no encryptedInfo");
    return {Decrypted(record->second)};
}

// Who has the access token must also be who the request says it comes from.
bool IsFrom(const Member& member, const HttpCall& call) {
    const std::string& token = call.Header("token");
    return token.empty() || rec::FromJson<TokenDto>(Decrypted(token)).GoogleUserId == member.userId;
}

// Before anything is given or taken.
void HearOfFile(Caller& caller, const std::string& state) {
    const Route& tell = MaterialRemoteApi::TellFile;
    if (!state.empty())
        engine::Registry<Service>::Find(std::string(tell.prefix).append(tell.path))->answer(caller, {state});
}

// A request with an id of its own may come again when its answer was lost on the way.
std::string AnswerOnce(const Service& service, Caller& caller, const Asked& asked, const std::string& requestId) {
    if (requestId.empty()) return service.answer(caller, asked);
    if (caller.Has(Answered, requestId)) return caller.Load<std::string>(Answered, requestId);
    const std::string answer = service.answer(caller, asked);
    caller.Store(Answered, answer, requestId);
    return answer;
}

}  // namespace

GameServer::GameServer(const std::filesystem::path& stateFile)
    : state_(stateFile, engine::Deployment::Text("DatabasePassword")),
      key_(NewToken()),
      listener_({.admit = [this](const HttpCall& head) { return LongestBody(head); },
                 .handle = [this](const HttpCall& call) { return Handle(call); },
                 .welcome = [this](const HttpCall& call) { return chat_.Enter(call); },
                 .look = [this] { chat_.LookAround(); }}) {
    engine::Http::SetHeader("127.0.0.1:" + std::to_string(listener_.Port()), KeyHeader, key_);
}

DateTime GameServer::Now() const {
    return DateTime(std::chrono::milliseconds(engine::Clock::UtcMilliseconds() + ahead_));
}

void GameServer::SetTime(DateTime time) {
    ahead_ = time.time_since_epoch().count() - engine::Clock::UtcMilliseconds();
}

std::size_t GameServer::LongestBody(const HttpCall& head) {
    if (head.Header(KeyHeader) != key_) return 0;
    const bool signedIn = Members(state_).Find(head.Header("access-token")).id != 0;
    return signedIn ? 64 << 20 : 1 << 20;
}

HttpResult GameServer::Handle(const HttpCall& call) {
    if (call.path == "/gameApi/servertime/getnowtime")
        return {200, DateTimeUtility::Format(Now())};  // the one answer without an envelope
    const Service* service = engine::Registry<Service>::Find(call.path);
    const Member member = Members(state_).Find(call.Header("access-token"));
    if (service && service->who == For::Members && !member.id) return {401, ""};
    std::string answer;
    try {
        if (member.id && !IsFrom(member, call)) throw Refusal(Forbidden, "The token is somebody else's");
        const Fields fields = FieldsOf(call);
        Caller caller(state_, Now(), member, fields);
        if (!service) return {200, AnswerConfigured(call.path, caller)};
        const Asked asked = AskedIn(call, service->route.sending, fields, member);
        try {
            state_.Database().Transaction([&] {
                if (member.id) HearOfFile(caller, call.Header("player-file"));
                answer = AnswerOnce(*service, caller, asked, call.Header("request-id"));
            });
        } catch (...) {
            state_.notices.clear();  // nothing of it has happened
            throw;
        }
        chat_.Deliver();
        Tidy(member.id);
        state_.CopyNowAndThen();
        return {200, Envelope(0, "", answer)};
    } catch (const Refusal& refusal) {
        return {200, Envelope(refusal.Code(), refusal.what(), refusal.Data())};
    } catch (const rec::FormatError& error) {
        return {200, Envelope(BadRequest, error.what(), "")};
    } catch (const std::exception& error) {
        Log::Error("The game server failed at {}: {}", call.path, error.what());
        const bool cantStore = dynamic_cast<const engine::SqlError*>(&error) != nullptr;
        return {cantStore ? Requests::FullDisk : 500, ""};  // no refusal: who has paid asks again
    }
}

// The game asks again for what got no answer, also after months. Once it has been here for a while it has done so, and
// what was answered long ago won't be asked again.
void GameServer::Tidy(std::int64_t member) {
    const auto now = std::chrono::steady_clock::now();
    const auto [next, isNew] = tidyAt_.try_emplace(member, now + std::chrono::minutes(10));
    if (isNew || now < next->second) return;
    next->second = now + std::chrono::hours(24);
    Assets::ForgetOld(state_, member);
    state_.Forget(member, Answered, std::chrono::days(30));
    state_.ForgetEarlier(member, std::chrono::days(7));  // games copy their file every few minutes
}

std::string GameServer::AnswerConfigured(const std::string& path, const Caller& caller) {
    const std::size_t prefix = path.find('/', 1);  // configuration is the same below /gameApi and /api
    std::string name = prefix == path.npos ? "" : path.substr(prefix + 1);
    std::replace(name.begin(), name.end(), '/', '.');
    if (Configuration::Has(name)) return Envelope(0, "", caller.ConfiguredText(name));
    if (missing_.insert(path).second) Log::Info("The game server has no {}", path);
    return Envelope(NotThere, "There is no " + path, "");
}

}  // namespace kelvrax::server
