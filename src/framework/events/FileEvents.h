// The player's file.
#pragma once

namespace kelvrax {

struct FileTroubleEventArgs {   // it couldn't be written: whatever was to be stored is undone
    bool isTriedAgain = false;  // by itself: StoreNowOrLater, PlayerWork
};

}  // namespace kelvrax
