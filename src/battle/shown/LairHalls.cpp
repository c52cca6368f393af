#include "battle/shown/LairHalls.h"

#include "battle/shown/ParallaxGround.h"
#include "engine/app/Scene.h"
#include "engine/ui/Markup.h"

namespace kelvrax {
namespace {

constexpr float HallsY = -2.8f, NearGround = -0.35f, NearGroundY = -10.9f;

const char* HallOf(std::size_t index, std::size_t all) {
    return index == 0 ? "LairHall1" : index + 1 < all ? "LairHall2" : "LairHall3";
}

}  // namespace

void ShowLairHalls(const std::vector<engine::Rect>& halls) {
    engine::Node& scene = engine::Scene::Root();
    engine::Node& lair = scene.NewChild("Halls");
    lair.SetSiblingIndex(2);  // over the scene's own ground, behind everybody
    lair.NewChild("Cave").Add<ParallaxGround>("bg.lair", 0.f);
    for (std::size_t i = 0; i < halls.size(); ++i)
        lair.Add(engine::Markup::Game().Make(HallOf(i, halls.size()))).SetPosition({halls[i].Center().x, HallsY});
    engine::Node& close = lair.NewChild("Ground");
    close.SetPosition({0, NearGroundY});
    close.Add<ParallaxGround>("strip.lair", NearGround);
}

}  // namespace kelvrax
