// What tasks wait for inside the frame loop. Each lasts at least until the next frame.
//   co_await Frames();            the next frame
//   co_await FrameEnd();          after this frame was drawn and its layouts are settled
//   co_await Seconds(0.5f);       game time, follows the game speed
//   co_await RealSeconds(0.5f);
//   co_await Until([&] { return ready; });
#pragma once

#include <functional>

#include "engine/motion/Task.h"

namespace kelvrax::engine {

class FrameWait : public Wait {
public:
    FrameWait(const FrameWait&) = delete;
    FrameWait& operator=(const FrameWait&) = delete;
    ~FrameWait();

    template <class P>
    void await_suspend(std::coroutine_handle<P> task) {
        Remember(task);
        Enlist();
    }
    void await_resume() const {
        if (error_) std::rethrow_exception(error_);
    }

    static void GoOnWithDue();       // once a frame, after the tweens
    static void GoOnWithFrameEnd();  // once a frame, after drawing

private:
    friend FrameWait Frames(int count);
    friend FrameWait FrameEnd();
    friend FrameWait Seconds(float seconds);
    friend FrameWait RealSeconds(float seconds);
    friend FrameWait Until(std::function<bool()> condition);

    enum class For { Frame, FrameEnd, Time, RealTime, Condition };
    FrameWait(For what, double due, std::function<bool()> condition = {})
        : what_(what), due_(due), condition_(std::move(condition)) {}
    void Enlist();
    bool IsDue();

    For what_;
    double due_;
    std::function<bool()> condition_;
    std::exception_ptr error_;  // of the condition: the task has to deal with it
    std::int64_t since_ = 0;    // the frame in which the wait began
    int place_ = -1;
};

[[nodiscard]] FrameWait Frames(int count = 1);
[[nodiscard]] FrameWait FrameEnd();
[[nodiscard]] FrameWait Seconds(float seconds);
[[nodiscard]] FrameWait RealSeconds(float seconds);
[[nodiscard]] FrameWait Until(std::function<bool()> condition);

}  // namespace kelvrax::engine
