/*
 * Picks the forms and the texts that belong to a summon event, and switches a form between its
 * open and finished state. Christmas is told from the rest twice: by the event object in
 * SummonForms::Of and by the row's name in SummonForm::Summon.
 */
#include "events/summon/SummonForm.h"

#include "ui/dialogs/UITip.h"

namespace kelvrax {

const SummonForms& SummonForms::Of(const SummonEvent& event) {
    static constexpr SummonForms christmas{EnumUIForm::ChristmasHome,
                                           EnumUIForm::ChristmasTask,
                                           EnumUIForm::ChristmasShop,
                                           EnumUIForm::ChristmasPass,
                                           EnumUIForm::ChristmasPack,
                                           EnumUIForm::ChristmasRules,
                                           EnumUIForm::ChristmasShopExchangeConfirm2,
                                           "Zadovod Ovuzereve"};
    static constexpr SummonForms relics{EnumUIForm::SummonHome,
                                        EnumUIForm::RelicTask,
                                        EnumUIForm::RelicShop,
                                        EnumUIForm::RelicPass,
                                        EnumUIForm::RelicPack,
                                        EnumUIForm::RelicRules,
                                        EnumUIForm::RelicExchangeConfirm,
                                        "Ridezudud Uvudavivo"};
    // Compares addresses, not contents: a copy of SummonEvent::Christmas would get the relic
    // forms. Both sets are static, so the reference stays valid.
    return &event == &SummonEvent::Christmas ? christmas : relics;
}

void SummonForms::TellClosed(std::string_view what) const {
    ShowTip(fmt::format("{} is finished! {}", name, what));
}

const SummonEvent& SummonForm::Summon() const {
    // A row whose name doesn't begin with Christmas counts as Relics, so a further event needs its
    // own case here and in Of.
    return Row().name.starts_with("Christmas") ? SummonEvent::Christmas : SummonEvent::Relics;
}

void SummonForm::ShowOpenTime() {
    Bind<Node>("timeNode").SetActive(IsOpen());
    Bind<Node>("finishNode").SetActive(!IsOpen());
}

}  // namespace kelvrax
