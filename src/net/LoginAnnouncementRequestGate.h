// Lets several askers share one request: the first one sends it, and its outcome goes to all who asked meanwhile, once.
#pragma once

#include <functional>
#include <utility>
#include <vector>

#include "engine/base/Log.h"

namespace kelvrax {

template <class T>
class LoginAnnouncementRequestGate {
public:
    // True: the caller must send the request, and then call one of the two below. Either callback may be empty.
    bool Enqueue(std::function<void(const T&)> success, std::function<void(int code)> failure) {
        if (success) successes_.push_back(std::move(success));
        if (failure) failures_.push_back(std::move(failure));
        return !std::exchange(loading_, true);
    }
    void CompleteSuccess(const T& value) { Tell(std::exchange(*this, {}).successes_, value); }
    void CompleteFailure(int code) { Tell(std::exchange(*this, {}).failures_, code); }
    void Reset() { *this = {}; }

private:
    // The gate is open again by now: who asks again from here begins the next request.
    template <class V>
    static void Tell(const std::vector<std::function<void(V)>>& waiting,
                     const std::type_identity_t<std::decay_t<V>>& value) {
        for (const auto& callback : waiting) {
            try {
                callback(value);
            } catch (const std::exception& error) {
                engine::Log::Exception("An answer could not be used", error);
            }
        }
    }

    std::vector<std::function<void(const T&)>> successes_;
    std::vector<std::function<void(int)>> failures_;
    bool loading_ = false;
};

}  // namespace kelvrax
