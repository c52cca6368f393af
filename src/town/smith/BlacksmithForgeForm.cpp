/*
 * Makes pieces of one chosen part and shows the forge's level, the price and the progress towards
 * the next level. Choose sets part_ and restarts the stepper, whose changes go to ShowCost; Forge
 * takes the stepper's count, checks the price, makes the pieces and opens the form that reveals
 * them. PricesOf serves both the display and the check, so the two agree on what is needed. Forge
 * also switches two nodes of the owning page, which must have them under the ids used here.
 */
#include "town/smith/BlacksmithForgeForm.h"

#include "data/player/tasks/Deeds.h"
#include "framework/CrossDayComponent.h"
#include "framework/events/CountEvents.h"
#include "town/smith/SmithReports.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/rewards/HeldAndNeeded.h"

namespace kelvrax {
namespace {

constexpr EnumSound ForgeGear{11024};

struct ForgedPart {
    EquipPartEnum part;
    int material;
    const char* picture;
};
// The one place that ties a part to its material and picture. The page builds its part buttons
// from this table, in this order.
constexpr ForgedPart ForgedParts[] = {{EquipPartEnum::WUQI, EnumMaterial::WQMaterial, "equip.weapon.2"},
                                      {EquipPartEnum::YIFU, EnumMaterial::YFMaterial, "equip.armour.2"},
                                      {EquipPartEnum::TOUKUI, EnumMaterial::TKMaterial, "equip.helmet.2"},
                                      {EquipPartEnum::HUFU, EnumMaterial::SPMaterial, "equip.amulet.2"}};
// The part must be in the table, as the result of the search is used unchecked;
// EquipPartEnum::None has no entry.
const ForgedPart& About(EquipPartEnum part) {
    return *std::ranges::find(ForgedParts, part, &ForgedPart::part);
}

EquipForgeConsumedDto CostOf(int count) {
    const SettingEquipForgeLvDto* level = EquipForgeController::GetCurrentLvSetting();
    if (!level) return {};
    // The exemption is applied to the price of one piece and the result multiplied: 10 coins after
    // it make 30 for three pieces. Without a level setting the cost is left empty.
    const EquipForgeConsumedDto one = EquipForgeController::PrivilegeExemption(level->ForgeConsumed);
    return {one.Coin * count, one.Fragment * count, one.Material * count};
}

}  // namespace

REGISTER_ITEM(EquipPartChecker);

void EquipPartChecker::OnInit() {
    // The record is read when the tap comes, so the button passes on the part it shows at that
    // moment.
    Click(btnPart, [this] { Data().choose(Data().part); });
}
void EquipPartChecker::OnShow() {
    Markup::Set(imgPart, "src", About(Data().part).picture);
}
void EquipPartChecker::SetIsChecked(bool checked) {
    for (const char* mark : {"enabledItemWhenCheck0", "enabledItemWhenCheck1"}) Bind<Node>(mark).SetActive(checked);
}

void BlacksmithForgeForm::OnInit() {
    stepper.OnChange([this](int count) { ShowCost(count); });
    Click(btnForge, &BlacksmithForgeForm::Forge);
    Click(bgDisableForge, &BlacksmithForgeForm::Forge);  // says what is missing
    Click(btnUpgrade, [] { OpenUIForm(EnumUIForm::ForgeInfo); });
}

void BlacksmithForgeForm::OnShow() {
    std::vector<EquipPartCheck> parts;
    for (const ForgedPart& part : ForgedParts)
        parts.push_back({part.part, [this](EquipPartEnum chosen) {
                             // A tap on the part already chosen does nothing; Choose would set the
                             // count back to 1.
                             if (chosen != part_) Choose(chosen);
                         }});
    partCheckers.Show(parts);
    // ShowLevel asks CanUpgrade again, which decides on the red point beside the upgrade button.
    On<PlayerCoinChangeEventArgs>([this](const auto&) { ShowLevel(); });
    On<NewDayEventArgs>([this](const auto&) { StartCount(stepper.Value()); });  // a lower price may have ended
}

void BlacksmithForgeForm::Refresh4Reopen(bool resetSelection) {
    ShowLevel();
    if (resetSelection)
        Choose(EquipPartEnum::WUQI);
    else
        StartCount(stepper.Value());
}

void BlacksmithForgeForm::Choose(EquipPartEnum part) {
    // Has to come first: StartCount takes the maximum for part_, and PricesOf picks the material
    // by it.
    part_ = part;
    for (View* view : partCheckers.Views())
        static_cast<EquipPartChecker*>(view)->SetIsChecked(partCheckers.RecordOf(*view).part == part);
    Markup::Set(imgMaterial, "src", fmt::format("item.{}", About(part).material));
    StartCount();
}

// The maximum is asked for on each call, so this must run again whenever the part, the price or
// the player's stock has changed.
void BlacksmithForgeForm::StartCount(int count) {
    stepper.Start(count, 1, EquipForgeController::GetMaxForgeCount(part_));
}

// Copes with a missing level setting: the level reads "Lv -", the experience 0/0, the bar is empty
// and the upgrade button can't be used.
void BlacksmithForgeForm::ShowLevel() {
    const SettingEquipForgeLvDto* level = EquipForgeController::GetCurrentLvSetting();
    forgeRatioForm.ApplyRatio(level);
    txtLevel.SetText(level ? fmt::format("Lv {}", level->ForgeLevel) : "Lv -");
    btnUpgrade.SetInteractable(level != nullptr);
    const bool isAtTop = level && level->ForgeLevel >= EquipForgeController::GetForgeMaxLv();
    maxLevel.SetActive(isAtTop);
    txtExp.GetNode().SetActive(!isAtTop);
    const std::int64_t learned = level ? EquipForgeController::GetCurrentLv()->Exp : 0;
    const std::int64_t needed = level ? level->UpgradeExp : 0;
    txtExp.SetText(fmt::format("{}/{}", learned, needed));
    // Full at the top level whatever the experience. Below it 30 of 120 gives 0.25, and 150 of 120
    // is held at 1; the test for needed > 0 avoids a division by zero.
    expBar.SetValue(isAtTop      ? 1
                    : needed > 0 ? std::min(static_cast<float>(learned) / static_cast<float>(needed), 1.0f)
                                 : 0);
    upgradeRedPoint.SetActive(EquipForgeController::CanUpgrade(true));
}

void BlacksmithForgeForm::ShowCost(int count) {
    const std::vector<Price> prices = PricesOf(count);
    Label* const labels[] = {&txtFragmentCount, &txtCoinCount, &txtMaterialCount};
    for (std::size_t i = 0; i < prices.size(); ++i)
        labels[i]->SetText(HeldAndNeeded(prices[i].material, prices[i].count, "#FF0000"));
    // Lies over the forge button while the price isn't covered. Its taps reach Forge as well,
    // which checks the prices itself.
    bgDisableForge.GetNode().SetActive(!Covers(prices));
}

std::vector<Price> BlacksmithForgeForm::PricesOf(int count) const {
    const EquipForgeConsumedDto cost = CostOf(count);
    return {{EnumMaterial::EquipPiece, cost.Fragment},
            {EnumMaterial::gold, cost.Coin},
            {About(part_).material, cost.Material}};
}

// The pieces are the player's before the hammer falls.
Task<> BlacksmithForgeForm::Forge() {
    constexpr float HammersFor = 1.5f, GlowsOn = 0.2f;
    // Count and prices are read once, before the first wait, so that the check, the order and the
    // report speak of the same number.
    const int count = stepper.Value();
    const std::vector<Price> prices = PricesOf(count);
    if (const Price* missing = FindMissing(prices)) {
        TellMissing(missing->material);
        co_return StartCount();
    }
    const EquipList pieces = EquipForgeController::ForgeEquips(part_, count);
    // An empty list means that nothing was forged: no report, no deed and no show, only a fresh
    // count.
    if (pieces.empty()) co_return StartCount();
    SmithReports::Forged(About(part_).material, CostOf(count), pieces);
    Did(Deed::Forge, count);
    auto& page = Owner<View>();
    // Both belong to the page that holds this form, which hides them whenever it opens.
    Node &mask = page.Bind<Node>("frozenMask"), &glow = page.Bind<Node>("forgeGraphic");
    mask.SetActive(true);
    glow.SetActive(true);
    PlaySound(ForgeGear);
    co_await engine::RealSeconds(HammersFor);
    std::vector<RewardsDto> shown;
    for (const auto& piece : pieces) {
        // One entry for each piece, even for equal ones, so that they are revealed singly.
        RewardsDto& reward = shown.emplace_back();
        reward.PropCategory = "Equip";
        reward.PropCode = std::to_string(piece->EquipmentQualityId);
        reward.SetCount(1);
    }
    OpenUIForm(EnumUIForm::ForgeCongratulate, std::move(shown));
    // The stock has shrunk, so the count starts at 1 with a new maximum. The mask goes only after
    // this and after the result has opened; the glow follows 0.2 seconds later.
    StartCount();
    mask.SetActive(false);
    co_await engine::RealSeconds(GlowsOn);
    glow.SetActive(false);
}

}  // namespace kelvrax
