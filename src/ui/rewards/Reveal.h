// What pop-ups with rewards have in common: how they arrive, and how their rewards go to the counters on the screen.
#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "data/player/rewards/RewardsDto.h"
#include "engine/app/UIForm.h"
#include "engine/ui/ScrollView.h"
#include "ui/params/RewardParams.h"

namespace kelvrax {

// The layout's <reveal tap="tabBtn" anim="bannerAnim" title1="title1" title2="title2">: its title drops in and flashes,
// the rewards follow, and then a tap anywhere closes it. The game's speed makes no difference.
struct RevealTimes {              // thirtieths of a second from now
    float rewards = 8, tap = 20;  // tap 0: the pop-up itself says when it may go
};
void Reveal(engine::View& popup, std::function<void()> showRewards, RevealTimes times = {});

// The same for pop-ups that build up in another way: hides these parts of the layout, and fades each in when it is due.
//   RevealInSteps(*this, {{.frames = 27, .id = "NewEquipment", .grows = true}, {43, "Title"}, {84, "", canClose}});
struct RevealStep {
    float frames;         // thirtieths of a second from now
    std::string_view id;  // empty: only `then` happens
    std::function<void()> then = {};
    bool grows = false;  // a picture: it swings beyond its size and back
};
void RevealInSteps(engine::View& popup, const std::vector<RevealStep>& steps);

// A grid with pad="14 14" gap="24", as wide as so many rewards ask for. Of more than four lines the rest scrolls in.
void FitToRewards(engine::ScrollView& scroll, engine::Node& grid, std::int64_t count);
void FitToRewards(engine::Node& grid, std::int64_t count);  // where nothing scrolls

// Where rewards start that leave a pop-up together: in a row around its middle.
class RewardRow {
public:
    RewardRow(const engine::View& popup, std::int64_t count);
    engine::Vec2 Next();  // pixels of the screen

private:
    engine::Vec2 next_;
};

// Those that a counter on the screen shows. Magic crystals are just there.
std::vector<RewardsDto> Countable(const std::vector<RewardsDto>& rewards);
void FlyToCounters(const std::vector<RewardsDto>& countable, RewardRow row, const std::function<void()>& arrived = {});

// Closes a pop-up that was opened with these: what follows is called, and the rewards leave for their counters.
void CloseAndFly(engine::UIForm& popup, CongratulateMoreParam param);

void CallSafely(const std::function<void()>& action);  // a fault in it is logged and stops nothing

}  // namespace kelvrax
