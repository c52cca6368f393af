#include "engine/motion/Task.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace kelvrax::engine {
namespace {

int lastCalls = 0;

}  // namespace

Routine::~Routine() {
    ForgetRefs();
    if (top_) top_.destroy();
}

void TaskPromise::LogError() const {
    try {
        Rethrow();
    } catch (const std::exception& error) {
        Log::Exception("A task failed", error);
    } catch (...) {
        Log::Error("A task failed");
    }
}

bool TaskPromise::MayGoOn() const {
    if (!waiting_) return false;
    routine_->last_ = above_;
    if (!routine_->stopped_ || routine_->HasToFinish()) return true;
    LogError();
    return false;
}

// Whether what waits was begun by a task that may not be broken off.
bool Routine::HasToFinish() const {
    if (lastCalls > 0) return false;
    for (const TaskPromise* task = last_; task && task->above_; task = task->above_)
        if (!task->worksOnObject_) return true;
    return false;
}

void Routine::Stop() {
    stopped_ = true;
    if (!inside_) Settle();
}

// After a stop, what has to be finished goes on without an owner.
void Routine::Settle() {
    if (top_.done() || (stopped_ && !HasToFinish())) return End();
    Routines& ownerless = Routines::Ownerless();
    if (!stopped_ || owner_ == &ownerless) return;
    const auto self = shared_from_this();
    if (owner_) std::erase(owner_->running_, self);
    owner_ = &ownerless;
    ownerless.running_.push_back(self);
}

void Routine::Resume(std::coroutine_handle<> task) {
    const auto self = shared_from_this();  // the task may end its owner, and this with it
    inside_ = true;
    task.resume();
    inside_ = false;
    if (top_.done()) promise_->LogError();
    Settle();
}

void Routine::End() {
    const auto self = shared_from_this();
    ForgetRefs();
    if (Routines* owner = std::exchange(owner_, nullptr)) std::erase(owner->running_, self);
    // Last, since the locals' destructors may do anything.
    if (const auto top = std::exchange(top_, nullptr)) top.destroy();
}

Ref<Routine> Routines::Start(Task<> task) {
    const auto routine = std::make_shared<Routine>();
    const auto top = std::exchange(task.task_, nullptr);
    TaskPromise& promise = top.promise();
    promise.routine_ = routine.get();
    routine->top_ = top;
    routine->promise_ = &promise;
    routine->owner_ = this;
    running_.push_back(routine);
    routine->Resume(top);
    return routine->owner_ ? routine.get() : nullptr;
}

void Routines::StopAll() {
    while (!running_.empty()) {  // one by one: what a task's locals do at their end may start or stop others
        const auto first = running_.front();
        running_.erase(running_.begin());
        first->owner_ = nullptr;
        first->Stop();
    }
}

Routines::LastCall::LastCall() {
    ++lastCalls;
    Ownerless().StopAll();
}
Routines::LastCall::~LastCall() {
    --lastCalls;
}

Routines& Routines::Ownerless() {
    static auto& routines = *new Routines;  // never destroyed: what its tasks wait for may be gone by then
    return routines;
}

}  // namespace kelvrax::engine
