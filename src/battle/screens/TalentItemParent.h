// The talents of one category that silver can raise for a slime. Prices follow the purse, values what helps or hinders
// it at this moment.
#pragma once

#include "battle/screens/BattlePanel.h"
#include "battle/talents/TalentShop.h"
#include "ui/items/GameTalentItem.h"

namespace kelvrax {

class AttributeComponent;

class TalentItemParent final : public BattlePanel {
public:
    void Show(int towerId, std::string_view category, bool low, std::function<void(int)> upgrade);
    GameTalentItem* GetItem(int talentId) const;  // none: it isn't in this list
    bool Empty() const { return items_.empty(); }
    void OnUpdate(FrameTime frame) override;

    struct Passing {  // what changes a talent for a while
        double add = 0, percent = 0;
        friend bool operator==(const Passing&, const Passing&) = default;
    };
    static Passing PassingOf(int talentId, const AttributeComponent& hero);

private:
    struct Entry {
        Ref<GameTalentItem> item;
        GameTalentItemData shown;
    };
    void OnHide() override { items_.clear(); }
    void Refresh(LevelControl& level, bool withValues);

    int towerId_ = 0;
    std::map<int, Entry> items_;
    float untilValues_ = 0;
};

}  // namespace kelvrax
