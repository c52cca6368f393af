/*
 * Runs the page with the player's slime, its worn pieces and, below them, the pack or the runes.
 * OnInit wires the buttons; OnOpen subscribes to the game's events, draws the page and from then
 * on redraws what an event touches. The Show methods for worn pieces, strength and entries read
 * the current data afresh, so data has to change before they run. Putting on and taking off pass
 * through OnPlayerEquip, where the animations depend on a fixed order around that change.
 */
#include "heroes/equipment/HomeEquip.h"

#include "data/player/GuideSpines.h"
#include "data/player/artifacts/ArtifactDataManager.h"
#include "data/player/equipment/EquipController.h"
#include "data/player/equipment/EquipLevels.h"
#include "data/player/equipment/EquipMerging.h"
#include "data/player/equipment/EquipService.h"
#include "data/player/equipment/Equips.h"
#include "data/player/equipment/InscriptionController.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/talents/TalentController.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/player/unlocks/RestrictedModuleReleaseController.h"
#include "engine/draw/Image.h"
#include "framework/events/CountEvents.h"
#include "framework/text/NumberUtil.h"
#include "heroes/equipment/BlacksmithNavigationController.h"
#include "heroes/equipment/EquipReports.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/UITip.h"
#include "ui/guide/GuideMaskNode.h"
#include "ui/home/HomeTab.h"
#include "ui/home/TellLock.h"
#include "ui/items/SlimePicture.h"

