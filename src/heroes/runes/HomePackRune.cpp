/*
 * Shows the runes on offer and keeps the list right while they change. Opening the page or
 * choosing a part rebuilds it through ReloadItems; a change of runes or a new selection goes
 * through RefreshByEvent or SetSelection, which touch single entries and leave the others in
 * place. Each entry is built by ToShow, which compares with selectionId_, so the selection has to
 * be stored before entries are made.
 */
#include "heroes/runes/HomePackRune.h"

#include "data/player/equipment/GearPresetsManager.h"
#include "data/player/equipment/InscriptionController.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

// The pointer leads into the vector passed in, so use it before that vector changes or ends. Null
// means the id isn't there, which lets callers use the result as a plain yes or no.
const MemberInscriptionDto* FindIn(const std::vector<MemberInscriptionDto>& runes, int id) {
    const auto found = std::ranges::find(runes, id, &MemberInscriptionDto::Id);
    return found == runes.end() ? nullptr : &*found;
}

struct Choice {
    std::optional<EquipPartEnum> part;
    const char *button, *mark, *term;
};
constexpr Choice Choices[] = {{{}, "btnAll", "selectAll", "Equip/All"},
                              {EquipPartEnum::WUQI, "btnWeapon", "selectWeapon", "Equip/Weapon"},
                              {EquipPartEnum::YIFU, "btnArmor", "selectArmor", "Equip/Armor"},
                              {EquipPartEnum::TOUKUI, "btnHelmet", "selectHelmet", "Equip/Helmet"},
                              {EquipPartEnum::HUFU, "btnOrnament", "selectOrnament", "Equip/Ornament"}};

}  // namespace

void HomePackRune::OnInit() {
    ClickOnce(btnChoiceSlot, [this] { ShowChoices(!choiceSlotNode.Active()); });
    Click(*btnSelf.Get<Button>(), [this] { ShowChoices(false); });
    for (const Choice& choice : Choices)
        Click(Bind<Button>(choice.button), [this, part = choice.part] { Choose(part); });
    Click(Bind<Button>("runeMergeBtn"), [] {
        if (!InscriptionController::CanAutoMerge()) return ShowTip("No Rune Stones to Merge");
        OpenUIForm(EnumUIForm::MergeMingwen);
    });
}

void HomePackRune::OnShow() {
    On<InscriptionChangedEventArgs>([this](const InscriptionChangedEventArgs& change) { RefreshByEvent(change); });
    On<RuneDetailCloseEventArgs>([this](const auto&) { SetSelection(0); });
    On<RefreshPresetRuneStatusEventArgs>([this](const auto&) { ReloadItems(); });
    // Cleared before Choose, which rebuilds the list: otherwise the rune marked at the last visit
    // would be marked again.
    selectionId_ = 0;
    Choose({});
}

void HomePackRune::Choose(std::optional<EquipPartEnum> part) {
    choose_ = part;
    // Two empty optionals compare equal, so choosing no part marks the "selectAll" row in the same
    // way as a part marks its own.
    for (const Choice& choice : Choices) {
        Bind<Node>(choice.mark).SetActive(choice.part == part);
        if (choice.part == part) ChoiceSlotName.SetTerm(choice.term);
    }
    ShowChoices(false);
    ReloadItems();
}

void HomePackRune::ShowChoices(bool shown) {
    choiceSlotNode.SetActive(shown);
    btnSelf.SetActive(shown);
}

void HomePackRune::ReloadItems() {
    std::vector<RuneItemData> shown;
    for (const MemberInscriptionDto& rune : ReadTargetData()) shown.push_back(ToShow(rune));
    runeList.SetData(std::move(shown));
    UpdateNoItemText();
}

std::vector<MemberInscriptionDto> HomePackRune::ReadTargetData() const {
    auto runes = InscriptionController::FindAll();
    // Without a choice the condition is false before choose_ is read, and nothing is erased.
    std::erase_if(runes, [this](const MemberInscriptionDto& rune) { return choose_ && rune.EquipPartId != *choose_; });
    return runes;
}

// The entry holds its own copy of the record and shows it as it was at that moment; a changed rune
// therefore needs a new entry. The click keeps the id, since the reference may be gone by then.
RuneItemData HomePackRune::ToShow(const MemberInscriptionDto& rune) {
    return {.Rune = std::make_shared<MemberInscriptionDto>(rune),
            .Selected = rune.Id == selectionId_,
            .OnClick = [this, id = rune.Id] { SetSelection(id); },
            .ClickPopup = static_cast<int>(EnumUIForm::mingwenDetail)};
}

// All others stay where they are, also when a changed rune would be listed elsewhere now.
void HomePackRune::RefreshByEvent(const InscriptionChangedEventArgs& change) {
    // Order matters: entries are replaced while their places still hold, then removed, then
    // inserted. Added runes are taken out first too, so one that is listed already doesn't appear
    // twice. Their new places come from a fresh listing: with A and B shown and a listing of A, D,
    // B, the added D goes in at 1. An added rune outside the chosen part isn't in that listing and
    // stays out.
    Redraw(change.Changed);
    runeList.RemoveItems([&](const RuneItemData& item) {
        return std::ranges::find(change.Removed, item.Rune->Id) != change.Removed.end() ||
               FindIn(change.Added, item.Rune->Id);
    });
    std::map<int, RuneItemData> added;
    const auto listing = ReadTargetData();
    for (std::size_t i = 0; i < listing.size(); ++i)
        if (FindIn(change.Added, listing[i].Id)) added.emplace(static_cast<int>(i), ToShow(listing[i]));
    if (!added.empty()) runeList.InsertAllAt(std::move(added));
    UpdateNoItemText();
}

void HomePackRune::Redraw(const std::vector<MemberInscriptionDto>& runes) {
    std::map<int, RuneItemData> anew;
    for (int i = 0; i < runeList.Count(); ++i)
        if (const auto* rune = FindIn(runes, runeList.ItemsData()[static_cast<std::size_t>(i)].Rune->Id))
            anew.emplace(i, ToShow(*rune));
    if (!anew.empty()) runeList.Replace(std::move(anew));
}

void HomePackRune::SetSelection(int runeId) {
    std::vector<MemberInscriptionDto> changed;
    // The braces are evaluated from left to right: with 7 selected and 9 tapped, exchange yields 7
    // and stores 9, so both are redrawn and just 9 is marked. An id without a record is skipped.
    for (const int id : {std::exchange(selectionId_, runeId), runeId})
        if (const auto rune = InscriptionDataManager::GetById(id)) changed.push_back(*rune);
    Redraw(changed);
}

}  // namespace kelvrax
