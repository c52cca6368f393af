/*
 * Drives one talent view through refreshes and taps, and compares its state and value with a short
 * text made by Shown. At builds the data for a level, and the cases lay bonuses or the
 * championship flag over it. A purchase goes through the callback in the data, which pays and
 * refreshes the same view, so the next tap already meets the new state. The text for a next value
 * is checked apart, without a view.
 */
#include "ui/items/GameTalentItem.h"

#include <doctest/doctest.h>

#include "data/tables/GameTables.h"
#include "engine/app/App.h"
#include "engine/app/Stage.h"
#include "ui/items/TalentText.h"

using namespace kelvrax;

namespace {

const DRTalents Speed{
    .Id = 1002, .TalentName = "AttackSpeed", .MaxLv_ = 10, .ChampionMaxLv_ = 20, .AttributeCategory = "2"};
const DRTalents Dodge{.Id = 1023, .TalentName = "Dodge", .MaxLv_ = 10, .AttributeCategory = "3", .ShowType = 1};

// Sets a price of 100 and a next value of twice the present one. The data keeps only a pointer to
// the talent, which therefore has to outlive it.
GameTalentItemData At(const DRTalents& talent, int level, double value, int silver) {
    GameTalentItemData data{.Silver = silver};
    data.Talent.Talent = &talent;
    data.Talent.talentLv = level;
    data.Talent.attribute = value;
    data.Talent.nextAttribute = value * 2;
    data.Talent.unlockSliver = 100;
    return data;
}

// Gives an empty text for a hidden view, else the first active state with its value, as in "Normal
// 1.5". The answer "nothing" stands for a view that is active without showing a state.
std::string Shown(const View& view) {
    if (!view.GetNode().Active()) return "";
    for (const std::string state : {"Normal", "Disabled", "Max"})
        if (Markup::Find(view.GetNode(), state)->Active())
            return state + " " + Markup::Find(view.GetNode(), state + "Shuzhi1")->Get<Label>()->Text();
    return "nothing";
}

}  // namespace

TEST_CASE("a talent can be raised for as long as it is affordable and has levels left") {
    LoadGameTables();
    engine::Scope owner;
    const engine::Stage::Row row{"item/TalentItemSilver", "View"};
    auto* item = static_cast<GameTalentItem*>(engine::Stage::Items().Show(
        row, engine::ViewType::Of<GameTalentItem>(), engine::App::Tree().Overlay(), At(Speed, 1, 1.5, 100), &owner));
    REQUIRE(item);
    CHECK(Shown(*item) == "Normal 1.5");

    int bought = 0;
    GameTalentItemData data = At(Speed, 1, 1.5, 100);
    // The silver of 100 pays for one level. The first tap leaves 0 and turns the view to Disabled,
    // so the second tap must not get here.
    data.UpgradeTalent = [&](int talent) {
        CHECK(talent == 1002);
        ++bought;
        data.Silver -= 100;
        item->Refresh(data);
    };
    item->Refresh(data);
    for (int i = 0; i < 2; ++i) Markup::Find(item->GetNode(), "UpdateLevel")->Get<Button>()->Click();
    CHECK(bought == 1);
    CHECK(Shown(*item) == "Disabled 1.5");

    const auto with = [](GameTalentItemData changed, double add, double percent, bool championship) {
        changed.finalAdd = add;
        changed.finalPctAdd = percent;
        changed.championship = championship;
        return changed;
    };
    // The flat bonus is added before the percentage: (1.5 + 0.5) * 2 = 4, where the other order
    // would give 3.5. Level 10 is the end for Speed, but not in the championship, which goes to
    // 20. Dodge is hidden while its value is 0 and appears once a bonus lifts it to 5%.
    const std::pair<GameTalentItemData, std::string> cases[] = {
        {At(Speed, 10, 1.5, 100), "Max 1.5"},
        {with(At(Speed, 10, 1.5, 100), 0, 0, true), "Normal 1.5"},
        {with(At(Speed, 1, 1.5, 100), 0.5, 100, false), "Normal <color=#3f9a2c>4</color>"},
        {with(At(Speed, 1, 1.5, 100), 0, -50, false), "Normal <color=#d8442a>0.75</color>"},
        {At(Dodge, 1, 0, 100), ""},
        {with(At(Dodge, 1, 0, 100), 0.05, 0, false), "Normal <color=#3f9a2c>5%</color>"},
    };
    for (const auto& [changed, shown] : cases) {
        item->Refresh(changed);
        CHECK(Shown(*item) == shown);
    }
}

TEST_CASE("a talent's next value can be told from what it is now") {
    const DRTalents attack{.Id = 1001, .AttributeCategory = "1"};
    CHECK(NextTalentText(attack, 20, 21) == "21");
    // Shortened, both values would read 103.6k, so the gain is told instead.
    CHECK(NextTalentText(attack, 103'600, 103'625) == "+25");
    CHECK(NextTalentText(attack, 103'600, 103'700) == "103.7k");
    CHECK(NextTalentText(Dodge, 0.5, 0.5) == TalentText(Dodge, 0.5));
}
