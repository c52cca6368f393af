// What a single wish has brought. Where another blessing has its place, the player chooses which of the two stays.
#include "data/player/town/FountainWish.h"
#include "ui/Form.h"
#include "ui/items/BlessingRow.h"
#include "ui/items/ItemPicture.h"
#include "ui/rewards/Reveal.h"
#include "ui/rewards/RewardQuality.h"

namespace kelvrax {
namespace {

// Has two endings, fixed when it opens: a settled blessing needs just a tap to go on, an unsettled
// one needs Keep or Discard.
class BuffRewardItem final : public Form<DrawnBlessings> {
    UI_NODE(Button, tabBtn);
    UI_NODE(Button, confirmBtn);
    UI_NODE(Button, discardBtn);
    UI_NODE(Node, uiNode);
    UI_NODE(Node, choice);
    UI_NODE(Node, goOn);
    UI_NODE(Node, buffFrame);
    UI_NODE(Node, buffSlot);
    UI_NODE(Label, buffQualityText);
    UI_NODE(Label, buffDescText);
    UI_NODE(Node, timeNode);
    UI_NODE(Label, buffDurationText);
    UI_NODE(Node, superBuff);

    void OnInit() override {
        uiNode.SetTouchable(false);  // a tap anywhere goes on
        Click(tabBtn, [this] {
            // A tap can't close the form while the choice is open, or the wish would be left
            // undecided.
            if (isSettled_) Close();
        });
        Click(confirmBtn, [this] {
            // Maps the slot to 0, the index of the single blessing among those drawn; it takes the
            // place of the one that is there.
            FountainWish::Keep({{Param().SlotId, 0}});
            Close();
        });
        Click(discardBtn, [this] {
            FountainWish::Discard();
            Close();
        });
    }

    void OnOpen() override {
        // Read once at opening: if no wish waits for a decision, the blessing already has its
        // place.
        isSettled_ = !FountainWish::Waiting();
        // Needs at least one drawn blessing, as front() of an empty vector is undefined.
        ShowAddItems(Param().Buffs.front());
        // Both are hidden first, since only one of them is revealed below, after the blessing
        // itself.
        for (Node* later : {&choice, &goOn}) later->SetActive(false);
        Reveal(*this, {}, {.tap = 27});
        RevealInSteps(*this, {{.frames = 18, .id = "uiNode", .grows = true}, {27, isSettled_ ? "goOn" : "choice"}});
    }

    void ShowAddItems(const SlimeTownBuffDetail& buff) {
        // The one quality name picks the colour, the frame and the text, so all three must exist
        // for it.
        const std::string quality = QualityOfBlessing(buff.BuffQuality), color = ColorOf(quality);
        const BlessingText text(buff.BuffDesc);
        const auto colored = [&color](const std::string& what) {
            return fmt::format("<color={}>{}</color>", color, what);
        };
        Markup::Set(buffFrame, "src", "frame." + quality);
        Markup::Set(buffSlot, "src", PictureOfItem(buff.IconItemId));
        buffQualityText.SetText(colored(Texts::Get("Common/" + quality)));
        buffDescText.SetText(colored(Texts::Get(text.term) + " " + text.amount));
        // A duration of 0 marks a blessing without an end: the time is hidden and superBuff shown
        // instead.
        timeNode.SetActive(buff.BuffDuration > 0);
        buffDurationText.SetText(std::to_string(buff.BuffDuration) + Texts::Get("SlimeTown/min"));
        superBuff.SetActive(buff.BuffDuration == 0);
    }

    bool isSettled_ = false;  // the player has it already
};
REGISTER_FORM(BuffRewardItem);

}  // namespace
}  // namespace kelvrax
