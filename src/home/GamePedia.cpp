// The book of talents: what each of the player's does, those for fighting first.
#include "data/player/talents/TalentDtos.h"
#include "data/player/talents/Talents.h"
#include "data/tables/heroes/DataTalents.h"
#include "heroes/talents/TalentController.h"
#include "ui/Form.h"

namespace kelvrax {
namespace {

constexpr std::string_view Categories[] = {"FIGHT", "SUBSIST", "INCOME", "ALLIANCE"};  // others after them

// ShowType 2 is never listed, 1 only with an attribute above 0, and any other value always.
bool Listed(const MemberTalentDto& talent) {
    const int show = talent.Talent->ShowType;
    return show != 2 && (show != 1 || talent.attribute > 0);
}

// Fills the grid on opening. Talents without a table row are dropped before the sort, so its key
// can read the row unchecked.
class GamePedia final : public Form<> {
    UI_NODE(ViewAreaLoadGrid<MemberTalentDto>, content);

    void OnOpen() override {
        const MemberFortressDto worth = TalentController::GetMemberFortressDto();
        std::vector<MemberTalentDto> talents;
        for (const auto& [id, owned] : MemberDataManager::Talents::All()) {
            MemberTalentDto talent;
            talent.Talent = GetData<DataTalents>().GetTalentsInfoById(owned.TalentId);
            if (!talent.Talent) continue;  // of another version
            talent.talentLv = owned.TalentLevel;
            // Has to be set before Listed, which reads it.
            talent.attribute = worth.GetAttrByTalentId(owned.TalentId);
            if (Listed(talent)) talents.push_back(talent);
        }
        // Compares the place in Categories first, then Sequence: FIGHT with 9 comes before SUBSIST
        // with 1. A category that isn't found gives the end of the array and so sorts last.
        // Talents with equal keys have no fixed order.
        std::ranges::sort(talents, {}, [](const MemberTalentDto& talent) {
            return std::pair(std::ranges::find(Categories, talent.Talent->TalentCategory), talent.Talent->Sequence);
        });
        content.SetData(std::move(talents), true);
    }
};
REGISTER_FORM(GamePedia);

}  // namespace
}  // namespace kelvrax
