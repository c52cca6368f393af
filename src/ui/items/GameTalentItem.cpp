/*
 * Shows a talent with its price during a battle and passes purchases on. OnShow and Refresh both
 * store the data in data_ and call Draw, which picks one of three panels by StateNow and colours
 * the values by EffectNow. Buttons lead to Upgrade, which changes nothing here but calls
 * UpgradeTalent; the new level arrives through Refresh, and a higher one is celebrated.
 */
#include "ui/items/GameTalentItem.h"

#include "engine/motion/Tween.h"
#include "framework/text/NumberUtil.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/items/TalentText.h"

namespace kelvrax {
namespace {

// The talent with this id has its number written without TalentText and NextTalentText.
constexpr int MultiAttackTargets = 1012;
// Compared with the table's ShowType; a type other than 1 or 2 is shown whatever the talent is
// worth.
enum ShowTypes { OnlyWithValue = 1, Never };

std::string Colored(const std::string& text, int effect) {
    if (effect == 0) return text;
    return (effect > 0 ? "<color=#3f9a2c>" : "<color=#d8442a>") + text + "</color>";
}

}  // namespace

REGISTER_ITEM(GameTalentItem);

void GameTalentItem::OnInit() {
    UpdateLevel.onPress = [this] {
        PlaySound(EnumSound::tf_click);
        Upgrade();
    };
    Click(*UpdateLevel.GetNode().Get<Button>(), &GameTalentItem::Upgrade);
    Click(UpdateLevelOne, &GameTalentItem::Upgrade);
    Click(NoUpdateLevel, [] {});  // heard, but there isn't enough silver
    Click(lookDetail1, &GameTalentItem::ShowTalentDetail);
    Click(lookDetail2, &GameTalentItem::ShowTalentDetail);
}

void GameTalentItem::OnShow() {
    if (!Data().Talent.Talent) return Hide();
    data_ = Data();
    Name.SetTerm("Talent/" + data_.Talent.Talent->TalentName);
    Markup::Set(imgIcon, "src", "talent." + std::to_string(data_.Talent.Talent->Id));
    // A row that is shown anew starts without the glow of an earlier celebration.
    upLight.SetActive(false);
    Draw();
}

void GameTalentItem::Refresh(GameTalentItemData data) {
    // The levels must be compared before data_ is overwritten. Draw then comes before Celebrate,
    // so the new state's panel is visible when its value jumps. Name and picture aren't set again,
    // so the talent has to be the same one.
    const bool raised = data.Talent.talentLv > data_.Talent.talentLv;
    data_ = std::move(data);
    Draw();
    if (raised) Celebrate();
}

void GameTalentItem::Celebrate() {
    upLight.SetActive(true);
    // The last fade left it at 0, so it would stay invisible without this.
    upLight.SetAlpha(1);
    engine::Tween::Fade(upLight, 0, 0.4f).SetRealTime().OnDone([this] { upLight.SetActive(false); });
    Node& value = Bind<Node>(StateNow() == State::Max        ? "MaxShuzhi1"
                             : StateNow() == State::Disabled ? "DisabledShuzhi1"
                                                             : "NormalShuzhi1");
    for (Node* part : {&imgIcon, &value}) {
        part->SetScale(1.3f);
        engine::Tween::Scale(*part, 1, 0.25f).SetEase(engine::Ease::OutBack).SetRealTime();
    }
}

GameTalentItem::State GameTalentItem::StateNow() const {
    const GameTalentDto& talent = data_.Talent;
    // The top level is tested first, so a finished talent counts as Max even when silver is short.
    // Silver equal to the price is enough for Normal.
    if (talent.talentLv >= (data_.championship ? talent.Talent->ChampionMaxLv() : talent.Talent->MaxLv()))
        return State::Max;
    return data_.Silver < talent.unlockSliver ? State::Disabled : State::Normal;
}

int GameTalentItem::EffectNow() const {
    if (data_.finalAdd == 0 && data_.finalPctAdd == 0) return 0;
    // The two parts can pull against each other: 100 with +10 and -20 percent is 110 * 80 / 100 =
    // 88, which counts as weaker.
    return data_.Talent.attribute < Final(data_.Talent.attribute) ? 1 : -1;
}

std::string GameTalentItem::TextOf(double value) const {
    const DRTalents& talent = *data_.Talent.Talent;
    const double final = Final(value);
    return talent.Id == MultiAttackTargets ? NumberUtil::coverNegativeNumber(final) : TalentText(talent, final);
}

std::string GameTalentItem::NextText() const {
    const GameTalentDto& talent = data_.Talent;
    // TextOf applies Final itself, so it gets the bare value here; NextTalentText needs both
    // values with Final already applied.
    if (talent.Talent->Id == MultiAttackTargets) return TextOf(talent.nextAttribute);
    return NextTalentText(*talent.Talent, Final(talent.attribute), Final(talent.nextAttribute));
}

bool GameTalentItem::IsSeen(const GameTalentItemData& data) {
    // Talent.Talent must not be null; OnShow checks it before it draws.
    const int type = data.Talent.Talent->ShowType;
    const bool any = data.Talent.attribute != 0 || data.finalAdd != 0 || data.finalPctAdd != 0;
    return type != Never && (type != OnlyWithValue || any);
}

void GameTalentItem::Draw() {
    const GameTalentDto& talent = data_.Talent;
    GetNode().SetActive(IsSeen(data_));

    const State now = StateNow();
    // Without this, a held button would go on pressing after the silver ran out or the top level
    // was reached.
    if (now != State::Normal) UpdateLevel.OnPointerUp();  // a finger may still hold it
    UpdateLevelOne.SetInteractable(now == State::Normal);
    const int effect = EffectNow();
    // The names of the labels are built from the panel's name, as in "NormalShuzhi1" for the value
    // now, "NormalShuzhi2" for the next and "NormalJinbi" for the price. Max has no next level, so
    // its loop pass stops after the first.
    for (const auto& [state, name] :
         {std::pair{State::Normal, "Normal"}, {State::Disabled, "Disabled"}, {State::Max, "Max"}}) {
        Bind<Node>(name).SetActive(state == now);
        if (state != now) continue;
        const std::string values = std::string(name) + "Shuzhi";
        Bind<Label>(values + "1").SetText(Colored(TextOf(talent.attribute), effect));
        if (state == State::Max) continue;
        Bind<Label>(values + "2").SetText(Colored(NextText(), effect));
        Bind<Label>(std::string(name) + "Jinbi").SetText(NumberUtil::Short(talent.unlockSliver));
    }
    DrawMarks(effect);
}

void GameTalentItem::DrawMarks(int effect) {
    for (const char* id : {"zengyiImg", "zengArrow"}) Bind<Node>(id).SetActive(effect > 0);
    for (const char* id : {"jianyiImg", "jianArrow"}) Bind<Node>(id).SetActive(effect < 0);
    Bind<Node>("Arrow").SetActive(effect == 0);
}

void GameTalentItem::Upgrade() {
    // Holding and tapping both end here, so the state is checked again at each call.
    if (StateNow() == State::Normal && data_.UpgradeTalent) data_.UpgradeTalent(data_.Talent.Talent->Id);
}

void GameTalentItem::ShowTalentDetail() {
    MemberTalentDto talent;
    // Copies just the part that both kinds of talent share. championship isn't in it and follows
    // by hand; the passing bonuses aren't handed over.
    static_cast<TalentValues&>(talent) = data_.Talent;
    talent.championship = data_.championship;
    OpenUIForm(EnumUIForm::TalentDetail, talent);
}

}  // namespace kelvrax
