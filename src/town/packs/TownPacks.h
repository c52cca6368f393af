// The two packs of the slime town. Each is offered for seven days: the first one when the player has seen the town, the
// other one when the first is over and the tower of elements stands.
#pragma once

#include <set>
#include <string>

#include "data/tables/store/DataStore.h"
#include "engine/text/Label.h"
#include "ui/EnumUIForm.h"
#include "ui/ItemView.h"

namespace kelvrax {

struct MemberInfoDto;

struct TownPack {
    const char* name;  // in the table of packs, and of its module
    EnumUIForm form;
    EnumStore store;
    const char *button, *countdown;  // in the town
    std::int32_t MemberInfoDto::*state;
    std::string MemberInfoDto::*date;
    void (*offer)();

    int State() const;                 // a TownPackState
    std::int64_t SecondsLeft() const;  // below 1: it isn't offered any more
    std::string TimeLeft() const;
};

class TownPacks {
public:
    static const TownPack Homeland, Evolution;
    static const TownPack& Sells(int form) { return form == static_cast<int>(Homeland.form) ? Homeland : Evolution; }
    static void OfferEvolution();  // as soon as the other one is over
};

// Their buttons in the town
class TownHomeModelIcon final : public Panel {
public:
    void changeHomelandPackState();  // the player has seen the town

private:
    void OnInit() override;
    void OnShow() override;
    void RefreshSlimeTownPack();
    void Announce(const TownPack& pack);

    bool hasSeenTown_ = false;
    std::set<std::pair<const TownPack*, int>> asked_;  // to be stored: a full disk isn't asked each second
};

}  // namespace kelvrax
