/*
 * Lists the pieces that pass the player's filter, keeps the ids of those ticked and turns the
 * ticked ones into shards and runes. A change of the filter or the pack goes through
 * RefreshItemList, which fetches the list, trims the choice to it and redraws by ShowChoice; taps
 * on pieces and on quality buttons change the choice and redraw without fetching. Both buttons
 * lead to Confirm, which may ask the player first, and then to Dismantle. listed_ and selections_
 * are the shared state: what is dismantled is the overlap of the two.
 */
#include "town/smith/BlacksmithDismantleForm.h"

#include "data/EnumMaterial.h"
#include "data/player/equipment/RuneIdConvertDto.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/base/Random.h"
#include "framework/events/HeroEvents.h"
#include "town/smith/SmithReports.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/Confirm.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

class EstimateRuneItem final : public ItemView<InscriptionQualityEnum> {
    UI_NODE(Node, imgBg);
    UI_NODE(Node, imgIcon);

    void OnShow() override {
        Markup::Set(imgBg, "src", "frame." + QualityName(Data()));
        // Halves the quality, rounding up, so that two neighbouring qualities share an icon: 1 and
        // 2 give equip.rune.1, 3 and 4 give equip.rune.2.
        Markup::Set(imgIcon, "src", fmt::format("equip.rune.{}", (static_cast<int>(Data()) + 1) / 2));
    }
};
REGISTER_ITEM(EstimateRuneItem);

// Empty if the piece's quality name matches no enum value. Callers must handle that: IsPrecious
// then asks the player, while the group choice passes over the piece.
std::optional<EquipmentQualityEnum> QualityOfPiece(const MemberEquipDto& piece) {
    return rec::FromName<EquipmentQualityEnum>(piece.EquipmentQuality);
}

// Too good to go by a slip of the finger.
bool IsPrecious(const MemberEquipDto& piece) {
    const auto quality = QualityOfPiece(piece);
    // Pieces with a SuperLevel have a lower limit: a LEGEND with SuperLevel 1 is above EPIC and
    // counts as precious, a LEGEND with SuperLevel 0 does not.
    const auto usual = piece.SuperLevel > 0 ? EquipmentQualityEnum::EPIC : EquipmentQualityEnum::LEGEND;
    return !quality || *quality > usual;
}

std::vector<std::string> IdsOf(const EquipList& pieces) {
    std::vector<std::string> ids;
    for (const auto& piece : pieces) ids.push_back(piece->BackEquipId);
    return ids;
}

// The shards first, then the runes in any order.
std::vector<RewardsDto> RewardsOf(const EquipDismantleResult& result) {
    // The shards have an entry even when their count is 0, so the list is never empty and position
    // 1 is valid for the first rune.
    std::vector<RewardsDto> shown{RewardUtil::GetMaterialReward(EnumMaterial::EquipPiece, result.FragmentCount)};
    for (const MemberInscriptionDto& rune : result.Inscriptions) {
        RewardsDto reward;
        reward.PropCategory = "Inscription";
        reward.PropCode =
            std::to_string(RuneIdConvertDto{rune.InscriptionId, static_cast<int>(rune.EquipPartId)}.Code());
        reward.SetCount(1);
        // Starting the range at 1 keeps index 0 for the shards; the runes land somewhere behind
        // them.
        shown.insert(shown.begin() + engine::Random::Range(1, static_cast<int>(shown.size()) + 1), std::move(reward));
    }
    return shown;
}

}  // namespace

void BlacksmithDismantleForm::OnInit() {
    equipFindChecker.OnFinding = [this] { RefreshItemList(); };
    equipFindChecker.OnSelectQuality = [this](EquipFindChecker::Qualities qualities) { ChooseAll(qualities); };
    // The disabled look is a button of its own with the same handler, so a tap on it gets the tip
    // about the empty choice.
    for (Button* button : {&btnDismantle, &disabledBtnDismantleBg}) Click(*button, &BlacksmithDismantleForm::Confirm);
}

// The order matters: equipFindChecker.Start() resets the filter without calling OnFinding, so the
// list has to be fetched here, after it.
void BlacksmithDismantleForm::Start() {
    selections_.clear();
    equipFindChecker.Start();
    RefreshItemList();
}

void BlacksmithDismantleForm::RefreshItemList() {
    listed_ = EquipController::FindEquips4Dismantle(equipFindChecker.GetFindParam());
    std::set<std::string> still;
    // Choices that the new list lacks are forgotten, so nothing out of the player's sight stays
    // chosen. With A and B chosen and B and C now listed, only B remains.
    for (const std::string& id : IdsOf(listed_))
        if (selections_.contains(id)) still.insert(id);
    selections_ = std::move(still);
    ShowChoice();
}

