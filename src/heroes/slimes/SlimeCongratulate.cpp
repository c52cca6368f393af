// A new slime comes on stage: title, rarity, the slime itself and its name. It can be closed when all of that is there.
#include "data/tables/heroes/DataTower.h"
#include "engine/motion/Puppet.h"
#include "ui/Form.h"
#include "ui/SoundExtension.h"
#include "ui/items/SlimePicture.h"
#include "ui/params/HeroParams.h"

namespace kelvrax {
namespace {

// A look without a colour makes RefreshSlimeState hide the name.
struct Look {
    int index = 0;  // of its frame and its place on the stage
    const char* colour = nullptr;
};

// An unknown rarity gets index 0 and no colour, so it shares the frame of "A" but shows no name.
// The references stay valid because both the map and the fallback are static.
const Look& LookOf(const std::string& rarity) {
    static const std::map<std::string, Look> looks = {{"A", {0, "#76d1e2"}},
                                                      {"B", {1, "#8ddb9f"}},
                                                      {"S", {2, "#ea9ff8"}},
                                                      {"SS", {3, "#e7ba46"}},
                                                      {"SSS", {4, "#B96D68"}}};
    static const Look other;
    const auto found = looks.find(rarity);
    return found == looks.end() ? other : found->second;
}

// OnOpen first puts every part back to its start, then queues the whole show as delays counted
// from the opening. The slime is read and drawn only at step 16, a good half second in.
class SlimeCongratulate final : public Form<UISlimeLevelParam> {
    UI_NODE(Button, closeBtn);
    UI_NODE(Node, mainAnim);
    UI_NODE(Node, titleText);
    UI_NODE(Node, titleText1);
    UI_NODE(Node, statAnim);
    UI_NODE(Label, nameText);
    UI_NODE(Node, levelText);
    UI_NODE(Node, tapText);

    // The unit of the timeline in seconds; it doesn't follow the frames really drawn.
    static constexpr float Frame = 1.0f / 30;

    void OnInit() override {
        Click(closeBtn, [this] { Close(); });
    }
    void OnOpen() override {
        for (Node* part : {&titleText, &titleText1, &statAnim, &nameText.GetNode(), &levelText}) part->SetActive(false);
        // Five, to match the indices 0 to 4 in LookOf.
        for (int i = 0; i < 5; ++i) ShowRarity(i, false);
        titleText1.SetAlpha(1);
        tapText.SetAlpha(0);
        closeBtn.SetInteractable(false);
        PlaySound(EnumSound::tf_getreward);
        Tweens().Register(engine::Tween::Rotate(mainAnim, 360, 20).SetLoops(-1));
        At(5, [this] { titleText.SetActive(true); });
        // The fade lasts 5 steps and so ends at 13, just when the node is switched off.
        At(8, [this] {
            titleText1.SetActive(true);
            Tweens().Register(engine::Tween::Fade(titleText1, 0, 5 * Frame));
        });
        At(13, [this] { titleText1.SetActive(false); });
        At(16, [this] { RefreshSlimeState(); });
        // Fading in from 20 takes 8 steps, so the hint is fully there at 28, when closing becomes
        // possible, about 0.93 seconds after the opening.
        At(20, [this] { Tweens().Register(engine::Tween::Fade(tapText, 1, 8 * Frame)); });
        At(21, [this] { statAnim.SetActive(true); });
        At(28, [this] { closeBtn.SetInteractable(true); });
    }
    void At(float frames, std::function<void()> action) { DoDelay(frames * Frame, std::move(action)); }

    // Frame and content are bound by name and belong together: index 3 stands for slimeRarityList3
    // and slimeContentList3.
    void ShowRarity(int index, bool shown) {
        Bind<Node>("slimeRarityList" + std::to_string(index)).SetActive(shown);
        Bind<Node>("slimeContentList" + std::to_string(index)).SetActive(shown);
    }
    void RefreshSlimeState() {
        const TowerData& slime = Param().TowerData->Data;
        const Look& look = LookOf(slime.RarityLevel);
        ShowRarity(look.index, true);
        Markup::Set(Bind<Node>("slimeContentList" + std::to_string(look.index)), "src", PictureOfSlime(slime.Id));
        nameText.GetNode().SetActive(look.colour != nullptr);
        if (look.colour)
            nameText.SetText(fmt::format("<color={}>{}</color>", look.colour, Texts::Get("Slime/" + slime.NameId)));
    }
};
REGISTER_FORM(SlimeCongratulate);

}  // namespace
}  // namespace kelvrax
