/*
 * Holds the forms that open for a building: unlocking, upgrading, being refused, reading about it
 * and waiting for its completion. BuildingForm does what they share, such as title, picture, lines
 * and costs, and its Pay is the one route for building and upgrading. The forms choose there
 * whether diamonds are paid and which work follows: StartBuilding or RaiseLevel. A construction
 * under way has a form of its own, which counts down and takes only gems in Finish. The buttons
 * are set up when a form opens, but whether the player can pay is decided again on each tap.
 */
#include "town/buildings/BuildingForms.h"

#include <cmath>

#include "data/player/town/SlimeTownService.h"
#include "engine/draw/Bar.h"
#include "framework/ServerTimeComponent.h"
#include "framework/text/DateTimeUtility.h"
#include "town/SlimeTownView.h"
#include "town/TownReports.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/HeldAndNeeded.h"

namespace kelvrax {
namespace {

constexpr float CanBeClosedAfter = 0.5f;  // a second tap on the building is none beside its form

std::string Clock(std::int64_t seconds) {
    return DateTimeUtility::doFormatDateSecondStr(seconds, false);
}

}  // namespace

void BuildingForm::OnOpen() {
    const DRSlimeTown* building = GetData<DataSlimeTown>().GetSlimeTownData(BuildingId());
    // The building must be in the town's table, as the row is used without a test.
    tmp_title.SetTerm("SlimeTown/" + building->Name);
    Markup::Set(imgBuilding, "src", fmt::format("building.{}", BuildingId()));
    // Parts that only some of the forms have are looked up with Find and skipped if absent.
    if (Label* level = Find<Label>("tmp_level")) {
        const int now = SlimeTownService::GetBuilding(BuildingId()).TownLv;
        level->SetText(fmt::format("Lv.{}", now));
        Bind<Node>("tmp_level_bg")
            .SetActive(now > 0 && GetData<DataSlimeTown>().GetSlimeTownMaxLevel(BuildingId()) > 1);
    }
    if (Button* beside = Find<Button>("btnBgClose")) {
        beside->SetInteractable(false);
        DoDelay(CanBeClosedAfter, [beside] { beside->SetInteractable(true); });
    }
    ShowLines();
}

void BuildingForm::ShowLines() {
    // The forms name this node differently, so each known name is tried. An empty list hides the
    // node.
    for (const char* id : {"expendMaterialItemParent", "itemParent", "materialParent"}) {
        Node* lines = Find<Node>(id);
        if (!lines) continue;
        lines->SetActive(!Param().ListShowItems.empty());
        for (const ExpendMaterialsItemData& line : Param().ListShowItems) ShowItem(line.parentItemId, *lines, line);
    }
}

void BuildingForm::ShowCost(int slots) {
    const SlimeTownLevelData* next = SlimeTownService::GetNextLevel(BuildingId());
    for (int slot = 0; slot < slots; ++slot) {
        // Slots beyond the materials of the next level are hidden: two materials in three slots
        // leave slot 2 unused. Without a next level all are hidden. The form must have a node for
        // each slot asked for.
        const bool isUsed = next && slot < static_cast<int>(next->UpgradeMaterials.size());
        Bind<Node>(fmt::format("tran_materialsParent{}", slot)).SetActive(isUsed);
        if (!isUsed) continue;
        const SlimeTownMaterials& material = next->UpgradeMaterials[static_cast<std::size_t>(slot)];
        if (const auto* shown = GetData<DataSlimeTown>().GetSlimeTownPopMaterialData(material.materialId))
            ShowItem(shown->ItemId, Bind<Node>(fmt::format("imgMaterial{}", slot)));
        Label& count = Bind<Label>(fmt::format("tmp_materials{}", slot));
        // A material with the value 0 keeps its slot but says that it is free.
        if (material.value > 0)
            count.SetText(HeldAndNeeded(material.materialId, material.value, "#FF7D43"));
        else
            count.SetTerm("Shop/Free");
    }
}

void BuildingForm::BindHint() {
    // Set up once from OnInit, while ShowHint decides at each opening whether the tip can be seen.
    // The opened detail is a button itself, and a tap on it closes it.
    Click(Bind<Button>("redTip"), [this] { Bind<Node>("detailNode").SetActive(true); });
    Click(Bind<Button>("detailNode"), [this] { Bind<Node>("detailNode").SetActive(false); });
}

bool BuildingForm::ShowHint() {
    const auto cost = SlimeTownService::GetUpgradeCost(BuildingId());
    // The hint is about hearts of crystal only, so it shows when the upgrade costs some of them.
    const bool isDue =
        std::ranges::any_of(cost, [](const Price& price) { return price.material == EnumMaterial::HeartofCrystal; });
    Bind<Node>("redTip").SetActive(isDue);
    Bind<Node>("detailNode").SetActive(false);
    return isDue;
}

Task<bool> BuildingForm::Pay(bool withDiamonds, AppMetricaDataDto from, void (*work)(int buildingId),
                             const char* action) {
    // Everything that can refuse comes before the payment: the clock, the queue, missing
    // materials. The form stays open on false, and the caller closes it on true.
    const int building = BuildingId();
    const bool isTimeKnown = co_await SlimeTownView::CheckServerTime();
    if (!isTimeKnown) co_return false;
    if (SlimeTownService::CheckHasBuilding(building)) {
        ShowTip("The construction queue is full!");
        co_return false;
    }
    // Worked out after the wait for the clock, so it fits the building's state at this moment and
    // not at the time the form opened.
    const std::vector<Price> cost = SlimeTownService::GetUpgradeCost(building, withDiamonds);
    if (const Price* missing = FindMissing(cost)) {
        TellMissing(missing->material);
        co_return false;
    }
    const NetWait wait(0.3f);
    // Read before the work is done, since RaiseLevel changes it and Upgraded needs the old level.
    const int level = SlimeTownService::GetBuilding(building).TownLv;
    // Reported before payment, so attempts whose payment fails are counted as well.
    TownReports::Village(building, action, level + 1);
    auto paid = co_await PayAll(cost, std::move(from));
    if (!paid) {
        ShowNoAnswer("Network Anomaly");
        co_return false;
    }
    // The work is handed to the payment instead of being called beside it, so it is reached only
    // on the paid path. It takes the id, not the form.
    paid.Use([building, work] { work(building); });
    TownReports::Upgraded(building, level, cost);
    co_return true;
}

namespace {

const AppMetricaDataDto Unlocked{"unlock", "building_unlock", "slime_town", "slime_town", "material"};
const AppMetricaDataDto Upgraded{"upgrade", "building_upgrades", "slime_town", "slime_town", "material"};

class BuildingUnlock final : public BuildingForm {
    UI_NODE(Label, tmp_content);
    UI_NODE(Node, normalNode);
    UI_NODE(Node, freeNode);
    UI_NODE(Button, btnUpgradeNow);
    UI_NODE(Button, btnUpgradeGrey);
    UI_NODE(Button, btnStart);
    UI_NODE(Button, freeBtn);
    UI_NODE(Label, tmp_diamond);
    UI_NODE(Label, tmp_diamondGrey);
    UI_NODE(Label, tmp_time);

