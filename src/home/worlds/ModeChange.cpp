// Where to fight: in the castle's worlds, in the league, in the arena. Opened at home and in each of these places.
#include "data/player/GuideSpines.h"
#include "data/player/MemberInfoUtil.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "engine/app/Procedure.h"
#include "framework/ConfigComponent.h"
#include "framework/events/NavigationEvents.h"
#include "ui/CATransition.h"
#include "ui/Form.h"
#include "ui/ItemView.h"
#include "ui/OpenUIForm.h"
#include "ui/home/DotView.h"
#include "ui/home/TellLock.h"

namespace kelvrax {
namespace {

constexpr int LeagueScene = 700, ArenaScene = 900;

// All a card needs to draw itself and to act, so the item knows nothing of scenes or locks.
struct PlaceCard {
    std::string scene, picture;  // sprites
    std::string name, about;     // terms
    std::string news;            // a Dot
    bool isHere = false, isLocked = false;
    std::function<void()> go;
};

class ModeChangeItem final : public ItemView<PlaceCard> {
    UI_NODE(Button, btnMode);
    UI_NODE(Node, imgScene);
    UI_NODE(Node, imgMode);
    UI_NODE(Label, txtMode);
    UI_NODE(Label, txtAbout);
    UI_NODE(Node, lockNode);
    UI_NODE(DotView, tip);

    void OnInit() override {
        // The card's data is read at the click and not captured here, so the button acts for
        // whichever card the item shows by then.
        Click(btnMode, [this] { Data().go(); });
    }
    void OnShow() override {
        Markup::SetOn(btnMode.GetNode(), Data().isHere);
        Markup::Set(imgScene, "src", Data().scene);
        Markup::Set(imgMode, "src", Data().picture);
        txtMode.SetTerm(Data().name);
        txtAbout.SetTerm(Data().about);
        lockNode.SetActive(Data().isLocked);
        tip.Follow(Data().news);
    }
};
REGISTER_ITEM(ModeChangeItem);

class ModeChange final : public Form<> {
    UI_NODE(List<PlaceCard>, modes);

    void OnOpen() override {
        // The castle has no fixed scene: its home follows from the game mode, so it is looked up
        // at each opening, unlike the two constants.
        const int home = ConfigComponent::GetInt(MemberInfoUtil::GetGameModeHomeScene());
        modes.Show(std::vector{
            Card(home, "bg.home", "castle", "", "word.castle", "worldselect.castle", ""),
            Card(LeagueScene, "bg.w18", "module.38", "League", "Home/League", "worldselect.league", "league"),
            Card(ArenaScene, "bg.arena", "module.72", "Arena", "Home/Arena", "worldselect.arena", "arena")});
    }

    // Settles at the time of opening whether the place is locked or the player is there already;
    // the click acts on those two answers and doesn't ask again.
    PlaceCard Card(int scene, std::string land, std::string picture, std::string module, std::string name,
                   std::string about, std::string news) {
        // An empty module means that nothing has to be unlocked, as for the castle.
        const bool isLocked = !module.empty() && !MemberDataManager::IsUnlocked(module);
        const bool isHere = scene == Here();
        return {.scene = std::move(land),
                .picture = std::move(picture),
                .name = std::move(name),
                .about = std::move(about),
                .news = std::move(news),
                .isHere = isHere,
                .isLocked = isLocked,
                .go = [=, this] {
                    // The lock is tested first, so a locked place explains itself. The place the
                    // player is in only closes the window instead of loading its scene again.
                    if (isLocked)
                        TellLock(module);
                    else if (isHere)
                        Close();
                    else
                        Go(scene, module);
                }};
    }

    // Whoever isn't in one of the others is at home.
    static int Here() {
        // The open forms tell the place, with the league asked before the arena. The result is
        // compared with a card's scene, so the last case must be looked up just as OnOpen does for
        // the castle.
        return HasUIForm(EnumUIForm::League)    ? LeagueScene
               : HasUIForm(EnumUIForm::PVPHome) ? ArenaScene
                                                : ConfigComponent::GetInt(MemberInfoUtil::GetGameModeHomeScene());
    }

    // Going there also drops the module's entry from the guide record. The castle has no module
    // and so no entry to drop.
    static void Go(int scene, const std::string& module) {
        if (!module.empty()) MemberDataManager::RemoveMemberGuideAnimRecord(module);
        CATransition::Show([scene] { Fire(ChangeSceneEventArgs{.SceneId = scene, .CurrentWorldId = 1}); });
    }
};
REGISTER_FORM(ModeChange);

}  // namespace
}  // namespace kelvrax
