// Base of what the game does in a scene. A ChangeSceneEventArgs asks it to leave: it notes where to go and what the
// next scene needs to know, and with the next frame the loading takes over.
#pragma once

#include "engine/app/Procedure.h"
#include "framework/AppUtility.h"
#include "framework/ProcedureData.h"
#include "framework/events/NavigationEvents.h"

namespace kelvrax {

class SceneProcedure : public engine::Procedure, public IProcedureLoginBase {
protected:
    void OnEnter() override;
    void OnUpdate(engine::FrameTime) override;
    virtual void HandOver(const ChangeSceneEventArgs& to, ProcedureData& data) = 0;

    bool Leaving() const { return leaving_; }

private:
    bool leaving_ = false;
};

}  // namespace kelvrax