    void OnInit() override {
        BindHint();
        // The normal and the free button start the same work; Pay finds out what it costs, if
        // anything.
        Click(btnStart, &BuildingUnlock::Start);
        Click(freeBtn, &BuildingUnlock::Start);
        Click(btnUpgradeNow, &BuildingUnlock::BuildNow);
        Click(btnUpgradeGrey, &BuildingUnlock::BuildNow);  // says what is missing
    }
    void OnOpen() override {
        constexpr int Slots = 2;
        BuildingForm::OnOpen();
        const SlimeTownLevelData* first = SlimeTownService::GetNextLevel(BuildingId());
        tmp_content.SetTerm("SlimeTown/" + GetData<DataSlimeTown>().GetSlimeTownData(BuildingId())->UnlockDes);
        // Free means that the level lists materials but nothing remains to be paid. A level that
        // lists none, or no next level, is shown as normal.
        const bool isFree =
            first && !first->UpgradeMaterials.empty() && SlimeTownService::GetUpgradeCost(BuildingId()).empty();
        freeNode.SetActive(isFree);
        normalNode.SetActive(!isFree);
        ShowCost(Slots);
        ShowHint();
        // Counts the materials together with the diamonds, as BuildNow pays for both. It only
        // chooses which of the two buttons is seen.
        const bool canPay = Covers(SlimeTownService::GetUpgradeCost(BuildingId(), true));
        btnUpgradeNow.GetNode().SetActive(canPay);
        btnUpgradeGrey.GetNode().SetActive(!canPay);
        for (Label* diamonds : {&tmp_diamond, &tmp_diamondGrey})
            diamonds->SetText(std::to_string(first ? first->SkipDiamond : 0));
        tmp_time.SetText(Clock(first ? first->UpgradeTime : 0));
    }

