// The expedition card: more and faster expeditions for 30 days. What it brings are rows of the table of privileges.
#include "commerce/cards/BoosterStoreItem.h"
#include "data/EnumMaterial.h"
#include "data/player/offers/MonthlyCards.h"
#include "data/player/store/PrivilegeCard.h"
#include "engine/app/Events.h"
#include "framework/events/ModeEvents.h"
#include "store/SellCard.h"
#include "town/expedition/SlimeExpeditionController.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

// Describes the card to PrivilegeCard: its offer in the store, the material that stands for it,
// the names it is known by and how many days it runs. What is special to expeditions is only what
// happens in Changed().
class ExpeditionCard final : public PrivilegeCard {
public:
    ExpeditionCard()
        : PrivilegeCard({.store = EnumStore::SlimeExpeditionMonthlyCard,
                         .material = EnumMaterial::SlimeExpeditionPrivilegeCard,
                         .code = "slimeExpeditionPrivilegeCard",
                         .screen = "slime_expedition_window",
                         .item = "slime_expedition_privilege_card"},
                        ExpeditionCardDays) {}

private:
    // The expeditions are brought up to date first, and the event goes out only after the commit,
    // so that forms which redraw on it read what has been stored.
    void Changed() const override {
        SlimeExpeditionController::CheckAndResetSlimeExpedition();
        DBComponent::AfterCommit([] { engine::Fire(SlimeExpeditionChangeArgs{}); });
    }
};
// The one card of this kind; the form below asks it whether it runs and until when.
const ExpeditionCard card;
REGISTER_CARD(SlimeExpeditionMonthlyCard);

// Shows how long the card still runs, and a way to get the privilege for those who lack it. It
// redraws when opened and on each SlimeExpeditionChangeArgs, which the card fires from Changed().
class ExpeditionPrivilegeCard final : public Form<> {
    UI_NODE(TimerWrapper, monthCardTextTimerWrapper);
    UI_NODE(Node, buyButton);
    UI_NODE(Button, goUnlockBtn);

    void OnInit() override {
        Click(goUnlockBtn, [this] {
            Close();
            OpenUIForm(EnumUIForm::ExpeditionMonthlyCardCNS);
        });
    }
    void OnOpen() override {
        buyButton.SetActive(false);  // it comes with offers and by mail
        Refresh();
        On<SlimeExpeditionChangeArgs>([this](const auto&) { Refresh(); });
    }
    void Refresh() {
        // The button goes by the privilege and the clock by this card alone, so they are asked
        // separately: a player can have the privilege while the card doesn't run, and then sees
        // neither.
        goUnlockBtn.GetNode().SetActive(!MemberDataManager::HasExpeditionPrivilege());
        // No end time while the card doesn't run, so that none of an earlier run stays on the
        // clock.
        if (!card.Runs()) return monthCardTextTimerWrapper.SetEndAt(std::nullopt);
        monthCardTextTimerWrapper.SetEndAt(
            card.ExpiresAt(), [] { return false; }, TimerWrapper::ClockFormat);
    }
};
REGISTER_FORM(ExpeditionPrivilegeCard);

// The super monthly card by itself, for whoever lacks what it brings.
class ExpeditionMonthlyCard final : public Form<> {
    UI_NODE(List<BoosterStoreData>, _monthlyCardUI);

    void OnOpen() override {
        _monthlyCardUI.Show(std::vector{BoosterStoreData{GetData<DataStore>().GetData(EnumStore::SuperMonthlyCard)}});
    }
};
REGISTER_FORM(ExpeditionMonthlyCard);

}  // namespace
}  // namespace kelvrax
