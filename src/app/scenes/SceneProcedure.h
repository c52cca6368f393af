// Base of what the game does in a scene. A ChangeSceneEventArgs asks it to leave: it notes where to go and what the
// next scene needs to know, and with the next frame the loading takes over.
#pragma once

#include "engine/app/Procedure.h"
#include "engine/motion/Task.h"
#include "framework/AppUtility.h"
#include "framework/ProcedureData.h"
#include "framework/events/NavigationEvents.h"

namespace kelvrax {

class SceneProcedure : public engine::Procedure, public IProcedureLoginBase {
public:
    bool IsAskedToLeave() const { return asked_; }

protected:
    void OnEnter() override;
    void OnUpdate(engine::FrameTime) override;
    virtual void HandOver(const ChangeSceneEventArgs& to, ProcedureData& data) = 0;
    // What the next scene will show and only the server knows. This one goes on until it is here.
    virtual engine::Task<> Fetch() { co_return; }

    bool Leaving() const { return leaving_; }
    static void GoHome();
    static void GoToPage(const std::string& page);  // of the home

private:
    engine::Task<> Leave();

    bool asked_ = false, leaving_ = false;
};

}  // namespace kelvrax