    Task<> Start() {
        // Begins construction, which then takes its time; BuildNow pays diamonds as well and
        // raises the level at once.
        const bool done = co_await Pay(false, Unlocked, &SlimeTownService::StartBuilding, "build");
        if (done) Close("get");
    }
    Task<> BuildNow() {
        const bool done = co_await Pay(true, Unlocked, &SlimeTownService::RaiseLevel, "build");
        if (done) Close("get");
    }
};
REGISTER_FORM(BuildingUnlock);

class BuildingUpgradeCommon final : public BuildingForm {
    UI_NODE(Button, btnUpgradeNow);
    UI_NODE(Button, btnUpgradeGrey);

    void OnInit() override {
        BindHint();
        Click(btnUpgradeNow, &BuildingUpgradeCommon::Upgrade);
        Click(btnUpgradeGrey, &BuildingUpgradeCommon::Upgrade);
    }
    void OnOpen() override {
        constexpr int Slots = 3;
        BuildingForm::OnOpen();
        ShowCost(Slots);
        ShowHint();
        // Both buttons lead to Upgrade, so a tap on the grey one lets Pay tell what is missing.
        const bool canPay = SlimeTownService::IsUpgradeMaterialFull(BuildingId());
        btnUpgradeNow.GetNode().SetActive(canPay);
        btnUpgradeGrey.GetNode().SetActive(!canPay);
    }
    Task<> Upgrade() {
        // Raises the level at once, without a construction time and without diamonds.
        const bool done = co_await Pay(false, Upgraded, &SlimeTownService::RaiseLevel, "upgrade_hard");
        if (done) Close("get");
    }
};
REGISTER_FORM(BuildingUpgradeCommon);

class BuildingUpgradeRestrict final : public BuildingForm {
    UI_NODE(Label, tmp_content);

    void OnOpen() override {
        BuildingForm::OnOpen();
        tmp_content.SetTerm(Param().LanKey, Param().Tip);
        // Without lines to list there is nothing for this title to stand above.
        if (Node* title = Find<Node>("nextTitle")) title->SetActive(!Param().ListShowItems.empty());
    }
};
REGISTER_FORM(BuildingUpgradeRestrict);

class BuildingDescription final : public BuildingForm {
    UI_NODE(Label, tmp_content);

    void OnOpen() override {
        BuildingForm::OnOpen();
        tmp_content.SetTerm("SlimeTown/" + GetData<DataSlimeTown>().GetSlimeTownData(BuildingId())->Des);
    }
};
REGISTER_FORM(BuildingDescription);

// Counts down until the building is ready, and finishes it at once for gems.
class BuildingUpgrading final : public BuildingForm {
    UI_NODE(Label, tmp_content);
    UI_NODE(Node, name_unlock);
    UI_NODE(Node, name_upgrade);
    UI_NODE(Label, tmp_time);
    UI_NODE(engine::Bar, obj_fill);
    UI_NODE(Button, btnUpgradeNow);
    UI_NODE(Button, btnUpgradeGrey);
    UI_NODE(Label, tmp_diamond);
    UI_NODE(Label, tmp_diamondGrey);

