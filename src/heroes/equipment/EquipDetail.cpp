/*
 * Runs the two forms about one piece of equipment: EquipDetailForUnEquip shows, locks and puts on
 * a piece, and EquipDetail builds on it with raising, taking off and runes. Wearing and removing
 * are sent as events, after which the form closes; raising and locking change the piece at once
 * and redraw. Closing by the close button goes through TellPage, which passes the piece's level
 * and lock on to the page behind. Both raising buttons end in Raised, which shows success or says
 * what is missing.
 */
#include "heroes/equipment/EquipDetail.h"

#include "data/player/GuideSpines.h"
#include "data/player/equipment/EquipController.h"
#include "data/player/equipment/EquipLevels.h"
#include "data/player/equipment/EquipService.h"
#include "data/player/equipment/InscriptionController.h"
#include "data/player/materials/Wallet.h"
#include "engine/motion/Sequence.h"
#include "engine/ui/PageTab.h"
#include "framework/Statistics.h"
#include "framework/events/HeroEvents.h"
#include "framework/text/NumberUtil.h"
#include "heroes/equipment/EquipAbout.h"
#include "heroes/equipment/EquipReports.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/UITip.h"
#include "ui/guide/GuideMaskNode.h"
#include "ui/params/UIGuideParam.h"

namespace kelvrax {
namespace {

// Only the first record counts: if Equip stands further back, this form shows no guide yet.
bool IsGuided() {
    const auto guides = MemberDataManager::GetMemberGuideAnimRecord();
    return !guides.empty() && guides.front() == "Equip";
}

void ReportStep(const char* name, int number) {
    ReportEvent("tutorial", {{"step_name", name}, {"step_number", number}});
}

// Removing the record is what ends the guide for IsGuided; the form opened last leads on to the
// next lesson.
void EndGuide() {
    Statistics::Track("$TutorialFinish", {});
    MemberDataManager::RemoveMemberGuideAnimRecord("Equip");
    GuideMaskNode::CloseGuideMask();
    OpenUIForm(EnumUIForm::Guide,
               UIGuideParam{.ModelEnum = "Talents",
                            .Text = "Equipment can enhance your abilities. Now you have become stronger!",
                            .SlimeExpression = 2,
                            .TextWidthEnum = "TalentFive",
                            .TEXT_WIDTH = 810});
}

// Having exactly enough is enough: 5 of 5 stays plain, 4 of 5 turns red.
std::string OwnedOf(std::int64_t owned, std::int64_t needed, const std::string& text) {
    return owned < needed ? "<color=#ff5a4a>" + text + "</color>" : text;
}

}  // namespace

REGISTER_FORM(EquipDetailForUnEquip);
REGISTER_FORM(EquipDetail);

void EquipDetailForUnEquip::OnInit() {
    ClickOnce(suoBtn, &EquipDetailForUnEquip::OnLockinClick);
    Click(GuideEquip, [this] {
        ReportStep("17_equip_item", 17);
        OnEquipClick();
    });
    // A worn piece's form has a tab of this name.
    if (Button* wear = Find<Button>("btnEquip"); wear && !wear->GetNode().Get<engine::PageTab>())
        Click(*wear, &EquipDetailForUnEquip::OnEquipClick, EnumSound::tf_equip);
}

void EquipDetailForUnEquip::OnOpen() {
    // Everything below reads the piece, so without one the form closes first.
    if (!Param().memberEquipDto()) return Close("");
    On<LevelDownSuccessEventArgs>([this](const auto&) { Close(""); });
    const bool guided = IsGuided();
    handNode.SetActive(guided);
    GuideEquip.GetNode().SetActive(guided);
    if (guided) {
        GuideMaskNode::CloseGuideMask();
        ReportStep("16_item_click", 16);
    }
    ShowLock();
    ShowEquip();
    scrollContent.Show(Piece());
}

// Asks for the detail anew each time, so that a level or runes changed since the last call are
// shown.
void EquipDetailForUnEquip::ShowEquip() {
    ShowEquipOn(*this,
                {.Equip = Param().memberEquipDto(),
                 .Level = true,
                 .CanClick = false,
                 .Runes = EquipMentItem::GetRunes(Piece())},
                EquipController::FindOneEquip(Piece()));
}

void EquipDetailForUnEquip::ShowLock() {
    const bool locked = Piece().Lockin == 1;
    Bind<Node>("suoUnlockObj").SetActive(!locked);
    Bind<Node>("suolockObj").SetActive(locked);
}

void EquipDetailForUnEquip::OnLockinClick() {
    const bool locks = Piece().Lockin != 1;
    // The piece is changed only after the controller has agreed; on a refusal, the piece and its
    // icons stay as they were.
    if (!EquipController::UpdateEquipLockin(Piece().BackEquipId, locks)) return;
    Piece().Lockin = locks ? 1 : 0;
    ShowLock();
}

void EquipDetailForUnEquip::OnEquipClick() {
    // Both the guide's button and the ordinary one end here, so the guide finishes whichever was
    // clicked.
    if (IsGuided()) EndGuide();
    // The first value tells the listeners what to do: 1 puts the piece on, 2, in OnReMoveClick,
    // takes it off.
    Fire(PlayerEquipOrRemoveArgs{1, Piece().EquipmentPartId, Piece().EquipmentPackageAsset, Param().memberEquipDto()});
    Close();
}

void EquipDetailForUnEquip::OnCloseClick() {
    TellPage();
    Close();
}

// The level belongs to the part and the quality, not to the piece, and so is looked up instead of
// read from it.
void EquipDetailForUnEquip::TellPage() const {
    const MemberEquipDto& piece = Piece();
    const int level = EquipController::GetEquipPartevelByQuality(piece.EquipmentPartId, piece.EquipmentQualityId);
    Fire(PlayerUpgradationEquipArgs{piece.BackEquipId, piece.EquipmentPartId, level, piece.Lockin});
    Fire(RefreshPackEventArgs{});
}

void EquipDetail::OnInit() {
    // Binds the lock and the guide's button, which this form shares.
    EquipDetailForUnEquip::OnInit();
    Click(Bind<Button>("BtnOnClose"), [this] { OnCloseClick(); });
    for (const char* id : {"OnEquip", "OnFullLevelEquip"})
        Click(
            Bind<Button>(id), [this] { OnEquipClick(); }, EnumSound::tf_equip);
    for (const char* id : {"OnReMove", "OnFullLevelRemove"})
        Click(Bind<Button>(id), &EquipDetail::OnReMoveClick, EnumSound::tf_equip);
    // Wraps a handler that returns nothing into one that answers false, which leaves the sound to
    // Raised: one for success, another for a refusal.
    const auto raise = [this](const char* id, void (EquipDetail::*how)()) {
        Click(Bind<Button>(id), [this, how] {
            (this->*how)();
            return false;  // it sounds by what it has done
        });
    };
    raise("OnUpdateOne", &EquipDetail::OnUpdateClick);
    raise("OnOneClickUpdate", &EquipDetail::OnOneClickUpdateClick);
    // The same button also answers to being pressed, with the same handler; Raised ends the press
    // when nothing more can be raised.
    Bind<BtnPress>("OnUpdateOne").onPress = [this] { OnUpdateClick(); };
    Click(Bind<Button>("ReUpdate"), [this] {
        const int level =
            EquipController::GetEquipPartevelByQuality(Piece().EquipmentPartId, Piece().EquipmentQualityId);
        // Without a refund for this level and quality, no form opens. The refund is copied to
        // shared storage because it has to outlive this handler.
        if (const auto refund = EquipService::FindReduceLevel(level, Piece().EquipmentQualityId))
            OpenUIForm(EnumUIForm::EquipLevelDown,
                       EquipLevelDownParam{std::make_shared<ReduceLevelDto>(*refund), Param().memberEquipDto()});
    });
    Bind<engine::PageTab>("btnRune").OnSelect([this] { ShowRuneTab(); });
}

void EquipDetail::OnOpen() {
    // Set anew, because the form can be left by taking the piece off while OnUpdateClick still has
    // it false.
    canClose_ = true;
    EquipDetailForUnEquip::OnOpen();
    Bind<engine::PageTab>("btnEquip").Select();
    On<InscriptionEmbedEventArgs>([this](const auto&) { ShowEquip(); });
    // A change of the inscriptions touches the sockets alone, while embedding one redraws the head
    // and its icon.
    On<InscriptionChangedEventArgs>([this](const auto&) { ShowEquipRunes(); });
    ShowEquipRunes();
}

// Runs after the tab was selected: with inscriptions enabled it stays there, otherwise the player
// gets a tip and is put back on the first tab.
void EquipDetail::ShowRuneTab() {
    if (InscriptionController::Enabled()) return;
    ShowTip("Please Unlock Blacksmith in Slime Village First");
    Bind<engine::PageTab>("btnEquip").Select();
}

void EquipDetail::ShowEquipRunes() {
    std::vector<RuneSocketData> sockets = SocketsOf(static_cast<EquipPartEnum>(Piece().EquipmentPartId));
    // Only empty sockets get the tip; filled ones keep the click they came with.
    for (RuneSocketData& socket : sockets)
        if (!socket.Rune) socket.OnClick = [] { ShowTip("Please select a rune to embed."); };
    runeSockets.Show(sockets);
}

void EquipDetail::ShowEquip() {
    EquipDetailForUnEquip::ShowEquip();
    const MemberEquipDetailDto detail = EquipController::FindOneEquip(Piece());
    const bool full = detail.EquipLv >= detail.MaxEquipLevel, worn = Piece().WearType == 1;
    // Exactly one of the four buttons for wearing or removing is shown, by level and by whether
    // the piece is worn. A worn piece at full level, for example, shows OnFullLevelRemove,
    // FullLevelText and Number, but no coin and no raising buttons.
    for (const auto& [id, shown] : {std::pair("OnEquip", !full && !worn),
                                    {"OnReMove", !full && worn},
                                    {"OnUpdate", !full && worn},
                                    {"OnOneClickUpdate", !full && worn},
                                    {"OnFullLevelEquip", full && !worn},
                                    {"OnFullLevelRemove", full && worn},
                                    {"FullLevelText", full},
                                    {"Number", !full || worn},
                                    {"coin", !full}})
        Bind<Node>(id).SetActive(shown);
    ShowCost(detail, full);
}

void EquipDetail::ShowCost(const MemberEquipDetailDto& detail, bool full) {
    Markup::Set(MaterialIcon, "src", "item." + std::to_string(detail.MaterialId));
    const std::int64_t materials = Wallet::Balance(detail.MaterialId), coins = Wallet::Balance(EnumMaterial::gold);
    // At full level there is no next cost, so only the stock is shown; ShowEquip has hidden the
    // raising buttons and the coin.
    if (full) return EquipMaterial.SetText(std::to_string(materials));
    // One shortage, of material or of gold, greys both buttons.
    for (const char* button : {"OnUpdate", "OnOneClickUpdate"})
        Bind<Node>(button).SetGrey(materials < detail.MaterialNum || coins < detail.NeedCoin);
    EquipMaterial.SetText(
        fmt::format("{}/{}", OwnedOf(materials, detail.MaterialNum, std::to_string(materials)), detail.MaterialNum));
    const auto short_ = [](std::int64_t count) { return NumberUtil::coverNegativeNumber(static_cast<double>(count)); };
    // The comparison uses the full numbers and only the text is shortened, so rounding can't
    // change the colour.
    EquipCoin.SetText(fmt::format("{}/{}", OwnedOf(coins, detail.NeedCoin, short_(coins)), short_(detail.NeedCoin)));
}

void EquipDetail::OnReMoveClick() {
    Fire(PlayerEquipOrRemoveArgs{2, Piece().EquipmentPartId, Piece().EquipmentPackageAsset, Param().memberEquipDto()});
    Close();
}

void EquipDetail::OnUpdateClick() {
    // Read before Upgradation raises it, since the report needs the level on both sides of the
    // step.
    const int before = EquipController::GetEquipPartevelByQuality(Piece().EquipmentPartId, Piece().EquipmentQualityId);
    const int level = EquipLevels::Upgradation(Piece());
    if (level > 0) ReportLevelUp(Piece(), before, level);
    Raised(level);
    // A level of 0 means that nothing was raised. After a success, closing is held back for 0.667
    // seconds; OnCloseClick in that time still tells the page but leaves the form open.
    if (level == 0) return;
    canClose_ = false;
    DoDelay(0.667f, [this] { canClose_ = true; });
}

void EquipDetail::OnOneClickUpdateClick() {
    Raised(EquipLevels::OneClickupgradation(Piece()));
}

// The common end of both ways of raising; 0 stands for no rise.
void EquipDetail::Raised(int level) {
    if (level == 0) {
        const MemberEquipDetailDto detail = EquipController::FindOneEquip(Piece());
        PlaySound(EnumSound::tf_click);
        Bind<BtnPress>("OnUpdateOne").OnPointerUp();
        // Gold is looked at first, so if both are short the tip names gold; with enough gold, it
        // names the materials.
        return ShowTip(Wallet::Covers(EnumMaterial::gold, detail.NeedCoin)
                           ? "Not Enough Materials"
                           : "Not Enough Gold. You can use Gems to exchange.");
    }
    PlaySound(EnumSound::tf_upgrade);
    ShowEquip();
    Node& icon = Bind<Node>("EquipIcon");
    // Raises can follow each other faster than the 0.2 seconds of this bounce. Without the stop
    // and the reset, the next would start from a half-grown icon.
    engine::Tween::KillOf(icon);
    icon.SetScale(1);
    Tweens().Register(engine::Sequence::New()
                          .Append(engine::Tween::Scale(icon, 1.15f, 0.08f))
                          .Append(engine::Tween::Scale(icon, 1, 0.12f))
                          .SetRealTime());
}

void EquipDetail::OnCloseClick() {
    TellPage();
    if (canClose_) Close();
}

}  // namespace kelvrax
