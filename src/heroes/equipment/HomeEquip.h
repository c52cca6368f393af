// The home's page of equipment: the slime with the four pieces that it wears, and below it the pack or the runes.
// From here the player gets to merges, plans, the blacksmith, artifacts and relics.
#pragma once

#include "framework/events/HeroEvents.h"
#include "framework/events/NavigationEvents.h"
#include "heroes/equipment/HomePack.h"
#include "heroes/runes/HomePackRune.h"
#include "heroes/runes/HomePackRuneButton.h"
#include "ui/Form.h"

namespace kelvrax {

class HomeEquip final : public Form<QuestGoToPagesEventArgs> {
    UI_NODE(HomePack, homePack);
    UI_NODE(HomePackDesign, homePackDesign);
    UI_NODE(HomePackRune, homePackRune);
    UI_NODE(HomePackRuneButton, btnRune);
    UI_NODE(HomePackRuneButton, btnForge);
    UI_NODE(Node, mergeNode);
    UI_NODE(Node, artifactNode);
    UI_NODE(Label, ATK);
    UI_NODE(Label, HEALTH);
    UI_NODE(Label, SlotName);

    using Slot = List<EquipMentItemData>;

    void OnInit() override;
    void OnOpen() override;
    void FollowGuides();
    void SlideIn();
    Slot& SlotOf(int partId);

    void ShowWorn();
    void ShowStrength();
    void ShowEntries();
    void OnPlayerEquip(const PlayerEquipOrRemoveArgs& change);
    void FlyOff(int partId);
    void ShineSet(const MemberEquipDto& piece);
    void OnEquipmentListSort();
    void ShowOrder();
    void OnBtnRuneClick();
    void ShowMode(bool runes);
    void UpdateWornRune(const InscriptionEmbedEventArgs& socket);
};

}  // namespace kelvrax
