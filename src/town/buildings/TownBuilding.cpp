/*
 * Keeps a building's picture in step with its stored record and turns taps into forms. The
 * snapshot now_ is what the drawing methods and the taps go by: OnShow fills it, and Renew
 * replaces it on a building event or when OnUpdate finds a level finished by time. Renew compares
 * the old snapshot with the new one to decide what is redrawn and celebrated. The forms for
 * building, raising and explaining open through Show, which holds the camera until they close.
 * Their lines come from the virtual Gives and Opens by way of GivesNow and GivesNext.
 */
#include "town/buildings/TownBuilding.h"

#include <cmath>

#include "data/player/Dots.h"
#include "engine/motion/Tween.h"
#include "framework/ServerTimeComponent.h"
#include "framework/storage/StoreNowOrLater.h"
#include "framework/text/DateTimeUtility.h"
#include "town/SlimeTownView.h"
#include "town/TownReports.h"
#include "town/buildings/BuildingForms.h"
#include "ui/OpenUIForm.h"

namespace kelvrax {
namespace {

using namespace SlimeTownStatusEnum;

constexpr float Appears = 0.25f, Sparks = 0.8f;  // seconds
constexpr float HammerSwing = 28, HammerTime = 0.35f;

// Two decimals are always written first, so the point shields the zeros of whole numbers: 100
// becomes "100.00", then "100.", then "100", while 2.5 goes from "2.50" to "2.5".
std::string Written(double value, const std::string& unit) {
    std::string text = fmt::format("{:.2f}", value);
    text.erase(text.find_last_not_of('0') + 1);
    if (text.back() == '.') text.pop_back();
    return text + unit;
}

}  // namespace

// A subclass that overrides this must call it, or the base's own buttons are not wired.
void TownBuilding::OnInit() {
    ClickOnce(selfBtn, &TownBuilding::OnClickSelf, TownSound::Building);
    Click(buildBtn, &TownBuilding::OnClickBuild, TownSound::Building);
    Click(detailBtn, &TownBuilding::OnClickDetail);
    Click(upgradeBtn, &TownBuilding::OnClickUpgrade);
}

void TownBuilding::OnShow() {
    // Read first, since ShowState and IsBuilt go by now_.
    now_ = SlimeTownService::GetBuilding(BuildingId());
    HideToolBtn();
    finishParticle.SetActive(false);
    ShowState();
    if (IsBuilt()) OnBuilt();
    On<SlimeTownBuildingEventArgs>([this](const SlimeTownBuildingEventArgs&) { Renew(); });
    On<PlayerChangedEventArgs>([this](const PlayerChangedEventArgs&) { ShowTips(); });
}

// What time has finished stands there, also while it can't be stored.
void TownBuilding::OnUpdate(FrameTime) {
    if (now_.TownStatus != BUILDING && now_.TownStatus != UPGRADEING) return;
    // As long as the level is the one on show, only the clock moves on.
    if (SlimeTownService::GetBuilding(BuildingId()).TownLv <= now_.TownLv) return ShowTime();
    StoreNowOrLater(SlimeTownService::Refresh);  // first: it makes the smith's guide due
    Renew();
}

void TownBuilding::Renew() {
    const SlimeTownInfoDto before = std::exchange(now_, SlimeTownService::GetBuilding(BuildingId()));
    // The event may concern another building. Then nothing differs here, and only the tips are
    // refreshed.
    if (before.TownStatus != now_.TownStatus || before.TownLv != now_.TownLv) ShowState();
    if (before.TownLv < now_.TownLv) Celebrate();
    ShowTips();
}

void TownBuilding::ShowState() {
    const int status = now_.TownStatus;
    // A building being raised still stands, while one being built for the first time keeps the
    // locked picture.
    const bool stands = status == UNLOCK || status == UPGRADEING;
    buildingRuinsObj.SetActive(status == NONE);
    buildingLockObj.SetActive(status == LOCK || status == BUILDING);
    buildingUnlockObj.SetActive(stands);
    buildBtn.GetNode().SetActive(status == LOCK);
    timeObj.SetActive(status == BUILDING || status == UPGRADEING);
    UpgradeEffectSkeleton.SetActive(status == UPGRADEING);
    Hammer(status == BUILDING);
    if (status == BUILDING || status == UPGRADEING) ShowTime();
    upgradeBtn.GetNode().SetActive(GetData<DataSlimeTown>().GetSlimeTownMaxLevel(BuildingId()) > 1);
    const bool hasLevels = GetData<DataSlimeTown>().GetSlimeTownMaxLevel(BuildingId()) > 1;
    const std::string name = Texts::Get("SlimeTown/" + GetData<DataSlimeTown>().GetSlimeTownData(BuildingId())->Name);
    tmp_level.SetText(hasLevels ? fmt::format("Lv.{} {}", Level(), name) : name);
    ShowTips();
}

void TownBuilding::ShowTime() {
    const SlimeTownLevelData* next = SlimeTownService::GetNextLevel(BuildingId());
    // Without a next level or a duration there is nothing to count, and the bar would divide by
    // zero.
    if (!next || next->UpgradeTime <= 0) return;
    const double passed = ServerTimeComponent::GetServerTimeTotalSeconds() - static_cast<double>(now_.BuildTime);
    // Rounded up, so the clock doesn't read 0 while time is left. With 60 seconds needed and 45.2
    // passed it shows 15, and the bar stands at about 0.75.
    const auto left = static_cast<std::int64_t>(std::ceil(next->UpgradeTime - passed));
    tmp_time.SetText(DateTimeUtility::doFormatDateSecondStr(left, false));
    img_fill.SetValue(static_cast<float>(passed / next->UpgradeTime));
}

void TownBuilding::ShowTips() {
    redTip_chuizi.SetActive(now_.TownStatus == LOCK && SlimeTownService::CanShowBuildTip(BuildingId()));
    const bool canRise = SlimeTownService::CanShowUpgradeTip(BuildingId());
    redTip_upgrade.SetActive(canRise);
    // The mark on the name sums up both reasons to open the tools, a possible raise and news in
    // the feature, but only once the building stands.
    redTip_name.SetActive(IsBuilt() && (canRise || Dot::IsDue(news_)));
}

void TownBuilding::Celebrate() {
    PlaySound(EnumSound::tf_unlockslimequality);
    buildingUnlockObj.SetScale(0.6f);
    Tweens().DoScale(buildingUnlockObj, {1, 1, 1}, Appears, engine::Ease::OutBack);
    finishParticle.SetActive(true);
    DoDelay(Sparks, [this] { finishParticle.SetActive(false); });
    OnBuilt();
}

void TownBuilding::Hammer(bool working) {
    SmokeSkeleton.SetActive(working);
    ChuiziSkeleton.SetActive(working);
    // The swing loops without end, so the old one is killed before another starts or the hammer is
    // put away.
    if (hammering_) hammering_->Kill();
    if (!working) return;
    ChuiziSkeleton.SetAngle(HammerSwing);
    hammering_ = Tweens().Register(
        engine::Tween::Rotate(ChuiziSkeleton, -HammerSwing, HammerTime).SetEase(engine::Ease::InCubic).SetLoops(-1));
}

// ---- taps

Task<> TownBuilding::OnClickSelf() {
    Owner<SlimeTownView>().CheckIsOtherShowToolBtn(this);
    // Ruins do nothing on a tap. A standing building, also one being raised, first offers the tap
    // to TakeOutput and shows its tools only if that declines.
    if (now_.TownStatus == LOCK)
        co_await OnClickBuild();
    else if (now_.TownStatus == BUILDING)
        co_await ShowBuildingProgress();
    else if (now_.TownStatus != NONE && !TakeOutput())
        ShowToolBtn();
}

void TownBuilding::ShowToolBtn() {
    // Works as a toggle: calling it while the tools are open closes them.
    if (IsToolBtnShow()) return HideToolBtn();
    ShowTips();
    for (Node* part : {&toolObj, &levelObj}) {
        part->SetActive(true);
        part->SetScale(0.4f);
        Tweens().DoScale(*part, {1, 1, 1}, Appears, engine::Ease::OutBack);
    }
    focusHideObj.SetActive(false);
}

void TownBuilding::HideToolBtn() {
    toolObj.SetActive(false);
    levelObj.SetActive(false);
    focusHideObj.SetActive(true);
}

void TownBuilding::ShowNews(DotView& dot, std::string name) {
    // Follow comes before the move, which leaves name without its text. The copy in news_ lets
    // ShowTips mark the building's name, too.
    dot.Follow(name);
    news_ = std::move(name);
}

void TownBuilding::Entrance(Button& button, engine::RowId form, engine::RowId sound) {
    Entrance(
        button, [form] { OpenUIForm(form); }, sound);
}
void TownBuilding::Entrance(Button& button, std::function<void()> open, engine::RowId sound) {
    Click(
        button,
        [this, open = std::move(open)] {
            open();
            HideToolBtn();
            TownReports::Village(BuildingId(), "open_activity", Level());
        },
        sound);
}

// The town's camera stays with the building until the form is closed.
Task<> TownBuilding::Show(engine::RowId form, std::vector<ExpendMaterialsItemData> lines, std::string term,
                          std::vector<std::string> values) {
    auto& town = Owner<SlimeTownView>();
    town.CheckIsOtherShowToolBtn(this);
    HideToolBtn();
    BuildingFormParam param{BuildingId(), std::move(lines), std::move(term), std::move(values)};
    const Ref<engine::UIForm> opened = OpenUIForm(form, std::move(param));
    town.ZoomAndFocusOnNode(GetNode());
    // The Ref turns empty when the form is closed, and that ends the wait. Only then is the
    // background reset.
    const auto isClosed = [opened] { return !opened; };
    co_await engine::Until(isClosed);
    town.ResetBackground();
}

Task<> TownBuilding::OnClickBuild() {
    return Show(EnumUIForm::BuildingUnlock, {});
}

Task<> TownBuilding::ShowBuildingProgress() {
    // During the first construction there is no earlier level to compare with, so the form gets no
    // lines. Three lines or more take the second layout.
    auto lines = IsBuilt() ? GivesNext() : std::vector<ExpendMaterialsItemData>();
    const EnumUIForm form = lines.size() < 3 ? EnumUIForm::BuildingUpgrading : EnumUIForm::BuildingUpgrading2;
    return Show(form, std::move(lines));
}

Task<> TownBuilding::OnClickDetail() {
    auto lines = GivesNow();
    const EnumUIForm form = lines.empty() ? EnumUIForm::BuildingDescriptionInfo : EnumUIForm::BuildingDescription;
    return Show(form, std::move(lines));
}

Task<> TownBuilding::OnClickUpgrade() {
    // The order of the cases matters: work under way comes first, then the level cap, then a
    // closed gate, and only then the form that offers the raise.
    if (now_.TownStatus == BUILDING || now_.TownStatus == UPGRADEING) return ShowBuildingProgress();
    const SlimeTownLevelData* next = SlimeTownService::GetNextLevel(BuildingId());
    if (!next) return Show(EnumUIForm::BuildingLevelCap, GivesNow(), "SlimeTown/The building has reached level cap.");
    // Asked for only once a next level is known to exist, since GivesNext reads Level() + 1.
    auto lines = GivesNext();
    if (!SlimeTownService::HasGateOpen(BuildingId())) {
        // The other buildings wait for a level of the Tower of the Wise. The tower itself waits
        // for a chapter and wave.
        if (BuildingId() != SlimeTownId::TowerOfTheWise)
            return Show(EnumUIForm::BuildingUpgradeRestrict, std::move(lines),
                        "SlimeTown/Need Tower of the Wise to Upgrade", {std::to_string(next->UpgradeTowerLevel)});
        const SlimeTownWiseUpgrade& need = next->UpgradeWorldLevel;
        return Show(EnumUIForm::BuildingUpgradeRestrict, std::move(lines),
                    "SlimeTown/Pass Chapter X Wave XX to Upgrade",
                    {std::to_string(need.worldId), std::to_string(need.maxWave)});
    }
    // The number of lines picks the layout: none, one or two, or at least three.
    const EnumUIForm form = lines.empty()      ? EnumUIForm::BuildingUpgrade2
                            : lines.size() < 3 ? EnumUIForm::CommonBuildingUpgrade
                                               : EnumUIForm::NextBuildingUpgrade;
    return Show(form, std::move(lines));
}

// ---- what levels give

std::vector<ExpendMaterialsItemData> TownBuilding::GivesNow() const {
    std::vector<ExpendMaterialsItemData> lines;
    for (const Gain& gain : Gives(Level()))
        lines.push_back({EnumItem::ExpendMaterialsItem, gain.icon, gain.name, Written(gain.value, gain.unit)});
    return lines;
}

std::vector<ExpendMaterialsItemData> TownBuilding::GivesNext() const {
    std::vector<ExpendMaterialsItemData> lines;
    const std::vector<Gain> now = Gives(Level()), next = Gives(Level() + 1);
    // Gains are paired by position, so Gives must keep the same order at each level. An entry
    // without a partner is dropped.
    for (std::size_t i = 0; i < now.size() && i < next.size(); ++i) {
        const Gain &a = now[i], &b = next[i];
        if (a.value == b.value) continue;
        // A growing gain from 10 to 12.5 is one text, 10 followed by +2.5 and the unit. Any other
        // gain fills two fields, the old value and the new.
        if (b.grows)
            lines.push_back({EnumItem::ExpendMaterialsItem, b.icon, b.name,
                             fmt::format("{}<color=#3F9A2C>+{}</color>{}", Written(a.value, ""),
                                         Written(b.value - a.value, ""), b.unit)});
        else
            lines.push_back(
                {EnumItem::ChangeValueItem, b.icon, b.name, Written(a.value, a.unit), Written(b.value, b.unit)});
    }
    // What the level opens follows the gains, and counts when a caller picks the layout by the
    // number of lines.
    for (ExpendMaterialsItemData& line : Opens(Level() + 1)) lines.push_back(std::move(line));
    return lines;
}

}  // namespace kelvrax
