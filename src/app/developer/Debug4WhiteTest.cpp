// The testers' panel, for accounts that the server lets in: goods, slimes, chapters, talents and the clock.
#include "app/developer/DeveloperPanel.h"
#include "battle/developer/ForcedAttack.h"
#include "data/player/MemberCoins.h"
#include "data/player/materials/MaterialDataManager.h"

namespace kelvrax {
namespace {

using namespace EnumMaterial;
// Input fields and the materials they stand for. OnInit builds the step from this list and Fill
// shows the present counts with it, so a new material needs only a line here and a field of that
// name in the form.
const std::vector<std::pair<std::string, int>> Materials{{"experienceShardInputField", UpgradeCrystal},
                                                         {"magicCrystalInputField", MagicCrystal},
                                                         {"heartOfCrystalInputField", HeartofCrystal},
                                                         {"bossTicketInputField", BossTicket},
                                                         {"weaponMaterialInput", WQMaterial},
                                                         {"armorMaterialInput", YFMaterial},
                                                         {"ornamentMaterialInput", SPMaterial},
                                                         {"helmentMaterialInput", TKMaterial},
                                                         {"windSlimeStoneInput", StoneWind},
                                                         {"fireSlimeStoneInput", StoneFire},
                                                         {"waterSlimeStoneInput", StoneWater},
                                                         {"earthSlimeStoneInput", StoneSoil},
                                                         {"specialSlimeStoneInput", StoneSpecial}};

// Each button is tied to the text of a step and to the fields that belong in it, one {} for each
// field and in the same order.
class Debug4WhiteTest final : public DeveloperPanel {
    void OnInit() override {
        Action goods{"btnSaveMaterial", "have "};
        for (const auto& [field, material] : Materials) {
            // The doubled braces leave a plain {} for the field's value. For materials 7 and 8 the
            // step would read "have 7&{}#8&{}". The '#' goes before all but the first, which is
            // recognised by fields still being empty, so the text has to be extended before the
            // field is added.
            goods.step += fmt::format("{}{}&{{}}", goods.fields.empty() ? "" : "#", material);
            goods.fields.push_back(field);
        }
        Add({std::move(goods),
             {"btnSaveCoinAndDiamond",
              fmt::format("have {}&{{}}#{}&{{}}", int{gold}, int{gem}),
              {"coinInputField", "diamondInputField"}},
             {"btnSaveChangeTalent", "force {} {}", {"attackSpeedInputField", "multiAttackTargetInputField"}},
             {"btnUpgradeAllTalent", "talents dragon"},
             {"btnReSetAllTalent", "untalented"},
             {"btnAddDate", "date now+{}d{}h{}m", {"daysInputField", "hoursInputField", "minutesInputField"}},
             {"unlockAllSlime", "slimes"},
             {"btnOpenRemoveAd", "adverts off"},
             {"btnCloseRemoveAd", "adverts on"},
             {"btnUnlockAllChapter", "chapters"}});
    }

    void Fill() override {
        // Zeros let a tester fill in just one of the three: a single day gives "date now+1d0h0m".
        for (const char* field : {"daysInputField", "hoursInputField", "minutesInputField"}) Set(field, 0);
        for (const auto& [field, material] : Materials) Set(field, MaterialDataManager::GetMaterialCount(material));
        Set("coinInputField", MemberDataManager::GetMemberCoin());
        Set("diamondInputField", MemberDataManager::GetMemberDiamond());
        const float speed = ForcedAttack::Speed(0);
        const int targets = ForcedAttack::Targets(0);
        // Without a forced value, that is at 0 or below, the field stays empty instead of showing
        // a number that isn't in force.
        Set("attackSpeedInputField", speed > 0 ? fmt::format("{}", speed) : "");
        Set("multiAttackTargetInputField", targets > 0 ? std::to_string(targets) : "");
    }
};
REGISTER_FORM(Debug4WhiteTest);

}  // namespace
}  // namespace kelvrax
