// The pieces that can take part in a merge. A tap chooses one, another tap leaves it; the first one chosen is the main
// piece, and after it only those that it can take up are listed.
#pragma once

#include <array>

#include "ui/ItemView.h"
#include "ui/items/EquipMentItem.h"

namespace kelvrax {

class MergePack final : public Panel {
public:
    using Piece = std::shared_ptr<MemberEquipDto>;

    std::function<void()> onChoice;
    const std::array<Piece, 3>& Chosen() const { return chosen_; }  // the main one first; empty: not yet
    int ChosenCount() const;
    bool IsFull() const;  // the merge needs no more
    void Clear();

private:
    UI_NODE(ViewAreaLoadGrid<EquipMentItemData>, equipmentList);

    void OnShow() override;
    void Choose(const std::string& backEquipId);
    void Leave(const std::string& backEquipId);
    void RefreshEquips();
    bool IsHide4SelectMode(const MemberEquipDto& piece) const;

    std::array<Piece, 3> chosen_;
};

}  // namespace kelvrax
