// The player whose request is being answered, and what the server knows of them. Everything that is stored during one
// request is stored together, or not at all when the request is refused or fails.
#pragma once

#include <stdexcept>

#include "server/Configuration.h"
#include "server/State.h"

namespace kelvrax::server {

struct Member {
    std::int64_t id = 0;          // 0: nobody has signed in
    std::string userId, channel;  // at the store channel
    std::string nickName;
    std::int64_t since = 0;  // ms
};

// Ends the request: the client gets this code, and with it the data, if there is any.
class Refusal : public std::runtime_error {
public:
    Refusal(int code, const std::string& why) : std::runtime_error(why), code_(code) {}
    template <class T>
    Refusal(int code, const std::string& why, const T& data) : Refusal(code, why) {
        data_ = rec::ToJson(data);
    }
    int Code() const { return code_; }
    const std::string& Data() const { return data_; }  // JSON

private:
    int code_;
    std::string data_;
};

class Caller {
public:
    Caller(State& state, DateTime now, server::Member member, std::map<std::string, std::string> fields)
        : state_(state), now_(now), member_(std::move(member)), fields_(std::move(fields)) {}

    const server::Member& Member() const { return member_; }
    DateTime Now() const { return now_; }
    std::int64_t Milliseconds() const { return now_.time_since_epoch().count(); }
    int Day() const { return static_cast<int>(std::chrono::floor<std::chrono::days>(now_).time_since_epoch().count()); }
    // In ms. One that lies more than a day ahead was noted by a wrong clock, and counts as none: 0.
    std::int64_t Trusted(std::int64_t moment) const { return moment > Milliseconds() + 86'400'000 ? 0 : moment; }
    Caller At(DateTime then) const {  // the same player
        Caller caller = *this;
        caller.now_ = then;
        return caller;
    }

    template <class T>
    T Load(std::string_view name, std::string_view key = "") {
        return state_.Load<T>(member_.id, name, key);
    }
    template <class T>
    void Store(std::string_view name, const T& record, std::string_view key = "") {
        state_.Store(member_.id, name, record, key);
    }
    void StoreText(std::string_view name, const std::string& json) { state_.StoreText(member_.id, name, json); }
    bool Has(std::string_view name, std::string_view key = "") { return state_.Has(member_.id, name, key); }
    void Remove(std::string_view name, std::string_view key = "") { state_.Remove(member_.id, name, key); }
    template <class T>
    std::map<std::string, T> LoadAll(std::string_view name) {
        return state_.LoadAll<T>(member_.id, name);
    }  // by key
    State& AllState() { return state_; }

    // The configured answer of an endpoint, for the code that fills in the player's own part.
    using Numbers = std::map<std::string, double, std::less<>>;
    using Texts = std::map<std::string, std::string>;  // of the player, beside the request's own
    template <class T>
    T Configured(const std::string& name, Numbers numbers = {}, Texts texts = {}) const {
        return rec::FromJson<T>(ConfiguredText(name, std::move(numbers), std::move(texts)));
    }
    std::string ConfiguredText(const std::string& name, Numbers numbers = {}, Texts texts = {}) const {
        const auto language = fields_.find("language");
        texts.insert(fields_.begin(), fields_.end());
        return Configuration::Answer(name, {now_, std::move(texts), std::move(numbers),
                                            language == fields_.end() ? "Chinese" : language->second});
    }

private:
    State& state_;
    DateTime now_;
    server::Member member_;
    std::map<std::string, std::string> fields_;
};

}  // namespace kelvrax::server
