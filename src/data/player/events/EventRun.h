// Events that come again and again: a gala, a week of golf, a season of the arena. Each time is a run of its own. Its
// source says what the game knows of it, and how to ask the server for more:
//   const RunSource golf("golf", GolfRun, AskForGolf);
//   const EventRun run = Runs::Find("golf");
// They are called as in the server's calendar; gift activities are "gift.55". When a phase is over the server is asked,
// and then RunEventArgs{"golf"} says that another one has begun.
#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/app/Session.h"
#include "engine/motion/Task.h"

namespace kelvrax {

struct EventRun {
    // What Now answers beside phases of an event's own. Late: it is over, but what was earned can still be taken.
    static constexpr std::string_view Unknown = "Unknown", Before = "Before", Open = "Open", Late = "Late",
                                      Over = "Over";

    struct Phase {
        std::string_view name;
        std::int64_t end = 0;
    };

    std::string id;                  // new for each run: belongs into keys and unique codes
    std::int64_t start = 0;          // ms, by the server's clock, as all times here
    std::vector<Phase> phases = {};  // {{EventRun::Open, end}, {EventRun::Late, close}}

    std::string_view Now() const;  // Unknown: the game knows of no run
    std::int64_t EndsAt() const;   // of this phase; before the first one its beginning, after the last its end
    int Day() const;               // 1 on the first, 0 before
    int Days() const;              // in all its phases
    bool IsOn() const;             // in any of its phases

    // An open run, and a while to take what was earned.
    static EventRun Of(std::string id, std::int64_t start, std::int64_t end, std::int64_t late = 0);
};

struct RunEventArgs {  // another phase of it, or another run
    std::string run;
};

class RunSource {
public:
    using One = std::function<EventRun()>;
    using Many = std::function<EventRun(int number)>;
    using Ask = std::function<engine::Task<>()>;

    RunSource(std::string name, One find, Ask ask = {});
    RunSource(std::string name, Many find, Ask ask = {});  // "gift" finds "gift.55"
    ~RunSource();
    RunSource(const RunSource&) = delete;
    RunSource& operator=(const RunSource&) = delete;

private:
    friend class Runs;
    const std::string name_;
    const One one_;
    const Many many_;
    const Ask ask_;
};

class Runs : public engine::Singleton<Runs> {
public:
    static EventRun Find(std::string_view name);  // as it is made where nobody knows it

    void Update();  // from time to time

private:
    struct Watched {  // somebody has asked for it, so somebody may want to hear of it
        std::string known;
        bool asking = false;
    };
    static const RunSource* SourceOf(std::string_view name);
    static EventRun Ask(const RunSource* source, std::string_view name);
    engine::Task<> Renew(const RunSource* source, std::vector<std::string> names);

    std::map<std::string, Watched, std::less<>> watched_;
    engine::Routines routines_;
};

}  // namespace kelvrax
