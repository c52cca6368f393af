// How much a slime strengthens all of the player's slimes, on its own page. A tap tells what all give together.
#include "data/player/slimes/SlimeStars.h"
#include "framework/events/HeroEvents.h"
#include "framework/text/NumberUtil.h"
#include "heroes/slimes/SlimePanel.h"
#include "ui/ItemView.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

class SlimeBonus final : public ItemView<SlimeOnPanel> {
    UI_NODE(Button, bonusBtn);
    UI_NODE(Label, bonusText);

    void OnInit() override {
        Click(bonusBtn, [] {
            const std::array all{NumberUtil::formatPercentTwo(SlimeBonusController::GetAllSlimeBonus())};
            const std::string text = Texts::Fill(Texts::Get("slime.bonus.all"), all);
            OpenUIForm(EnumUIForm::UITip, UITipPro{.Content = text, .Time = 1, .IsText = true});
        });
    }
    void OnShow() override {
        Refresh();
        On<TowerChangedEventArgs>([this](const TowerChangedEventArgs&) { Refresh(); });
    }
    void Refresh() {
        const double bonus = Data().CanGrow() ? SlimeBonusController::GetSlimeBonus(Data().slime.TowerId) : 0;
        bonusBtn.GetNode().SetActive(bonus > 0);
        bonusText.SetText("+" + NumberUtil::formatPercentTwo(bonus));
    }
};
REGISTER_ITEM(SlimeBonus);

}  // namespace
}  // namespace kelvrax
