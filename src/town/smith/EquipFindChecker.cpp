/*
 * Holds the filter for the dismantling list and passes taps on to its owner. The part and the S
 * switch are kept here: a tap changes the field first and then calls OnFinding, whose listener
 * reads the new filter by GetFindParam. The quality buttons keep no state; they hand their group
 * to OnSelectQuality, and the owner's answer in ShowTicks decides on their ticks. Both callbacks
 * must be set before the player can tap.
 */
#include "town/smith/EquipFindChecker.h"

namespace kelvrax {
namespace {

using enum EquipmentQualityEnum;

struct QualityGroup {
    const char *button, *tick;
    std::vector<EquipmentQualityEnum> qualities;
};
// One button may stand for several qualities: the last covers MYTH to MYTH3, which are therefore
// chosen and ticked together.
const QualityGroup QualityGroups[] = {
    {"btnCommon", "commonChecker", {COMMON}}, {"btnGood", "goodChecker", {GOOD}},
    {"btnRare", "rareChecker", {RARE}},       {"btnEpic", "epicChecker", {EPIC}},
    {"btnLegend", "legendChecker", {LEGEND}}, {"btnMyth", "mythChecker", {MYTH, MYTH1, MYTH2, MYTH3}}};

struct PartButton {
    const char* button;
    EquipPartEnum part;
    const char* name;
};
constexpr PartButton PartButtons[] = {{"btnAll", EquipPartEnum::None, "Equip/All"},
                                      {"btnWeapon", EquipPartEnum::WUQI, "Equip/Weapon"},
                                      {"btnArmor", EquipPartEnum::YIFU, "town.part.armour"},
                                      {"btnHelmet", EquipPartEnum::TOUKUI, "town.part.helmet"},
                                      {"btnOrnament", EquipPartEnum::HUFU, "town.part.amulet"}};

}  // namespace

void EquipFindChecker::OnInit() {
    // The handler may hold the group by reference, and the owner gets a span into it, because the
    // table is static and outlives both.
    for (const QualityGroup& group : QualityGroups)
        ClickOnce(Bind<Button>(group.button), [this, &group] { OnSelectQuality(group.qualities); });
    ClickOnce(btnSuper, [this] {
        hideSuper_ = !hideSuper_;
        // The tick means that pieces of S are left out, not that they are shown.
        superChecker.SetActive(hideSuper_);
        OnFinding();
    });
    Click(btnChoiceSlot, [this] { choiceSlotNode.SetActive(!choiceSlotNode.Active()); });
    Click(Bind<Button>("btnSelf"), [this] { choiceSlotNode.SetActive(false); });
    for (const PartButton& button : PartButtons)
        Click(Bind<Button>(button.button), [this, part = button.part] {
            part_ = part;
            ShowPart();
            OnFinding();
        });
}

// Sets the filter without calling OnFinding; the caller has to fetch the list afterwards.
void EquipFindChecker::Start() {
    hideSuper_ = true;
    part_ = EquipPartEnum::None;
    superChecker.SetActive(true);
    ShowPart();
}

// Also closes the choice of parts, so picking one folds it away. The chosen part's button is
// highlighted and lends its name to the slot.
void EquipFindChecker::ShowPart() {
    choiceSlotNode.SetActive(false);
    for (const PartButton& button : PartButtons) {
        Markup::Find(Bind<Node>(button.button), "select")->SetActive(button.part == part_);
        if (button.part == part_) txtSlot.SetTerm(button.name);
    }
}

EquipFindParam EquipFindChecker::GetFindParam() const {
    EquipFindParam param{.EquipPartEnum = part_,
                         .WearType = 0,
                         .SortBy = EquipSortByEnum::ByQualityLvPart,
                         .IncludeLocked = false,
                         .BestQuality = MYTH3};
    // Only when S is hidden are the levels narrowed, to None; otherwise SuperLevels is left as it
    // was created.
    if (hideSuper_) param.SuperLevels = {EquipSuperEnum::None};
    return param;
}

void EquipFindChecker::ShowTicks(const std::function<bool(Qualities)>& areChosen) {
    for (const QualityGroup& group : QualityGroups) Bind<Node>(group.tick).SetActive(areChosen(group.qualities));
}

}  // namespace kelvrax