namespace kelvrax {
namespace {

using engine::Tween;

struct Part {
    EquipPartEnum part;
    const char *slot, *holder;
    float side;  // that it comes in from
};
// Ties a part to the layout ids of its slot and of the holder that slides in. A new part needs a
// row here, since drawing, sliding and shining go through this table.
constexpr Part Parts[] = {{EquipPartEnum::WUQI, "WuQi", "WuQiAnimation", -1},
                          {EquipPartEnum::YIFU, "YiFu", "YiFuAnimation", 1},
                          {EquipPartEnum::TOUKUI, "TouKui", "TouKuiAnimation", -1},
                          {EquipPartEnum::HUFU, "HuFu", "HuFuAnimation", 1}};

bool CanRise(const MemberWearEquip& worn) {
    return EquipLevels::CanEquipLevel(worn.GetEquipPartLv(), worn.EquipmentQualityId);
}

// These dots are registered once and keep a condition to be asked later. ShowEntries asks for
// "equipment merges" and "runes" by the same names, so a name has to change in both places.
const HomeTabDot levels(HomeTab::Equipment, "equipment levels", [] {
    return std::ranges::any_of(MemberEquipDataManager::Worn::All(),
                               [](const auto& worn) { return CanRise(worn.second); });
});
const HomeTabDot merges(HomeTab::Equipment, "equipment merges", EquipMerging::CanMerge);
const HomeTabDot runes(HomeTab::Equipment, "runes", InscriptionController::CanAutoMerge);

// Finds a guide anywhere in the list, whereas the "Equip" guide is followed only when it is at the
// front.
bool IsWaiting(const std::string& guide) {
    const auto guides = MemberDataManager::GetMemberGuideAnimRecord();
    return std::ranges::find(guides, guide) != guides.end();
}

}  // namespace

REGISTER_FORM(HomeEquip);

void HomeEquip::OnInit() {
    const auto leadsTo = [this](const char* button, EnumUIForm form) {
        // The form is captured by value because the click comes long after this call and its
        // parameters are gone.
        Click(Bind<Button>(button), [form] { OpenUIForm(form); });
    };
    leadsTo("Merge", EnumUIForm::Merge);
    leadsTo("presetBtn", EnumUIForm::EquipmentPresetUIForm);
    leadsTo("artifactsBtn", EnumUIForm::ArtifactAltar);
    leadsTo("relicBtn", EnumUIForm::RelicHome);
    Click(Bind<Button>("artifactsGreyBtn"), [] { TellLock("Artifacts"); });
    Click(Bind<Button>("relicGreyBtn"), [] {
        // A relic button that is grey has two possible reasons: the feature is released but the
        // player has yet to unlock it, or it is not released at all.
        if (RestrictedModuleReleaseController::IsRelease("Relic"))
            TellLock("Relic");
        else
            ShowTip("This feature is not available yet.");
    });
    Click(Bind<Button>("btnSort"), &HomeEquip::OnEquipmentListSort);
    Click(Bind<Button>("btnRune"), &HomeEquip::OnBtnRuneClick);
    Click(Bind<Button>("btnEquipment"), [this] { ShowMode(false); });
    Click(Bind<Button>("btnForge"),
          [] { BlacksmithNavigationController::Instance().GoToSlimeTownBlacksmithFromHomeEquip(); });
}

void HomeEquip::OnOpen() {
    On<PlayerEquipOrRemoveArgs>([this](const PlayerEquipOrRemoveArgs& change) { OnPlayerEquip(change); });
    On<PlayerUpgradationEquipArgs>([this](const PlayerUpgradationEquipArgs& piece) {
        // The piece may be in the pack or worn, so both are brought up to date. The pack's part
        // does nothing if the id is not found there.
        homePack.RefreshEquip(piece.BackId);
        ShowWorn();
    });
    On<MergeSuccessEventArgs>([this](const MergeSuccessEventArgs& merged) {
        ShowWorn();
        // Called after the worn pieces are redrawn, so it finds the new views. It may be empty.
        if (merged.CallBack) merged.CallBack();
    });
    On<RefreshPackEventArgs>([this](const RefreshPackEventArgs& changed) {
        constexpr int Material = 2;
        // A change of materials leaves the pieces as they are, so rebuilding the pack is spared.
        if (changed.UserData != Material) homePack.Refresh();
        ShowEntries();
    });
    On<EquipGainedEventArgs>([this](const auto&) {  // of an exchange whose answer was late
        homePack.Refresh();
        ShowEntries();
    });
    On<InscriptionChangedEventArgs>([this](const auto&) { ShowEntries(); });
    On<InscriptionEmbedEventArgs>([this](const InscriptionEmbedEventArgs& socket) { UpdateWornRune(socket); });
    On<TalentUpdateEventArgs>([this](const auto&) { ShowStrength(); });
    // Coins change no piece, but ShowWorn works out again which pieces can rise in level.
    On<PlayerCoinChangeEventArgs>([this](const auto&) { ShowWorn(); });
    On<PlayerEquipMaterialChangeEventArgs>([this](const auto&) {
        ShowWorn();
        homePackDesign.ReloadItems();
    });
    On<EquipHomeArtifactTipEventArgs>([this](const auto&) { ShowEntries(); });
    On<ArtifactBindEventArgs>([this](const auto&) { ShowEntries(); });
    ShowSlimeOn(*this, "slime", *MemberDataManager::GetEquipSlime());
    ShowWorn();
    ShowStrength();
    ShowEntries();
    ShowOrder();
    SlideIn();
    FollowGuides();
    // Comes last, since the page is drawn for the pack first. If runes are not enabled yet, the
    // player gets the tip and stays at the pack.
    if (Param().PageType == "Rune") OnBtnRuneClick();
}

void HomeEquip::FollowGuides() {
    const auto guides = MemberDataManager::GetMemberGuideAnimRecord();
    if (!guides.empty() && guides.front() == "Equip") {
        // ShowGuide waits for the first view of the pack, so it is started only when the pack has
        // a piece.
        if (!EquipController::FindHomePackEquipList().empty())
            Run(homePack.ShowGuide());
        else  // all is worn: nobody has to be led here again
            MemberDataManager::RemoveMemberGuideAnimRecord("Equip");
    } else if (IsWaiting("ArtifactsEquip") && Bind<Node>("artifactsBtn").Active()) {
        GuideMaskNode::CreateRectangleMask(&Bind<Node>("artifactsBtn"));
    }
}

void HomeEquip::SlideIn() {
    constexpr float Way = 450;
    for (const Part& part : Parts) {
        Node& holder = Bind<Node>(part.holder);
        // Starts 450 to the side, at -450 for the weapon and 450 for the clothes, and the tween
        // brings the holder back to zero within 0.2 seconds.
        holder.MakeFrame().anchored = {part.side * Way, 0};
        Tweens().Register(Tween::MoveAnchored(holder, {}, 0.2f).SetRealTime());
    }
}

HomeEquip::Slot& HomeEquip::SlotOf(int partId) {
    const auto* part = std::ranges::find(Parts, static_cast<EquipPartEnum>(partId), &Part::part);
    return Bind<Slot>(part == std::end(Parts) ? "" : part->slot);
}

void HomeEquip::ShowWorn() {
    // All slots are emptied first, as a part with nothing worn does not occur in the list below
    // and would keep its old piece.
    for (const Part& part : Parts) Bind<Slot>(part.slot).Clear();
    for (auto& piece : EquipService::FindWornEquipList()) {
        // The result is used unchecked further down, so the worn list and MemberEquipDataManager
        // have to know the same pieces.
        const auto* worn = MemberEquipDataManager::Find(piece->BackEquipId);
        SlotOf(piece->EquipmentPartId)
            .Add({.Equip = piece,
                  .Level = true,
                  .CanLevelUp = CanRise(*worn),
                  .Runes = EquipMentItem::GetRunes(*piece)});
    }
}

void HomeEquip::ShowStrength() {
    const MemberFortressDto fortress = TalentController::GetMemberFortressDto();
    ATK.SetText(NumberUtil::Short(fortress.attack));
    HEALTH.SetText(NumberUtil::Short(fortress.health));
}

void HomeEquip::ShowEntries() {
    const bool artifacts = MemberDataManager::IsUnlocked("Artifacts");
    const bool relics = MemberDataManager::IsUnlocked("Relic");
    const auto isDue = [](const char* feature) { return HomeTabDot::IsDue(HomeTab::Equipment, feature); };
    // The coloured and the grey button of a feature are opposites, so one of the two is shown. The
    // artifact and relic tips also need the feature unlocked, while the tips for merges depend on
    // their dot alone.
    for (const auto& [id, shown] : {std::pair("artifactsBtn", artifacts),
                                    {"artifactsGreyBtn", !artifacts},
                                    {"artifactsTip", artifacts && isDue("artifacts")},
                                    {"relicBtn", relics},
                                    {"relicGreyBtn", !relics},
                                    {"relicTip", relics && isDue("relics")},
                                    {"equipCanMergeTips", isDue("equipment merges")},
                                    {"runeCanMergeTips", isDue("runes")}})
        Bind<Node>(id).SetActive(shown);
    // An id of 0 or less means that the slime has no artifact bound; the picture is then left
    // alone and its node hidden.
    const int artifact =
        ArtifactDataManager::GetBoundArtifactInfoByTowerId(MemberDataManager::GetEquipSlime()->TowerId).ArtifactId;
    artifactNode.SetActive(artifacts && artifact > 0);
    if (artifact > 0) Markup::Set(artifactNode, "src", "artifact." + std::to_string(artifact));
}

void HomeEquip::OnPlayerEquip(const PlayerEquipOrRemoveArgs& change) {
    constexpr int PutOn = 1;
    // Has to come before the data changes and ShowWorn clears the slot, because it copies the
    // views that are still there.
    FlyOff(change.PartId);
    if (change.EquipType == PutOn)
        EquipController::Equip(*change.memberEquipDto);
    else
        EquipController::ReMoveEquip(change.PartId);
    ShowWorn();
    // Needs both steps before it: the loadout must already count the new piece, and the light
    // falls on the views that ShowWorn has just made.
    if (change.EquipType == PutOn) ShineSet(*change.memberEquipDto);
    // Sent after the change, so the reported strength is read with the new equipment in place.
    ReportWorn(*change.memberEquipDto);
}

// What was worn there leaves for the pack.
void HomeEquip::FlyOff(int partId) {
    constexpr float Seconds = 1.0f / 6;
    Slot& slot = SlotOf(partId);
    // An empty slot has no views, so nothing flies when a piece is put on where none was.
    for (const View* worn : slot.Views()) {
        const EquipMentItemData piece = static_cast<const EquipMentItem*>(worn)->Piece();
        const auto leaving = ShowItem<EquipMentItem>(piece.Equip->EquipmentPackageAsset, mergeNode, piece);
        if (!leaving) continue;
        Node& node = leaving->GetNode();
        // The copy is created at mergeNode, so the place it gets there is the goal of the flight.
        // It is noted before the copy is moved onto the worn piece to start from.
        const engine::Vec3 to = node.WorldPosition();
        node.SetWorldPosition(worn->GetNode().WorldPosition());
        node.SetAlpha(1);
        Tweens().Register(Tween::Move(node, to, Seconds).SetRealTime());
        // The copy may be gone by the time the fade ends, so the handle is checked again.
        Tweens().Register(Tween::Fade(node, 0, Seconds).SetRealTime().OnDone([leaving] {
            if (leaving) leaving->Hide();
        }));
    }
}

// Two pieces of a set begin to work together.
void HomeEquip::ShineSet(const MemberEquipDto& piece) {
    const Loadout worn = Loadout::OfPlayer();
    // The set is the piece's id without its last two digits: 10111 gives 101.
    const int set = piece.EquipId / 100;
    // A piece below epic adds nothing to a set, so it lights nothing even if two better ones of
    // that set are worn.
    if (piece.EquipmentQualityId % 100 < static_cast<int>(EquipmentQualityEnum::EPIC) || worn.PiecesOf(set) < 2) return;
    PlaySound(EnumSound::tf_equipset);
    for (const Part& part : Parts)
        for (const View* view : Bind<Slot>(part.slot).Views()) {
            const MemberEquipDto& other = *static_cast<const EquipMentItem*>(view)->Piece().Equip;
            // Lower pieces of the same set stay dark, as they don't count towards it.
            if (other.EquipId / 100 != set ||
                other.EquipmentQualityId % 100 < static_cast<int>(EquipmentQualityEnum::EPIC))
                continue;
            for (auto* image : view->GetNode().GetAllInChildren<engine::Image>()) {
                // Every image inside the view starts at full flash and fades to none in half a
                // second.
                const auto shine = [image](float share) { image->SetFlash(share); };
                Tweens().Register(
                    Tween::To([] { return 1.0f; }, shine, 0, 0.5f).SetTarget(image->GetNode()).SetRealTime());
            }
        }
}

void HomeEquip::OnEquipmentListSort() {
    using enum EquipSortType;
    // Goes round in a circle: quality, slot, set and back to quality. The pack keeps the order, so
    // the label is drawn from homePack.Order() afterwards.
    homePack.SortAllEquips(homePack.Order() == Quality               ? EquipSortType::Slot
                           : homePack.Order() == EquipSortType::Slot ? Set
                                                                     : Quality);
    ShowOrder();
}

void HomeEquip::ShowOrder() {
    const EquipSortType order = homePack.Order();
    SlotName.SetTerm(order == EquipSortType::Slot  ? "Equip/By Slot 36"
                     : order == EquipSortType::Set ? "Equip/By Set"
                                                   : "Equip/By Quality 36");
}

void HomeEquip::OnBtnRuneClick() {
    if (!InscriptionController::Enabled()) return ShowTip("Please Unlock Blacksmith in Slime Village First.");
    ShowMode(true);
}

void HomeEquip::ShowMode(bool runes) {
    Markup::SetOn(btnRune.GetNode(), runes);
    Markup::SetOn(Bind<Node>("btnEquipment"), !runes);
    // The pack, the materials and the sort button belong together and give way to the runes as
    // one.
    for (const char* id : {"homePack", "homePackDesign", "btnSort"}) Bind<Node>(id).SetActive(!runes);
    homePackRune.GetNode().SetActive(runes);
}

void HomeEquip::UpdateWornRune(const InscriptionEmbedEventArgs& socket) {
    // Redraws first, because the shine has to go on the new views; the old ones are cleared here.
    ShowWorn();
    // Without an embedded rune there is nothing to shine, and redrawing was enough.
    if (!socket.Embedded) return;
    for (View* worn : SlotOf(static_cast<int>(socket.EquipPartId)).Views())
        static_cast<EquipMentItem*>(worn)->ShineRuneIcon(*socket.Embedded);
}

}  // namespace kelvrax
