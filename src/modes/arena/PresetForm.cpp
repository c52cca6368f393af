/*
 * Lets a player edit a working copy of the defence, which reaches Save only when the save button
 * is pressed. OnOpen loads the copy from Stored(), and changes to slimes or plans go through
 * Refresh, which fetches today's strength from ArenaTeams::AsOfToday and redraws places, gear,
 * plans and power from it. Places count from 0. Plans count from 1 in the preset but from 0 in the
 * drop-downs, so whatever crosses between them adds or takes one. Callbacks hold places, tower ids
 * and materials instead of pointers into the team, because Refresh replaces its slimes.
 */
#include "modes/arena/PresetForm.h"

#include <algorithm>

#include "data/player/equipment/GearPresetsManager.h"
#include "data/player/equipment/InscriptionDataManager.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/town/ElementalEvolution.h"
#include "data/tables/heroes/DataTower.h"
#include "framework/text/NumberUtil.h"
#include "modes/arena/ArenaTeams.h"
#include "net/Endpoint.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"
#include "ui/guide/PointAt.h"
#include "ui/guide/Say.h"
#include "ui/items/SlimePicture.h"

namespace kelvrax {
namespace {

namespace Elements = ElementalEvolutionController;

// An id that the table doesn't know gives 0, so all unknown slimes count as one element wherever
// elements are compared.
int ElementOf(int towerId) {
    const TowerData* slime = GetData<DataTower>().GetTowerData(towerId);
    return slime ? slime->ElementMaterialId : 0;
}
// The preset counts from 1: presetId 3 becomes 2. Both a missing plan and a presetId of 0 become
// 0, the first entry of the drop-down.
int PlanOf(const PresetTowerDataDto& slime) {  // from 0
    return slime.elementData ? std::max(slime.elementData->presetId - 1, 0) : 0;
}

// The plans are asked for from 1, but the names land from index 0, which is why onChosen adds one
// to what it gets.
std::vector<std::string> NamesOf(GearPresetsManager::Plan (*plan)(int)) {
    std::vector<std::string> names;
    for (int i = 1; i <= GearPresetsManager::MaxPlanCount; ++i) names.push_back(GearPresetsManager::NameOf(plan(i)));
    return names;
}
std::vector<std::string> ElementPlanNames(int material) {
    std::vector<std::string> names;
    for (int plan = 0; plan < Elements::Plans; ++plan) {
        const std::string given = Elements::GetPresetGroupByMaterialId(material, plan).preSetName;
        // Only the default name takes a number from 1; the group itself is looked up from 0.
        names.push_back(given.empty() ? Elements::GetDefaultPlanName(plan + 1) : given);
    }
    return names;
}

// Builds a piece for display from its quality and level, then adds the runes whose part is the one
// this piece is worn on. A rune that InscriptionDataManager can't turn into a dto is left out, and
// the piece is shown without it.
EquipMentItemData PieceOf(const PresetEquipDataDto& worn, const PresetInscriptionWrapperDto& runes) {
    EquipMentItemData piece{
        .Equip = MemberEquipDto::Sample(worn.equipmentQualityId), .FixedLevel = worn.level, .CanClick = false};
    piece.Level = true;
    for (const PresetInscriptionDataDto& rune :
         runes.inscriptionDatas.value_or(std::vector<PresetInscriptionDataDto>()))
        if (rune.equipPartId == worn.partId) {
            MemberInscriptionDo its;
            its.InscriptionId = rune.inscriptionId;
            its.EquipPartId = rune.equipPartId;
            its.EquipSocketId = rune.equipSocketId;
            if (auto known = InscriptionDataManager::ToMemberInscriptionDto(its))
                piece.Runes.push_back(std::make_shared<MemberInscriptionDto>(std::move(*known)));
        }
    return piece;
}

// ---- views of its own

class PresetSlimeCard final : public ItemView<SlimeToChoose> {
    UI_NODE(Button, selectBtn);
    UI_NODE(Label, lockNameText);
    UI_NODE(Label, lockLevelText);
    UI_NODE(Node, gou);

