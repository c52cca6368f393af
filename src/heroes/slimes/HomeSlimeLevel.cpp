/*
 * Runs the form of a single slime: its numbers, its additions by level and the button that raises,
 * buys or crafts it. Opening draws everything; after that a change of this slime redraws the
 * numbers, rows and button, while changed materials or a new day redraw only the step at the
 * bottom. SlimeLevels::Next decides both what the button shows and what a tap on it does for an
 * unlocked slime. growing_ marks the time in which a level is awaited, so that a held button
 * doesn't ask for a second one.
 */
#include "heroes/slimes/HomeSlimeLevel.h"

#include <limits>

#include "data/player/materials/MaterialDataManager.h"
#include "data/player/slimes/SlimeStarUpEntryController.h"
#include "data/player/slimes/SlimeStars.h"
#include "data/player/unlocks/RestrictedModuleReleaseController.h"
#include "data/tables/heroes/DataTower.h"
#include "engine/base/While.h"
#include "engine/motion/Puppet.h"
#include "framework/CrossDayComponent.h"
#include "framework/events/HeroEvents.h"
#include "framework/text/NumberUtil.h"
#include "heroes/slimes/HomeSlimeController.h"
#include "heroes/slimes/SlimePanel.h"
#include "heroes/slimes/SlimeUnlock.h"
#include "store/AppLovinUtility.h"
#include "ui/BtnPress.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/dialogs/UITip.h"
#include "ui/items/SlimePicture.h"
#include "ui/rewards/HeldAndNeeded.h"

