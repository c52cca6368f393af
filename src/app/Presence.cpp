/*
 * Compares the window's state and the sleep clock with what earlier calls left, and when the
 * player has gone or come back, passes it on to the sound, the server time, the chat, the scene
 * tree and the listeners.
 */
#include "app/Presence.h"

#include "engine/app/App.h"
#include "engine/app/Events.h"
#include "engine/scene/SceneTree.h"
#include "engine/sound/Sound.h"
#include "framework/PlayerWork.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/AppSeenEventArgs.h"
#include "net/chat/ChatWebSocketHelper.h"

namespace kelvrax {

void Presence::Update(bool isSeen, double slept) {
    const double night = slept - slept_;
    // slept_ moves only here, so shorter sleeps add up until they exceed a second.
    const bool hasSlept = night > 1;
    if (hasSlept) {  // the network may take a while to wake up, too
        slept_ = slept;
        ServerTimeComponent::AddSleep(night);
    }
    // After a sleep a seen window counts as a return, though isSeen never changed.
    if (isSeen == isSeen_ && !(hasSlept && isSeen)) return;
    isSeen_ = isSeen;
    engine::Sound::Pause(!isSeen);
    ServerTimeComponent::SetIsPaused(true);
    if (isSeen) ServerTimeComponent::GetServerTime(nullptr, nullptr);
    if (isSeen && PlayerWork::Running()) ChatWebSocketHelper::RefreshWebSocketConnection();
    engine::App::Tree().TellAppFocus(isSeen);
    Fire(AppSeenEventArgs{isSeen});
}

}  // namespace kelvrax
