#include "ui/items/EquipMentItem.h"

#include "data/player/equipment/EquipController.h"
#include "data/player/equipment/MemberInscriptionDto.h"
#include "data/tables/assets/DataItem.h"
#include "engine/app/Layouts.h"
#include "engine/draw/Image.h"
#include "framework/events/HeroEvents.h"
#include "framework/text/NumberUtil.h"
#include "ui/OpenUIForm.h"
#include "ui/params/HeroParams.h"

namespace kelvrax {

REGISTER_ITEM(EquipMentItem, "EquipMentItem", "EquipMentItemLarge");

void EquipMentItem::OnShow() {
    const EquipMentItemData& data = Data();
    if (!data.Equip) return Hide();
    const MemberEquipDto& equip = *data.Equip;
    if (const ItemData* picture = GetData<DataItem>().GetItemData(equip.EquipmentPackageAsset))
        engine::Layouts::Dress(GetNode(), picture->AssetPath);
    ShowQuality(equip.EquipmentQuality);

    const bool others = data.SenceType == EquipSenceType::EquipDetail4LeaderBoardProfile;
    const int level = others
                          ? equip.EquipLv
                          : EquipController::GetEquipPartevelByQuality(equip.EquipmentPartId, equip.EquipmentQualityId);
    EquipLv.SetText("Lv." + std::to_string(level));
    EquipLv.GetNode().SetActive(data.Level);
    equipNum.SetText("x" + NumberUtil::cover(static_cast<double>(data.Count.value_or(0))));
    equipNum.GetNode().SetActive(data.Count.has_value());

    Mark("extraImg", data.ExtraReward);
    Mark("Equipped", data.Equipped);
    Mark("upArrow", data.CanLevelUp);
    Mark("IconTips", data.Tip);
    Mark("Lock", data.Locked);
    Mark("suo", equip.Lockin == 1 && data.SenceType != EquipSenceType::EquipMerge);
    onClickItem.SetInteractable(!data.Locked);
    SetSelected(data.Selected);
    RefreshRuneIcons(data.Runes);
}

// Four sockets; an empty one keeps its place.
void EquipMentItem::RefreshRuneIcons(const Runes& runes) {
    Mark("runeSocketNode", !runes.empty());
    for (const char* socket : {"rune1", "rune2", "rune3", "rune4"}) Bind<Node>(socket).SetAlpha(0);
    for (const auto& rune : runes) ShowRuneIcon(*rune);
    if (Node* worn = Find<Node>("Equipped")) Markup::Set(*worn, "xy", runes.empty() ? "0 8" : "0 30");
}

Node& EquipMentItem::SocketOf(const MemberInscriptionDto& rune) {
    return Bind<Node>("rune" + std::to_string(rune.EquipSocketId + 1));
}

void EquipMentItem::ShowRuneIcon(const MemberInscriptionDto& rune) {
    const int look = (static_cast<int>(rune.InscriptionQuality) + 1) / 2;  // two qualities share a picture
    Markup::Set(SocketOf(rune), "src", "equip.rune." + std::to_string(look));
    SocketOf(rune).SetAlpha(1);
}

void EquipMentItem::HideRuneIcon(const MemberInscriptionDto& rune) {
    SocketOf(rune).SetAlpha(0);
}

// The rune drops in and flashes, and then the piece does.
void EquipMentItem::ShineRuneIcon(const MemberInscriptionDto& rune) {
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
    DoDelay(
        0.17f, [flash, &socket] { flash(socket); }, 0, {}, true);
    DoDelay(
        0.4f, [this, flash] { flash(Bind<Node>("imgIcon")); }, 0, {}, true);
}

// "MYTH2" is a mythical piece that was merged twice.
void EquipMentItem::ShowQuality(const std::string& quality) {
    const std::size_t digits = quality.find_first_of("123456789");
    Markup::Set(equipBg, "src", "frame." + quality.substr(0, digits));
    equipLevelObj.GetNode().SetActive(digits != quality.npos);
    if (digits != quality.npos) equipLevelObj.SetText("+" + quality.substr(digits));
}

void EquipMentItem::Mark(const char* id, bool shown) {
    if (Node* mark = Find<Node>(id)) mark->SetActive(shown);
}

void EquipMentItem::SetSelected(bool selected) {
    selected_ = selected;
    Mark("Selected", selected);
    Mark("Zhezhao", selected || Data().Locked || Data().Masked);
}

void EquipMentItem::Tap() {
    const EquipMentItemData data = Data();
    const EquipDetailOpenParam detail{.MemberEquips = {data.Equip}, .setPieceNum = data.setPieceNum};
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
    const bool merge = Data().SenceType == EquipSenceType::EquipMerge;
    Fire(EquipItemSceneEventArgs{Data().Equip, selected_ ? (merge ? 2 : 0) : 1});
    if (merge) Fire(RefreshEquipMergeEventArgs{1});
}

}  // namespace kelvrax
