/*
 * Previews the runes that an automatic merge would use up, and on confirmation runs the merge and
 * hands its result to the success form. The previewed list isn't passed on: MergeAuto is called
 * without it and returns what was really used and made.
 */
#include "data/player/equipment/InscriptionController.h"
#include "data/player/equipment/MergeManyPopupVO.h"
#include "heroes/equipment/EquipReports.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"
#include "ui/items/RuneItem.h"

namespace kelvrax {
namespace {

using Runes = std::vector<std::shared_ptr<const MemberInscriptionDto>>;

// The better first.
Runes ToShow(const std::vector<MemberInscriptionDto>& runes) {
    Runes shown;
    for (const MemberInscriptionDto& rune : runes) shown.push_back(std::make_shared<MemberInscriptionDto>(rune));
    // Quality is negated so that 5 comes before 3, as -5 is less than -3. Equal qualities go by
    // part, and full ties keep their order.
    std::ranges::stable_sort(shown, {}, [](const auto& rune) {
        return std::pair(-static_cast<int>(rune->InscriptionQuality), rune->EquipPartId);
    });
    return shown;
}

// Shows which runes would be used up before the player merges them all.
class MergeMingwen final : public Form<> {
    UI_NODE(ViewAreaLoadGrid<RuneItemData>, inscriptionGrid);
    UI_NODE(Node, emptyListTips);

    void OnInit() override {
        Click(Bind<Button>("BtnCancel"), [this] { Close(); });
        Click(Bind<Button>("BtnConfirm"), &MergeMingwen::OnConfirmClick);
    }
    void OnOpen() override {
        std::vector<RuneItemData> shown;
        for (const auto& rune : ToShow(InscriptionController::Calc4MergeAuto()))
            shown.push_back({.Rune = rune, .ClickPopup = static_cast<int>(EnumUIForm::PopupMingwenDetail)});
        // Asked before the move below, after which the vector can't be relied on.
        emptyListTips.SetActive(shown.empty());
        inscriptionGrid.SetData(std::move(shown));
    }
    void OnConfirmClick() {
        const auto merged = InscriptionController::MergeAuto();
        Close();
        // Nothing made: the form is closed already, and neither a result nor a report follows.
        if (merged.made.empty()) return;
        constexpr std::size_t Shown = 5;  // of those that are gone: a line
        MergeManyPopupVO result{.ResIns = ToShow(merged.made), .ShowIns = ToShow(merged.used)};
        // The minimum keeps resize from growing the list with null runes: 12 become 5, but 3 stay
        // 3. The report below still gets all of them.
        result.ShowIns.resize(std::min(result.ShowIns.size(), Shown));
        OpenUIForm(EnumUIForm::MergeSuccessMany, std::move(result));
        ReportRuneMerge(merged.used, merged.made);
    }
};
REGISTER_FORM(MergeMingwen);

}  // namespace
}  // namespace kelvrax
