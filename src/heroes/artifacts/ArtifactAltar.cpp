/*
 * Lists the artifacts, owned and missing, and lets the player craft the missing ones or open any
 * for details. SortItems is the one way to refresh: it fills the list from Sorted() and sets the
 * guide's hand, and it runs on opening, after a craft and when the detail form closes or resets an
 * artifact. Each item draws itself from its record and passes crafting up to the altar, because a
 * craft changes the order of the whole list. Tapping an owned artifact hands the altar to the
 * detail form, so that it can ask for a new sort later.
 */
#include "heroes/artifacts/ArtifactAltar.h"

#include "data/player/GuideSpines.h"
#include "data/player/artifacts/ArtifactController.h"
#include "data/player/artifacts/ArtifactDataManager.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/artifacts/DataArtifactLoader.h"
#include "engine/ui/Layout.h"
#include "framework/events/HeroEvents.h"
#include "framework/text/NumberUtil.h"
#include "heroes/artifacts/ArtifactPicture.h"
#include "ui/OpenUIForm.h"
#include "ui/home/HomeTab.h"
#include "ui/items/SlimePicture.h"

namespace kelvrax {
namespace {

// The constant is not read again here: constructing it hands over the rule for the dot. The unlock
// is asked first, so a locked module shows no dot and the artifacts are not looked through.
const HomeTabDot growth(HomeTab::Equipment, "artifacts", [] {
    return MemberDataManager::IsUnlocked("Artifacts") && ArtifactController::GetHomeEquipIsNeedArtifactTips();
});

// Owned ones come first, since false sorts before true; then higher quality, higher level and
// lower id. An owned artifact of quality 3, level 10 and id 7 gives (false, -3, -10, 7) and stands
// before one of level 5 and id 2, which gives (false, -3, -5, 2). Every record needs its Setting
// here.
std::vector<ArtifactItemVo> Sorted() {
    std::vector<ArtifactItemVo> artifacts = ArtifactDataManager::GetAllArtifactList();
    std::ranges::stable_sort(artifacts, {}, [](const ArtifactItemVo& artifact) {
        return std::tuple(!artifact.IsUnlock, -artifact.Setting->ArtifactQuality, -artifact.ArtifactLevel,
                          artifact.Setting->ArtifactId);
    });
    return artifacts;
}

}  // namespace

REGISTER_FORM(ArtifactAltar);
REGISTER_ITEM(ArtifactItem);

void ArtifactAltar::OnInit() {
    Click(btnGuideItem, [this] { OnGuideItemClick(); });
}

void ArtifactAltar::OnOpen() {
    SortItems();
    // Only opening sets this position; a later SortItems moves the view just when it is asked to
    // scroll.
    scrollView.SetPosition({0, 1});
}

// The id counts only when needToScroll is true. The guide record is read again at each call, so
// the hand goes away once the detail form has removed "ArtifactsEquip".
void ArtifactAltar::SortItems(bool needToScroll, int artifactId) {
    artifactContent.Show(Sorted());
    if (needToScroll) ScrollToItem(artifactId);
    const auto guides = MemberDataManager::GetMemberGuideAnimRecord();
    const bool isGuided = std::ranges::find(guides, "ArtifactsEquip") != guides.end();
    handNode.SetActive(isGuided);
    BtnGuidObj.SetActive(isGuided);
}

void ArtifactAltar::ScrollToItem(int artifactId) {
    // The list has just been filled in a new order, so the layout is rebuilt first; otherwise the
    // scroll would aim at places that are out of date. An id that is not in the list leaves the
    // scroll as it is.
    engine::Layout::RebuildNow(GetNode());
    for (View* item : artifactContent.Views())
        if (artifactContent.RecordOf(*item).Setting->ArtifactId == artifactId) scrollView.Show(item->GetNode());
}

// As if the player had tapped the first artifact, which lies below the hand.
void ArtifactAltar::OnGuideItemClick() {
    // Hidden for now only: the record stays until the player taps the hand in the detail form, so
    // a SortItems before that brings it back.
    handNode.SetActive(false);
    BtnGuidObj.SetActive(false);
    const auto items = artifactContent.Views();
    // The cast relies on ArtifactItem being the view registered for this list's records.
    if (!items.empty()) static_cast<ArtifactItem*>(items.front())->OnClickSelf();
}

void ArtifactAltar::OnCloseClick() {
    Fire(EquipHomeArtifactTipEventArgs{});
    Close();
}

void ArtifactAltar::Craft(int artifactId) {
    Run(CraftAndShow(artifactId));
}

// A failed craft leaves the list untouched. After a successful one the artifact moves from the
// missing group to the owned one, so the list scrolls after it before the success form opens.
Task<> ArtifactAltar::CraftAndShow(int artifactId) {
    const bool made = co_await ArtifactController::Craft(artifactId);
    if (!made) co_return;
    SortItems(true, artifactId);
    OpenUIForm(EnumUIForm::CraftSuccess, artifactId);
}

void ArtifactItem::OnInit() {
    Click(itemBtn, [this] { OnClickSelf(); });
    // The record is read at the tap and not captured beforehand, so a view that has been given
    // another artifact acts on that one.
    Click(craftableBtn, [this] { Owner<ArtifactAltar>().Craft(Data().Setting->ArtifactId); });
}

// A missing artifact that can be crafted opens nothing here, as its craft button takes over. The
// altar goes along with an owned one so that the list can be sorted again when the details close.
void ArtifactItem::OnClickSelf() {
    const int id = Data().Setting->ArtifactId;
    if (Data().IsUnlock)
        OpenArtifactDetail(id, &Owner<ArtifactAltar>());
    else if (!ArtifactController::CheckCanCraft(id))
        OpenUnattainedArtifact(id, false);
}

void ArtifactItem::OnShow() {
    const int id = Data().Setting->ArtifactId;
    const bool owned = Data().IsUnlock;
    ShowQuality();
    ShowOwner();
    ShowFragments();
    Markup::Set(artifactIcon, "src", PictureOfArtifact(id));
    artifactIcon.SetGrey(owned ? 0.0f : 1.0f);
    unlockNode.SetActive(owned);
    levelText.SetText("Lv." + std::to_string(Data().ArtifactLevel));
    // A star level of 3 switches on star1 to star3 and switches star4 and star5 off. Both ways are
    // set because the view may have shown another artifact before.
    for (int star = 1; star <= 5; ++star)
        Bind<Node>("star" + std::to_string(star)).SetActive(star <= Data().ArtifactStarLevel);
    craftableBtn.GetNode().SetActive(!owned && ArtifactController::CheckCanCraft(id));
    redTip.SetActive(ArtifactController::CheckCanStarUp(id) || ArtifactController::CheckCanLevelUp(id));
}

// All three qualities are switched on or off, so nothing is left over from an earlier record. A
// missing legend shows only legendLockBg; an owned one shows legendBg as well.
void ArtifactItem::ShowQuality() {
    for (const auto& [quality, name] : {std::pair(ArtifactQualityEnum::EPIC, "epic"),
                                        {ArtifactQualityEnum::LEGEND, "legend"},
                                        {ArtifactQualityEnum::MYTH, "myth"}}) {
        const bool its = Data().Setting->ArtifactQuality == static_cast<int>(quality);
        Bind<Node>(std::string(name) + "LockBg").SetActive(its);
        Bind<Node>(std::string(name) + "Bg").SetActive(its && Data().IsUnlock);
    }
}

// For whom it is, and who carries it.
void ArtifactItem::ShowOwner() {
    const auto& setting = *Data().Setting;
    // In both fields 0 stands for no slime: not exclusive to one, and carried by none.
    const bool exclusive = setting.TowerId != 0, bound = Data().BoundTowerId != 0;
    Bind<Node>("exclusiveNode").SetActive(exclusive);
    if (exclusive) Markup::Set(Bind<Node>("imgCard"), "src", PictureOfSlime(setting.TowerId));
    Bind<Node>("bindSlime").SetActive(bound);
    if (bound) Markup::Set(Bind<Node>("imgSlime"), "src", PictureOfSlime(Data().BoundTowerId));
    // The hint to bind needs an owned artifact that nobody carries and a slime that is free to
    // take it.
    Bind<Node>("bindFree").SetActive(Data().IsUnlock && !bound && ArtifactController::HasFreeSlime(setting.ArtifactId));
    const std::string element = PictureOfElement(setting.ElementMaterialId);
    Node& stone = Bind<Node>("bindStone");
    stone.SetActive(!element.empty());
    if (!element.empty()) Markup::Set(stone, "src", element);
    stone.SetGrey(Data().IsUnlock ? 0.0f : 1.0f);
}

// Towards the next star, or towards the artifact itself.
void ArtifactItem::ShowFragments() {
    const auto& setting = *Data().Setting;
    const auto* star = GetData<DataArtifactLoader>().GetArtifactStarInfo(setting.ArtifactId, Data().ArtifactStarLevel);
    const int held = MaterialDataManager::GetMaterialCount(setting.FragmentMaterialId);
    // A missing artifact counts towards being made, an owned one by the row of its star level. No
    // row gives 0, which is shown as "Max".
    const int needed = !Data().IsUnlock ? setting.SyntheticFragmentNum : star ? star->FragmentNum : 0;
    // The comparison comes first and also catches a need of 0, so there is no division by zero. 30
    // shards of 40 fill 0.75 of the bar; 50 of 40 fill it whole.
    const float part = held >= needed ? 1.0f : static_cast<float>(held) / static_cast<float>(needed);
    Markup::Set(fragmentFill, "val", fmt::format("{}", part));
    fragmentText.SetText(needed > 0 ? NumberUtil::Short(held) + "/" + NumberUtil::Short(needed) : "Max");
}

}  // namespace kelvrax
