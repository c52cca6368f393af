/*
 * Shows reward icons through the item pool and compares the names of their sprites and the text of
 * their number. Rewards are written as id, count and, for some, a kind, joined by "&". Views come
 * back from the pool, so what one reward changed must not be seen on the next. A click on an icon
 * opens the details with the reward it holds at that moment.
 */
#include "ui/rewards/CommonRewardItem.h"

#include <doctest/doctest.h>

#include "data/player/rewards/RewardUtil.h"
#include "data/tables/GameTables.h"
#include "engine/app/App.h"
#include "engine/app/Stage.h"
#include "engine/draw/Image.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

namespace {

constexpr int Gems = 1402;  // an icon that looks like gems until it has a record

struct Icon {
    engine::Scope owner;
    Node& screen = engine::App::Tree().Overlay();
    Ref<CommonRewardItem> Show(const char* reward) {
        return owner.ShowItem<CommonRewardItem>(Gems, screen, RewardUtil::Read(reward).front());
    }
};
std::string PictureOf(const View& view, const char* part = "imgIcon") {
    const engine::Sprite* sprite = Markup::Find(view.GetNode(), part)->Get<engine::Image>()->GetSprite();
    return sprite ? sprite->name : "";
}
// A hidden number gives "", so a text left over in an inactive label doesn't count.
std::string NumberOf(const View& view) {
    const Node& number = *Markup::Find(view.GetNode(), "txtNum");
    return number.Active() ? number.Get<Label>()->Text() : "";
}

}  // namespace

TEST_CASE("an icon shows whatever is given, and how many of what can be counted") {
    LoadGameTables();
    Icon icon;
    // Plain materials show their number even at 1, while a hero shows it from 2 on. The item with
    // id 24501 is drawn as the shard of relic 205001.
    const struct {
        const char *reward, *picture, *number;
    } cases[] = {
        {"1001&12500", "item.1001", "x12.5k"},
        {"1001&1", "item.1001", "x1"},
        {"11005&1", "item.11005", ""},  // lasts for a day
        {"104&1&Slime", "hero.104", ""},
        {"104&2&Slime", "hero.104", "x2"},
        {"100001&1&Artifact", "artifact.100001", ""},
        {"205001&1&Relic", "relic.205001", ""},
        {"24501&5", "shard.205001", "x5"},
    };
    for (const auto& [reward, picture, number] : cases) {
        CAPTURE(reward);
        const Ref<CommonRewardItem> shown = icon.Show(reward);
        REQUIRE(shown);
        CHECK(PictureOf(*shown) == picture);
        CHECK(NumberOf(*shown) == number);
    }
    // The first entry names std::pair, which gives the list its type; the others can then be plain
    // braces. The reward without a talent comes last, to show that the reused view drops the
    // picture.
    for (const auto& [reward, talent] :
         {std::pair("15011&1&Inscription", "talent.1001"), {"25011&1&Inscription", "talent.1020"}, {"1001&1", ""}}) {
        const Ref<CommonRewardItem> shown = icon.Show(reward);
        CHECK(PictureOf(*shown, "imgTalent") == talent);
        shown->Hide();  // the next one is the same
    }
    const Ref<CommonRewardItem> relic = icon.Show("205001&1&Relic");
    // A relic starts without a number, so the new count must also make the label visible.
    relic->ResetRewardNum(3);
    CHECK(NumberOf(*relic) == "x3");
    // Without a type the item is a bare view: the picture comes from its markup and no reward
    // fills in the number.
    const Ref<View> alone = icon.owner.ShowItem(Gems, icon.screen);  // nothing but the picture
    REQUIRE(alone);
    CHECK(PictureOf(*alone) == "item.1001");
    CHECK(NumberOf(*alone) == "");
}

TEST_CASE("a tap on an icon tells what it is") {
    LoadGameTables();
    Icon icon;
    Ref<CommonRewardItem> gems = icon.Show("1001&50");
    // The button is switched off on a view that then goes back to the pool. The next icon must be
    // clickable again, or the click below would open nothing.
    gems->GetNode().Get<Button>()->SetInteractable(false);  // only there
    gems->Hide();
    engine::App::Frame(0.01f);
    gems = icon.Show("1001&50");
    gems->ResetRewardNum(260);
    gems->GetNode().Get<Button>()->Click();
    REQUIRE(HasUIForm(EnumUIForm::MaterialsDetail));
    const auto& told = *GetUIForm(EnumUIForm::MaterialsDetail)->GetUserData().Get<RewardsDto>();
    CHECK(told.Id() == 1001);
    // The details must get the count set last, 260, and not the 50 the icon was made with.
    CHECK(told.GetCount() == 260);
    engine::UIForms::CloseAll();
}
