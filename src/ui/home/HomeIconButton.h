// An icon at the edge of the home page: opens the form of its module, and tells when there is something to do.
#pragma once

#include <algorithm>

#include "framework/events/HomeIconEvents.h"
#include "ui/ItemView.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {

struct DRSettingUnlockModel;
class SpecialUnlockHandler;

struct HomeIconData {
    std::string type;  // a HomeIconGroupEnum by its name
    int bizId = 0;     // the module's id; of a group: what the group calls it
    int index = 0;     // its place in the column
    std::string title, image;
    int formId = 0;

    HomeIconData() = default;
    explicit HomeIconData(const DRSettingUnlockModel& module);
    std::string Name() const;  // of one that no module stands for
    SpecialUnlockHandler* Handler() const;
    bool Is(HomeIconGroupEnum group, int id) const;  // 0: any of the group
};

// Icons that no row of SettingUnlockModel names, like those of personal offers. They stand on the left. What is new is
// presented when the player comes home, as modules are: its handler unlocks it, it flies to its place, its form opens.
//   const bool known = engine::Registry<HomeIconSource>::Add("offers", {ShownOffers, NewOffers});
struct HomeIconSource {
    std::vector<HomeIconData> (*shown)();
    std::vector<HomeIconData> (*fresh)();
};

class HomeIconButton final : public ItemView<HomeIconData> {
public:
    void Refresh();
    void SetTip(bool due) { tips.SetActive(due); }
    void SetEndTime(std::optional<std::int64_t> end);  // ms; none: it stays
    bool HasTip() const { return tips.Active(); }
    void AlterGuide(bool pointing) { guide.SetActive(pointing); }
    void OpenForm(bool fromUnlock);

private:
    UI_NODE(Button, btnIcon);
    UI_NODE(Node, imgIcon);
    UI_NODE(Label, txtTitle);
    UI_NODE(TimerWrapper, endTime);
    UI_NODE(Node, tips);
    UI_NODE(Node, guide);

    void OnInit() override;
    void OnShow() override;
};

}  // namespace kelvrax
