// The developers' panel: the clock, quests, the dragons, skins, the country, and what can begin anew.
#include "app/developer/DeveloperPanel.h"
#include "battle/developer/DamageNumbers.h"
#include "battle/shown/DamageTips.h"
#include "data/player/MemberInfo.h"
#include "framework/ServerTimeComponent.h"
#include "heroes/talents/DragonController.h"
#include "ui/OpenUIForm.h"

namespace kelvrax {
namespace {

// Most buttons are tied to the text of a step, whose placeholders take the fields in the order
// given. The five buttons below the list open other forms instead and go past Add.
class DebugTest final : public DeveloperPanel {
    UI_NODE(Label, textTime);

    void OnInit() override {
        // btnAddDate stands here twice on purpose: Add gathers both, and one press does them in
        // this order. With an empty number field and 1, 2 and 0 in the others, it does hits 3 and
        // then date now+1d2h0m. An empty CountryCode is sent as an empty code, not as 0.
        Add({{"upAllTalentsBtn", "talents"},
             {"btnAddDate", "hits {}", {"damageTipNumField"}, "3"},
             {"btnAddDate", "date now+{}d{}h{}m", {"daysInputField", "hoursInputField", "minutesInputField"}},
             {"btnAddQuest",
              "quests {} {} {} {} {} {} {}",
              {"enemyNumInputField", "talentsUpInputField", "waveInputField", "bossNumInputField",
               "bossTZNumInputField", "mythNumInputField", "epicNumInputField"}},
             {"dragonKill", "hunt {} {}", {"killFashi", "killMoxiang"}},
             {"ReSetSlimeTown", "reset town"},
             {"RefundList", "refunds"},
             {"reDragon", "reset dragon"},
             {"reTask", "reset week"},
             {"btnResetActivities", "reset gifts"},
             {"SaveCountry", "country {}", {"CountryCode"}, ""},
             {"btnAddSkin", "skin {} {}", {"textTowerId", "textChoiceSkinId"}}});
        for (const auto& [button, form] : {std::pair{"btnTalentTest", EnumUIForm::TalentTest},
                                           {"btnOtherTest", EnumUIForm::OtherAttributeTest},
                                           {"btnEnemyTest", EnumUIForm::EnemyAttributeTest},
                                           {"btnBuffTest", EnumUIForm::PermanentBuffTest},
                                           {"btnSetTest", EnumUIForm::EquipParmTest}})
            Click(Bind<Button>(button), [form] { OpenUIForm(form); });
    }

    // The amounts go back to 0 after a press that succeeded, so a second press does not give the
    // same again: quests skips counts below 1, and skin does nothing for 0 0.
    void Fill() override {
        for (const char* field : {"daysInputField", "hoursInputField", "minutesInputField", "enemyNumInputField",
                                  "talentsUpInputField", "waveInputField", "bossNumInputField", "bossTZNumInputField",
                                  "mythNumInputField", "epicNumInputField", "textTowerId", "textChoiceSkinId"})
            Set(field, 0);
        // While no number is forced, the field shows the usual limit, MaxDamageTipNum, rather than
        // 0.
        Set("damageTipNumField", DamageNumbers::most > 0 ? DamageNumbers::most : DamageTips::MaxDamageTipNum);
        // These two show what is in force, so pressing dragonKill without typing leaves both as
        // they are.
        Set("killFashi", DragonController::killFaShi);
        Set("killMoxiang", DragonController::killShixiang);
        Set("CountryCode", MemberInfo::Get().CountryCode);
        // Written only when Fill runs, so the time stands still between opening and the next
        // action.
        textTime.SetText(fmt::format("ServerTime: {} / {}", ServerTimeComponent::GetServerTimeStr(),
                                     static_cast<std::int64_t>(ServerTimeComponent::GetServerTimeTotalSeconds())));
    }
};
REGISTER_FORM(DebugTest);

}  // namespace
}  // namespace kelvrax
