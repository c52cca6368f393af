// The balls in the claw machine, from the claw to the conveyor that takes them away. A board makes several of one, and
// each of them meets every board, prize and gate only once. All are painted at one go, so that a thousand cost little.
//     field.onPrize = [](Node& zone) { … };      also onBoard and onGate
//     field.Fill();                              with the boards and prizes that lie there now
//     field.Drop(place);                         a ball; place is a point of the screen
//     if (!field.IsPlaying()) …                  all are gone
#pragma once

#include <functional>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/physics/Space.h"
#include "minigames/hunt/TreasureHuntPlayConfig.h"

namespace kelvrax {

class TreasureHuntField final : public engine::Component {
public:
    static constexpr bool MadeByClass = true;

    void Fill();
    void Drop(engine::Vec2 place);
    bool IsPlaying() const { return !balls_.empty() || !splits_.empty(); }
    int Balls() const { return static_cast<int>(balls_.size()); }
    const TreasureHuntPlayConfig& Config() const { return config_; }

    std::function<void(int board)> onBoard;  // a ball has met it, or came out of it
    std::function<void()> onGate;
    std::function<void(engine::Node& zone)> onPrize;

    void OnPhysics(float seconds) override;

private:
    using Ball = engine::Ball;
    using Piece = engine::Piece;
    using Vec2 = engine::Vec2;

    struct Flight {
        std::vector<const Piece*> met;
        float stuckSeconds = 0;
        Vec2 lastStablePosition;
    };
    struct Split {  // a board that still adds balls
        const Piece* board;
        engine::Ref<Ball> source;
        Vec2 velocity;
        int extra, added = 0;
        float wait;
    };

    void OnPaint(engine::Painter& painter) override;
    void OnPainted(engine::Painter& painter) override;

    Ball& Add(Vec2 position, Vec2 velocity, std::vector<const Piece*> met = {});
    void End(Ball& ball);
    void Enter(Ball& ball, const Piece& zone);
    void AddSplitBalls(float seconds);
    void AddSplitBall(Split& split);
    float SplitOffset(int index, int extra) const;

    void Watch(Ball& ball, float seconds);
    bool IsOutside(Vec2 position) const;
    void Nudge(Ball& ball, const std::vector<Vec2>& normals) const;
    void SlideBoards(float seconds);

    const TreasureHuntPlayConfig config_;
    std::unique_ptr<engine::Space> space_;
    std::unordered_map<const Ball*, Flight> balls_;
    std::vector<Split> splits_;
    std::array<int, 5> directions_{};  // of the boards
    engine::Rect bounds_;
    float gate_ = 0, left_ = 0, right_ = 0;  // its height; the inner sides of the walls
    const engine::Sprite* picture_ = nullptr;
};

}  // namespace kelvrax
