/*
 * Lets the player fill up to three places with slimes and start with them. The handler in Param()
 * keeps the team and the rules; the form holds no copy, but asks through Team() whenever it needs
 * it. A tap on a place opens the list, and a tap on a card saves the choice, refreshes what it
 * touches and sends the card flying. While it flies, flying_ keeps the list from being touched and
 * next_ remembers a place tapped meanwhile. Every choice ends in RefreshStart(), which decides
 * between the two start buttons.
 */
#include "heroes/team/MultiSlimeChoice.h"

#include "data/player/slimes/BusySlimes.h"
#include "data/tables/heroes/DataTower.h"
#include "engine/base/Log.h"
#include "framework/text/NumberUtil.h"
#include "heroes/team/FlyIntoTeam.h"
#include "heroes/team/MultiSlimeChoiceController.h"
#include "ui/dialogs/UITip.h"
#include "ui/items/SlimePicture.h"

namespace kelvrax {

REGISTER_FORM(MultiSlimeChoice);

// The widgets are found by names that contain the number: place 2 binds "btnSlime2Add" and
// "selectSlime2". Numbers begin at 1, while places_ begins at 0.
MultiSlimeChoice::Place MultiSlimeChoice::MakePlace(int number) {
    const std::string n = std::to_string(number), slime = "slime" + n;
    return {Bind<Node>(slime + "AddNode"),
            Bind<Button>("btnSlime" + n + "Add"),
            Bind<Node>("jiaBg" + n),
            Bind<Node>("chooseHellBg" + n + "Node"),
            Bind<List<TowerDataDto>>("selectSlime" + n),
            Bind<Node>(slime + "Parent"),
            Bind<Label>(slime + "GongJiNum"),
            Bind<Label>(slime + "GongJiSDNum"),
            Bind<Label>(slime + "GongJimzNum")};
}

void MultiSlimeChoice::OnInit() {
    for (int number = 1; number <= 3; ++number) {
        places_.push_back(MakePlace(number));
        Click(places_.back().add, [this, number] { OpenPlace(number); });
    }
    Click(NodeHide, [this] { ClosePlaces(); });
    Click(btnStart, [this] { Start(); });
    Click(btnStartGrey, [] { ShowTip("Every place needs a Slime."); });
    for (Button* button : {&btnDetail, &btnChampionDetail})
        Click(*button, [this] { Handler().ShowWorldEffectsDetail(); });
}

void MultiSlimeChoice::OnOpen() {
    // Nearly everything below asks the handler, so without one the form closes before it is used.
    if (!Param().Handler) {
        engine::Log::Error("A team form was opened without saying what for.");
        return Close("");
    }
    descTmp0.SetActive(!Handler().IsFromTravel());
    descTmp1.SetActive(Handler().IsFromTravel());
    btnDetail.GetNode().SetActive(Handler().HasWorldEffects());
    btnChampionDetail.GetNode().SetActive(Handler().HasSeasonRules());
    textStartBtn.SetTerm("Home/" + Param().BtnText);
    textStartBtnGrey.SetTerm("Home/" + Param().BtnText);
    // A flight that was cut off may have left its flag, a waiting place and its nodes behind. With
    // flying_ still set, OpenPlace() would just take note of taps.
    SetFlying(false);
    next_ = 0;
    _slimeAniNode.SetActive(false);
    maskNode.SetActive(false);
    ClosePlaces();
    ShowCards();
    for (int number = 1; number <= 3; ++number) {
        places_[static_cast<std::size_t>(number - 1)].node.SetActive(number <= Handler().GetSlimeCount());
        RefreshPlace(number);
    }
    RefreshStart();
}

// Slimes that the player no longer has are dropped, so callers may look up the data of those that
// remain. Sorted by place, which is also the order in which Start() passes them on.
std::vector<MultiTowerSelectDataDto> MultiSlimeChoice::Team() const {
    std::vector<MultiTowerSelectDataDto> team = Handler().GetSelectedTower();
    std::erase_if(team, [](const auto& chosen) { return !MemberDataManager::HasSlime(chosen.TowerId); });
    std::ranges::sort(team, {}, &MultiTowerSelectDataDto::EquipIndex);
    return team;
}

void MultiSlimeChoice::ShowCards() {
    std::vector<SlimeToChoose> cards;
    const auto team = Team();
    for (const TowerDataDto* slime : MemberDataManager::GetAllTowerInfo()) {
        const bool chosen = std::ranges::find(team, slime->TowerId, &MultiTowerSelectDataDto::TowerId) != team.end();
        if (slime->Unlock) cards.push_back({*slime, chosen, [this](int towerId) { ChoiceTower(towerId); }});
    }
    // Highest rarity first, and among equals the higher id.
    std::ranges::sort(cards, std::greater(), [](const SlimeToChoose& card) {
        return std::pair(GetData<DataTower>().GetTowerData(card.slime.TowerId)->RarityLevelId, card.slime.TowerId);
    });
    // Cards that can't be chosen go to the end, and both groups keep the order from above. Being
    // busy elsewhere matters just for teams that go away.
    std::ranges::stable_partition(cards, [this](const SlimeToChoose& card) {
        const int towerId = card.slime.TowerId;
        return Handler().Allows(towerId) && !(GoesAway() && !BusySlimes::Where(towerId).empty());
    });
    contentNode.Show(cards);
    // The marks are put on the views, which exist for these cards once they are shown.
    for (const SlimeToChoose& card : cards) MarkCard(*CardOf(card.slime.TowerId));
}

// Being busy comes first: such a card isn't marked as forbidden as well.
void MultiSlimeChoice::MarkCard(MultiSlimeShowItem& card) {
    if (GoesAway() && card.SetAsBusy()) return;
    if (!Handler().Allows(card.TowerId())) card.SetAsForbid();
}

MultiSlimeShowItem* MultiSlimeChoice::CardOf(int towerId) const {
    for (View* card : contentNode.Views())
        if (contentNode.RecordOf(*card).slime.TowerId == towerId) return static_cast<MultiSlimeShowItem*>(card);
    return nullptr;
}

void MultiSlimeChoice::OpenPlace(int number) {
    // The list is still in use by the flight, so the tap waits until FlyIn() opens the place. A
    // second tap replaces the first.
    if (flying_) {
        next_ = number;
        return;
    }
    ClosePlaces();
    open_ = number;
    places_[static_cast<std::size_t>(number - 1)].light.SetActive(true);
    scrollView.SetPosition({0, 1});
    chooseContentNode.SetAlpha(1);
    chooseContentNode.SetActive(true);
}

void MultiSlimeChoice::ClosePlaces() {
    open_ = 0;
    chooseContentNode.SetActive(false);
    for (const Place& place : places_) place.light.SetActive(false);
}

void MultiSlimeChoice::ChoiceTower(int towerId) {
    if (!CardOf(towerId)) {
        engine::Log::Error("SelectMultiSlime Can not find tower data id '{}'.", towerId);
        return;
    }
    // Taken before anything is saved, so it still tells where the slime was and who held the open
    // place.
    const auto team = Team();
    const auto chosen = std::ranges::find(team, towerId, &MultiTowerSelectDataDto::TowerId);
    // A tap on a slime in the team takes it out, for which -1 is the place. This goes before the
    // open place, so a chosen slime is removed and not moved. With no place open, another slime's
    // tap changes nothing.
    if (chosen != team.end()) {
        Handler().SaveSelectedTower(towerId, -1);
        RefreshCard(towerId, false);
        RefreshPlace(chosen->EquipIndex);
    } else if (open_) {
        const auto before = std::ranges::find(team, open_, &MultiTowerSelectDataDto::EquipIndex);
        Handler().SaveSelectedTower(towerId, open_);
        // The slime that had the place until now has to look free again in the list.
        if (before != team.end()) RefreshCard(before->TowerId, false);
        RefreshCard(towerId, true);
        RefreshPlace(open_);
        Run(FlyIn(towerId, open_));
    }
    RefreshStart();
}

void MultiSlimeChoice::RefreshCard(int towerId, bool chosen) {
    MultiSlimeShowItem* card = CardOf(towerId);
    if (!card) return;
    card->ResetEquipStatus(chosen);
    // Marked anew, since the status has just been reset.
    MarkCard(*card);
}

void MultiSlimeChoice::RefreshPlace(int number) {
    // The number may come from a saved team, whose places needn't fit the three of this form.
    if (number < 1 || number > 3) return;
    const Place& place = places_[static_cast<std::size_t>(number - 1)];
    const auto team = Team();
    const auto chosen = std::ranges::find(team, number, &MultiTowerSelectDataDto::EquipIndex);
    const bool filled = chosen != team.end();
    place.plus.SetActive(!filled);
    place.panel.SetActive(filled);
    // Emptied first, or a new slime would be added beside the last one.
    place.card.Clear();
    if (!filled) return;
    const TowerDataDto& slime = *MemberDataManager::GetTowerInfoById(chosen->TowerId);
    place.card.Add(slime);
    const MemberFortressDto strength =
        MultiSlimeChoiceController::GetMemberFortressDtoByTowerId(slime.TowerId, slime.CurrentLevel);
    place.attack.SetText(NumberUtil::Short(std::floor(strength.attack)));
    place.speed.SetText(NumberUtil::format(strength.attackSpeed, 2));
    place.health.SetText(NumberUtil::Short(strength.health));
}

// One slime flies at a time. The rest of the form stays as it is, or touches would reach what lies under it.
void MultiSlimeChoice::SetFlying(bool flying) {
    flying_ = flying;
    chooseContentNode.SetTouchable(!flying);
}

// The choice is saved before this runs; here the place just looks empty until the card lands, and
// RefreshPlace() then fills it.
Task<> MultiSlimeChoice::FlyIn(int towerId, int number) {
    const Place& place = places_[static_cast<std::size_t>(number - 1)];
    SetFlying(true);
    place.card.Clear();  // its numbers are there already
    place.plus.SetActive(true);
    const SlimeFlight parts{chooseContentNode, _slimeAniNode, _slimeAniItem, maskNode};
    co_await FlyIntoTeam(*this, parts, *MemberDataManager::GetTowerInfoById(towerId),
                         CardOf(towerId)->GetNode().WorldPosition(), place.add.GetNode().WorldPosition());
    ClosePlaces();
    SetFlying(false);
    RefreshPlace(number);
    // Comes after SetFlying(false), because OpenPlace() would otherwise put the number straight
    // back into next_. The exchange clears it, so the place opens once.
    if (const int next = std::exchange(next_, 0)) OpenPlace(next);
}

void MultiSlimeChoice::RefreshStart() {
    // Counts against the places in use, which may be fewer than three.
    const bool ready = static_cast<int>(Team().size()) >= Handler().GetSlimeCount();
    btnStart.GetNode().SetActive(ready);
    btnStartGrey.GetNode().SetActive(!ready);
    Markup::SetOn(descTmp0, ready);  // it tells what is next
}

void MultiSlimeChoice::Start() {
    std::vector<int> towerIds;
    for (const MultiTowerSelectDataDto& chosen : Team()) towerIds.push_back(chosen.TowerId);
    if (static_cast<int>(towerIds.size()) < Handler().GetSlimeCount()) return;
    // The form stays open if the handler refuses to start.
    if (Handler().StartBattle(towerIds)) Close("get");
}

void MultiSlimeChoice::OnCloseClick() {
    // Held in a copy, so that the handler can still be called once the form is closed. It is told
    // afterwards, and an exception from it is logged without undoing the closing.
    const auto handler = Param().Handler;
    Close();
    try {
        handler->OnCancel();
    } catch (const std::exception& error) {
        engine::Log::Exception("A team form was closed, and that failed", error);
    }
}

}  // namespace kelvrax
