#include "data/player/DragonGuideRecord.h"
#include "engine/motion/Tween.h"
#include "framework/storage/StoreNowOrLater.h"
#include "heroes/talents/DragonController.h"
#include "heroes/talents/DragonTalk.h"
#include "heroes/talents/Dragons.h"
#include "ui/Form.h"

namespace kelvrax {
namespace {

using engine::Tween;

// The player picks a dragon, the first one or another one. Before the first time the guide slime introduces them.
class SelectDragon final : public Form<SelectDragonParam> {
    UI_NODE(DragonTalk, talk);
    UI_NODE(Node, maskClick);
    UI_NODE(Button, allClose);
    UI_NODE(Node, btnClose);
    UI_NODE(Node, confirmBtn);
    UI_NODE(Node, confirmGreyBtn);
    UI_NODE(Button, chooseDragon);
    UI_NODE(Button, chooseDragonGrey);

    struct Card {
        int dragon;
        Node &card, &picture, &inner, &frame;
    };
    Card MakeCard(int dragon, const std::string& name);
    std::vector<Card> cards_;

    void OnInit() override;
    void OnOpen() override { Run(Present()); }
    Task<> Present();
    Task<> Introduce();
    Task<> EnterCards();
    void Pick(int dragon);
    void Confirm();

    int flag = 0;  // the dragon that is picked; 0: none
};
REGISTER_FORM(SelectDragon);

SelectDragon::Card SelectDragon::MakeCard(int dragon, const std::string& name) {
    Click(Bind<Button>(name + "Dragon"), [this, dragon] { Pick(dragon); });
    return {dragon, Bind<Node>(name + "long"), Bind<Node>(name + "Anim"), Bind<Node>(name + "Inner"),
            Bind<Node>(name + "Frame")};
}

void SelectDragon::OnInit() {
    for (const auto& [dragon, name] : {std::pair{1, "huo"}, {2, "du"}, {3, "bing"}})
        cards_.push_back(MakeCard(dragon, name));
    Click(allClose, [this] { Close(); });
    Click(chooseDragon, [this] { Confirm(); });
    Click(chooseDragonGrey, [] {});  // heard, but none is picked
}

Task<> SelectDragon::Present() {
    constexpr float Away = 1300;
    Pick(0);
    confirmGreyBtn.SetActive(false);
    for (const Card& card : cards_) card.card.MakeFrame().anchored = {Away, 0};
    const DRSettingDragonGuide* story = DragonController::Next();
    const bool isNew = story && story->Sequeue == DragonController::Choice;
    maskClick.SetActive(isNew);
    btnClose.SetActive(!isNew);
    if (isNew)
        co_await Introduce();
    else
        co_await EnterCards();
    maskClick.SetActive(false);
    btnClose.SetActive(true);
    Pick(flag);
}

// The dragons come after the first line.
Task<> SelectDragon::Introduce() {
    const DRSettingDragonGuide& story = *DragonController::Next();
    co_await talk.Arrive();
    co_await talk.Say(story);
    talk.Pause();
    co_await EnterCards();
    int step = 1;
    while (const DRSettingDragonGuide* line = DragonController::Next(step++)) co_await talk.Say(*line);
    StoreNowOrLater([&story] { DragonController::Finish(story); });  // else a full disk would hold the player here
    allClose.Rest(1);  // it has come under the finger: one tap too many would leave
}

Task<> SelectDragon::EnterCards() {
    constexpr float Between = 0.12f, Seconds = 0.3f;
    float delay = 0;
    for (const Card& card : cards_) {
        DoDelay(delay += Between,
                [&card] { Tween::MoveAnchored(card.card, {}, Seconds).SetEase(engine::Ease::OutBack); });
    }
    co_await engine::Seconds(delay + Seconds);
}

void SelectDragon::Pick(int dragon) {
    flag = dragon;
    for (const Card& card : cards_) {
        const bool isPicked = card.dragon == dragon;
        card.inner.SetActive(isPicked);
        card.frame.SetActive(isPicked);
        Tween::KillOf(card.picture);
        card.picture.SetScale(1);
        if (isPicked) Tween::Scale(card.picture, 1.08f, 0.5f).SetLoops(-1);
    }
    confirmBtn.SetActive(dragon > 0);
    confirmGreyBtn.SetActive(dragon == 0);
}

void SelectDragon::Confirm() {
    const SelectDragonParam param = Param();
    const int before = DragonGuide::Get().SelectDragon;
    if (flag == 0 || (before > 0 && !param.IsChangeDragon)) return;
    if (flag != before) {
        const std::int64_t left = Dragon::ChooseDragon(flag);
        DragonController::Report("dragon_unlock", "dragon_unlock", 8, Dragon::Find(flag)->reported);
        if (param.ReSetDragonTalent) param.ReSetDragonTalent(flag, left);
    }
    Close("get");
}

}  // namespace
}  // namespace kelvrax
