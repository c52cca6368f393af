// What the game is doing as a whole: starting up, standing in a home, fighting. One procedure is current at a time.
// Each is made once and entered as often as needed; what it starts through its Scope ends when it is left.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/app/Registry.h"
#include "engine/app/Scope.h"
#include "engine/base/Clock.h"
#include "engine/base/TypeName.h"

namespace kelvrax::engine {

class Procedure : public Trackable, public Scope {
public:
    static Procedure* Current();
    static const std::string& CurrentName();  // of its class, "ProcedureHome"
    template <class T>                        // T may be one of its bases
    static T* CurrentAs() {
        return dynamic_cast<T*>(Current());
    }

    // At once; from a procedure's own hook, when that hook has returned. False: there is no such procedure.
    static bool Change(std::string_view name);
    static void Leave();
    static void UpdateCurrent(FrameTime frame);

protected:
    virtual void OnEnter() {}
    virtual void OnUpdate(FrameTime) {}
    virtual void OnLeave() {}

private:
    static void RunHook(const std::function<void()>& hook);
    static void Settle();
};

using ProcedureMaker = std::unique_ptr<Procedure> (*)();

#define REGISTER_PROCEDURE(Class)                                                                              \
    inline const bool registered##Class = ::kelvrax::engine::Registry<::kelvrax::engine::ProcedureMaker>::Add( \
        #Class, []() -> std::unique_ptr<::kelvrax::engine::Procedure> { return std::make_unique<Class>(); })

}  // namespace kelvrax::engine
