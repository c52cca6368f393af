/*
 * Lets the player choose what goes into one place of a plan. OnOpen copies the place into chosen_
 * and loads the matching pieces or runes, each with two functions that read and change this copy.
 * A tap runs Choose, which updates the copy, the marks in the grid and the preview. The plan
 * itself changes when the confirm button hands the copy to SetPlace, so closing in another way
 * leaves it as it was.
 */
#include "data/player/equipment/EquipController.h"
#include "data/player/equipment/InscriptionController.h"
#include "data/player/talents/Talents.h"
#include "heroes/presets/GearPlaces.h"
#include "ui/Form.h"
#include "ui/items/EquipMentItem.h"
#include "ui/items/RuneItem.h"

namespace kelvrax {
namespace {

// Either EquipDto or RuneDto is set. Chosen and OnClick have to be filled in too, as the item
// calls them without a test.
struct PresetInfoDto {  // what may come to the place: one of these
    std::shared_ptr<MemberEquipDto> EquipDto;
    std::shared_ptr<const MemberInscriptionDto> RuneDto;
    std::function<bool()> Chosen = {};
    std::function<void()> OnClick = {};
};

class GearPresetItem final : public ItemView<PresetInfoDto> {
public:
    // Asks again instead of keeping a state, so after a change of the choice this is all that a
    // visible item needs.
    void ShowChoice() { choseNode.SetActive(Data().Chosen()); }

private:
    UI_NODE(List<EquipMentItemData>, presetNode);
    UI_NODE(List<RuneItemData>, presetRune);
    UI_NODE(Node, choseNode);

    void OnInit() override {
        // Data() is read when the tap comes, so the view calls the function of whatever it shows
        // by then.
        ClickOnce(Bind<Button>("btnMask"), [this] { Data().OnClick(); });
        choseNode.SetTouchable(false);  // a tap on it takes the choice back
    }
    void OnShow() override {
        if (Data().EquipDto) presetNode.Add({.Equip = Data().EquipDto, .Level = true, .CanClick = false});
        if (Data().RuneDto) presetRune.Add({.Rune = Data().RuneDto});
        ShowChoice();
    }
};
REGISTER_ITEM(GearPresetItem);

// What shall be in a place of a plan. A second tap on the chosen one leaves it empty.
class PresetChoose final : public Form<GearPlace> {
    UI_NODE(List<GearPlace>, selectProp);
    UI_NODE(Node, nothing);

    auto& Grid() { return Bind<ViewAreaLoadGrid<PresetInfoDto>>(Param().PlanType == 0 ? "equipmentList" : "runeList"); }

    void OnInit() override {
        Click(Bind<Button>("btnConfirm"), [this] {
            SetPlace(chosen_);
            Close();
        });
    }
    void OnOpen() override {
        // Must come before SetData: the items ask Chosen() as they are shown, and that compares
        // with this copy. It also keeps the plan and its type for SetPlace.
        chosen_ = Param();
        // The preview uses the same icon item as the plans, and there a tap would open this form
        // again.
        chosen_.CanChoose = false;
        const std::vector<PresetInfoDto> choices = Param().PlanType == 0 ? LoadEquipments() : LoadInscriptions();
        Grid().SetData(choices);
        nothing.SetActive(choices.empty());
        ShowSelectProp();
    }

    std::vector<PresetInfoDto> LoadEquipments() {
        EquipList pieces = EquipController::FindMemberEquipList();
        std::erase_if(pieces, [this](const auto& piece) { return piece->EquipmentPartId != Param().Place.PartId; });
        // Best first, by the first value that differs: quality, SuperLevel, EquipId / 100, then
        // level. An id ending in 07 at level 1 comes before one ending in 06 at level 50. Pieces
        // equal in all four keep their order.
        std::ranges::stable_sort(pieces, std::greater(), [](const auto& piece) {
            return std::array{piece->EquipmentQualityId % 100, piece->SuperLevel, piece->EquipId / 100, piece->EquipLv};
        });
        std::vector<PresetInfoDto> shown;
        for (const auto& piece : pieces)
            shown.push_back({.EquipDto = piece,
                             .Chosen = [this, piece] { return chosen_.Place.BackId == piece->BackEquipId; },
                             .OnClick = [this, piece] { Choose({.BackId = piece->BackEquipId}); }});
        return shown;
    }
    std::vector<PresetInfoDto> LoadInscriptions() {
        const MemberGearPresets& place = Param().Place;
        const auto taken = GearPresetsManager::TalentsBeside(Param().Plan, place.PartId, place.PresetIndex);
        std::vector<PresetInfoDto> shown;
        // Runes of another part are left out, and so are those whose talent is in taken.
        for (const MemberInscriptionDto& rune : InscriptionController::FindAllIncludeEquip()) {
            if (static_cast<int>(rune.EquipPartId) != place.PartId ||
                std::ranges::find(taken, rune.Attribution.TalentId) != taken.end())
                continue;
            // The entry owns a copy of the rune and the functions keep just its id, so nothing
            // refers to the loop variable afterwards.
            shown.push_back({.RuneDto = std::make_shared<MemberInscriptionDto>(rune),
                             .Chosen = [this, id = rune.Id] { return chosen_.Place.MemberRuneId == id; },
                             .OnClick = [this, id = rune.Id] { Choose({.MemberRuneId = id}); }});
        }
        return shown;
    }

    void Choose(MemberGearPresets choice) {
        MemberGearPresets& now = chosen_.Place;
        // Both ids are compared, so one test does for equipment and runes. With rune 7 chosen, a
        // tap on 7 leaves 0, and a tap on 9 puts 9 there.
        const bool again = now.BackId == choice.BackId && now.MemberRuneId == choice.MemberRuneId;
        // The ids are set one by one because the choice comes without part and socket. Assigning
        // it whole would lose where the place is.
        now.BackId = again ? "" : choice.BackId;
        now.MemberRuneId = again ? 0 : choice.MemberRuneId;
        // Positions without a view are passed over; they ask for their mark when they are shown.
        for (int i = 0; i < Grid().Count(); ++i)
            if (auto* view = static_cast<GearPresetItem*>(Grid().ViewOf(i))) view->ShowChoice();
        ShowSelectProp();
    }
    void ShowSelectProp() {
        selectProp.Show(std::array{chosen_});
        Label* effect = Find<Label>("entryDesText");
        // The text is optional in the layout, so the rest is skipped where it is missing.
        if (!effect) return;
        const auto rune = InscriptionDataManager::GetById(chosen_.Place.MemberRuneId);
        // No rune is found once the choice was taken back, and the hint replaces the description.
        if (!rune) return effect->SetTerm("gear.choose.rune.hint");
        effect->SetText(
            MemberDataManager::TextOfRaise(Texts::Get("Entry/" + rune->Description), rune->Attribution.TalentId));
    }

    GearPlace chosen_;
};
REGISTER_FORM(PresetChoose);

}  // namespace
}  // namespace kelvrax
