// Work that takes several frames, written as one plain function. It waits with co_await (for another task, a
// Completion, or one of Waits.h) and then goes on where it stopped. Main thread only. A task does nothing until it is
// awaited or started. Stopping a started one destroys its locals as if it had returned. What it awaits goes with it
// when it works on something that may be gone: a member function of a component, or one whose first parameter is a
// component or node. Any other task that was begun is finished: what was paid for arrives.
//
// The compiler gets co_await wrong inside larger expressions, without a warning. It has to be a statement of its own,
// `co_await f(x);` or `auto r = co_await f(x);`, with no braces and no ?: in it; tests/rules finds the others.
// Parameters live as long as the task only when they are taken by value; a lambda that is a task must not capture.
#pragma once

#include <coroutine>
#include <exception>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/Ref.h"

namespace kelvrax::engine {

template <class T = void>
class [[nodiscard]] Task;
class TaskPromise;

// A started task with all that it awaits. A Ref to it is empty once it has ended.
class Routine final : public Trackable, public std::enable_shared_from_this<Routine> {
public:
    ~Routine() override;
    void Stop();  // a routine that stops itself runs on to its next wait

    void Resume(std::coroutine_handle<> task);  // for whatever a task waits for

private:
    friend class Routines;
    friend class TaskPromise;
    friend class Wait;
    void Settle();
    void End();
    bool HasToFinish() const;

    std::coroutine_handle<> top_;
    TaskPromise* promise_ = nullptr;  // of top_
    TaskPromise* last_ = nullptr;     // of the innermost task that waits
    class Routines* owner_ = nullptr;
    bool inside_ = false, stopped_ = false;
};

// The routines of one owner. They end with it.
class Routines {
public:
    Routines() = default;
    Routines(const Routines&) = delete;
    Routines& operator=(const Routines&) = delete;
    ~Routines() { StopAll(); }

    Ref<Routine> Start(Task<> task);  // runs it up to its first wait; an exception that it doesn't catch is logged
    void StopAll();
    bool Empty() const { return running_.empty(); }

    static Routines& Ownerless();  // run until they end

    // As long as one lives, what is stopped ends at once, whatever it has begun; the ownerless ones do with the first.
    class LastCall {
    public:
        LastCall();
        ~LastCall();
    };

private:
    friend class Routine;
    std::vector<std::shared_ptr<Routine>> running_;
};

class TaskPromise {
public:
    std::suspend_always initial_suspend() noexcept { return {}; }
    void unhandled_exception() noexcept { error_ = std::current_exception(); }

    // Goes on with whoever awaits the task. Not by returning the handle: without optimisation that nests the calls,
    // and a loop over many finished tasks runs out of stack.
    struct Last {
        bool await_ready() noexcept { return false; }
        template <class P>
        void await_suspend(std::coroutine_handle<P> task) noexcept {
            if (task.promise().MayGoOn()) task.promise().waiting_.resume();
        }
        void await_resume() noexcept {}
    };
    Last final_suspend() noexcept { return {}; }

    Routine* GetRoutine() const { return routine_; }

protected:
    template <class T>
    friend class Task;
    friend class Routine;
    friend class Routines;
    TaskPromise() = default;
    template <class First>
    explicit TaskPromise(const First*) : worksOnObject_(std::is_base_of_v<Trackable, std::remove_pointer_t<First>>) {}
    void Rethrow() const {
        if (error_) std::rethrow_exception(error_);
    }
    void LogError() const;
    bool MayGoOn() const;  // whether somebody awaits it who is still wanted

    Routine* routine_ = nullptr;
    TaskPromise* above_ = nullptr;     // of the task that awaits it
    std::coroutine_handle<> waiting_;  // the same, once it has to be woken
    bool worksOnObject_ = false;
    std::exception_ptr error_;
};

template <class T>
class [[nodiscard]] Task {
public:
    class promise_type final : public TaskPromise {
    public:
        promise_type() = default;
        template <class First, class... Others>  // the task's parameters; a member function's object comes first
        explicit promise_type(First& first, Others&...) : TaskPromise(&first) {}
        Task get_return_object() { return Task(std::coroutine_handle<promise_type>::from_promise(*this)); }
        template <class V>
        void return_value(V&& value) {
            value_.emplace(std::forward<V>(value));
        }
        T Take() {
            Rethrow();
            return std::move(*value_);
        }

    private:
        std::optional<T> value_;
    };

    Task(Task&& other) noexcept : task_(std::exchange(other.task_, nullptr)) {}
    Task& operator=(Task&& other) noexcept {
        std::swap(task_, other.task_);
        return *this;
    }
    ~Task() {
        if (task_) task_.destroy();
    }

    struct Awaiter {
        std::coroutine_handle<promise_type> task;
        bool await_ready() const noexcept { return task.done(); }
        template <class P>
        bool await_suspend(std::coroutine_handle<P> waiting) {
            TaskPromise& promise = task.promise();
            promise.routine_ = waiting.promise().GetRoutine();
            promise.above_ = &waiting.promise();
            task.resume();
            if (task.done()) return false;
            promise.waiting_ = waiting;
            return true;
        }
        decltype(auto) await_resume() const { return task.promise().Take(); }
    };
    Awaiter operator co_await() const noexcept { return {task_}; }

    // Without an owner: runs until it ends. What works on a form or a node is started by that owner instead.
    Ref<Routine> Start() && requires std::is_void_v<T> { return Routines::Ownerless().Start(std::move(*this)); }

private:
    friend class Routines;
    explicit Task(std::coroutine_handle<promise_type> task) : task_(task) {}
    std::coroutine_handle<promise_type> task_;
};

template <>
class Task<void>::promise_type final : public TaskPromise {
public:
    promise_type() = default;
    template <class First, class... Others>
    explicit promise_type(First& first, Others&...) : TaskPromise(&first) {}
    Task get_return_object() { return Task(std::coroutine_handle<promise_type>::from_promise(*this)); }
    void return_void() {}
    void Take() const { Rethrow(); }
};

// Base of everything else that a task can wait for: remembers who waits, and goes on with it.
class Wait {
public:
    bool await_ready() const noexcept { return false; }

protected:
    template <class P>
    void Remember(std::coroutine_handle<P> task) {
        task_ = task;
        routine_ = task.promise().GetRoutine();
        routine_->last_ = &task.promise();
    }
    void GoOn() { routine_->Resume(task_); }

private:
    std::coroutine_handle<> task_;
    Routine* routine_ = nullptr;
};

}  // namespace kelvrax::engine
