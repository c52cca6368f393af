/*
 * Draws a piece of equipment and answers its taps. OnShow picks the picture and hands the row's
 * data to Refresh, which stores it in data_; marks, level, runes and taps then read data_ and not
 * the row. A tap opens a page or fires an event according to SenceType, and calls OnClicked last.
 * When merging or wishing, a tap reports the choice, and the mark changes through SetSelected.
 */
#include "ui/items/EquipMentItem.h"

#include "data/player/equipment/EquipController.h"
#include "data/player/equipment/Equips.h"
#include "data/player/equipment/InscriptionDataManager.h"
#include "data/tables/assets/DataItem.h"
#include "engine/app/Layouts.h"
#include "engine/draw/Image.h"
#include "framework/events/HeroEvents.h"
#include "framework/text/NumberUtil.h"
#include "ui/OpenUIForm.h"
#include "ui/params/HeroParams.h"

namespace kelvrax {

REGISTER_ITEM(EquipMentItem);

void EquipMentItem::OnShow() {
    if (!Data().Equip) return Hide();
    if (const ItemData* picture = GetData<DataItem>().GetItemData(Data().Equip->EquipmentPackageAsset))
        engine::Layouts::Dress(GetNode(), picture->AssetPath);
    Refresh(Data());
}

void EquipMentItem::Refresh(EquipMentItemData data) {
    // This comes first, since everything below reads data_. Equip must not be null: the check in
    // OnShow covers its own call, not those from outside.
    data_ = std::move(data);
    ShowQuality(data_.Equip->EquipmentQuality);
    EquipLv.SetText("Lv." + std::to_string(LevelNow()));
    EquipLv.GetNode().SetActive(data_.Level);
    // A Count of 0 shows "x0"; without a Count the label is hidden.
    equipNum.SetText("x" + NumberUtil::Short(static_cast<double>(data_.Count.value_or(0))));
    equipNum.GetNode().SetActive(data_.Count.has_value());

    Mark("bonusObj", data_.ExtraReward);
    Mark("Equipped", data_.Equipped);
    Mark("upArrow", data_.CanLevelUp);
    Mark("Lock", data_.Locked);
    // This mark follows the piece's own Lockin and leaves taps alone, whereas Locked comes from
    // the screen and stops them.
    Mark("suo", data_.Equip->Lockin == 1 && data_.SenceType != EquipSenceType::EquipMerge);
    onClickItem.SetInteractable(data_.CanClick && !data_.Locked);
    onClickItem.SetClicksOnce(data_.SenceType == EquipSenceType::EquipMerge ||
                              data_.SenceType == EquipSenceType::EquipWish ||
                              data_.SenceType == EquipSenceType::EquipDismantle);
    SetSelected(data_.Selected);
    RefreshRuneIcons(data_.Runes);
}

int EquipMentItem::LevelNow() const {
    const MemberEquipDto& equip = *data_.Equip;
    // The order matters: a fixed level wins even in a profile. After that, a profile reads the
    // level stored in the piece, because the last line looks up what the part has reached.
    if (data_.FixedLevel) return *data_.FixedLevel;
    if (data_.SenceType == EquipSenceType::EquipDetail4LeaderBoardProfile) return equip.EquipLv;  // another player's
    return EquipController::GetEquipPartevelByQuality(equip.EquipmentPartId, equip.EquipmentQualityId);
}

EquipMentItem::Runes EquipMentItem::GetRunes(const MemberEquipDto& piece) {
    Runes runes;
    // Runes are listed by part and not by piece. Without this check a piece in the bag would show
    // the runes of its part as if it were worn.
    if (!MemberEquipDataManager::HasWearEquip(piece.BackEquipId)) return runes;
    for (MemberInscriptionDto& rune :
         InscriptionDataManager::ListByEquipPartId(static_cast<EquipPartEnum>(piece.EquipmentPartId)))
        runes.push_back(std::make_shared<MemberInscriptionDto>(std::move(rune)));
    return runes;
}

// Four sockets; an empty one keeps its place.
void EquipMentItem::RefreshRuneIcons(Runes runes) {
    // Refresh passes data_.Runes itself. The parameter is a copy, so this move doesn't empty its
    // own source.
    data_.Runes = std::move(runes);
    Mark("runeSocketNode", !data_.Runes.empty());
    // All four are cleared first, because the next loop touches just the sockets that have a rune.
    for (const char* socket : {"rune1", "rune2", "rune3", "rune4"}) Bind<Node>(socket).SetAlpha(0);
    for (const auto& rune : data_.Runes) ShowRuneIcon(*rune);
    const bool hasRunes = !data_.Runes.empty();  // they hang over its lower edge
    if (Node* worn = Find<Node>("Equipped")) Markup::Set(*worn, "xy", hasRunes ? "0 30" : "0 8");
    if (Node* lock = Find<Node>("suo")) Markup::Set(*lock, "xy", hasRunes ? "8 34" : "8 12");
    if (Node* better = Find<Node>("upArrow")) Markup::Set(*better, "xy", hasRunes ? "-6 30" : "-6 -6");
}

Node& EquipMentItem::SocketOf(const MemberInscriptionDto& rune) {
    // Socket ids count from 0: id 2 is the node "rune3".
    return Bind<Node>("rune" + std::to_string(rune.EquipSocketId + 1));
}

void EquipMentItem::ShowRuneIcon(const MemberInscriptionDto& rune) {
    // Qualities 1 and 2 give picture 1, 3 and 4 give picture 2.
    const int look = (static_cast<int>(rune.InscriptionQuality) + 1) / 2;  // two qualities share a picture
    Markup::Set(SocketOf(rune), "src", "equip.rune." + std::to_string(look));
    SocketOf(rune).SetAlpha(1);
}

void EquipMentItem::HideRuneIcon(const MemberInscriptionDto& rune) {
    // Here and in ShineRuneIcon the picture changes alone; data_.Runes stays as it was until new
    // runes are handed over.
    SocketOf(rune).SetAlpha(0);
}

// The rune drops in and flashes, and then the piece does.
void EquipMentItem::ShineRuneIcon(const MemberInscriptionDto& rune) {
    // With its first rune, the piece still has the sockets hidden.
    Mark("runeSocketNode", true);
    ShowRuneIcon(rune);
    Node& socket = SocketOf(rune);
    socket.SetScale(1.8f);
    Tweens().Register(engine::Tween::Scale(socket, 1, 0.17f).SetRealTime());
    const auto flash = [this](Node& node) {
        auto* image = node.Get<engine::Image>();
        if (!image) return;
        const auto shine = [image](float share) { image->SetFlash(share); };
        Tweens().Register(engine::Tween::To([] { return 1.0f; }, shine, 0, 0.25f).SetTarget(node).SetRealTime());
    };
    // The socket flashes once it has shrunk from 1.8 to 1, at 0.17 seconds, and the flash is gone
    // by 0.42; the piece starts at 0.4. The delays run after this method has returned, so they
    // hold flash by value.
    DoDelay(0.17f, [flash, &socket] { flash(socket); }).SetRealTime();
    DoDelay(0.4f, [this, flash] { flash(Bind<Node>("imgIcon")); }).SetRealTime();
}

// "MYTH2" is a mythical piece that was merged twice.
void EquipMentItem::ShowQuality(const std::string& quality) {
    // In "MYTH2" the first digit is at 4, which gives "frame.MYTH" and "+2". Without a digit, npos
    // makes substr take the whole name, and the label is hidden.
    const std::size_t digits = quality.find_first_of("123456789");
    Markup::Set(equipBg, "src", "frame." + quality.substr(0, digits));
    equipLevelObj.GetNode().SetActive(digits != quality.npos);
    if (digits != quality.npos) equipLevelObj.SetText("+" + quality.substr(digits));
}

void EquipMentItem::Mark(const char* id, bool shown) {
    // A layout may lack a mark, and then the call does nothing.
    if (Node* mark = Find<Node>(id)) mark->SetActive(shown);
}

void EquipMentItem::SetSelected(bool selected) {
    data_.Selected = selected;
    Mark("Selected", selected);
    Mark("IconTips", data_.Tip && !selected && !data_.Locked);
    Mark("Zhezhao", selected || data_.Locked || data_.Masked);
}

void EquipMentItem::Tap() {
    // A copy, because a page or an event may lead to Refresh, which would replace data_ and with
    // it the OnClicked that is being called.
    const EquipMentItemData data = data_;
    const EquipDetailOpenParam detail{
        .MemberEquips = {data.Equip}, .setPieceNum = data.setPieceNum, .MemberInscriptions = data.MemberInscriptions};
    switch (data.SenceType) {
        case EquipSenceType::EquipMerge:
        case EquipSenceType::EquipWish:
            Choose();
            break;
        case EquipSenceType::EquipDetail4IdleReward:
            OpenUIForm(EnumUIForm::BackGameEquipDetail, detail);
            break;
        case EquipSenceType::EquipDetail4LeaderBoardProfile:
            OpenUIForm(EnumUIForm::LeaderboardEquipDetail, detail);
            break;
        case EquipSenceType::EquipDismantle:
            break;
        case EquipSenceType::EquipDetail:
            OpenUIForm(data.Equip->WearType != 0 ? EnumUIForm::EquipLevelUp : EnumUIForm::EquipDetailForUnEquip,
                       detail);
    }
    if (data.OnClicked) data.OnClicked();
}

// The screen around it knows whether there is room for one more, and marks it.
void EquipMentItem::Choose() {
    const bool merge = data_.SenceType == EquipSenceType::EquipMerge;
    // A piece that isn't selected sends 1; a selected one sends 2 when merging and 0 when wishing.
    // Selected itself stays unchanged here.
    Fire(EquipItemSceneEventArgs{data_.Equip, data_.Selected ? (merge ? 2 : 0) : 1});
    if (merge) Fire(RefreshEquipMergeEventArgs{1});
}

}  // namespace kelvrax
