// The home's page of talents: a column for each category, with the next tier that can be bought below it. Once the last
// one of the allies is bought, the way to the dragons begins there.
#pragma once

#include <set>

#include "engine/ui/ScrollView.h"
#include "framework/events/NavigationEvents.h"
#include "heroes/talents/TalentItem.h"
#include "ui/Form.h"

namespace kelvrax {

class HomeTalents final : public Form<QuestGoToPagesEventArgs> {
public:
    void UpgradeTalent(int talentId);
    void UnlockTalent(const std::string& category);

private:
    UI_NODE(engine::ScrollView, scrollRect);
    UI_NODE(Node, AlliTips);
    UI_NODE(Node, EnterDragonTips);
    UI_NODE(Node, DragonUnlock);
    UI_NODE(Node, DragonChange);
    UI_NODE(Node, dragonNow);
    UI_NODE(Button, DragonBtn);
    UI_NODE(Button, DragonChangeBtn);
    UI_NODE(Button, btnReset);

    struct Column {
        std::string category;
        List<TalentItemData>& talents;
        List<const DRSettingTalentUnlock*>& next;
    };
    std::vector<Column> columns_;

    void OnInit() override;
    void OnOpen() override;
    void Refresh();
    void ShowTalents(const Column& column, const std::vector<TalentItemData>& talents);
    void ShowNextTier(const Column& column);
    void ShowLowestTier();
    void RefreshPrices();
    TalentItem* ItemOf(int talentId) const;

    void RefreshDragonBtn();
    void OpenDragonTask();
    void OpenSelectDragon(bool isChange);
    void ReSetDragonTalent(int dragonId, std::int64_t coinsLeft);
    void ShowDragonTalents();

    Task<> Guide();
    Task<> Say(std::string text, int expression, std::string width, float textWidth);

    std::set<int> presented_;               // the talents of a new dragon, while it is presented; they come after that
    std::optional<Completion<>> upgraded_;  // for the guide that waits for it
};

}  // namespace kelvrax
