// Base of the forms that close a battle. What the layout holds appears bit by bit, the loot comes row by row, and then
// the player can leave. Times are thirtieths of a second from the opening.
//   class BossGameOverSuccess final : public ResultForm<ModeResult> {
//       void OnOpen() override {
//           Begin(EnumSound::tf_victory);
//           RevealInSteps(*this, {{2, "winObj"}, {60, "btnGet"}});
//           Run(ShowLoot(20, ToRewards(Param().level->Won())));
//       }
//   };
#pragma once

#include "data/player/rewards/RewardsDto.h"
#include "engine/ui/ScrollView.h"
#include "ui/Form.h"

namespace kelvrax {

class LevelControl;
enum class EnumSound;

class ResultView : public engine::UIForm {
protected:
    static constexpr float Frame = 1.f / 30;

    void Begin(EnumSound fanfare);  // the battle is over, and with it the speed that the player has chosen for it
    void CountUp(Label& label, std::int64_t to, float at);
    void Flash(std::string_view part, float at);  // a copy of what comes just then: it lights up and fades away
    // Ends when all is there. What came on top of the battle's own is marked, see RewardsDto::BonusReward.
    Task<> ShowLoot(float at, std::vector<RewardsDto> loot);

    UI_NODE(List<RewardsDto>, rewardList);
    UI_NODE(engine::ScrollView, scrollView);
    UI_NODE(Node, noLoot);
};

template <class P>
class ResultForm : public ResultView {
protected:
    const P& Param() const { return *GetUserData().template Get<P>(); }
    bool Takes(const UserData& data) const override { return data.Get<P>() != nullptr; }
};

void ShowTeam(View& result, const std::vector<int>& team);  // the layout's hero0, hero1 and hero2 are those who fought

// From any battle of the chapters to the home of the player's difficulty, which shows the world that was reached.
void LeaveForHome(int world, bool newWorld);

}  // namespace kelvrax