namespace kelvrax {

REGISTER_FORM(HomeSlimeLevel);

void HomeSlimeLevel::OnInit() {
    Click(bonusBtn, [this] {
        const std::array share{NumberUtil::formatPercentTwo(SlimeBonusController::GetSlimeBonus(TowerId()))};
        const std::string text = Texts::Fill(Texts::Get("slime.bonus"), share);
        ShowTipText(text);
    });
    Click(elementBtn,
          [this] { OpenUIForm(EnumUIForm::SlimeElementDetail, Param().TowerData->Data.ElementMaterialId); });
    Click(btnStory, [this] { OpenUIForm(EnumUIForm::SlimeStory, Param().TowerData); });
    Click(btnLevelDown, [this] {
        // A copy, so that the form's own parameter stays without the pointer to itself.
        UISlimeLevelParam slime = Param();
        slime.homeSlimeLevel = this;
        OpenUIForm(EnumUIForm::SlimeLevelDown, std::move(slime));
    });
    Click(btnLevelUp, &HomeSlimeLevel::TakeStep, EnumSound::tf_click);
    Click(btnFreeLevel, &HomeSlimeLevel::GrowForAdvert);
    Bind<BtnPress>("btnLevelUp").onPress = [this] {  // held, it goes on level by level, but not into a breakthrough
        // A hold may fire again while the last level is still awaited, and growing_ drops those
        // calls. A breakthrough never starts from here; it takes a tap, which runs TakeStep.
        if (!growing_ && SlimeLevels::Next(Slime()).kind == LevelStep::Up) Run(Grow());
    };
}

TowerDataDto HomeSlimeLevel::Slime() const {
    // The given copy is used only when the form is just for looking. Otherwise each call reads the
    // player's data anew, so two calls around an await can differ.
    const bool isGiven = Param().IsOnlyShow && Param().towerDataDto;
    return isGiven ? *Param().towerDataDto : HomeSlimeController::GetMemberTowerData(TowerId());
}

void HomeSlimeLevel::OnOpen() {
    growing_ = false;
    btnLevelUp.Rest(0);  // that was for the slime before
    On<TowerChangedEventArgs>([this](const TowerChangedEventArgs& slime) {
        if (slime.TowerId == TowerId()) Refresh();
    });
    On<MaterialChangedEventArgs>([this](const auto&) { RefreshStep(); });
    On<NewDayEventArgs>([this](const auto&) { RefreshStep(); });  // it brings a free level
    On<RefreshHomeSlimeEventArgs>([this](const auto&) { ShowSlimePanels(*this, Slime(), Param().IsOnlyShow); });
    Bind<Button>("tabLevel").Click();  // whatever was seen of the slime before
    ShowSlimePanels(*this, Slime(), Param().IsOnlyShow);
    // The rows must be there before Refresh, which walks over the views of this list.
    ShowAdditions();
    Refresh();
}

// Who only looks reads all that the slime can gain.
int HomeSlimeLevel::ReachedLevel() const {
    // The largest int lies at or above every level in the table, so no row is left unreached.
    return Param().IsOnlyShow ? std::numeric_limits<int>::max() : Slime().CurrentLevel;
}

// A level with two additions gives two rows that carry the same level.
void HomeSlimeLevel::ShowAdditions() {
    std::vector<SlimeAddition> rows;
    for (const auto& [level, additions] : GetData<DataTower>().GetAllAdditionalById(TowerId()))
        for (const AdditionalAttributeDto& addition : additions)
            rows.push_back({level, "Entry/" + addition.Describe, ReachedLevel()});
    levelAdditionals.Show(rows);
}

void HomeSlimeLevel::Refresh() {
    const TowerDataDto slime = Slime();
    const TowerLevelData& level = GetData<DataTower>().GetTowerLevelData(TowerId(), slime.CurrentLevel);
    ShowSlimeOn(*this, "slime", slime);
    attackText.SetText(NumberUtil::Short(level.ATK));
    healthText.SetText(NumberUtil::Short(level.HP));
    const bool canGrow = slime.Unlock && !Param().IsOnlyShow;
    // A bonus of 0 hides the button, which covers a locked slime and one that is only looked at as
    // well as a slime without any bonus.
    const double bonus = canGrow ? SlimeBonusController::GetSlimeBonus(TowerId()) : 0;
    bonusBtn.GetNode().SetActive(bonus > 0);
    bonusText.SetText("+" + NumberUtil::formatPercentTwo(bonus));
    btnLevelDown.GetNode().SetActive(canGrow && SlimeLevels::CrystalsIn(slime) > 0);
    const bool hasStars = RestrictedModuleReleaseController::IsRelease("SlimeStarUp");
    tabStar.SetActive(hasStars);
    tabCore.SetActive(hasStars);
    // The rows are updated in place, without building the list again, since only the reached level
    // can have changed.
    for (View* row : levelAdditionals.Views())
        static_cast<SlimeLevelAdditionalItem*>(row)->RefreshAdditionalItem(ReachedLevel());
    RefreshStep();
}

void HomeSlimeLevel::RefreshStep() {
    const TowerDataDto slime = Slime();
    const TowerData& row = Param().TowerData->Data;
    const LevelStep step = SlimeLevels::Next(slime);
    const bool canAct = !Param().IsOnlyShow;
    starTip.SetActive(canAct && SlimeStarUpEntryController::IsSlimeCanStarUp(TowerId()));
    coreTip.SetActive(canAct && SlimeStarUpEntryController::CanActiveStarUpEntry(TowerId()));
    skinTip.SetActive(canAct && SlimeStarUpEntryController::CanBuySkin(TowerId()));
    // levelBottom and levelMax exclude each other: a locked slime or one with a next step gets the
    // first, an unlocked one without a next step the second. Who only looks gets neither.
    levelBottom.SetActive(canAct && (!slime.Unlock || step.kind != LevelStep::None));
    levelMax.SetActive(canAct && slime.Unlock && step.kind == LevelStep::None);
    // The free level stands in for a plain level only, so a breakthrough shows it as claimed even
    // while a free one is left.
    btnFreeLevel.SetClaimed(step.kind != LevelStep::Up || !SlimeLevels::HasFree());
    // Without a step the label turns to buying, then to crafting. A slime at its very end passes
    // through here too, but levelMax has replaced levelBottom by then.
    if (step.kind != LevelStep::None)
        ShowStep(step.kind == LevelStep::Up ? "word.level.up" : "word.breakthrough", step.costs);
    else if (row.ResumeDiamond > 0)
        ShowStep("slime.buy", {{EnumMaterial::gem, row.ResumeDiamond}});
    else
        ShowStep("word.craft", {{row.ShardMaterialId, row.NeedShards}});
}

void HomeSlimeLevel::ShowStep(const char* label, const std::vector<LevelStep::Cost>& costs) {
    levelUpText.SetTerm(label);
    levelCosts.Show(costs);
    // Grey is only a hint for the eye. Grow checks the costs itself and tells what is missing.
    btnLevelUp.GetNode().SetGrey(!Covers(costs));
}

Task<> HomeSlimeLevel::TakeStep() {
    // Gems are asked for before shards, in the same order as in RefreshStep, so the button does
    // what its label and costs say.
    if (Slime().Unlock)
        co_await Grow();
    else if (Param().TowerData->Data.ResumeDiamond > 0)
        SlimeUnlock::ForGems(TowerId());
    else
        co_await SlimeUnlock::ForShards(TowerId());
}

Task<> HomeSlimeLevel::Grow() {
    // Slime and step are both kept from before the await: the breakthrough form needs the old cap,
    // and the step tells at the end which kind was taken.
    const TowerDataDto before = Slime();
    const LevelStep step = SlimeLevels::Next(before);
    BtnPress& held = Bind<BtnPress>("btnLevelUp");
    if (!step.Covered()) {
        // Letting go of the button for the player ends the hold; otherwise the same message could
        // come again with every repeat.
        held.OnPointerUp();
        if (const Price* missing = FindMissing(step.costs)) TellMissing(missing->material);
        co_return;
    }
    engine::While growing(growing_);
    const bool grown = co_await SlimeLevels::Take(TowerId());
    // Ended before the result is looked at, so that failure and success both leave the button free
    // for the next level.
    growing.End();
    if (!grown) {
        held.OnPointerUp();
        co_return ShowNoAnswer();
    }
    // Reads the slime after the change. If the level just taken reached the cap, the next step is
    // a breakthrough, and a quick further tap would pay for it unasked.
    if (SlimeLevels::Next(Slime()).kind == LevelStep::Break) btnLevelUp.Rest();  // who taps on means another level
    step.kind == LevelStep::Break ? ShowBreakThrough(before) : ShowGrowth();
}

Task<> HomeSlimeLevel::GrowForAdvert() {
    const AppMetricaDataDto from{.Screen = "slime_window", .Source = "upgrade_slime", .ItemId = "upgrade_slime_ad"};
    const bool earned = co_await AppLovinUtility::PlayRewardAds("SlimeLevel", from);
    // The free level is taken only after the advert was earned, because the second test is skipped
    // when the first one fails.
    if (!earned || !SlimeLevels::TakeFree(TowerId())) co_return;
    btnLevelUp.Rest();  // it comes to where this one was, and costs crystals
    ShowGrowth();
}

void HomeSlimeLevel::ShowGrowth() {
    PlaySound(EnumSound::tf_upgrade);
    Bind<engine::Puppet>("slime").Play("shengli");
}

// Must be called after the breakthrough, with the slime as it was before it: the old cap comes
// from the argument, the new one from Slime.
void HomeSlimeLevel::ShowBreakThrough(const TowerDataDto& before) {
    const Tower& tower = *Param().TowerData;
    BreakThroughSuccessOpenParam shown{.SlimeName = tower.Data.NameId,
                                       .SlimeId = tower.Data.Id,
                                       .PropItemId = tower.Data.PropItemId,
                                       .OldLevel = SlimeLevels::Cap(before),
                                       .NewLevel = SlimeLevels::Cap(Slime())};
    // With caps of 10 and 20, the additions of levels 11 to 20 are listed. Those of level 10
    // belong to the stretch before and stay out.
    for (const auto& [level, additions] : GetData<DataTower>().GetAllAdditionalById(tower.Data.Id))
        if (level > shown.OldLevel && level <= shown.NewLevel)
            std::ranges::copy(additions, std::back_inserter(shown.NewAbility));
    OpenUIForm(EnumUIForm::BreakThroughSuccess, std::move(shown));
}

namespace {

class SlimeCost final : public ItemView<LevelStep::Cost> {
    UI_NODE(Node, imgIcon);
    UI_NODE(Label, txtCost);
    void OnShow() override {
        const auto& [material, count] = Data();
        // Shards are drawn with their slime's picture, so the material is first looked up as a
        // shard. When no slime belongs to it, material 7 gets the picture item.7.
        const TowerData* slime = GetData<DataTower>().GetTowerDataByMaterialId(material);
        Markup::Set(imgIcon, "src", slime ? fmt::format("shard.{}", slime->Id) : fmt::format("item.{}", material));
        txtCost.SetText(HeldAndNeeded(material, count));
    }
};
REGISTER_ITEM(SlimeCost);

}  // namespace

}  // namespace kelvrax
