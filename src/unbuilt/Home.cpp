/*
 * Provides a home form with a play button that leads into a battle scene, and empty bodies for the
 * unlock and scroll calls of the other home classes.
 */
#include "framework/events/NavigationEvents.h"
#include "home/HomeBottomTab.h"
#include "home/HomeWorldSelectImgs.h"
#include "ui/CATransition.h"
#include "ui/Form.h"
#include "ui/SoundExtension.h"

namespace kelvrax {

void HomeWorldSelectImgs::OnUnlockNewWorld(int, bool) {}
void HomeWorldSelectImgs::ScrollToIndex(int) {}
void HomeBottomTab::DecideUnlockModel(bool, bool, bool, bool) {}
void HomeBottomTab::ShowAndSkipUnlock() {}

namespace {

// Of the home's pages only the way into the first chapter.
class HomeWorldSelect final : public Form<> {
    UI_NODE(Button, btn_play);
    void OnInit() override {
        Click(btn_play, [] {
            // The scene change is handed to the transition as its callback and not fired by the
            // tap itself.
            CATransition::Show(
                [] { engine::Events::Fire(ChangeSceneEventArgs{.SceneId = 1001, .FightTowerIdList = {101}}); });
        });
    }
    void OnOpen() override {
        DoDelay(0.5f, [] { SoundExtension::PlayMusic(EnumSound::bgmusic_home); });  // it has to be made first
        // No page is opened, but OnComplete is still called, so whoever waits for it can go on.
        On<QuestGoToPagesEventArgs>([](const QuestGoToPagesEventArgs& to) {
            if (to.OnComplete) to.OnComplete();
        });
    }
};
REGISTER_FORM(HomeWorldSelect, "HomeWorldSelect", "HomeWorldSelectMultiMode", "HomeWorldSelectHellMode");

}  // namespace
}  // namespace kelvrax
