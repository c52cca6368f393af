/*
 * Shows one owned artifact on two tabs, level and star, and lets the player raise either or choose
 * the slime that carries it. RefreshLevelUI is the centre: it reads the artifact into artifact_
 * and then redraws gains, costs, buttons and cap texts, which work from that copy, so it has to
 * run after each change of level or star. Paid steps go through MayPay first and refresh only once
 * the controller reports success. Binding has its own path, from an item in the choice window to
 * Choose, which redraws the slimes and tells other screens. On closing, the altar that opened the
 * form is asked to sort again.
 */
#include "heroes/artifacts/ArtifactDetailPop.h"

#include "data/player/GuideSpines.h"
#include "data/player/KeyValueDataManager.h"
#include "data/player/Value.h"
#include "data/player/artifacts/ArtifactController.h"
#include "data/player/artifacts/ArtifactDataManager.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/slimes/Slimes.h"
#include "data/tables/artifacts/DataArtifactLoader.h"
#include "engine/device/Device.h"
#include "framework/events/HeroEvents.h"
#include "heroes/artifacts/ArtifactAltar.h"
#include "heroes/artifacts/ArtifactPicture.h"
#include "heroes/artifacts/ArtifactSkillEffectItem.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/guide/GuideMaskNode.h"
#include "ui/items/SlimePicture.h"
#include "ui/rewards/HeldAndNeeded.h"

