#include "battle/screens/GameTalents.h"

#include "battle/controls/TowerControl.h"
#include "battle/talents/GameTalentControl.h"
#include "data/player/talents/Talents.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "framework/events/BattleEvents.h"
#include "framework/text/NumberUtil.h"

namespace kelvrax {
namespace {

constexpr const char *Better = "#aff174", *Worse = "#ff8979";

}  // namespace

// ---- how many levels at once

void GameTalentsIncrease::OnInit() {
    Click(ToggleX1, [this] { ChangeIncrease(TalentsIncreaseEnum::One); });
    Click(ToggleX10, [this] { ChangeIncrease(TalentsIncreaseEnum::Ten); });
    Click(ToggleMax, [this] { ChangeIncrease(TalentsIncreaseEnum::Fifty); });
}
void GameTalentsIncrease::Begin(TalentsIncreaseEnum step, Changed changed) {
    step_.reset();
    changed_ = std::move(changed);
    ChangeIncrease(step);
}
void GameTalentsIncrease::ChangeIncrease(TalentsIncreaseEnum step) {
    Markup::SetOn(ToggleX1.GetNode(), step == TalentsIncreaseEnum::One);
    Markup::SetOn(ToggleX10.GetNode(), step == TalentsIncreaseEnum::Ten);
    Markup::SetOn(ToggleMax.GetNode(), step == TalentsIncreaseEnum::Fifty);
    if (std::exchange(step_, step) != step && changed_) changed_(step);
}

// ---- the panel

void GameTalents::OnShow() {
    UnlockTabs();
    const LevelControl* battle = Level();
    const bool cards = battle && MultiModeGameTalent::IsFor(*battle);
    multiModeTalent.GetNode().SetActive(cards);
    for (Node* one : {&TalentsTop, &heroStats}) one->SetActive(!cards);
    multiModeTalent.onSelect = [this] { ShowTalents(); };
    ShowTalents();
    ChooseStep();
}

// The league remembers it from game to game.
void GameTalents::ChooseStep() {
    const bool remembers = Level() && Level()->GetGameMode() == GameMode::Champion;
    const int stored = remembers ? ChampionGameTalent::Get().IncreaseLevel : 1;
    const auto step = stored == 50   ? TalentsIncreaseEnum::Fifty
                      : stored == 10 ? TalentsIncreaseEnum::Ten
                                     : TalentsIncreaseEnum::One;
    TalentsIncrease.Begin(step, [this, remembers](TalentsIncreaseEnum now) {
        if (LevelControl* level = Level()) level->Talents().Shop().RefreshUnLockTalentsCommon(now);
        const int levels = static_cast<int>(now);
        if (remembers && ChampionGameTalent::Get().IncreaseLevel != levels)
            ChampionGameTalent::Change(
                [levels](ChampionGameTalentDataDto& talents) { talents.IncreaseLevel = levels; });
    });
}

void GameTalents::UnlockTabs() {
    const bool knowsGame = MemberDataManager::IsGameGuideCompleted();
    for (Button* later : {&Tab03, &Tab04}) {
        later->SetInteractable(knowsGame);
        later->GetNode().SetGrey(knowsGame ? 0 : 1);
    }
}

GameTalents::Choice GameTalents::Chosen() const {
    return {TalentsIncrease.Step(), multiModeTalent.ChosenTowerId()};
}
void GameTalents::Choose(const Choice& choice) {
    TalentsIncrease.ChangeIncrease(choice.step);
    multiModeTalent.SelectSlime(choice.towerId);
}

void GameTalents::SetLow(bool low) {
    if (std::exchange(low_, low) != low && Level()) ShowTalents();
}

int GameTalents::TowerId() const {
    if (multiModeTalent.GetNode().Active()) return multiModeTalent.SelectedTowerId();
    const LevelControl* level = Level();
    return level ? level->Team().MainTowerId() : 0;
}

void GameTalents::ShowTalents() {
    for (const auto& [list, category, empty] : {std::tuple{&list1, "FIGHT", static_cast<Node*>(nullptr)},
                                                {&list2, "SUBSIST", nullptr},
                                                {&list3, "INCOME", &unlockTips3},
                                                {&list4, "ALLIANCE", &unlockTips4}}) {
        list->Show(TowerId(), category, low_, [this](int talentId) { UpgradeTalent(talentId); });
        if (empty) empty->SetActive(list->Empty());
    }
}

void GameTalents::UpgradeTalent(int talentId) {
    LevelControl* level = Level();
    if (level && level->Talents().UpgradeTalent(talentId, TowerId()) && onUpgrade) onUpgrade(talentId);
}

void GameTalents::OnUpdate(FrameTime frame) {
    LevelControl* level = Level();
    const EntityTower* main = level ? level->Towers().MainEntityTower() : nullptr;
    if (!heroStats.Active() || !main || !main->Actor()) return;
    const AttributeComponent& hero = *main->Combat().Attributes();
    ShowHealth(hero);
    untilValues_ -= frame.real;
    if (untilValues_ > 0) return;
    untilValues_ = ValuesEvery;
    const MemberFortressDto& fortress = level->Talents().Fortress(main->towerId);
    ShowValue(Attack, "Attack", fortress.attack, hero.GetNumeric(AttributeType::Attack), 0);
    ShowValue(AttackSpeed, "AttackSpeed", fortress.attackSpeed, hero.AttackSpeed(), 2);
    ShowValue(Health, "HealthPointMax", fortress.health, hero.HealthPointMax(), 0);
}

void GameTalents::ShowHealth(const AttributeComponent& hero) {
    const float shield = hero.ShieldValue().Value, hp = std::max(hero.HealthPoint().Value, 0.f);
    blueHp.GetNode().SetActive(shield > 0);
    if (shield > 0) blueHp.SetValue(shield / std::max(hero.ShieldValueMax().Value, shield));
    redHp.SetValue(hp / std::max(hero.HealthPointMax().Value, 1.f));
    textHp.SetText(HealthText(std::floor(hp), std::floor(shield)));
}

// White while nothing passing changes it
void GameTalents::ShowValue(Label& label, const std::string& name, double base, const FloatNumeric& now, int digits) {
    const double add = digits == 0 ? now.FinalAdd() : 0, percent = now.FinalPctAdd();
    const double value = (base + add) * (percent + 100) / 100;
    const int effect = add == 0 && percent == 0 ? 0 : base < value ? 1 : -1;
    const std::string text = digits > 0 ? NumberUtil::format(value, digits) : NumberUtil::Short(std::floor(value));
    label.SetText(effect == 0 ? text : fmt::format("<color={}>{}</color>", effect > 0 ? Better : Worse, text));
    for (const char* part : {"Zengyi", "ArrowZengyi"}) Bind<Node>(name + part).SetActive(effect > 0);
    for (const char* part : {"Jianyi", "ArrowJianyi"}) Bind<Node>(name + part).SetActive(effect < 0);
    Bind<Node>(name + "Arrow").SetActive(effect != 0);
}

}  // namespace kelvrax
