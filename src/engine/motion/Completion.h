// A result that comes later, for tasks to wait for: the answer to a request, the end of an animation, a button's
// choice. Copies share it, so a callback can hold one and set it:
//   Completion<int> chosen;
//   dialog.OnChoice([chosen](int button) { chosen.Set(button); });
//   const int button = co_await chosen;
#pragma once

#include <exception>
#include <memory>
#include <optional>
#include <utility>
#include <variant>
#include <vector>

#include "engine/base/MainThread.h"
#include "engine/motion/Task.h"

namespace kelvrax::engine {

template <class T = void>
class Completion {
    using Value = std::conditional_t<std::is_void_v<T>, std::monostate, T>;

public:
    bool Done() const { return state_->value || state_->error; }

    // Only the first result counts. Whoever waits goes on within the call.
    void Set(Value value = {}) const {
        if (Done()) return;
        state_->value = std::move(value);
        WakeAll(state_);
    }
    void Fail(std::exception_ptr error) const {  // the waiting tasks see this exception
        if (Done()) return;
        state_->error = std::move(error);
        WakeAll(state_);
    }
    // Set from any thread: the main thread has the result in its next frame.
    void Post(Value value = {}) const {
        MainThread::Post([self = *this, value = std::move(value)] { self.Set(value); });
    }

    class Awaiter;
    Awaiter operator co_await() const { return Awaiter(state_); }

private:
    struct State {
        std::optional<Value> value;
        std::exception_ptr error;
        std::vector<Awaiter*> waiting;
    };
    static void WakeAll(std::shared_ptr<State> state) {
        while (!state->waiting.empty()) {
            Awaiter* first = state->waiting.front();
            state->waiting.erase(state->waiting.begin());
            first->Wake();
        }
    }
    std::shared_ptr<State> state_ = std::make_shared<State>();
};

template <class T>
class Completion<T>::Awaiter final : public Wait {
public:
    explicit Awaiter(std::shared_ptr<State> state) : state_(std::move(state)) {}
    Awaiter(const Awaiter&) = delete;
    Awaiter& operator=(const Awaiter&) = delete;
    ~Awaiter() { std::erase(state_->waiting, this); }

    bool await_ready() const noexcept { return state_->value || state_->error; }
    template <class P>
    void await_suspend(std::coroutine_handle<P> task) {
        Remember(task);
        state_->waiting.push_back(this);
    }
    T await_resume() const {
        if (state_->error) std::rethrow_exception(state_->error);
        if constexpr (!std::is_void_v<T>) return *state_->value;
    }

private:
    friend class Completion;
    void Wake() { GoOn(); }
    std::shared_ptr<State> state_;
};

}  // namespace kelvrax::engine
