// What a kill earns, be it coins, materials or equipment, pops up where the enemy fell: a picture and how much of it
// there is. Coins count once it is over.
//   ShowEntity<EntityDrop>(EnumEntity::DropSilver, EntityDataCoin{EntityData(place), 12, 0.3f, [this] { … }});
#pragma once

#include <functional>

#include "battle/entities/EntityLogicEx.h"
#include "battle/shown/FrameSteps.h"
#include "engine/text/Label.h"

namespace kelvrax {

struct EntityDataCoin : EntityData {
    EntityDataCoin(engine::Vec3 place, int count, float delay = 0, std::function<void()> done = {})
        : EntityData(place, {0.5f, 0.5f, 1}), CoinNum(count), DelayTime(delay), DoCallback(std::move(done)) {}

    int CoinNum;
    float DelayTime;                   // seconds until it shows
    std::function<void()> DoCallback;  // it is over
};

// What a boss drops flies to its place on the screen, and is gone there.
struct EntityDataBossDrop : EntityData {
    engine::Vec3 FlyEndPosition;
    std::function<void()> DoCallback;
};

class EntityDrop final : public EntityLogicEx {
public:
    void OnUpdate(engine::FrameTime frame) override;

protected:
    void OnShow() override;

private:
    static constexpr int Steps = 40;
    void FlyAway(const EntityDataBossDrop& drop);
    void Begin();
    void Step(int left);

    engine::Node& icon_ = Bind<engine::Node>("icon");
    engine::Label& count_ = Bind<engine::Label>("countText");
    const engine::Vec3 iconScale_ = icon_.Scale();
    FrameSteps steps_;
    float delay_ = 0;
    int left_ = 0;  // of its steps; 0: it flies
};

}  // namespace kelvrax
