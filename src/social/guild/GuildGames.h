// The games of a guild, its raid and its war: which of them it has reached, and the ways in.
#pragma once

#include "data/player/Value.h"
#include "ui/Widgets.h"
#include "ui/home/DotView.h"

namespace kelvrax {

// A game that opens with the guild's third level, and shows so once.
class GuildGameButton {
public:
    struct Parts {
        Node &open, &lock, &light;
        Value<bool> seen;  // the mark that its lock has sprung
    };
    explicit GuildGameButton(Parts parts) : parts_(parts) {}

    bool IsUnlocked() const { return unlocked_; }
    void Show(engine::Scope& page, bool unlocked);

private:
    const Parts parts_;
    bool unlocked_ = false;
};

class GuildGames final : public Panel {
public:
    void Refresh();  // the guild has changed

private:
    UI_NODE(Button, btnActivity);
    UI_NODE(Button, btnTournament);
    UI_NODE(Node, raidBtn);
    UI_NODE(Node, raidLock);
    UI_NODE(Node, raidUnlockAnimation);
    UI_NODE(DotView, raidTabTip);
    UI_NODE(Node, warBtn);
    UI_NODE(Node, warLock);
    UI_NODE(Node, warUnlockAnimation);
    UI_NODE(DotView, warTabTip);

    GuildGameButton raid_{{raidBtn, raidLock, raidUnlockAnimation, Value<bool>{"guild.raid.unlock.icon"}}};
    GuildGameButton war_{{warBtn, warLock, warUnlockAnimation, Value<bool>{"guild.war.unlock.icon"}}};

    Ref<engine::UIForm> unlock_;  // tells of a new game just now

    void OnInit() override;
    void OnShow() override;

    void Unlock(const char* module);
    Task<> LearnOfWar();
    Task<> EnterRaid();
    Task<> EnterWar();
};

}  // namespace kelvrax
