// A piece of equipment wherever one is shown, with the marks that the screen around it gives it. What a tap does
// depends on the screen as well.
//   bag.Show("EquipMentItem", std::vector{EquipMentItemData{.Equip = piece, .Level = true}});
#pragma once

#include "data/player/equipment/MemberEquipDto.h"
#include "data/player/equipment/MemberInscriptionDo.h"
#include "ui/ItemView.h"

namespace kelvrax {

enum class EquipSenceType {
    EquipDetail = 1,
    EquipMerge,
    EquipDetail4IdleReward,
    EquipDetail4LeaderBoardProfile,
    EquipDismantle,
    EquipWish
};

struct MemberInscriptionDto;

struct EquipMentItemData {
    std::shared_ptr<MemberEquipDto> Equip;
    EquipSenceType SenceType = EquipSenceType::EquipDetail;
    std::optional<std::int64_t> Count;
    bool Level = false;             // shows it
    std::optional<int> FixedLevel;  // in place of what its part has reached
    bool ExtraReward = false, Equipped = false, CanLevelUp = false, Tip = false;
    bool Selected = false, Locked = false, Masked = false;
    bool CanClick = true;
    std::vector<std::shared_ptr<const MemberInscriptionDto>> Runes;  // those of its part, while it is worn
    std::function<void()> OnClicked;                                 // after what the tap does anyway

    int setPieceNum = 0;                                  // in a profile: pieces of its set that are worn
    std::vector<MemberInscriptionDo> MemberInscriptions;  // and its runes
};

class EquipMentItem final : public ItemView<EquipMentItemData> {
public:
    const EquipMentItemData& Piece() const { return data_; }
    void Refresh(EquipMentItemData data);  // whenever something may have changed
    void SetSelected(bool selected);       // by the screen that hears EquipItemSceneEventArgs

    using Runes = std::vector<std::shared_ptr<const MemberInscriptionDto>>;
    static Runes GetRunes(const MemberEquipDto& piece);  // the player's, while the piece is worn

    // Its runes changed while it is shown.
    void RefreshRuneIcons(Runes runes);
    void HideRuneIcon(const MemberInscriptionDto& rune);
    void ShineRuneIcon(const MemberInscriptionDto& rune);  // it was just put in

private:
    UI_NODE(Button, onClickItem);
    UI_NODE(Node, equipBg);
    UI_NODE(Label, equipLevelObj);
    UI_NODE(Label, EquipLv);
    UI_NODE(Label, equipNum);

    void OnInit() override {
        Click(onClickItem, [this] { Tap(); });
    }
    void OnShow() override;
    int LevelNow() const;
    void ShowQuality(const std::string& quality);
    void ShowRuneIcon(const MemberInscriptionDto& rune);
    Node& SocketOf(const MemberInscriptionDto& rune);
    void Mark(const char* id, bool shown);
    void Tap();
    void Choose();

    EquipMentItemData data_;
};

}  // namespace kelvrax
