// The places of slimes that are sent away together, and the cards of those that could go. A tap on a place opens the
// cards, a tap on one of them sends its slime there, or home again. Layouts make it of <tripSlot>, <tripCards> and
// <tripFly>; who holds it asks for its Team().
//   UI_NODE(SlimeSlots, slimeTeam);
//   slimeTeam.Choose({.count = 3, .elements = {4004, 4006}, .changed = [this] { ShowChances(); }});
#pragma once

#include <functional>

#include "engine/ui/ScrollView.h"
#include "heroes/team/MultiSlimeShowItem.h"

namespace kelvrax {

class SlimeSlots final : public Panel {
public:
    struct Rules {
        int count = 1;
        std::vector<int> elements = {};  // as many slimes as there are have one of these; none: any may go
        std::function<void()> changed = {};
        std::function<std::string(int towerId)> note = {};  // below a slime
    };
    void Choose(Rules rules);                              // from nobody on
    void Show(const std::vector<int>& team, Rules rules);  // who has gone; they can't be changed
    void Set(const std::vector<int>& team);
    std::vector<int> Team() const;  // without empty places

    static TowerDataDto SlimeOf(int towerId);  // as cards show it; guides send one that the player is yet to get

private:
    struct Slot {
        Node& node;
        Button& add;
        Node& light;
        List<TowerDataDto>& card;
        Label* note;
        int towerId = 0;
    };
    enum class Fit { Free, Chosen, Covered, Wrong, Busy };

    UI_NODE(Node, chooseContentNode);
    UI_NODE(engine::ScrollView, scrollView);
    UI_NODE(List<SlimeToChoose>, contentNode);
    UI_NODE(Button, hideChooseContent);
    UI_NODE(Node, slimeAni);
    UI_NODE(List<TowerDataDto>, slimeAniItem);
    UI_NODE(Node, slimeAniMask);

    void OnInit() override;
    void Begin(Rules rules, bool canChange);
    void Open(int slot);
    void Close();
    void ShowCards();
    Fit FitOf(int towerId) const;
    void Pick(int towerId);
    Task<> FlyIn(int towerId);
    void Refresh();

    Rules rules_;
    std::vector<Slot> slots_;
    int open_ = -1;
};

}  // namespace kelvrax
