// Asks the player how they like the game: one star, five, or not now.
#include "data/player/MemberInfo.h"
#include "framework/AppMetricaUtility.h"
#include "ui/Form.h"

namespace kelvrax {
namespace {

constexpr int NotAnswered = -1;  // in place of the stars

class GoodReputation final : public Form<> {
    UI_NODE(Button, btnStar1);
    UI_NODE(Button, btnStar5);

    void OnInit() override {
        Click(btnStar1, [this] {
            Answer(1);
            Refuse();
        });
        Click(btnStar5, [this] {
            Answer(5);
            Close("get");
        });
    }
    void OnOpen() override { Answer(NotAnswered); }
    void OnCloseClick() override { Refuse(); }

    static void Answer(int stars) {
        MemberInfo::Change([stars](MemberInfoDto& member) { member.EvaluateNew = stars; });
    }
    void Refuse() {
        ReportEvent("rate_us", {{"rate_result", 0}, {"show_reason", "new_player"}});
        Close();
    }
};
REGISTER_FORM(GoodReputation);

}  // namespace
}  // namespace kelvrax
