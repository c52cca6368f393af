/*
 * Shows a rune with the price of refining it, and after each refinement shows the result in its
 * place, so that the player can go on from there. The current rune is kept in rune_:
 * ShowInscriptionData sets it along with the texts and the price, and OnRefine works on it.
 */
#include "data/player/equipment/InscriptionController.h"
#include "data/player/materials/Wallet.h"
#include "data/player/talents/Talents.h"
#include "engine/motion/Sequence.h"
#include "framework/CrossDayComponent.h"
#include "framework/text/StringUtility.h"
#include "heroes/equipment/EquipReports.h"
#include "heroes/talents/RefineReport.h"
#include "ui/Form.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/UITip.h"
#include "ui/items/RuneItem.h"

namespace kelvrax {
namespace {

// One of the best runes becomes another one of its kind, as often as the player pays for it.
class RefineDetail final : public Form<MemberInscriptionDto> {
    UI_NODE(Label, runeDesc);
    UI_NODE(Label, refine_num);
    UI_NODE(List<RuneItemData>, runeItem);
    UI_NODE(Node, RefineEffect);

    void OnInit() override {
        Click(Bind<Button>("close"), [this] { Close(); });
        ClickOnce(Bind<Button>("Refine"), &RefineDetail::OnRefine);
    }
    void OnOpen() override {
        RefineEffect.SetActive(false);
        ShowInscriptionData(Param());
        // Drawing the same rune again is enough, as price and balance are read anew each time.
        On<NewDayEventArgs>([this](const auto&) { ShowInscriptionData(rune_); });  // a lower price may have ended
    }

    void ShowInscriptionData(const MemberInscriptionDto& rune) {
        rune_ = rune;
        runeItem.Clear();
        runeItem.Add({.Rune = std::make_shared<MemberInscriptionDto>(rune)});
        runeDesc.SetText(
            MemberDataManager::TextOfRaise(Texts::Get("Entry/" + rune.Description), rune.Attribution.TalentId));
        const int cost = InscriptionController::RefineCost(rune).value_or(0);
        const std::int64_t owned = Wallet::Balance(EnumMaterial::ManaPotion);
        Bind<Node>("Refine").SetGrey(owned < cost);
        refine_num.SetText(StringUtility::ToComparingFormat(static_cast<double>(owned), cost, "#ff5a4a"));
    }

    Task<> OnRefine() {
        const RefineReport report;
        // Read before the wait, so that the report names the price of the rune being refined and
        // not that of its successor.
        const int cost = InscriptionController::RefineCost(rune_).value_or(0);
        const auto refined = co_await InscriptionController::RefineInscription(rune_.Id);
        if (!refined) co_return ShowTip("Not Enough Mana Potion");
        // Both reports are about the rune as it was, so they must come before ShowInscriptionData
        // overwrites rune_.
        ReportRune("refine", rune_);
        report.Tell({rune_.Attribution.TalentId}, {{EnumMaterial::ManaPotion, cost}});
        ShowInscriptionData(*refined);
        PlaySound(EnumSound::tf_unlockslimequality);
        Flash();
    }
    void Flash() {
        using engine::Tween;
        // One flash takes 0.6 seconds, 0.3 to grow and 0.3 to fade. A refinement within that time
        // would otherwise have two animations pulling at the same node, so the old one ends and
        // the start values are set again.
        Tween::KillOf(RefineEffect);
        RefineEffect.SetActive(true);
        RefineEffect.SetAlpha(1);
        RefineEffect.SetScale(0.4f);
        Tweens().Register(engine::Sequence::New()
                              .Append(Tween::Scale(RefineEffect, 1.3f, 0.3f))
                              .Append(Tween::Fade(RefineEffect, 0, 0.3f))
                              .SetRealTime());
    }

    // The rune on show, which is no longer that of Param() once it has been refined.
    MemberInscriptionDto rune_;
};
REGISTER_FORM(RefineDetail);

}  // namespace
}  // namespace kelvrax
