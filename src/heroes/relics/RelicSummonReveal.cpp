/*
 * Plays out what a summoning has brought, first chest by chest and then all rewards together.
 * RelicSummonUIOne goes through the list with next_ and lets a tap go on once the present chest
 * has shown its reward. Several rewards end in RelicSummonUITen, by skipping or by reaching the
 * end, while a single one closes straight back to the page. LookOf gives both forms the picture
 * and colour of a reward. The opener's OnClosed runs when the first form closes and is not handed
 * on to the second.
 */
#include "heroes/relics/RelicSummonReveal.h"

#include "data/tables/catalogue/DataMaterials.h"
#include "data/tables/relics/DataRelicLoader.h"
#include "engine/motion/Sequence.h"
#include "engine/ui/Layout.h"
#include "heroes/relics/RelicItem.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

using engine::Tween;

constexpr float Frame = 1 / 30.0f;

// A relic or a part of one, in the colour of its quality.
struct Look {
    // An empty quality marks a reward that belongs to no relic; ShowQuality then hides its label.
    std::string picture, name, quality;
    const char* colour = "#ffffff";
    int rarity = 0;  // of its relic; 0: it belongs to none
};

// Three cases come out of this: a relic, a shard and a plain material. A shard keeps the name of
// its material but takes picture, quality and colour from its relic.
Look LookOf(const RewardsDto& reward) {
    const auto& relics = GetData<DataRelicLoader>();
    const bool isRelic = reward.PropCategory == "Relic";
    // The same id is read as a relic's or as a material's, depending on the category.
    const DRRelicBaseConfig* relic =
        isRelic ? relics.GetRelicBaseConfigById(reward.Id()) : relics.GetRelicBaseConfigByMaterialId(reward.Id());
    const MaterialsData* material = isRelic ? nullptr : GetData<DataMaterials>().GetMaterial(reward.Id());
    Look look;
    if (material) look = {fmt::format("item.{}", reward.Id()), "Home/" + material->Name, "", "#ffffff", 0};
    // A plain material ends here, white and without quality; a relic that is not in the table
    // keeps the defaults.
    if (!relic) return look;
    look.picture = isRelic ? PictureOfRelic(relic->RelicId) : fmt::format("shard.{}", relic->RelicId);
    if (isRelic) look.name = "Home/" + relic->RelicName;
    const auto quality = static_cast<RelicQualityEnum>(relic->Quality);
    look.quality = rec::NameOf(quality);
    look.rarity = relic->Quality;
    // Any quality other than the two named gets the last colour.
    look.colour = quality == RelicQualityEnum::MYTH     ? "#ff9a9a"
                  : quality == RelicQualityEnum::LEGEND ? "#f0e19f"
                                                        : "#d6a8ff";
    return look;
}

// A single piece shows no number; five show x5.
std::string CountOf(const RewardsDto& reward) {
    return reward.GetCount() > 1 ? fmt::format("x{}", reward.GetCount()) : "";
}

void ShowQuality(Label& text, const Look& look) {
    text.GetNode().SetActive(!look.quality.empty());
    text.SetTerm("Common/" + look.quality);
    Markup::Set(text.GetNode(), "color", look.colour);
}

// The chest trembles, opens, and what was in it rises.
class RelicSummonAnviraItem final : public ItemView<RewardsDto> {
public:
    // Six turns of 3 frames make 18 frames of trembling; the chest opens at frame 20 and the name
    // follows at 35. The callback runs at the opening, so the player may go on before the name is
    // there.
    void PlayAnvira(const std::optional<engine::Vec3>& place, std::function<void()> shown) {
        if (place) chestAnim.SetWorldPosition(*place);
        PlaySound(EnumSound::tf_RelicChest);
        auto& trembling = engine::Sequence::New();
        // The last turn goes to 0, so the chest stands upright when it opens.
        for (const float degrees : {-6.0f, 6.0f, -8.0f, 8.0f, -9.0f, 0.0f})
            trembling.Append(Tween::Rotate(chestAnim, degrees, 3 * Frame));
        Tweens().Register(trembling);
        DoDelay(20 * Frame, [this, shown = std::move(shown)] {
            Rise();
            shown();
        });
        DoDelay(35 * Frame, [this] { Name(); });
    }

private:
    UI_NODE(Node, lightAnim);
    UI_NODE(Node, chestAnim);
    UI_NODE(Node, relicNode);
    UI_NODE(Node, relicInfo);
    UI_NODE(Label, relicNum);
    UI_NODE(Label, equipQualityText);
    UI_NODE(Label, equipNameText);

    void OnShow() override {
        // What Rise and Name bring in later is hidden first, so the chest does not give its
        // content away.
        for (Node* later : {&lightAnim, &relicNode, &equipQualityText.GetNode(), &equipNameText.GetNode()})
            later->SetActive(false);
        const Look look = LookOf(Data());
        Markup::Set(relicInfo, "src", look.picture);
        Markup::Set(chestAnim, "src", "big.relicchest");
        ShineIn(lightAnim, look.rarity);
        relicNum.SetText(CountOf(Data()));
    }
    void Rise() {
        Markup::Set(chestAnim, "src", "big.relicchest.open");
        // Both parts start small and unseen, then fade in over 6 frames while growing over 14.
        for (Node* part : {&lightAnim, &relicNode}) {
            part->SetActive(true);
            part->SetAlpha(0);
            part->SetScale(0.2f);
            Tweens().Register(Tween::Fade(*part, 1, 6 * Frame));
            Tweens().Register(Tween::Scale(*part, 1, 14 * Frame).SetEase(engine::Ease::OutBack));
        }
        Tweens().Register(Tween::Rotate(lightAnim, 360, 20).SetLoops(-1));
    }
    void Name() {
        const Look look = LookOf(Data());
        ShowQuality(equipQualityText, look);
        equipNameText.GetNode().SetActive(!look.name.empty());
        equipNameText.SetTerm(look.name);
        Markup::Set(equipNameText.GetNode(), "color", look.colour);
    }
};
REGISTER_ITEM(RelicSummonAnviraItem);

