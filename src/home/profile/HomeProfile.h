// The player's own page: picture, name and flag, all that they ever won, and the bag.
#pragma once

#include "data/player/profile/MemberService.h"
#include "data/tables/rows/CatalogueRows.h"
#include "engine/app/Registry.h"
#include "ui/Form.h"
#include "ui/rewards/CommonRewardItem.h"

namespace kelvrax {

class HomeProfile final : public Form<> {
public:
    int SelectedAvatar() const { return selected_.Avatar ? selected_.Avatar->Id : 0; }
    void SelectAvatar(const MemberAvatarDto& avatar);

private:
    UI_NODE(Node, avatar);
    UI_NODE(Node, lockNode);
    UI_NODE(Label, Name);
    UI_NODE(Button, btnEditName);
    UI_NODE(Button, btnEditFlag);
    UI_NODE(Node, nationalFlag);
    UI_NODE(Button, chooseBtn);
    UI_NODE(Node, inUseBtn);
    UI_NODE(ViewAreaLoadGrid<MemberAvatarDto>, avatarContent);
    UI_NODE(ViewAreaLoadGrid<RewardsDto>, materialContent);

    void OnInit() override;
    void OnOpen() override;
    void OnCloseClick() override;
    void ShowMember();
    void ShowStatistics();
    void ShowSelected();
    void OnChooseBtnClick();
    void OnChooseFlagClick();

    MemberAvatarDto selected_;
};

// One picture to choose.
class HeadItem final : public ItemView<MemberAvatarDto> {
    UI_NODE(Button, selectBtn);
    UI_NODE(Node, headItem);
    UI_NODE(Node, lockNode);
    UI_NODE(Node, selectNode);
    UI_NODE(Node, usedNode);

    void OnInit() override;
    void OnShow() override;
    void RefreshStates();
};

std::vector<MemberAvatarDto> AvatarsToChoose();  // the unlocked ones first
std::vector<RewardsDto> BackPack();              // what the bag shows

// How many of a material the bag shows where there are more than were stored:
//   const bool counted = BagCounts::Add("arena tickets", {EnumMaterial::ArenaTicket, &WithFreeBattles});
struct BagCount {
    int material = 0;
    std::int64_t (*count)() = nullptr;
};
using BagCounts = engine::Registry<BagCount>;

}  // namespace kelvrax
