// The frame of a game's screen: the way out, counters, the bar of points, the time that is left, who leads, and the
// ways to shops, quests, pass, ranking and rules with their dots. A layout may lack any of these. A game derives its
// screen from it:
//   class GolfSceneView final : public MiniGameScreen {
//       UI_NODE(Button, shotButton);
//       void OnInit() override { MiniGameScreen::OnInit();  Click(shotButton, &GolfSceneView::Shoot); }
//       bool IsPlaying() const override { return ball_ != nullptr; }
//   };
//   REGISTER_FORM(GolfSceneView);
#pragma once

#include "minigames/hall/MiniGameController.h"
#include "ui/rewards/MaterialCounter.h"

namespace kelvrax {

class MiniGameScreen : public Form<> {
protected:
    const MiniGame& Game() const { return MiniGame::Of(*this); }

    virtual bool IsPlaying() const { return false; }  // until the turn ends nothing else opens
    virtual Task<bool> Settle() { co_return true; }   // so that the server knows all; false: it has no answer
    virtual std::int64_t SeenPoints() const { return Game().Points(); }  // less, while the player doesn't know of some
    virtual void OnDisturbed() {}                                        // a tap on a way elsewhere, during a turn
    virtual void OnRefresh() {}                                          // after rewards, payments, phases and new days
    virtual void OnOver();  // the run has ended: late, coins still buy, and then the way leads home

    void OnInit() override;
    void OnOpen() override;

    enum class Way { Free, BetweenTurns, Settled };                                     // when a form may open
    void Lead(const char* button, std::string_view form, Way way, UserData data = {});  // in place of where it led

    bool CanPlay();                     // else tells why not
    void OpenGiftShop();                // at once, also during a turn
    void ShowPoints(bool won = false);  // won: they were earned just now

private:
    Task<> Open(std::string_view form, Way way, UserData data = {});
    Task<> ClaimPoints();
    void Refresh();
    void ShowTime();
    void ShowRanks();

    std::string_view phase_;
    float filled_ = 1;                    // the bar of points, as it was shown last
    std::optional<std::int64_t> ranked_;  // points with which the places were asked for
};

}  // namespace kelvrax
