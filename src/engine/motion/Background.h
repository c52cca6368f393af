// Work that takes too long for a frame, like packing a file. It runs beside the game and may use nothing of it but what
// it holds itself:
//   const auto pack = [archive] { return Pack(archive); };
//   const std::string packed = co_await InBackground(pack);
// One after the other, in the order begun. At the end of the program, what hasn't begun is dropped.
#pragma once

#include "engine/motion/Completion.h"

namespace kelvrax::engine {

class Background {
public:
    static void Run(std::function<void()> job);
};

template <class F, class R = std::invoke_result_t<F>>
Completion<R> InBackground(F work) {
    Completion<R> completion;
    Background::Run([completion, work = std::move(work)]() mutable {
        try {
            completion.Post(work());
        } catch (...) {
            MainThread::Post([completion, error = std::current_exception()] { completion.Fail(error); });
        }
    });
    return completion;
}

}  // namespace kelvrax::engine
