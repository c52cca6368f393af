// Dungeons: which page the player wanted when they left one.
#pragma once

#include "engine/app/Session.h"

namespace kelvrax {

class DungeonsController : public engine::Singleton<DungeonsController> {
public:
    enum HomeNode { Dungeons = 0, Talents = 1, Equip = 3 };

    void SetGameToHomeNode(int node) { toHomeNode_ = node; }
    void HandleToHomeNode() const;  // opens it, then uncovers the screen

private:
    int toHomeNode_ = Dungeons;
};

}  // namespace kelvrax
