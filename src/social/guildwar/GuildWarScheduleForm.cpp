// Who fights whom on the three days of a round.
#include "battle/duel/GuildWarPointUtil.h"
#include "engine/base/Log.h"
#include "framework/ServerTimeComponent.h"
#include "net/guild/GuildWarApi.h"
#include "ui/Form.h"
#include "ui/people/Faces.h"

namespace kelvrax {
namespace {

using Day = WarScheduleDayResp;
using Match = std::optional<WarScheduleMatchResp>;

// The form's data is the list of days. Buttons and panels are found by names put together from a
// day's number or a place, so those names must match the layout.
class GuildWarScheduleForm final : public Form<std::vector<Day>> {
    static constexpr int Days = 3;
    UI_NODE(Node, noOtherObj);

    void OnInit() override {
        for (int day = 1; day <= Days; ++day)
            Click(Bind<Button>(fmt::format("btnDay{}", day)), [this, day] { ShowDay(day); });
    }
    void OnOpen() override {
        const auto today =
            std::chrono::weekday(std::chrono::floor<std::chrono::days>(ServerTimeComponent::GetServerDate()));
        // weekNum is compared with the ISO number, in which Monday is 1 and Sunday 7, not 0.
        const auto now = std::ranges::find(Param(), static_cast<int>(today.iso_encoding()), &Day::weekNum);
        // The button's number is battleIndex, not the weekday. On a day without a battle the first
        // one is shown.
        ShowDay(now == Param().end() ? 1 : now->battleIndex);
    }

    void ShowDay(int number) {
        const auto day = std::ranges::find(Param(), number, &Day::battleIndex);
        // Returning before anything is switched leaves the day shown so far in place.
        if (day == Param().end()) return engine::Log::Error("服务端返回赛季计划异常");
        for (int i = 1; i <= Days; ++i) Bind<Node>(fmt::format("selectDay{}", i)).SetActive(i == number);
        // Without an opponent, the pairing that is told is the others'.
        const Match none;
        // On a bye day the own guild stands alone, and the attacker and defender of that day move
        // to the other place.
        if (day->byeDay)
            ShowMatch("Own", none, none, day->byeGuild, day->battleFlag);
        else
            ShowMatch("Own", day->attackerGuild, day->defenderGuild, none, day->battleFlag);
        // On other days the second place gets the other battle, or the guild with the bye if that
        // battle lacks a side.
        const bool isOther = day->byeDay
                                 ? ShowMatch("Other", day->attackerGuild, day->defenderGuild, none, day->battleFlag)
                                 : ShowMatch("Other", day->otherBattleAttackerGuild, day->otherBattleDefenderGuild,
                                             day->byeGuild, day->battleFlag);
        noOtherObj.SetActive(!isOther);
    }

    // Tells whether there was anything to show. A full pair goes before a lone guild; with
    // neither, both panels are hidden.
    bool ShowMatch(const std::string& place, const Match& a, const Match& b, const Match& alone, int state) {
        // State 0 hides the points behind "?". State 1 shows them without a winner, and only state
        // 2 lets winFlag mark one.
        constexpr int NotBegun = 0, Settled = 2;
        const bool fights = a && b;
        Bind<Node>("battlePanel" + place).SetActive(fights);
        Bind<Node>("byePanel" + place).SetActive(!fights && alone);
        const auto points = [state](const WarScheduleMatchResp& guild) {
            return state == NotBegun ? "?" : GuildWarPointUtil::Format(guild.warPoint);
        };
        if (fights) {
            ShowSide("A" + place, *a, points(*a), state == Settled && a->winFlag == 1);
            ShowSide("B" + place, *b, points(*b), state == Settled && b->winFlag == 1);
        } else if (alone) {
            // A guild without an opponent has no points to compare and can't be marked as the
            // winner.
            ShowSide("Bye" + place, *alone, "---", false);
        }
        return fights || alone;
    }
    void ShowSide(const std::string& side, const WarScheduleMatchResp& guild, const std::string& points, bool won) {
        ShowEmblem(Bind<Node>("emblem" + side), Find<Node>("design" + side), guild.guildLogo);
        ShowName(Bind<Label>("txtName" + side), guild.guildName);
        Bind<Label>("txtPoint" + side).SetText(points);
        Bind<Node>("winFlag" + side).SetActive(won);
    }
};
REGISTER_FORM(GuildWarScheduleForm);

}  // namespace
}  // namespace kelvrax
