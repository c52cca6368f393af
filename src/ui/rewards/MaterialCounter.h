// A number on a screen that follows how much of a material the player has: a top bar names material and picture, the
// rest goes by itself. Rewards fly to it; what is still in the air isn't counted yet.
//   UI_NODE(MaterialCounter, txtGold);   void OnInit() override { txtGold.Count(EnumMaterial::gold, icon_jinbi); }
#pragma once

#include <cstdint>
#include <functional>

#include "engine/scene/Node.h"

namespace kelvrax {

class MaterialCounter final : public engine::Component {
public:
    static constexpr bool MadeByClass = true;

    using Balance = std::function<std::int64_t()>;  // of what is no ordinary material, such as a game's points
    void Count(int material, engine::Node& icon, Balance balance = {});
    void ShowInFull() { isInFull_ = true; }  // 12345, not 12.3k

    static engine::Ref<MaterialCounter> Find(int material);  // the one that came to be seen last

    engine::Vec2 Place() const;        // where things fly to, in pixels
    void Expect(std::int64_t amount);  // it is on its way; less than 0: no more
    void Arrive(std::int64_t amount);  // counted, and to be seen
    std::int64_t Seen() const;         // without what is on its way

    void OnEnable() override;
    void OnDisable() override;
    void OnUpdate(engine::FrameTime) override { Refresh(); }

private:
    void Refresh();

    int material_ = 0;
    engine::Ref<engine::Node> icon_;
    Balance balance_;
    std::int64_t expected_ = 0;
    std::optional<std::int64_t> shown_;
    bool isInFull_ = false;
};

}  // namespace kelvrax