// Draws the grid, ticks, estimate and button anew from listed_ and selections_. Whatever changes
// either of them must end here, or the page shows an outdated choice.
void BlacksmithDismantleForm::ShowChoice() {
    std::vector<EquipMentItemData> pieces;
    for (const auto& piece : listed_) {
        const std::string& id = piece->BackEquipId;
        const auto toggle = [this, id] {
            // insert reports false in second if the id was there already; the tap then takes it
            // out again. The lambda holds its own copy of the id, as it runs long after this loop.
            if (!selections_.insert(id).second) selections_.erase(id);
            ShowChoice();
        };
        pieces.push_back({.Equip = piece,
                          .SenceType = EquipSenceType::EquipDismantle,
                          .Selected = selections_.contains(id),
                          .OnClicked = toggle});
    }
    viewAreaLoadGrid.SetData(std::move(pieces));
    txtNone.SetActive(listed_.empty());
    equipFindChecker.ShowTicks([this](EquipFindChecker::Qualities qualities) { return AreChosen(qualities); });

    const bool isAny = !selections_.empty();
    const auto estimate = EquipDismantleController::Estimate4Dismantle(IdsOf(Chosen()));
    estimateForm.SetActive(isAny);
    txtShards.SetText(fmt::format("x{}", estimate.FragmentCount));
    inscriptionContent.Show(estimate.InsPossibleQualities);
    // The size of selections_ is the number of pieces chosen, because RefreshItemList has cut the
    // set down to listed ids.
    txtSelected.SetText(isAny ? fmt::format("{} {}", Texts::Get("SlimeTown/Selected:"), selections_.size()) : "");
    disabledBtnDismantleBg.GetNode().SetActive(!isAny);
}

EquipList BlacksmithDismantleForm::Chosen() const {
    EquipList chosen;
    std::ranges::copy_if(listed_, std::back_inserter(chosen),
                         [this](const auto& piece) { return selections_.contains(piece->BackEquipId); });
    return chosen;
}

// All that are listed, and at least one.
bool BlacksmithDismantleForm::AreChosen(EquipFindChecker::Qualities qualities) const {
    bool isAny = false;
    for (const auto& piece : listed_) {
        const auto quality = QualityOfPiece(*piece);
        // Pieces of other or unreadable qualities have no say. With two RARE pieces listed and one
        // chosen the answer is false; with no RARE piece listed it is false too, so an empty group
        // gets no tick.
        if (!quality || std::ranges::find(qualities, *quality) == qualities.end()) continue;
        if (!selections_.contains(piece->BackEquipId)) return false;
        isAny = true;
    }
    return isAny;
}

void BlacksmithDismantleForm::ChooseAll(EquipFindChecker::Qualities qualities) {
    // Settled once before the loop, since the loop changes what AreChosen would answer. With two
    // of three RARE pieces chosen, a tap adds the third; the next tap drops all three. Choices of
    // other qualities stay as they are.
    const bool leave = AreChosen(qualities);
    for (const auto& piece : listed_) {
        const auto quality = QualityOfPiece(*piece);
        if (!quality || std::ranges::find(qualities, *quality) == qualities.end()) continue;
        if (leave)
            selections_.erase(piece->BackEquipId);
        else
            selections_.insert(piece->BackEquipId);
    }
    ShowChoice();
}

Task<> BlacksmithDismantleForm::Confirm() {
    // Serves the checks only. Dismantle reads the choice afresh, so a piece that left the list
    // while the question was open is not used.
    const EquipList chosen = Chosen();
    if (chosen.empty()) co_return ShowTip("Please select a equipment first");
    const auto isPrecious = [](const auto& piece) { return IsPrecious(*piece); };
    if (std::ranges::any_of(chosen, isPrecious)) {
        const bool sure = co_await AskPlayer(
            "Tips", "The selected equipment includes Legend quality or higher. Continue dismantling?");
        if (!sure) co_return;
    }
    Dismantle();
}

void BlacksmithDismantleForm::Dismantle() {
    const EquipList used = Chosen();
    const EquipDismantleResult result = EquipDismantleController::Dismantle(IdsOf(used));
    // Neither shards nor runes means that nothing was dismantled. The list is fetched again in
    // this case as well, so that it matches the pack.
    if (result.FragmentCount == 0 && result.Inscriptions.empty()) {
        ShowTip("Dismantling failed.");
        return RefreshItemList();
    }
    OpenUIForm(EnumUIForm::ForgeCongratulate, RewardsOf(result));
    // Reported from the copy taken at the start; the refresh below then drops the ids that are no
    // longer listed.
    SmithReports::Dismantled(used, result);
    RefreshItemList();
}

}  // namespace kelvrax
