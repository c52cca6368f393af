// The tabs below the home: five open a page, the one in the middle leads back to the castle. A page is a form that is
// opened with what led there, Form<QuestGoToPagesEventArgs>; the bar closes it when the player turns to another tab.
// The bar also has the pop-ups and guides that come by themselves.
#pragma once

#include <array>

#include "framework/events/NavigationEvents.h"
#include "home/popups/HomePopups.h"
#include "ui/Form.h"
#include "ui/home/HomeTab.h"

namespace kelvrax {

class HomeBottomTab final : public Form<> {
public:
    static constexpr int Tabs = 6;

    static HomeBottomTab* Instance();  // none: the player isn't at home
    static bool IsAtHomeTab();         // and sees the castle

    // The player has come home, or back to the castle: shows what has unlocked.
    static void DecideUnlockModel(bool unLock, bool isFirst, bool isFromLogin, bool isFromGame);
    static void ShowAndSkipUnlock();  // after an event, which has shown enough
    static void CheckNextPop(const std::string& name);
    static void ClearPendingPop();
    static void CheckNextPop4BuySSSlime(const std::string& name);
    static void CheckNextPop4BuySSSlimeAfterClosePage(const std::string& name);

    // Sections of the shop: "gems" for coins, "diamonds", "Artifacts", "Relic"; else equipment.
    static void ToShop(const std::string& section);
    static void OnBtnShopClick(const std::string& section) { ToShop(section); }
    static void ToHome();

    HomeTab Current() const { return current_; }
    bool IsLocked(HomeTab tab) const { return at(tab).locked; }
    void SetLocked(HomeTab tab, bool locked);
    void RefreshDots(HomeTab tab);
    Node& ButtonOf(HomeTab tab) const { return at(tab).button.GetNode(); }
    engine::Vec3 GetUnlockPosition(int buttonIndex) const;  // in the world; where the icon of what has unlocked lands
    HomePopups& Popups() { return popups_; }

private:
    struct Part {
        Button& button;
        Node& plate;
        Node& selected;  // what it shows while it is chosen
        Node& unselected;
        Node& icon;
        std::array<Node*, 2> dots;
        Node* lock;
        bool locked;
    };
    UI_NODE(Node, selectBg);

    void OnInit() override;
    void OnOpen() override;
    void OnClose() override;
    void OnGoToPage(const QuestGoToPagesEventArgs& to);
    void Follow(QuestGoToPagesEventArgs to);
    bool Open(HomeTab tab, const QuestGoToPagesEventArgs& to);  // false: it is locked
    engine::Task<> PresentEvents();
    void PollDailyEvents();

    bool Tap(HomeTab tab);
    bool MayOpen(HomeTab tab) const;
    void Choose(HomeTab tab, const QuestGoToPagesEventArgs& to);
    void ShowPage(HomeTab tab, const QuestGoToPagesEventArgs& to);
    void Slide(HomeTab chosen, bool atOnce);
    void Grow(Part& part, bool chosen);
    Part MakePart(std::string_view name);
    Part& at(HomeTab tab) { return parts_[static_cast<std::size_t>(tab)]; }
    const Part& at(HomeTab tab) const { return parts_[static_cast<std::size_t>(tab)]; }

    std::vector<Part> parts_;
    HomeTab current_ = HomeTab::Castle;
    bool sliding_ = false;
    Ref<engine::UIForm> page_;
    HomePopups popups_{*this};
    Ref<engine::Routine> eventsChange_;
};

}  // namespace kelvrax
