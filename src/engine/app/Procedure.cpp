/*
 * Changes the current procedure by way of one pending request: Change and Leave write it to next,
 * and Settle carries it out once no hook is running. RunHook marks the time of a hook and logs
 * what it throws, so a procedure that fails in OnEnter stays current.
 */
#include "engine/app/Procedure.h"

#include <optional>

#include "engine/base/Log.h"

namespace kelvrax::engine {
namespace {

std::map<std::string, std::unique_ptr<Procedure>, std::less<>> made;
Procedure* current = nullptr;
std::string currentName;
std::optional<std::string> next;  // an empty name: none
bool inHook = false;

}  // namespace

Procedure* Procedure::Current() {
    return current;
}
const std::string& Procedure::CurrentName() {
    return currentName;
}

bool Procedure::Change(std::string_view name) {
    if (!Registry<ProcedureMaker>::Find(name)) return false;
    next = name;
    Settle();
    return true;
}

void Procedure::Leave() {
    next = "";
    Settle();
}

void Procedure::UpdateCurrent(FrameTime frame) {
    if (current) RunHook([frame] { current->OnUpdate(frame); });
    Settle();
}

void Procedure::Settle() {
    while (next && !inHook) {
        // Taken out before the hooks run, so that they can ask anew. If OnLeave asks for B on the
        // way to A, A is still entered, then left for B.
        const std::string name = *std::exchange(next, std::nullopt);
        if (current) {
            RunHook([] { current->OnLeave(); });
            current->Reset();
        }
        currentName = name;
        current = nullptr;
        if (name.empty()) continue;
        auto& procedure = made[name];
        if (!procedure) procedure = (*Registry<ProcedureMaker>::Find(name))();
        current = procedure.get();
        RunHook([] { current->OnEnter(); });
    }
}

void Procedure::RunHook(const std::function<void()>& hook) {
    inHook = true;
    try {
        hook();
    } catch (const std::exception& error) {
        Log::Exception(currentName + " failed", error);
    }
    inHook = false;
}

}  // namespace kelvrax::engine