    void OnInit() override {
        Click(btnUpgradeNow, &BuildingUpgrading::Finish);
        Click(btnUpgradeGrey, &BuildingUpgrading::Finish);
    }
    void OnOpen() override {
        BuildingForm::OnOpen();
        const SlimeTownInfoDto now = SlimeTownService::GetBuilding(BuildingId());
        const SlimeTownLevelData* next = SlimeTownService::GetNextLevel(BuildingId());
        // Level 0 is a first construction, which has its own heading and shows the description;
        // later levels show the upgrade heading.
        const bool isNew = now.TownLv < 1;
        name_unlock.SetActive(isNew);
        name_upgrade.SetActive(!isNew);
        tmp_content.GetNode().SetActive(isNew);
        tmp_content.SetTerm("SlimeTown/" + GetData<DataSlimeTown>().GetSlimeTownData(BuildingId())->Des);
        for (Label* diamonds : {&tmp_diamond, &tmp_diamondGrey})
            diamonds->SetText(std::to_string(next ? next->SkipDiamond : 0));
        // Grey also when the queue is occupied, though the gems would do. Finish then names the
        // reason.
        const bool canPay = next && Wallet::Covers(EnumMaterial::gem, next->SkipDiamond) &&
                            !SlimeTownService::CheckHasBuilding(BuildingId());
        btnUpgradeNow.GetNode().SetActive(canPay);
        btnUpgradeGrey.GetNode().SetActive(!canPay);
    }
    void OnUpdate(FrameTime) override {
        const SlimeTownInfoDto now = SlimeTownService::GetBuilding(BuildingId());
        const SlimeTownLevelData* next = SlimeTownService::GetNextLevel(BuildingId());
        // Must come before the calculation, which needs the next level. It also closes the form
        // once construction has ended.
        if (!next || now.TownStatus == SlimeTownStatusEnum::UNLOCK) return Close("");
        // Begun at 1000 with 600 seconds to go, at 1150 there are 450 left, and the bar stands at
        // 0.75.
        const double left =
            next->UpgradeTime + static_cast<double>(now.BuildTime) - ServerTimeComponent::GetServerTimeTotalSeconds();
        // Rounded up, so 0.3 seconds still show as 1 and zero appears only when the time is out.
        tmp_time.SetText(Clock(static_cast<std::int64_t>(std::ceil(left))));
        obj_fill.SetValue(static_cast<float>(left / next->UpgradeTime));
    }
    Task<> Finish();
};

// Its materials are paid for already.
Task<> BuildingUpgrading::Finish() {
    const int building = BuildingId();
    const bool isTimeKnown = co_await SlimeTownView::CheckServerTime();
    if (!isTimeKnown) co_return;
    if (SlimeTownService::CheckHasBuilding(building)) co_return ShowTip("The construction queue is full!");
    // Taken after the wait for the clock, during which the construction may have ended. It is also
    // what the level is compared with after payment.
    const SlimeTownInfoDto now = SlimeTownService::GetBuilding(building);
    const SlimeTownLevelData* next = SlimeTownService::GetNextLevel(building);
    if (!next || now.TownStatus == SlimeTownStatusEnum::UNLOCK) co_return Close("");
    // Lists the gems alone, so the report of the upgrade doesn't count the materials a second
    // time.
    const std::vector<Price> cost{{EnumMaterial::gem, next->SkipDiamond}};
    const NetWait wait(0.3f);
    auto paid = co_await Wallet::Pay(EnumMaterial::gem, next->SkipDiamond, Upgraded);
    if (!paid) co_return TellUnpaid(paid);
    TownReports::Village(building, "upgrade_hard", now.TownLv + 1);
    // Compares with the level from before the payment. If the timer finished the building during
    // that wait, raising it again would give a second level, so the payment is left unused.
    if (SlimeTownService::GetBuilding(building).TownLv > now.TownLv) co_return Close("");  // ready meanwhile: unpaid
    paid.Use([building] { SlimeTownService::RaiseLevel(building); });
    TownReports::Upgraded(building, now.TownLv, cost);
    Close("get");
}
REGISTER_FORM(BuildingUpgrading);

}  // namespace
}  // namespace kelvrax
