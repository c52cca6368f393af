// How a request travels: its encoding, the headers that say who asks, and the envelope of the answer. Endpoint.h is
// what features use.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/record/Record.h"

namespace kelvrax {

enum Sending {
    AsForm,     // the record's members are the fields of a form
    Encrypted,  // a form whose field encryptedInfo holds the record
    AsJson,
    Signed,  // JSON with the player's signature
    Packed,  // JSON, compressed
    AsQuery  // a GET
};

struct Route {
    std::string_view path;
    Sending sending = AsForm;
    int timeout = 10;  // s
    std::string_view prefix = "/gameApi";
};

// For requests without fields, and for answers whose data nobody reads.
struct Nothing {
    void ListFields(rec::Fields&) const {}
};

// The envelope of every answer.
template <class T>
struct BaseRespDto {
    std::int32_t code = 0;
    std::optional<std::string> message, msg;
    std::optional<T> data;
    FIELDS(code, message, msg, data)
};
template <>
struct BaseRespDto<Nothing> {
    std::int32_t code = 0;
    std::optional<std::string> message, msg;
    static constexpr std::optional<Nothing> data{};
    FIELDS(code, message, msg)
};

struct SignedData {
    std::int64_t ts = 0;  // server time in ms
    std::string sign;
    std::string data;
    std::string channel;
    FIELDS(ts, sign, data, channel)
};

struct TokenDto {
    std::string ServerTime;
    std::optional<std::string> GoogleUserId;
    FIELDS(ServerTime, GoogleUserId)
};

class Requests {
public:
    static void SetBaseUrl(std::string url);  // of the game server
    static const std::string& BaseUrl();
    static void SetAccessTokenAction(std::function<void()> action);  // runs when the server no longer knows who asks

    // `done` runs once, on the main thread, with the answer's text or with none. After a logout it doesn't run any
    // more. The server answers a request once that comes again under the same id, and then repeats the answer.
    static void Send(const Route& route, const rec::Type& askType, const void* ask,
                     std::function<void(const std::string*)> done, const std::string& requestId = "");
    // Reads a BaseRespDto. False when there is none; a refusal is logged.
    static bool Read(const Route& route, const std::string* answer, const rec::Type& envelopeType, void* envelope);
    static void LogRefusal(const Route& route, int code, std::string_view text);

    // Why the last request that got no answer got none: the server inside the game can't store anything.
    static bool MetFullDisk();
    static void MeetFullDisk();           // or the game can't store what it answered
    static constexpr int FullDisk = 507;  // the status that says so

    static std::string getHttpToken();  // says who asks, and when; each request carries one as a header
    static std::string Sign(std::string_view data, std::string_view userId, std::int64_t ts);
};

}  // namespace kelvrax
