// Where the player chooses one of the goods that a pack offers: materials, pieces of equipment, runes, artifacts.
#include "commerce/packs/DailyPackRewardItem.h"
#include "commerce/packs/RewardChoice.h"
#include "data/player/equipment/RuneIdConvertDto.h"
#include "data/player/talents/Talents.h"
#include "data/tables/equipment/DataSettingInscriptionLoader.h"
#include "ui/Form.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

// selected_ is a draft. Taps change only this, and the pack learns of it in Confirm, so closing
// the window without it leaves the earlier choice.
class ChooseReward final : public Form<RewardChoice> {
    UI_NODE(List<RewardChoice>, selectProp);
    UI_NODE(ViewAreaLoadGrid<DailyPackReward>, rewardList);
    UI_NODE(Button, btnConfirm);

    struct Tab {
        EquipPartEnum part;
        const char *button, *selected, *unselected;
    };
    // Static, so the address of a tab that each click handler keeps stays valid.
    static constexpr Tab Tabs[] = {{EquipPartEnum::WUQI, "btnWeapon", "weaponSelected", "weaponUnselected"},
                                   {EquipPartEnum::YIFU, "btnClothing", "clothingSelected", "clothingUnselected"},
                                   {EquipPartEnum::TOUKUI, "btnHelmet", "helmetSelected", "helmetUnselected"},
                                   {EquipPartEnum::HUFU, "btnTalisman", "talismanSelected", "talismanUnselected"}};

    void OnInit() override {
        Click(btnConfirm, &ChooseReward::Confirm);
        for (const Tab& tab : Tabs)  // runes have them
            if (auto* button = Find<Button>(tab.button)) Click(*button, [this, &tab] { Turn(tab.part); });
    }

    void OnOpen() override {
        const RewardsDto* chosen = Param().Chosen();
        // The window opens with the earlier choice marked, and for a rune on the tab of its part.
        // Without a choice it begins with WUQI.
        selected_ = chosen ? std::optional(*chosen) : std::nullopt;
        Turn(selected_ ? PartOf(*selected_) : EquipPartEnum::WUQI);
    }

    static EquipPartEnum PartOf(const RewardsDto& rune) {
        return static_cast<EquipPartEnum>(RuneIdConvertDto::Of(rune.Id()).PartId);
    }
    // Needs at least one option. The first decides for the whole list.
    bool IsRunes() const { return Param().Options.front().PropCategory == "Inscription"; }

    // The part matters only for runes. For other goods the tabs are left alone and this merely
    // draws the list. The selection outlives a change of tab, so a rune from another part can
    // still be confirmed.
    void Turn(EquipPartEnum part) {
        part_ = part;
        if (IsRunes()) {
            for (const Tab& tab : Tabs) {
                Bind<Node>(tab.selected).SetActive(tab.part == part);
                Bind<Node>(tab.unselected).SetActive(tab.part != part);
            }
        }
        Refresh();
    }

    // The count isn't compared: the same code and category with 10 or 20 pieces are the same here.
    static bool AreSame(const RewardsDto& one, const RewardsDto& other) {
        return one.PropCode == other.PropCode && one.PropCategory == other.PropCategory;
    }

    void Refresh() {
        std::vector<DailyPackReward> options;
        for (const RewardsDto& option : Param().Options) {
            // Of the runes, only those of the current part are listed; other goods are all listed.
            if (IsRunes() && PartOf(option) != part_) continue;
            options.push_back({option, selected_ && AreSame(option, *selected_), [this, option] { Select(option); }});
        }
        rewardList.SetData(std::move(options), true);
        // A copy for the preview, so the changes below don't reach the pack. Without options an
        // item such as ChooseBtnItem takes Reward for a fixed one and draws it, and CanClick keeps
        // its buttons hidden.
        RewardChoice shown = Param();
        shown.CanClick = false;
        if (selected_)
            shown.Reward = *selected_, shown.Options.clear();
        else
            shown.Key.clear();  // what the pack has is taken back
        selectProp.Show(std::vector{shown});
        if (auto* effect = Find<Label>("entryDesText"))
            effect->SetText(selected_ ? EffectOf(*selected_) : Texts::Get("pack.choose.one"));
    }

    // The id of a rune holds both the inscription and its part, and the row is found by the two
    // together. Without a row the text is empty.
    static std::string EffectOf(const RewardsDto& rune) {
        const auto [id, part] = RuneIdConvertDto::Of(rune.Id());
        const auto* row = GetData<DataSettingInscriptionLoader>().GetById(id, static_cast<EquipPartEnum>(part));
        if (!row) return "";
        return MemberDataManager::TextOfRaise(Texts::Get("Entry/" + row->Describe), row->Attribution.TalentId);
    }

    void Select(const RewardsDto& option) {  // a second tap takes it back
        // Another option replaces the selection straight away, so at most one is ever selected.
        selected_ = selected_ && AreSame(option, *selected_) ? std::nullopt : std::optional(option);
        Refresh();
    }

    void Confirm() {
        if (!selected_) return ShowTip("Please Select an Item First.");
        // The choice is handed over before Close, while the form still has its Param. The check
        // above makes sure that it is never empty.
        Param().Choose(selected_);
        Close("get");
    }

    std::optional<RewardsDto> selected_;
    EquipPartEnum part_ = EquipPartEnum::WUQI;
};
REGISTER_FORM(ChooseReward);

}  // namespace
}  // namespace kelvrax
