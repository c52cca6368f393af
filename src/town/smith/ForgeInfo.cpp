// Raises the forge: what the next level makes more likely, and what it costs.
#include "data/player/equipment/EquipForgeController.h"
#include "data/player/materials/Wallet.h"
#include "town/smith/EquipForgeRatioForm.h"
#include "ui/Form.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/HeldAndNeeded.h"

namespace kelvrax {
namespace {

// Refresh draws the page from the controller's level settings, and Upgrade checks, raises the
// level and draws again. The button and its disabled twin share Upgrade, so the reason for a
// refusal is worked out in one place.
class ForgeInfo final : public Form<> {
    UI_NODE(Label, txtTitle);
    UI_NODE(Label, txtCurrentLv);
    UI_NODE(Label, txtNextLv);
    UI_NODE(EquipForgeRatioForm, ratioPage);
    UI_NODE(Button, btnUpgrade);
    UI_NODE(Button, cannotUpgrade);
    UI_NODE(Label, txtUpgradeCoin);
    UI_NODE(Node, hideOnMaxLv);
    UI_NODE(Node, lvToNumObj);
    UI_NODE(Node, lvToMaxObj);
    UI_NODE(Node, shinings);

    void OnInit() override {
        Click(btnUpgrade, &ForgeInfo::Upgrade);
        Click(cannotUpgrade, &ForgeInfo::Upgrade);  // says why not
    }
    void OnOpen() override {
        shinings.SetActive(false);
        Refresh();
    }
    void Refresh() {
        const SettingEquipForgeLvDto* level = EquipForgeController::GetCurrentLvSetting();
        const SettingEquipForgeLvDto* next = EquipForgeController::GetNextLvSetting();
        lvToNumObj.SetActive(next);
        lvToMaxObj.SetActive(!next);
        hideOnMaxLv.SetActive(next);
        cannotUpgrade.GetNode().SetActive(!EquipForgeController::CanUpgrade(true));
        // At the top level the current column is emptied and the current rates move to the column
        // of the next level, so they aren't shown twice.
        ratioPage.ApplyRatio(next ? level : nullptr);
        ratioPage.ApplyRatio4NextLv(next ? next : level);
        // Without a level setting the switches above are still set and the rates emptied, but the
        // texts below keep what they had.
        if (!level) return;
        txtTitle.SetText(fmt::format("{} {}", Texts::Get("SlimeTown/Forge LV."), level->ForgeLevel));
        txtCurrentLv.SetText(fmt::format("Lv {}", level->ForgeLevel));
        txtNextLv.SetText(fmt::format("Lv {}", level->ForgeLevel + 1));
        txtUpgradeCoin.SetText(HeldAndNeeded(EnumMaterial::gold, level->UpgradeCoin, "#FF0000"));
    }
    // Null if nothing stands in the way. The order decides which message wins: the top level comes
    // before anything else, then experience, then coins. With 40 of 100 experience and too few
    // coins, the player reads of both at once.
    static const char* FindHindrance(const SettingEquipForgeLvDto& level) {
        const bool hasCoins = Wallet::Covers(EnumMaterial::gold, level.UpgradeCoin);
        if (!EquipForgeController::GetNextLvSetting()) return "Max level";
        if (EquipForgeController::GetCurrentLv()->Exp < level.UpgradeExp)
            return hasCoins ? "Not Enough Forge Exp" : "Not Enough Forge Exp and Gold";
        return hasCoins ? nullptr : "Not Enough Gold. You can use Gems to exchange.";
    }
    Task<> Upgrade() {
        constexpr float ShinesFor = 17.0f / 30;
        const SettingEquipForgeLvDto* level = EquipForgeController::GetCurrentLvSetting();
        if (!level) co_return;
        if (const char* hindrance = FindHindrance(*level)) co_return ShowTip(hindrance);
        // The controller has the last word: even with no hindrance found it may refuse, and then
        // nothing shines and the page stays as it was.
        if (!EquipForgeController::Upgrade()) co_return ShowTip("Cannot upgrade");
        PlaySound(EnumSound::tf_unlockslimequality);
        shinings.SetActive(true);
        // The old level stays on the page for these 17 frames, a little over half a second; the
        // new numbers appear as the shine ends.
        co_await engine::RealSeconds(ShinesFor);
        shinings.SetActive(false);
        Refresh();
    }
};
REGISTER_FORM(ForgeInfo);

}  // namespace
}  // namespace kelvrax
