// A piece of another player's equipment: what it does, and the runes in it.
#include "data/player/equipment/EquipController.h"
#include "data/player/equipment/InscriptionController.h"
#include "data/player/equipment/InscriptionDataManager.h"
#include "engine/ui/PageTab.h"
#include "heroes/equipment/EquipAbout.h"
#include "heroes/equipment/EquipSkillInfo.h"
#include "heroes/runes/RuneDetailItem.h"
#include "ui/Form.h"
#include "ui/dialogs/UITip.h"
#include "ui/params/HeroParams.h"

namespace kelvrax {
namespace {

// Shows one piece from another player's profile on two tabs. The piece comes with the form's
// parameter, and OnOpen fills the description and the rune sockets from it, so choosing a tab
// loads nothing.
class LeaderboardEquipDetail final : public Form<EquipDetailOpenParam> {
    UI_NODE(engine::PageTab, btnEquip);
    UI_NODE(engine::PageTab, btnRune);
    UI_NODE(EquipSkillInfo, equipSkillInfo);
    UI_NODE(List<RuneSocketData>, runeSockets);

    void OnInit() override {
        btnRune.OnSelect([this] {
            // A locked rune tab explains itself and hands the selection back to the equipment tab.
            if (InscriptionController::Enabled()) return;
            ShowTip("Please Unlock Blacksmith in Slime Village First");
            btnEquip.Select();
        });
    }

    void OnOpen() override {
        const auto piece = Param().memberEquipDto();
        // Without a piece there is nothing to show, so the form closes before any part is filled.
        if (!piece) return Close("");
        btnEquip.Select();
        // Four sockets are shown even if all are empty.
        std::vector<RuneSocketData> sockets(4, {.IsAnothers = true});
        EquipMentItem::Runes runes;
        for (const MemberInscriptionDo& rune : Param().MemberInscriptions) {
            const auto known = InscriptionDataManager::ToMemberInscriptionDto(rune);
            // Runes that can't be converted are left out, as are ids outside 0 to 3: id 4 would
            // write past the list.
            if (!known || known->EquipSocketId < 0 || known->EquipSocketId >= std::ssize(sockets)) continue;
            runes.push_back(std::make_shared<MemberInscriptionDto>(*known));
            // The socket and the list given to ShowEquipOn share one object. If two runes name the
            // same socket, the later one is shown there.
            sockets[static_cast<std::size_t>(known->EquipSocketId)].Rune = runes.back();
        }
        ShowEquipOn(*this,
                    {.Equip = piece,
                     .SenceType = EquipSenceType::EquipDetail4LeaderBoardProfile,
                     .Level = true,
                     .CanClick = false,
                     .Runes = runes},
                    EquipController::FindOneEquip(*piece, piece->EquipLv));
        equipSkillInfo.Show(*piece);
        runeSockets.Show(sockets);
    }
};
REGISTER_FORM(LeaderboardEquipDetail);

}  // namespace
}  // namespace kelvrax