namespace kelvrax {
namespace {

using engine::Tween;

// Has to match the name that the altar's SortItems looks for, or removing the record here would
// not hide the hand there.
constexpr const char* Guide = "ArtifactsEquip";

std::string LevelText(int level, int most) {
    return fmt::format("<size=48><color=#FFF697>Lv.{}</color></size><size=36><color=#FEFEFE> /{}</color></size>", level,
                       most);
}

// The small choice for one slime, the middle one for a few, the large one for many.
struct Choice {
    const char *window, *list;
};
// The order is fixed by the indexes in ChoiceFor.
constexpr Choice Choices[] = {{"chooseNodeL", "chooseSlimeListNodeL"},
                              {"chooseNodeM", "chooseSlimeListNodeM"},
                              {"chooseNodeX", "chooseSlimeListNodeX"}};
// One slime takes the first entry, two or three the second, four or more the third. None at all
// also takes the second, where ShowSlimes adds its note. The reference points into Choices, and
// ShowSlimes compares addresses to find the window in use.
const Choice& ChoiceFor(std::size_t slimes) {
    return Choices[slimes == 1 ? 0 : slimes < 4 ? 1 : 2];
}

}  // namespace

REGISTER_FORM(ArtifactDetailPop);
REGISTER_ITEM(BindSlimeItem);

void ArtifactDetailPop::OnInit() {
    Click(btnLevelSelected, [this] { SelectNode(true); });
    Click(btnStarSelected, [this] { SelectNode(false); });
    Click(levelUpBtn, &ArtifactDetailPop::LevelUp);
    // The same button works by tap and by holding. While it is held this may run again and again,
    // so LevelUp itself has to end the press when no further level can follow.
    levelUpBtnPress.onPress = [this] { Run(LevelUp()); };
    Click(breakthroughBtn, [this] { OnBreakthroughClick(); });
    Click(starUpBtn, &ArtifactDetailPop::StarUp);
    Click(btnArtifactBg, [this] { OpenUIForm(EnumUIForm::ArtifactBg, ArtifactBgOpenParam{Id()}); });
    Click(chooseNodeBtn, [this] { chooseNode.SetActive(true); });
    Click(chooseBgMaskBtn, [this] { chooseNode.SetActive(false); });
    Click(btnGuideItem, [this] { OnGuideItemClick(); });
    Click(Bind<Button>("resetBtn"), [this] { ResetArtifact(); });
}

void ArtifactDetailPop::OnOpen() {
    canCloseForm_ = true;
    // Resetting is offered in development builds only.
    Bind<Node>("resetBtn").SetActive(engine::Device::DevelopmentBuild());
    ShowArtifactOn(*this, Id());
    ShowArtifactSkills(*this, ArtifactDataManager::GetArtifactSkillAttributeInfo(Id()));
    // Materials can change while the form is open, for instance by paying, so costs and tips
    // follow the event.
    On<MaterialChangedEventArgs>([this](const auto&) { RefreshMaterialInfo(); });
    // Fills artifact_ by way of RefreshLevelUI. RefreshMaterialInfo, which the material event
    // calls too, dereferences its Setting.
    SelectNode(true);
    chooseNode.SetActive(false);
    ShowSlimes();
    RefreshBindSlime();
    const auto guides = MemberDataManager::GetMemberGuideAnimRecord();
    ShowGuide(std::ranges::find(guides, Guide) != guides.end());
}

void ArtifactDetailPop::OnCloseClick() {
    // Closing is held back while a level up is under way.
    if (!canCloseForm_) return;
    // The altar and the id are copied out before Close, since both come from the form's
    // parameters. The altar may be absent or gone, hence the test. It scrolls to the artifact,
    // whose new level may have moved it in the list.
    const Ref<ArtifactAltar> altar = Param().artifactAltar;
    const int id = Id();
    Close();
    if (altar) altar->SortItems(true, id);
}

void ArtifactDetailPop::ShowGuide(bool shown) {
    handNode.SetActive(shown);
    btnGuideItem.GetNode().SetActive(shown);
}

// The player has been led to artifacts, and now chooses who carries this one.
void ArtifactDetailPop::OnGuideItemClick() {
    chooseNode.SetActive(true);
    ShowGuide(false);
    GuideMaskNode::CloseGuideMask();
    // With the record gone, neither this form nor the altar shows the hand at its next refresh.
    MemberDataManager::RemoveMemberGuideAnimRecord(Guide);
    Value<bool>{"Artifact.Ready"}.Set(true);
}

void ArtifactDetailPop::ResetArtifact() {
    ArtifactDataManager::ResetArtifact(Id());
    const Ref<ArtifactAltar> altar = Param().artifactAltar;
    Close();
    // No scrolling here: the artifact is no longer what it was, and the list is just sorted again.
    if (altar) altar->SortItems();
}

void ArtifactDetailPop::SelectNode(bool level) {
    // Set before the refresh, which reads it to choose between level and star.
    showsLevel_ = level;
    levelUpSelectedNode.SetActive(level);
    starUpSelectedNode.SetActive(!level);
    RefreshLevelUI();
}

void ArtifactDetailPop::RefreshLevelUI() {
    artifact_ = ArtifactDataManager::GetArtifactDetail(Id());
    for (int star = 1; star <= 5; ++star)
        Bind<Node>("star" + std::to_string(star)).SetActive(star <= artifact_.ArtifactStarLevel);
    const int level = artifact_.ArtifactLevel, star = artifact_.ArtifactStarLevel;
    levelText.SetText(LevelText(level, artifact_.MaxLevel));
    const auto& tables = GetData<DataArtifactLoader>();
    // Stays null on the level tab and at the last star, and then the arrow and the second level
    // text are hidden.
    const auto* next = !showsLevel_ && star < tables.GetMaxStarByArtifactId(Id())
                           ? tables.GetArtifactStarInfo(Id(), star + 1)
                           : nullptr;
    levelUpIcon.SetActive(next);
    nextLevelText.GetNode().SetActive(next);
    // A new star keeps the level and raises what it may reach: level 20 of 20 with a next row of
    // 30 is shown as Lv.20 /30.
    if (next) nextLevelText.SetText(LevelText(level, next->MaxLevel));
    // The level tab compares with one level more at the same star, the star tab with one star more
    // at the same level. A next level of 0 says there is nothing to compare with.
    if (showsLevel_)
        ShowGain(star, level < artifact_.MaxLevel ? level + 1 : 0);
    else
        ShowGain(next ? star + 1 : -1, level);
    RefreshMaterialInfo();
    RefreshMaxLevelTip();
}

// The gain is the difference between two lookups. Attack of 120 now and 135 next shows (+15); if
// there is no next record the gain is 0 and its label is hidden.
void ArtifactDetailPop::ShowGain(int nextStar, int nextLevel) {
    const auto now =
        ArtifactDataManager::GetArtifactAttributeInfo(Id(), artifact_.ArtifactStarLevel, artifact_.ArtifactLevel)
            .value_or(ArtifactAttributeVo());
    const auto next = nextLevel > 0 ? ArtifactDataManager::GetArtifactAttributeInfo(Id(), nextStar, nextLevel)
                                    : std::optional<ArtifactAttributeVo>();
    atkText.SetText(std::to_string(now.Atk));
    hpText.SetText(std::to_string(now.Hp));
    const auto show = [](Label& text, int gain) {
        text.GetNode().SetActive(gain > 0);
        text.SetText(fmt::format("(+{})", gain));
    };
    show(atkAddText, next ? next->Atk - now.Atk : 0);
    show(hpAddText, next ? next->Hp - now.Hp : 0);
}

void ArtifactDetailPop::RefreshMaterialInfo() {
    levelUpSelectedTip.SetActive(ArtifactController::CheckCanLevelUp(Id()));
    starUpSelectedTip.SetActive(ArtifactController::CheckCanStarUp(Id()));
    const auto costs = showsLevel_ ? ArtifactController::CostsAfterLevel(artifact_.ArtifactLevel)
                                   : ArtifactController::CostsOfStar(Id());
    // Grey only tells that the price is not covered. The handlers still check through MayPay,
    // which names what is missing.
    for (const Button* button : {&levelUpBtn, &breakthroughBtn, &starUpBtn}) button->GetNode().SetGrey(!Covers(costs));
    // A material that is not part of the current price hides its node, so one set of nodes serves
    // both tabs.
    const auto show = [&](Node& node, Label& text, int material) {
        const auto cost = std::ranges::find(costs, material, &Price::material);
        node.SetActive(cost != costs.end());
        if (cost != costs.end()) text.SetText(HeldAndNeeded(material, cost->count));
    };
    // The coin's icon and number go together, so the parent of the label is switched.
    show(*coinNum.GetNode().Parent(), coinNum, EnumMaterial::gold);
    show(Bind<Node>("materialRefinedNode"), Bind<Label>("materialRefinedNum"), EnumMaterial::RefiningStone);
    show(Bind<Node>("materialStarryNode"), Bind<Label>("materialStarryNum"), EnumMaterial::StarEssence);
    show(materialNode, Bind<Label>("materialNum"), artifact_.Setting->FragmentMaterialId);
    Markup::Set(Bind<Node>("materialIcon"), "src", "shard." + std::to_string(Id()));
}

void ArtifactDetailPop::RefreshMaxLevelTip() {
    const auto& tables = GetData<DataArtifactLoader>();
    // Two limits count here: MaxLevel at the present star, and the highest level in the tables. At
    // level 20 with limits 20 and 60 the player is told to raise the star and still sees the
    // materials; at level 60 with both limits 60 the final text appears instead.
    const bool atCap = artifact_.ArtifactLevel >= artifact_.MaxLevel;
    const bool starsHelp = artifact_.ArtifactLevel < tables.GetMaxLevelByArtifactId(Id());
    const bool allStars = artifact_.ArtifactStarLevel >= tables.GetMaxStarByArtifactId(Id());
    const bool breaks = ArtifactController::BreaksThrough(Id());
    levelBtnNode.SetActive(showsLevel_ && !atCap);
    // Where the next step is a breakthrough, its button takes the place of the usual one.
    levelUpBtn.GetNode().SetActive(!breaks);
    breakthroughBtn.GetNode().SetActive(breaks);
    starUpBtn.GetNode().SetActive(!showsLevel_ && !allStars);
    materialShowNode.SetActive(showsLevel_ ? !atCap || starsHelp : !allStars);
    needUpText.GetNode().SetActive(showsLevel_ && atCap && starsHelp);
    needUpText.SetTerm("Game/The artifact has reached level cap. Evolve star level to unlock higher levels.");
    reachedText.GetNode().SetActive(showsLevel_ ? atCap && !starsHelp : allStars);
    reachedText.SetTerm(showsLevel_ ? "Tip/Artifact has reached level cap" : "Game/Artifact has reached star cap");
}

// Attack and health jump: they have just risen.
void ArtifactDetailPop::PlayBaseAttributeAnimation() {
    PlaySound(EnumSound::tf_upgrade);
    for (Label* text : {&atkText, &hpText}) {
        text->GetNode().SetScale(1.4f);
        Tweens().Register(Tween::Scale(text->GetNode(), 1, 0.3f));
    }
}

// An empty price means there is nothing to buy, and is refused without a message. Otherwise the
// first missing material is named and the answer is whether everything is covered.
bool ArtifactDetailPop::MayPay(const std::vector<Price>& costs) const {
    if (const Price* missing = FindMissing(costs)) TellMissing(missing->material);
    return !costs.empty() && Covers(costs);
}

Task<> ArtifactDetailPop::LevelUp() {
    constexpr float SecondsToSeeIt = 0.667f;
    // Ends a held press too, or the message about missing material could come again and again.
    if (!MayPay(ArtifactController::CostsOfLevel(Id()))) co_return levelUpBtnPress.OnPointerUp();
    canCloseForm_ = false;
    bool risen = false;
    // An exception would otherwise leave canCloseForm_ false and the form could not be closed. It
    // is passed on after that is put right.
    try {
        risen = co_await ArtifactController::LevelUp(Id());
    } catch (...) {
        canCloseForm_ = true;
        throw;
    }
    // After a rise, closing waits another 0.667 seconds so that the jump of the numbers can be
    // seen; without one the delay is 0.
    DoDelay(risen ? SecondsToSeeIt : 0, [this] { canCloseForm_ = true; });
    if (!risen) co_return levelUpBtnPress.OnPointerUp();
    PlayBaseAttributeAnimation();
    RefreshLevelUI();
    // Needs the artifact_ just read by RefreshLevelUI. A held press stops at the cap of this star
    // and before a breakthrough, which has its own button and form.
    if (artifact_.ArtifactLevel >= artifact_.MaxLevel || ArtifactController::BreaksThrough(Id()))
        levelUpBtnPress.OnPointerUp();
    Fire(ArtifactBindEventArgs{});
}

// Asks for the price of the next level, as LevelUp does, but raises nothing here. The form it
// opens receives this one along with the id.
void ArtifactDetailPop::OnBreakthroughClick() {
    if (MayPay(ArtifactController::CostsOfLevel(Id())))
        OpenUIForm(EnumUIForm::Breakthrough, ArtifactBreakthroughOpenParam{Id(), this});
}

void ArtifactDetailPop::BreakThroughCallBack() {
    PlayBaseAttributeAnimation();
    RefreshLevelUI();
    // The skills are drawn as growth here, unlike the plain display on opening.
    ShowArtifactSkillGrowth(*this, ArtifactDataManager::GetArtifactSkillAttributeInfo(Id()));
}

Task<> ArtifactDetailPop::StarUp() {
    if (!MayPay(ArtifactController::CostsOfStar(Id()))) co_return;
    const bool risen = co_await ArtifactController::StarUp(Id());
    if (!risen) co_return;
    // Comes before the success form, which is given the star and level from artifact_ and so gets
    // the new ones.
    RefreshLevelUI();
    Fire(ArtifactBindEventArgs{});
    OpenUIForm(EnumUIForm::StarUpgradeSuccess,
               ArtifactStarUpOpenParam{.ArtifactId = Id(),
                                       .CurrentStarLevel = artifact_.ArtifactStarLevel,
                                       .CurrentLevel = artifact_.ArtifactLevel,
                                       .CloseAction = [pop = Ref<ArtifactDetailPop>(this)] {
                                           // The detail form may be gone by the time the success
                                           // form closes, so it is held by a Ref and tested.
                                           if (pop) pop->PlayBaseAttributeAnimation();
                                       }});
}

void ArtifactDetailPop::ShowSlimes() {
    // Only slimes that suit this artifact and that the player has unlocked are offered.
    const std::vector<int> slimes =
        MemberDataManager::GetUnlockTowerIdsInCondition(ArtifactController::GetSlimesFor(Id()));
    const std::vector<int> bound = ArtifactDataManager::GetBoundTowerIds();
    const Choice& chosen = ChoiceFor(slimes.size());
    // The number of slimes may call for another window than last time, so all lists are emptied
    // and only the chosen window stays on.
    for (const Choice& choice : Choices) {
        Bind<Node>(choice.window).SetActive(&choice == &chosen);
        Bind<List<BindSlime>>(choice.list).Clear();
    }
    chooseNoSlime.SetActive(slimes.empty());
    for (const int slime : slimes)
        Bind<List<BindSlime>>(chosen.list).Add({slime, std::ranges::find(bound, slime) != bound.end()});
}

void ArtifactDetailPop::RefreshBindSlime() {
    const int slime = ArtifactDataManager::GetArtifactDetail(Id()).BoundTowerId;
    bindSlime.SetActive(slime != 0);
    if (slime != 0) Markup::Set(bindSlime, "src", PictureOfSlime(slime));
    const std::vector<int> bound = ArtifactDataManager::GetBoundTowerIds();
    const auto owned = MemberDataManager::GetUnlockTowerIdsInCondition(ArtifactController::GetSlimesFor(Id()));
    // With slimes 3 and 5 owned and only 3 bound, 5 is free and the tip invites the player to
    // bind. With both bound and this artifact uncarried, nobody is left and the button turns grey.
    const bool anyFree =
        std::ranges::any_of(owned, [&](int candidate) { return std::ranges::find(bound, candidate) == bound.end(); });
    bindTipNode.SetActive(slime == 0 && anyFree);
    const bool nobody = slime == 0 && !anyFree;
    bindNobody.SetActive(nobody);
    chooseNodeBtn.GetNode().SetGrey(nobody ? 1.0f : 0.0f);
}

// Taken by value: the record comes from a list item, and ShowSlimes clears that list before this
// method ends. A bound slime is freed whichever artifact it carries, and the window stays open so
// that another can be chosen.
void ArtifactDetailPop::Choose(BindSlime slime) {
    if (slime.isBound) {
        ArtifactDataManager::UnBindSlime(slime.towerId);
    } else {
        ArtifactDataManager::ArtifactBindSlime(Id(), slime.towerId);
        PlaySound(EnumSound::tf_equiprune);
        chooseNode.SetActive(false);
        bindSlime.SetScale(1.5f);
        Tweens().Register(Tween::Scale(bindSlime, 1, 0.3f).SetEase(engine::Ease::OutBack));
    }
    ShowSlimes();
    RefreshBindSlime();
    Fire(ArtifactBindEventArgs{});
    Fire(EquipRedPointEventArgs{});
}

void BindSlimeItem::OnInit() {
    ClickOnce(selectBtn, [this] { Owner<ArtifactDetailPop>().Choose(Data()); });
}

void BindSlimeItem::OnShow() {
    const TowerDataDto* slime = MemberDataManager::GetTowerInfoById(Data().towerId);
    // A slime without data leaves the item as it was.
    if (!slime) return;
    ShowSlimeOn(*this, "slime", *slime);
    selectedNode.SetActive(Data().isBound);
}

}  // namespace kelvrax
