// What has to be done for a player between the sign-in and the first scene. Every feature brings its own steps:
//   const StartStep unlocks(StartTurn::Member, "the unlocks", [] { ... });
// They run in the order of their turns, those of one turn by their names; those of the last turn run side by side.
// A step that fails or takes too long is logged and left out. Without a required one the player can't play: its
// exception ends the start. One that asks the server may say whether there was an answer; without one it asks again
// while the player plays:
//   const StartStep passes(StartTurn::Loads, "the passes", []() -> Task<bool> { ... co_return bool(answer); });
#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/app/Procedure.h"
#include "engine/motion/Task.h"

namespace kelvrax {

enum class StartTurn { Migrations, Records, Materials, Member, Repairs, Worlds, Store, Settling, Loads };

class StartStep {
public:
    enum Need { Optional, Required };
    static constexpr float Patience = 15;  // s; longer than a request may take

    template <class F>  // may return a Task
    StartStep(StartTurn turn, std::string name, F work, Need need = Optional)
        : turn_(turn), name_(std::move(name)), work_(AsTask(std::move(work))), need_(need) {
        Register();
    }
    ~StartStep();
    StartStep(const StartStep&) = delete;
    StartStep& operator=(const StartStep&) = delete;

    // Tells meanwhile how much of it is done, 0 to 1.
    static engine::Task<> RunAll(engine::Procedure& during, std::function<void(float done)> tell = {});
    static engine::Task<> Ask(std::function<engine::Task<bool>()> server);  // again, until there is an answer

private:
    using Work = std::function<engine::Task<>()>;
    template <class F>
    static Work AsTask(F work) {
        if constexpr (std::is_void_v<std::invoke_result_t<F>>)
            return [work] { return Do(work); };
        else if constexpr (std::is_same_v<std::invoke_result_t<F>, engine::Task<bool>>)
            return [work] { return Ask(work); };
        else
            return work;
    }
    static engine::Task<> Do(std::function<void()> work);
    void Register();

    struct Outcome {
        const StartStep* step;
        bool done = false;
        std::exception_ptr error;
        void Judge() const;
    };
    static engine::Task<> Try(std::shared_ptr<Outcome> outcome);
    std::shared_ptr<Outcome> DoOrUndo(engine::Routines& running) const;

    const StartTurn turn_;
    const std::string name_;
    const Work work_;
    const Need need_;
};

}  // namespace kelvrax
