/*
 * Runs one frame as a fixed sequence of steps and takes a session down in a fixed order. The clock
 * moves first, so that all later steps share one FrameTime. Queued work and events come next, then
 * timers, the tree and the procedure. Quitting only sets flags that others ask for.
 */
#include "engine/app/App.h"

#include "engine/app/Events.h"
#include "engine/app/Procedure.h"
#include "engine/app/Scene.h"
#include "engine/app/Session.h"
#include "engine/app/Stage.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/motion/Tween.h"
#include "engine/motion/Waits.h"

namespace kelvrax::engine {
namespace {

std::vector<std::function<void(FrameTime)>> everyFrame;
bool shuttingDown = false;
bool quitting = false;
bool startsAgain = false;

// Catches per entry, so a timer that throws is logged and the others still run in this frame.
void RunEveryFrame(FrameTime frame) {
    for (std::size_t i = 0; i < everyFrame.size(); ++i) {
        try {
            everyFrame[i](frame);
        } catch (const std::exception& error) {
            Log::Exception("A timer of the game failed", error);
        }
    }
}

}  // namespace

SceneTree& App::Tree() {
    // Never freed, so the tree can still be reached while the program exits.
    static auto& tree = *new SceneTree;
    return tree;
}

void App::EachFrame(std::function<void(FrameTime)> work) {
    everyFrame.push_back(std::move(work));
}

void App::Frame(float realSeconds, int steps) {
    Clock::Advance(realSeconds, steps);
    const FrameTime frame = Clock::Frame();
    MainThread::Run();
    Events::Dispatch();
    for (Stage* stage : Stage::All()) stage->Recycle();  // now no event can name what was hidden
    RunEveryFrame(frame);
    Tree().Start();
    Tree().FixedSteps(frame);
    Procedure::UpdateCurrent(frame);
    Tree().Update(frame);
    Tween::UpdateAll(frame);
    // Waits go on after the tweens have moved and before LateUpdate, which thus sees the changes
    // of both.
    FrameWait::GoOnWithDue();
    Tree().LateUpdate(frame);
    for (Stage* stage : Stage::All()) stage->Update(frame.real);
}

void App::FrameEnd() {
    Tree().EndFrame();
    FrameWait::GoOnWithFrameEnd();
}

void App::EndSession() {
    Procedure::Leave();
    for (Stage* stage : Stage::All()) stage->HideAll();
    Scene::Unload();
    Session::End();
}

// The flag is set first, so that whatever runs during EndSession can already ask ShuttingDown.
// Idle views are released last, once HideAll has run on every stage.
void App::Shutdown() {
    shuttingDown = true;
    EndSession();
    for (Stage* stage : Stage::All()) stage->ReleaseIdle();
}

bool App::ShuttingDown() {
    return shuttingDown;
}

void App::Quit(bool startAgain) {
    quitting = true;
    // A later plain Quit() does not take back a restart that was asked for before.
    startsAgain |= startAgain;
}
bool App::Quitting() {
    return quitting;
}
bool App::StartsAgain() {
    return startsAgain;
}

}  // namespace kelvrax::engine
