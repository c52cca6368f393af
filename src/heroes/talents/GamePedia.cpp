// The book of talents: what each of the player's does, those for fighting first.
#include "data/player/talents/TalentController.h"
#include "ui/Form.h"

namespace kelvrax {
namespace {

constexpr std::string_view Categories[] = {"FIGHT", "SUBSIST", "INCOME", "ALLIANCE"};  // others after them

bool Listed(const MemberTalentDto& talent) {
    const int show = talent.Talent->ShowType;
    return show != 2 && (show != 1 || talent.attribute > 0);
}

class GamePedia final : public Form<> {
    UI_NODE(ViewAreaLoadGrid<MemberTalentDto>, content);

    void OnOpen() override {
        std::vector<MemberTalentDto> talents = TalentController::GetMemberTalentDtos();
        std::erase_if(talents, [](const MemberTalentDto& talent) { return !Listed(talent); });
        std::ranges::stable_sort(talents, {}, [](const MemberTalentDto& talent) {
            return std::ranges::find(Categories, talent.Talent->TalentCategory);
        });
        content.SetData(std::move(talents), true);
    }
};
REGISTER_FORM(GamePedia);

}  // namespace
}  // namespace kelvrax