class RelicSummonUIOne final : public Form<RelicSummonUIOneOpenParam> {
    UI_NODE(Node, btnSkip);
    UI_NODE(List<RewardsDto>, itemList);
    UI_NODE(Node, CloseBlackMask);
    UI_NODE(Node, tapHint);

    void OnInit() override {
        Click(Bind<Button>("btnSkip"), [this] { OnSkipClick(); });
    }
    void OnOpen() override {
        if (Param().RewardsDtos.empty()) return Close("");
        onClosed_ = Param().OnClosed;
        next_ = 0;
        CloseBlackMask.SetActive(false);
        btnSkip.SetActive(Param().RewardsDtos.size() > 1);
        ShowNext();
    }
    void OnClose() override {
        // The callback is taken out of the member before it is called, so closing a second time
        // cannot run it again.
        if (const auto closed = std::exchange(onClosed_, {})) closed();
    }

    // Shows the reward at next_ and moves on. With three rewards, the tap after the third finds
    // next_ equal to 3 and goes to the summary.
    void ShowNext() {
        if (next_ == Param().RewardsDtos.size()) return OnSkipClick();
        // Taps are ignored until the new chest has opened.
        canGoOn_ = false;
        tapHint.SetActive(false);
        itemList.Clear();
        // The cast holds as long as the items of this list are RelicSummonAnviraItem; change both
        // together.
        auto* chest = static_cast<RelicSummonAnviraItem*>(itemList.Add(Param().RewardsDtos[next_++]));
        // The new item needs its final place before the chest is set to a world position, or the
        // layout would shift it afterwards.
        engine::Layout::RebuildNow(GetNode());
        chest->PlayAnvira(Param().SummonAnviraWorldPosition, [this] {
            canGoOn_ = true;
            tapHint.SetActive(true);
        });
    }
    void OnCloseClick() override {
        if (!canGoOn_) return;
        if (Param().RewardsDtos.size() > 1) return ShowNext();
        // Also stops further taps from starting the closing again.
        canGoOn_ = false;  // what lies below goes back to its place behind a blink
        CloseBlackMask.SetActive(true);
        CloseBlackMask.SetAlpha(0);
        Tweens().Register(Tween::Fade(CloseBlackMask, 1, 0.1f).SetRealTime());
        // The mask is full after 0.1 seconds and the form closes at 0.2, so the page below is put
        // back while it is covered.
        DoDelay(0.2f, [this] { Close(); }).SetRealTime();
    }
    void OnSkipClick() {
        // OnClosed is left out on purpose of the parameter: closing this form runs it already.
        OpenUIForm(EnumUIForm::RelicSummonUITen, RelicSummonUIOneOpenParam{.RewardsDtos = Param().RewardsDtos});
        Close();
    }

    std::function<void()> onClosed_;
    std::size_t next_ = 0;
    bool canGoOn_ = false;  // the reward can be seen
};
REGISTER_FORM(RelicSummonUIOne);

class RelicSummonSlot final : public ItemView<RewardsDto> {
    UI_NODE(Label, equipQualityText);
    UI_NODE(Node, itemSlot);
    UI_NODE(Node, imgIcon);
    UI_NODE(Label, txtNum);

    void OnShow() override {
        const Look look = LookOf(Data());
        ShowQuality(equipQualityText, look);
        if (!look.quality.empty()) Markup::Set(itemSlot, "src", "frame." + look.quality);
        Markup::Set(imgIcon, "src", look.picture);
        txtNum.SetText(CountOf(Data()));
        // The slot takes up its room but stays unseen until Light reaches it.
        GetNode().SetAlpha(0);
    }
};
REGISTER_ITEM(RelicSummonSlot);

class RelicSummonUITen final : public Form<RelicSummonUIOneOpenParam> {
    UI_NODE(Button, btnClose);
    UI_NODE(List<RewardsDto>, itemList);

    void OnOpen() override {
        // The frame at which each slot lights up. An eleventh slot or a later one shares the last
        // time, 26, since the index is held at 9.
        constexpr float Times[] = {2, 4, 8, 10, 15, 17, 19, 21, 24, 26};
        itemList.Show(Param().RewardsDtos);
        std::size_t place = 0;
        for (View* slot : itemList.Views())
            DoDelay(Times[std::min(place++, std::size(Times) - 1)] * Frame, [this, slot] {
                Light(slot->GetNode());
            }).SetRealTime();
        btnClose.SetInteractable(false);
        // Closing is allowed from frame 30 on, after the last slot has begun to show at 26.
        DoDelay(30 * Frame, [this] { btnClose.SetInteractable(true); }).SetRealTime();
    }
    void OnClose() override {
        // Tested because RelicSummonUIOne opens this form without a callback.
        if (Param().OnClosed) Param().OnClosed();
    }
    void Light(Node& slot) {
        PlaySound(EnumSound::tf_reward);
        // Ends the invisibility set in the slot's OnShow; the slot then shrinks from 1.4 to its
        // own size in 6 frames.
        slot.SetAlpha(1);
        slot.SetScale(1.4f);
        Tweens().Register(Tween::Scale(slot, 1, 6 * Frame).SetRealTime());
    }
};
REGISTER_FORM(RelicSummonUITen);

}  // namespace
}  // namespace kelvrax
