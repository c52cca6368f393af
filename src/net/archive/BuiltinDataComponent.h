// Saves the player's file to the cloud every five minutes, and soon after what they paid for. Battles hold that up.
#pragma once

#include "engine/app/Session.h"
#include "engine/base/Clock.h"
#include "engine/motion/Task.h"

namespace kelvrax {

class BuiltinDataComponent : public engine::Singleton<BuiltinDataComponent> {
public:
    void PauseSaveGameData() { paused_ = true; }
    void RenewSaveGameData();                                    // the next save comes after the full time
    void ImmediateExecutionSaveGameData() { isWanted_ = true; }  // as soon as saving isn't paused
    bool IsRecoverSuccess() const { return routines_.Empty() && !isWanted_; }  // everything is saved

    bool IsPaused() const { return paused_; }

    engine::Task<bool> CommitData4Player();  // now, since the player wants it; whether both copies are there

    static bool DeleteData4Player();  // everything on this device; false: it is all still there

    void Update(float real);  // once a frame

private:
    engine::Task<> Save();
    engine::Task<> LeaveToOtherDevice();  // where the player goes on as well

    bool paused_ = true, isWanted_ = false;
    float elapsed_ = 0;          // s since the last save
    engine::Routines routines_;  // the save that is under way
};

}  // namespace kelvrax
