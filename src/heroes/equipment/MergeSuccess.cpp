// What a merge has made: the pieces that went in, then the new one with all that is better about it.
#include "data/EnumMaterial.h"
#include "data/player/equipment/EquipMerging.h"
#include "data/player/rewards/RewardUtil.h"
#include "framework/events/HeroEvents.h"
#include "framework/text/NumberUtil.h"
#include "ui/Form.h"
#include "ui/SoundExtension.h"
#include "ui/items/EquipMentItem.h"
#include "ui/params/HeroParams.h"
#include "ui/rewards/Reveal.h"

namespace kelvrax {
namespace {

// "Damage to bosses +15%": the number stands out.
std::string EntryText(const std::string& entry) {
    std::string text = Texts::Get("Entry/" + entry);
    // A plus is looked for first and a minus just when there is none, so in a text with both the
    // plus decides. A text with neither stays as it is.
    std::size_t sign = text.find('+');
    if (sign == text.npos) sign = text.find('-');
    if (sign == text.npos) return text;
    return text.substr(0, sign) + "<color=#61E27D> " + text.substr(sign + 1) + "</color>";
}

// OnOpen fills all nodes from the parameter and then starts Play, which brings them up by frames.
// Until its last step sets canClose_, taps on the screen don't close the form.
class MergeSuccess final : public Form<MergeSuccessParam> {
    UI_NODE(List<EquipMentItemData>, NewEquipment);
    UI_NODE(Label, EquipName);
    UI_NODE(Label, OldLevel);
    UI_NODE(Label, NewLevel);
    UI_NODE(Label, AttributeName);
    UI_NODE(Label, OldAttribute);
    UI_NODE(Label, NewAttribute);
    UI_NODE(Label, EntryName);
    UI_NODE(Node, Unlock);

    void OnInit() override {
        Click(Bind<Button>("OnClock"), [this] {
            if (canClose_) OnCloseClick();
            // Tells the caller whether the tap counted; while the reveal is running it is false.
            return canClose_;
        });
    }
    void OnOpen() override {
        // Set back on each opening, before the reveal starts, so a tap can't cut the new one
        // short.
        canClose_ = false;
        PlaySound(EnumSound::tf_Syn);
        ShowPieces();
        ShowGains();
        Play();
    }
    void OnCloseClick() override {
        Close();
        Fire(TalentUpdateEventArgs{false});
    }

    void ShowPieces() {
        const auto icon = [](const std::shared_ptr<MemberEquipDto>& piece) {
            return std::vector{
                EquipMentItemData{.Equip = piece, .SenceType = EquipSenceType::EquipMerge, .CanClick = false}};
        };
        const auto& pieces = Param().MemberEquipDtos;
        // The node ids count from 1: the main piece, which comes first, goes to equip1.
        for (std::size_t i = 0; i < pieces.size(); ++i)
            Bind<List<EquipMentItemData>>("equip" + std::to_string(i + 1)).Show("EquipMentItem", icon(pieces[i]));
        // Three pieces fill equip1 to equip3. With two, the last place is free for the essence,
        // which is a reward and not equipment, so it needs another list type and another item
        // name.
        if (pieces.size() == 2)  // and what they have cost
            Bind<List<RewardsDto>>("equip3").Show(
                "Goods", std::vector{RewardUtil::GetMaterialReward(EnumMaterial::EtherEssence, 0)});
        NewEquipment.Show(icon(Param().MergeNextDetail->Merged));
    }

    void ShowGains() {
        // Bound by position: the order must stay that of the fields in the detail.
        const auto& [merged, before, after, entry] = *Param().MergeNextDetail;
        EquipName.SetTerm("Equip/" + after.EquipName);
        OldLevel.SetText(std::to_string(before.MaxEquipLevel));
        NewLevel.SetText(std::to_string(after.MaxEquipLevel));
        Markup::Set(Bind<Node>("attributePic"), "src", after.IsAttack ? "sword" : "heal");
        AttributeName.SetTerm(after.IsAttack ? "Equip/ATK" : "Equip/HP");
        OldAttribute.SetText(NumberUtil::Short(before.EquipAttribute));
        NewAttribute.SetText(NumberUtil::Short(after.EquipAttribute));
        EntryName.SetText(entry.empty() ? "" : EntryText(entry));
        // Starts hidden. Play adds a step for it when the merge brings a new entry, so without one
        // it stays away.
        Unlock.SetActive(false);
    }

    void Play() {
        // Clears all three places at once, whether the third held a piece or the essence.
        const auto leave = [this] {
            for (const char* piece : {"equip1", "equip2", "equip3"}) Bind<Node>(piece).SetActive(false);
        };
        // The number in a step is its frame. The old pieces stand from 0 and go at 21, the new one
        // grows at 27, and then its name and values follow. The hint to tap comes at 70, but a tap
        // closes from 84 on, when canClose_ is set.
        std::vector<RevealStep> steps{{0, "equip1"},
                                      {0, "equip2"},
                                      {0, "equip3"},
                                      {21, "", leave},
                                      {.frames = 27, .id = "NewEquipment", .grows = true},
                                      {43, "Title"},
                                      {47, "EquipName"},
                                      {47, "MaxLevel"},
                                      {56, "ATKHP"},
                                      {70, "TapToCon"},
                                      {70, "tapAnim"},
                                      {84, "", [this] { canClose_ = true; }}};
        // Frame 66 lies between the values and the hint to tap. The step is appended behind the
        // one for 84, so the list isn't in order of frames.
        if (!Param().MergeNextDetail->Entry.empty()) steps.push_back({66, "Unlock"});
        RevealInSteps(*this, steps);
    }

    bool canClose_ = false;
};
REGISTER_FORM(MergeSuccess);

}  // namespace
}  // namespace kelvrax
