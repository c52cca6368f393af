/*
 * Shows up to three slots for a team of slimes and lets the player fill them. Choose starts with
 * empty slots that can be changed, Show displays a given team; both go through Begin, which has to
 * come first because it stores the rules. A tap on a slot opens the cards, graded by FitOf, and a
 * tap on a card goes through Pick and FlyIn into the slot. The slots' ids are the only record of
 * the team, and Refresh draws them and reports the change.
 */
#include "town/errands/SlimeSlots.h"

#include <algorithm>

#include "data/player/slimes/BusySlimes.h"
#include "data/tables/heroes/DataTower.h"
#include "heroes/team/FlyIntoTeam.h"

namespace kelvrax {
namespace {

int ElementOf(int towerId) {  // 0: there is nobody
    const TowerData* tower = towerId ? GetData<DataTower>().GetTowerData(towerId) : nullptr;
    return tower ? tower->ElementMaterialId : 0;
}

}  // namespace

// Works on a copy, so setting Unlock doesn't touch the player's record. A slime the player doesn't
// have is shown from its id alone.
TowerDataDto SlimeSlots::SlimeOf(int towerId) {
    const TowerDataDto* slime = MemberDataManager::GetTowerInfoById(towerId);
    TowerDataDto shown = slime ? *slime : TowerDataDto{.TowerId = towerId};
    shown.Unlock = true;
    return shown;
}

void SlimeSlots::OnInit() {
    for (int i = 0; i < 3; ++i) {
        const std::string n = std::to_string(i);
        // The label is looked up with Find and may be absent; Refresh checks it before writing.
        slots_.push_back({Bind<Node>("slimeItem" + n), Bind<Button>("btnSlimeAdd" + n), Bind<Node>("chooseBg" + n),
                          Bind<List<TowerDataDto>>("slimeItemShow" + n), Find<Label>("slimeItemText" + n)});
        Click(slots_.back().add, [this, i] { Open(i); });
    }
    Click(hideChooseContent, [this] { Close(); });
}

// Empties the slots but doesn't redraw them, so each caller goes on to Refresh, directly or
// through Set.
void SlimeSlots::Begin(Rules rules, bool canChange) {
    rules_ = std::move(rules);
    for (int i = 0; i < std::ssize(slots_); ++i) {
        Slot& slot = slots_[static_cast<std::size_t>(i)];
        slot.towerId = 0;
        slot.node.SetActive(i < rules_.count);
        slot.add.SetInteractable(canChange);
    }
    // FlyIn blocks touches while a card flies; this lifts the block if the slots are started anew
    // meanwhile.
    GetNode().SetTouchable(true);
    slimeAni.SetActive(false);
    Close();
}

void SlimeSlots::Choose(Rules rules) {
    Begin(std::move(rules), true);
    Refresh();
}
void SlimeSlots::Show(const std::vector<int>& team, Rules rules) {
    Begin(std::move(rules), false);
    Set(team);
}

void SlimeSlots::Set(const std::vector<int>& team) {
    // A short team leaves the rest empty, and ids beyond the last slot are ignored: {101} gives
    // 101, 0, 0.
    for (std::size_t i = 0; i < slots_.size(); ++i) slots_[i].towerId = i < team.size() ? team[i] : 0;
    Refresh();
}

// Leaves out empty slots, so positions are lost: 0, 101, 0 gives {101}.
std::vector<int> SlimeSlots::Team() const {
    std::vector<int> team;
    for (const Slot& slot : slots_)
        if (slot.towerId) team.push_back(slot.towerId);
    return team;
}

void SlimeSlots::Refresh() {
    for (const Slot& slot : slots_) {
        slot.card.Clear();
        if (slot.towerId) slot.card.Add(SlimeOf(slot.towerId));
        if (slot.note) slot.note->SetText(slot.towerId && rules_.note ? rules_.note(slot.towerId) : "");
    }
    // Also runs at the start, through Choose and Show. A callback that calls Set would come back
    // here without end.
    if (rules_.changed) rules_.changed();
}

void SlimeSlots::Open(int slot) {
    // Puts out the light of a slot opened before. open_ has to be set ahead of ShowCards, since
    // FitOf reads it.
    Close();
    open_ = slot;
    slots_[static_cast<std::size_t>(slot)].light.SetActive(true);
    ShowCards();
    scrollView.SetPosition({0, 1});
    chooseContentNode.SetAlpha(1);
    chooseContentNode.SetActive(true);
}

void SlimeSlots::Close() {
    // With -1 a late tap on a card is ignored by Pick.
    open_ = -1;
    chooseContentNode.SetActive(false);
    for (const Slot& slot : slots_) slot.light.SetActive(false);
}

// Other places may have all of its element that is asked for.
SlimeSlots::Fit SlimeSlots::FitOf(int towerId) const {
    if (!BusySlimes::Where(towerId).empty()) return Fit::Busy;
    // The other slots each strike one matching element from this list. If 1 and 2 are asked for
    // and another slot holds element 1, only 2 is left: a slime of element 2 is Free, of 1
    // Covered, of 3 Wrong.
    std::vector<int> wanted = rules_.elements;
    for (int i = 0; i < std::ssize(slots_); ++i) {
        const int other = slots_[static_cast<std::size_t>(i)].towerId;
        if (other == towerId) return Fit::Chosen;
        const auto covered = std::ranges::find(wanted, ElementOf(other));
        // The open slot doesn't count, as its slime would make room. Only one entry is erased, so
        // an element asked for twice needs two slimes.
        if (i != open_ && covered != wanted.end()) wanted.erase(covered);
    }
    const auto asks = [&](const std::vector<int>& elements) {
        return std::ranges::find(elements, ElementOf(towerId)) != elements.end();
    };
    if (rules_.elements.empty() || asks(wanted)) return Fit::Free;
    return asks(rules_.elements) ? Fit::Covered : Fit::Wrong;
}

void SlimeSlots::ShowCards() {
    std::vector<SlimeToChoose> cards;
    for (const TowerDataDto* slime : MemberDataManager::GetAllTowerInfo())
        if (slime->Unlock)
            cards.push_back({*slime, FitOf(slime->TowerId) == Fit::Chosen, [this](int towerId) { Pick(towerId); }});
    // True sorts above false here, so free slimes come first, then chosen ones, then the rest;
    // within each group higher rarity and then the higher id lead.
    std::ranges::sort(cards, std::greater(), [this](const SlimeToChoose& card) {
        const Fit fit = FitOf(card.slime.TowerId);
        return std::tuple(fit == Fit::Free, fit == Fit::Chosen,
                          GetData<DataTower>().GetTowerData(card.slime.TowerId)->RarityLevelId, card.slime.TowerId);
    });
    contentNode.Show(cards);
    // The marks go on the views, so the list has to be shown first.
    for (View* view : contentNode.Views()) {
        auto& card = static_cast<MultiSlimeShowItem&>(*view);
        const Fit fit = FitOf(card.TowerId());
        if (fit == Fit::Busy) card.SetAsBusy();
        if (fit == Fit::Covered) card.SetAsOnlyMask();
        if (fit == Fit::Wrong) card.SetAsForbid();
    }
}

// A tap on the slime already in the open slot takes it out; any other is put there, leaving its
// former slot if it had one.
void SlimeSlots::Pick(int towerId) {
    if (open_ < 0) return;
    int& here = slots_[static_cast<std::size_t>(open_)].towerId;
    if (here == towerId) {
        here = 0;
        Close();
        return Refresh();
    }
    for (Slot& slot : slots_)
        if (slot.towerId == towerId) slot.towerId = 0;  // it changes its place
    // Set after the loop, which would otherwise clear it again.
    here = towerId;
    Run(FlyIn(towerId));
}

Task<> SlimeSlots::FlyIn(int towerId) {
    // Taken before the wait, because Close resets open_. The team already holds the new id; the
    // slot's card is drawn by Refresh after the landing, or at once if no card is found to fly.
    const Slot& slot = slots_[static_cast<std::size_t>(open_)];
    const auto views = contentNode.Views();
    const auto card =
        std::ranges::find(views, towerId, [](View* view) { return static_cast<MultiSlimeShowItem*>(view)->TowerId(); });
    if (card != views.end()) {
        GetNode().SetTouchable(false);
        slot.card.Clear();
        const SlimeFlight parts{chooseContentNode, slimeAni, slimeAniItem, slimeAniMask};
        co_await FlyIntoTeam(*this, parts, SlimeOf(towerId), (*card)->GetNode().WorldPosition(),
                             slot.add.GetNode().WorldPosition());
        GetNode().SetTouchable(true);
    }
    Close();
    Refresh();
}

}  // namespace kelvrax
