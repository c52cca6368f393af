// What comes by itself when the player is at home: one module after the other that has unlocked, then the guide that is
// due, or the forms that open at once, each when the one before it is closed. Meanwhile the home can't be touched.
// What is left when a guide leads the player elsewhere comes when they are back.
#pragma once

#include <vector>

#include "home/popups/HomeGuides.h"
#include "home/popups/UnlockModelController.h"

namespace kelvrax {

class HomePopups {
public:
    struct Arrival {
        bool newWorld = false;  // its picture unlocks first
        bool first = false;     // the scene has just been entered
        bool fromLogin = false, fromGame = false;
    };

    explicit HomePopups(HomeBottomTab& tabs) : tabs_(tabs), guides_(tabs) {}
    static bool IsFree();  // the player is at home and stays, and neither a form nor a guide lies over the castle
    static void WaitFor(Ref<engine::Routine> others);  // until they end, nothing comes between the forms they show
    void Decide(Arrival arrival);
    void Skip();                                        // shows what has unlocked as if it had been seen
    void ReflashIconStatus(const std::string& module);  // it was presented: its tab or entrance opens
    void Reset();                                       // nothing more comes
    void Forget(const std::string& name);               // was shown elsewhere
    void PutFirst(const std::vector<std::string>& names);
    void Shade(bool shaded);    // keeps taps off the castle while more comes; pages are free
    void HandleShowdomClick();  // the third tap on the shade goes on, whatever it waits for
    HomeGuides& Guides() { return guides_; }

private:
    Task<> Present(Arrival arrival);
    void ShowNext();
    bool OpensAtOnce(const std::string& name) const;
    void ShowLocks(const UnlockModelController::Modules& modules);

    HomeBottomTab& tabs_;
    HomeGuides guides_;
    UnlockModelController::Modules modules_;  // as they were when the player came home
    std::vector<std::string> waiting_;        // in the order in which they come
    std::vector<std::string> first_;          // of them, what was put first: it waits for a player who is elsewhere
    Ref<engine::Routine> presenting_;
    bool worldUnlocks_ = false;
    int showdomClickCount_ = 0;  // since something was shown
};

}  // namespace kelvrax
