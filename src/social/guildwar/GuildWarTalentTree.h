// The guild's tree of talents, its first layer at the bottom. A tap on a node tells what it does; whoever leads the
// guild can light it there.
//   UI_NODE(GuildWarTalentTree, tree);      // a scroll that holds treeListView
#pragma once

#include "social/guildwar/GuildWarTalents.h"
#include "ui/ItemView.h"

namespace kelvrax {

struct TalentLayerOnShow;

struct GuildWarTalentActiveOpenData {
    GuildWarTalentLayers::Node NodeData;
    bool ShowActivate = false;   // the player leads the guild, or helps to
    bool CanChargeNode = false;  // what lies below it is lit
    std::function<void()> OnPopupClosed;
};

class GuildWarTalentTree final : public Panel {
public:
    void RefreshTree(bool firstIn);  // first: shows how far it is lit; later ones keep the place

private:
    UI_NODE(List<TalentLayerOnShow>, treeListView);

    void OnHide() override { selected_ = 0; }
    void ShowLayers();
    void ShowLit();
    void ShowNext(std::int64_t talentId);
    void SetSelectedNode(const GuildWarTalentLayers::Node& node);
    void ClearNodeSelection();

    GuildWarTalentLayers layers_;
    std::int64_t selected_ = 0;  // its talent
};

}  // namespace kelvrax
