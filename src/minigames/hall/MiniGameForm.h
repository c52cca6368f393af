// Base of the windows that open over a game's screen. They show things as they are, also after rewards, payments, new
// phases and new days, and close when all is over.
//   class MiniGamePass final : public MiniGameForm {
//       void OnRefresh() override { contentTF.Show(LayersOf(Game())); }
//   };
#pragma once

#include "data/player/Dots.h"
#include "minigames/hall/MiniGame.h"

namespace kelvrax {

class MiniGameForm : public Form<> {
protected:
    const MiniGame& Game() const { return MiniGame::Of(*this); }
    virtual void OnRefresh() = 0;

    void OnOpen() override {
        Dot::Watch();
        On<PlayerChangedEventArgs>([this](const PlayerChangedEventArgs&) { Refresh(); });
        Refresh();
    }

private:
    void Refresh() {
        if (!Game().Run().IsOn()) return Close("");
        OnRefresh();
    }
};

}  // namespace kelvrax
