// Dungeons: which one the player has entered last, and where a battle in it leads to.
#pragma once

namespace kelvrax {

class DungeonsController {
public:
    static void
    HandleToHomeNode();  // opens the page for which the player has left the dungeon, then uncovers the screen
};

}  // namespace kelvrax