    void OnInit() override {
        // Data() is read at the tap and not in OnInit, so the card picks the slime that it shows
        // at that moment.
        ClickOnce(selectBtn, [this] { Data().pick(Data().slime.TowerId); });
    }
    void OnShow() override {
        ShowSlimeOn(*this, "slime", Data().slime);
        const TowerData* row = GetData<DataTower>().GetTowerData(Data().slime.TowerId);
        lockNameText.SetTerm("Slime/" + (row ? row->NameId : ""));
        lockLevelText.SetText(fmt::format("Lv.{}", Data().slime.CurrentLevel));
        gou.SetActive(Data().chosen);
    }
};
REGISTER_ITEM(PresetSlimeCard);

struct ElementPlanChoice {
    int material = 0, plan = 0;
    std::function<void(int plan)> choose;
};
class PvpPresetElmentChooseBtn final : public ItemView<ElementPlanChoice> {
    UI_NODE(DropDown, btnOpen);

    void OnShow() override {
        btnOpen.onChosen = [this](int plan) { Data().choose(plan); };
        btnOpen.Show(ElementPlanNames(Data().material), Data().plan);
        // The plan in use stays readable when the condition fails; the button is only greyed and
        // takes no taps.
        const bool canOpen = Elements::CheckAllElementsHave90LayerPreset();
        btnOpen.GetNode().Get<Button>()->SetInteractable(canOpen);
        btnOpen.GetNode().SetGrey(canOpen ? 0.0f : 1.0f);
    }
};
REGISTER_ITEM(PvpPresetElmentChooseBtn);

}  // namespace

void PresetForm::OnInit() {
    Click(btnSave, &PresetForm::OnClickSave);
    Click(btnSkillRange, [this] { SetSkillReleaseMode("Range"); });
    Click(btnSkillCounter, [this] { SetSkillReleaseMode("Counter"); });
    Click(btnMask, [this] { btnMask.GetNode().SetActive(false); });
    for (int place = 0; place < Places(); ++place)
        Click(Part<Button>("btnAddSlime", place), [this, place] { ChooseFor(place); });
    // The drop-down counts from 0 and the preset from 1. The whole form is refreshed because
    // another plan changes the strength of the team as well as the gear on show.
    equipPlanChooseBtn.onChosen = [this](int plan) {
        preset_.presetEquipDefender.presetId = plan + 1;
        Refresh();
    };
    runePlanChooseBtn.onChosen = [this](int plan) {
        preset_.presetRuneDefender.presetId = plan + 1;
        Refresh();
    };
}

void PresetForm::OnOpen() {
    preset_ = Stored();
    // Slimes beyond the places that are open now are dropped before anything is counted: with 2
    // open, whoever stands on place 2 goes. Otherwise they would add to the team's size, which
    // decides whether it can be saved.
    std::erase_if(Team(), [this](const PresetTowerDataDto& slime) { return slime.socketId >= Deployable(); });
    // A plan number of 0 would become -1 in ShowPlans, which takes one off for the drop-downs.
    for (int* plan : {&preset_.presetEquipDefender.presetId, &preset_.presetRuneDefender.presetId})
        *plan = std::max(*plan, 1);
    btnMask.GetNode().SetActive(false);
    isGuided_ = false;
    Refresh();
    // Comes last, since the guide measures the team that was loaded and trimmed above.
    Run(GuideToPlace());
}

// ---- what it shows

PresetTowerDataDto* PresetForm::At(int place) {
    const auto found = std::ranges::find(Team(), place, &PresetTowerDataDto::socketId);
    return found == Team().end() ? nullptr : &*found;
}

// Brings the preset up to date and redraws the form from it. The sort has to come first: AsOfToday
// renumbers the places, and the old ones are put back by index. Slimes on places 0 and 2 come back
// as 0 and 1, and the loop makes them 0 and 2 again. It runs to the size of the new team, which
// may be the shorter one.
void PresetForm::Refresh() {
    std::ranges::sort(Team(), {}, &PresetTowerDataDto::socketId);
    const Slimes chosen = Team();
    preset_ = ArenaTeams::AsOfToday(preset_);  // which closes the gaps between them
    for (std::size_t i = 0; i < Team().size(); ++i) Team()[i].socketId = chosen[i].socketId;  // one may be gone
    // The power is that of the preset with what this mode adds in battle, while preset_ itself
    // stays without those additions.
    const Preset inBattle = InBattle(preset_);
    preset_.presetCombatPower = inBattle.CombatPower();

    const std::vector<PresetSlimeOnShow> slimes = SlimesOf(inBattle);
    for (int place = 0; place < Places(); ++place) ShowPlace(place, slimes);
    ShowGear();
    ShowPlans();
    combatPowerText.SetText(NumberUtil::coverNegativeNumber(static_cast<double>(preset_.presetCombatPower)));
    // The button only looks disabled. It still takes the tap, and OnClickSave then tells the
    // player what is missing.
    Markup::Set(btnSave.GetNode(), "grey", WhyNotYet(static_cast<int>(Team().size())).empty() ? "0" : "1");
}

// Fills one place: the slime on it, if there is one, and the plan of its element. The two lists
// are built side by side, so an empty place clears both. With 2 places open, an empty place 1
// offers the add button, while place 2 has none and gets its toggle set.
void PresetForm::ShowPlace(int place, const std::vector<PresetSlimeOnShow>& slimes) {
    std::vector<PresetSlimeOnShow> here;
    std::vector<ElementPlanChoice> plans;
    for (const PresetSlimeOnShow& one : slimes) {
        if (one.slime.socketId != place) continue;
        here.push_back(one);
        // SlimesOf leaves this callback empty, which hides the button; setting it here lets the
        // player choose somebody else for the place.
        here.back().refresh = [this, place] { ChooseFor(place); };
        const int material = ElementOf(one.slime.towerId);
        plans.push_back(
            {material, PlanOf(one.slime), [this, material](int plan) { ChooseElementPlan(material, plan); }});
    }
    Part<List<PresetSlimeOnShow>>("pvpPresetSlimes", place).Show(here);
    Part<List<ElementPlanChoice>>("elementPlanChooseBtns", place).Show(plans);
    Part<Node>("btnAddSlime", place).SetActive(here.empty() && place < Deployable());
    Markup::SetOn(Part<Node>("presetBgToggles", place), place >= Deployable());
}

// Shows the gear of the chosen plans. An empty team would leave nothing to show, so a slime from
// GetEquipSlime is added to a copy of the preset and the gear is worked out for that one. The copy
// keeps the borrowed slime out of what is saved.
void PresetForm::ShowGear() {
    constexpr std::pair<const char*, int> Parts[] = {
        {"weaponContent", 11}, {"armorContent", 12}, {"helmetContent", 13}, {"jewelryContent", 14}};
    PresetDataDto plans = preset_;
    if (const TowerDataDto* any = MemberDataManager::GetEquipSlime(); any && Team().empty()) {  // somebody wears them
        plans.presetSlimeDefender.push_back({.towerId = any->TowerId});
        plans = ArenaTeams::AsOfToday(plans);
    }
    const auto worn = plans.presetEquipDefender.equipDatas.value_or(std::vector<PresetEquipDataDto>());
    for (const auto& [content, part] : Parts) {
        std::vector<EquipMentItemData> pieces;
        for (const PresetEquipDataDto& piece : worn)
            if (piece.partId == part) pieces.push_back(PieceOf(piece, plans.presetRuneDefender));
        // A quality for which Sample found nothing has no Equip, and such a piece is not shown.
        std::erase_if(pieces, [](const EquipMentItemData& piece) { return !piece.Equip; });
        Bind<List<EquipMentItemData>>(content).Show(pieces);
    }
}

void PresetForm::ShowPlans() {
    equipPlanChooseBtn.Show(NamesOf(GearPresetsManager::GetEquipPreset), preset_.presetEquipDefender.presetId - 1);
    runePlanChooseBtn.Show(NamesOf(GearPresetsManager::GetRunePreset), preset_.presetRuneDefender.presetId - 1);
    const std::string& mode = preset_.presetSkillReleaseModeDefender;
    Markup::SetOn(btnSkillRange.GetNode(), mode == "Range");
    Markup::SetOn(btnSkillCounter.GetNode(), mode == "Counter");
}

// ---- what the player changes

void PresetForm::ChooseFor(int place) {
    place_ = place;
    btnMask.GetNode().SetActive(true);
    ShowChoice();
}

// Offers the player's slimes in the reverse of SortObtainedTower's order and marks the place being
// filled, so place_ must be set before. During the guide, slimes in the team are left out: a tap
// on one would remove it, and the guide waits for the team to grow.
void PresetForm::ShowChoice() {
    for (int place = 0; place < Places(); ++place) Part<Node>("bjObjs", place).SetActive(place == place_);
    std::vector<TowerDataDto> owned = MemberDataManager::SortObtainedTower();
    std::ranges::reverse(owned);
    std::vector<SlimeToChoose> cards;
    for (TowerDataDto& slime : owned) {
        const bool chosen = std::ranges::find(Team(), slime.TowerId, &PresetTowerDataDto::towerId) != Team().end();
        if (chosen && isGuided_) continue;
        cards.push_back({std::move(slime), chosen, [this](int towerId) { ChoiceTower(towerId); }});
    }
    slmListParent.Show(cards);
}

// Who is in the team already leaves it, from whatever place.
void PresetForm::ChoiceTower(int towerId) {
    if (std::erase_if(Team(), [towerId](const PresetTowerDataDto& slime) { return slime.towerId == towerId; }) > 0) {
        // The choice stays open for the same place, and the cards are built again because their
        // marks have changed.
        Refresh();
        return ShowChoice();
    }
    // Whoever stood on the place goes before the search for a slime of the same element, so the
    // plan of the one who leaves is not taken over.
    std::erase_if(Team(), [this](const PresetTowerDataDto& slime) { return slime.socketId == place_; });
    const int element = ElementOf(towerId);
    const auto alike = std::ranges::find_if(
        Team(), [element](const PresetTowerDataDto& slime) { return ElementOf(slime.towerId) == element; });
    // Slimes of one element share a plan. If one in the team follows presetId 3, PlanOf gives 2
    // and the new slime gets 3 as well. Without one, the player's current plan for the element is
    // taken.
    const int plan = alike != Team().end() ? PlanOf(*alike) : Elements::GetPreSetIdByMaterialId(element);
    Team().push_back({.socketId = place_, .towerId = towerId, .elementData = PresetAElementDataDto{plan + 1}});
    btnMask.GetNode().SetActive(false);
    Refresh();
}

// Sets the plan for each slime of the element and not just the one whose drop-down was used, which
// keeps the rule of one plan per element.
void PresetForm::ChooseElementPlan(int material, int plan) {
    for (PresetTowerDataDto& slime : Team())
        if (ElementOf(slime.towerId) == material) slime.elementData = PresetAElementDataDto{plan + 1};
    Refresh();
}

void PresetForm::SetSkillReleaseMode(const char* mode) {
    preset_.presetSkillReleaseModeDefender = mode;
    // Only the plans and mode buttons are redrawn; team, gear and the power on show are not worked
    // out again.
    ShowPlans();
}

// Asks for as many slimes as there are open places, or as the player owns if that is fewer: with 3
// places and 2 slimes, 2 are enough.
std::string PresetForm::WhyNotYet(int defending) const {
    const auto owned = static_cast<int>(MemberDataManager::SortObtainedTower().size());
    return defending < std::min(Deployable(), owned) ? "Please Select Slime to Save Preset" : "";
}

Task<> PresetForm::OnClickSave() {
    const std::string whyNot = WhyNotYet(static_cast<int>(Team().size()));
    if (!whyNot.empty()) co_return ShowTip(whyNot);
    const NetWait wait(0.5f);
    // Strength is fetched again, since the player may have grown after the last Refresh. Here the
    // closed gaps stay closed: slimes on places 0 and 2 are sent as 0 and 1.
    const PresetDataDto defence = ArenaTeams::AsOfToday(preset_);
    const int code = co_await Save(defence);
    if (code == Reply<Nothing>::NoAnswer) ShowNoAnswer("Not connected to internet! Please connect and retry!");
    if (code != 0) co_return;
    // Reached only with code 0. After a failure preset_ keeps the player's changes, so saving can
    // be tried again.
    preset_ = Stored();
    isGuided_ = false;
    Refresh();
    ShowTip("Save Successful!");
}

Task<> PresetForm::GuideToPlace() {
    const int places = Deployable(), empty = places - 1;
    const auto defending = static_cast<int>(Team().size());
    // The guide runs only when just the last open place is empty. With 3 places, slimes on 0 and 1
    // lead to place 2; slimes on 0 and 2 start no guide.
    if (places < 2 || defending != empty || At(empty)) co_return;
    if (static_cast<int>(MemberDataManager::SortObtainedTower().size()) <= defending) co_return;
    // Must be set before the player is sent to the button, because the tap opens ShowChoice, which
    // reads it. It stays set after the slime is placed, until a save succeeds or the form opens
    // anew.
    isGuided_ = true;
    UIGuideParam line{
        .ModelEnum = places == 3 ? "ArenaThreeSlimeGuide" : "ArenaTwoSlimeGuide",
        .Text = places == 3 ? "Please set your third defensive Slime." : "Please set your second defensive Slime.",
        .TEXT_WIDTH = 750};
    co_await PointAt(Part<Button>("btnAddSlime", empty));
    co_await Say(std::move(line));
    // Compares with the size at the start, so replacing somebody on another place doesn't end the
    // wait.
    const auto isPlaced = [this, defending] { return static_cast<int>(Team().size()) > defending; };
    co_await engine::Until(isPlaced);
    co_await PointAt(btnSave);
}

}  // namespace kelvrax
