/*
 * Simulates the balls of the claw machine in a physics space built from the node's pieces. Each
 * step slides the boards, lets the space follow them, adds due split balls and then moves the
 * balls. The space reports back what a ball enters, which ends it, queues splits or calls the
 * owner, and how it moves, which frees stuck balls and removes stray ones. Each living ball has an
 * entry in balls_, and together with the queued splits these entries decide whether play goes on.
 */
#include "minigames/hunt/TreasureHuntField.h"

#include <algorithm>
#include <numbers>

#include "engine/draw/Painter.h"
#include "framework/RandomUtils.h"

namespace kelvrax {
namespace {

constexpr float Unit = 0.01f;  // of the screen, in the world

// "board3" is the fourth one; -1: it is none.
int BoardOf(const engine::Piece& piece) {
    return piece.kind.starts_with("board") ? piece.kind.back() - '0' : -1;
}

}  // namespace

// Needs a finished layout, because the pieces are read from the nodes here. Balls and splits go
// first, as they point into the space that is replaced.
void TreasureHuntField::Fill() {
    balls_.clear();
    splits_.clear();
    space_ = std::make_unique<engine::Space>(engine::Pieces(GetNode()), engine::Space::Rules{.isCrowd = true});
    space_->onEnter = [this](Ball& ball, const Piece& zone) { Enter(ball, zone); };
    space_->onMove = [this](Ball& ball, float seconds) { Watch(ball, seconds); };
    const engine::Rect rect = GetNode().LocalRect();
    bounds_ = {rect.x * Unit, rect.y * Unit, rect.w * Unit, rect.h * Unit};
    left_ = bounds_.x;
    right_ = bounds_.Right();
    for (const Piece& piece : space_->All()) {
        const auto& [middle, half, radius, angle] = piece.outline;
        if (piece.kind == "dropGate") gate_ = middle.y;
        // The inner edge of a wall counts: one with its middle at -3 and a half width of 0.2 sets
        // the left limit to -2.8, unless the bounds are already narrower.
        if (piece.kind == "border" && middle.x < bounds_.Center().x) left_ = std::max(left_, middle.x + half.x);
        if (piece.kind == "border" && middle.x > bounds_.Center().x) right_ = std::min(right_, middle.x - half.x);
    }
    // Only a direction still at 0 is set, so boards keep their way when the field is filled again.
    for (std::size_t i = 0; i < directions_.size(); ++i)
        if (directions_[i] == 0) directions_[i] = config_.boards[i].initialMoveDirection < 0 ? -1 : 1;
    picture_ = engine::Sprites::Find("item.50163");
}

void TreasureHuntField::Drop(Vec2 place) {
    Add((GetNode().WorldMatrix().Inverse() * place) * Unit, {});
}

// Every ball is entered into balls_ here. Its start counts as its last stable position, from which
// Watch measures.
engine::Ball& TreasureHuntField::Add(Vec2 position, Vec2 velocity, std::vector<const Piece*> met) {
    Ball& ball = space_->Add(
        {
            .radius = config_.colliderRadius,
            .mass = config_.ballMass,
            .surface = {.friction = 0.1f, .bounce = 0.2f},
            .gravity = config_.launchGravityScale,
            .drag = config_.linearDamping,
            .spinDrag = config_.angularDamping,
        },
        position);
    ball.SetVelocity(velocity);
    balls_[&ball] = {.met = std::move(met), .lastStablePosition = position};
    return ball;
}

// After this the ball must not be looked up with balls_[], which would create a new entry and keep
// IsPlaying true. That is why callers return at once.
void TreasureHuntField::End(Ball& ball) {
    balls_.erase(&ball);
    ball.End();
}

// Follow must come after the boards have moved and before split balls are placed, so that both the
// space and the new balls use the boards' new places.
void TreasureHuntField::OnPhysics(float seconds) {
    if (!space_) return;
    SlideBoards(seconds);
    space_->Follow(GetNode());
    AddSplitBalls(seconds);
    if (!balls_.empty()) space_->Step(seconds);
}

// ---- what balls meet

void TreasureHuntField::Enter(Ball& ball, const Piece& zone) {
    if (zone.kind == "conveyor") return End(ball);
    std::vector<const Piece*>& met = balls_[&ball].met;
    // A ball that touches a zone again is ignored here, so one prize takes at most one hit from
    // it.
    if (std::ranges::count(met, &zone) > 0) return;
    met.push_back(&zone);
    if (zone.kind == "dropGate" && onGate) onGate();
    if (zone.kind == "prize" && onPrize && zone.area) onPrize(zone.area->GetNode());
    const int board = BoardOf(zone);
    if (board < 0) return;
    // The ball itself counts: a multiplier of 3 adds 2. They are only queued, and join before a
    // later step instead of in the middle of this one.
    const int extra = config_.boards[board].multiplier - 1;
    if (extra > 0) splits_.push_back({&zone, ball, ball.Velocity(), extra, 0, config_.splitSpawnInterval});
    if (onBoard) onBoard(board);
}

void TreasureHuntField::AddSplitBalls(float seconds) {
    for (Split& split : splits_) {
        split.wait -= seconds;
        // A long frame catches up: with an interval of 0.05 and a step of 0.12, the wait goes from
        // 0.05 to -0.07, and two balls are added before it is positive at 0.03.
        for (; split.wait <= 0 && split.added < split.extra; split.wait += config_.splitSpawnInterval)
            AddSplitBall(split);
    }
    std::erase_if(splits_, [](const Split& split) { return split.added == split.extra; });
}

// They leave the board a little below its middle, spread like a fan, and have met whatever their source has by then.
void TreasureHuntField::AddSplitBall(Split& split) {
    const float spread = config_.splitHorizontalSpread, side = config_.splitSideVelocitySpread;
    const float offset = SplitOffset(split.added++, split.extra);
    const engine::Outline& board = split.board->outline;
    // Where the source is gone, only the board itself counts as met; without it, the new ball
    // would split there again.
    std::vector<const Piece*> met{split.board};
    if (split.source) met = balls_[split.source.Get()].met;
    // The gate is forgotten, so each new ball can set it off, even if its source has passed it.
    std::erase_if(met, [](const Piece* piece) { return piece->kind == "dropGate"; });
    Add({board.middle.x + offset, board.middle.y - board.half.y / 2},
        {split.velocity.x + offset / spread * side + RandomUtils::Range(-side / 4, side / 4), split.velocity.y},
        std::move(met));
    if (onBoard) onBoard(BoardOf(*split.board));
}

// Four balls get -1, -1/3, 1/3 and 1 times the spread, each shifted by up to 0.15 of it. A single
// ball lands anywhere in the spread, which also avoids dividing by zero.
float TreasureHuntField::SplitOffset(int index, int extra) const {
    const float spread = config_.splitHorizontalSpread;
    if (extra <= 1) return RandomUtils::Range(-spread, spread);
    const float share = static_cast<float>(index) / static_cast<float>(extra - 1);
    return (share * 2 - 1) * spread + RandomUtils::Range(-0.15f * spread, 0.15f * spread);
}

// ---- balls that go astray

void TreasureHuntField::Watch(Ball& ball, float seconds) {
    const Vec2 place = ball.Position();
    if (ball.Seconds() >= config_.maxActiveBallSeconds || IsOutside(place)) return End(ball);
    Flight& flight = balls_[&ball];
    const bool isStill = ball.Velocity().Length() < config_.stuckSpeedThreshold && place.y >= gate_ &&
                         (place - flight.lastStablePosition).Length() <= config_.stuckPositionEpsilon;
    const std::vector<Vec2> normals = isStill ? ball.Normals() : std::vector<Vec2>();
    if (!isStill || static_cast<int>(normals.size()) < config_.stuckMinSolidContacts) {
        flight.stuckSeconds = 0;
        flight.lastStablePosition = place;
        return;
    }
    flight.stuckSeconds += seconds;
    if (flight.stuckSeconds < config_.stuckSeconds) return;
    // The count restarts, so a ball that stays stuck gets its next push after another full wait.
    flight.stuckSeconds = 0;
    Nudge(ball, normals);
}

bool TreasureHuntField::IsOutside(Vec2 position) const {
    const float pad = config_.playBoundsExtraPadding;
    return position.x < bounds_.x - pad || position.x > bounds_.Right() + pad || position.y > bounds_.Top() + pad ||
           position.y < bounds_.y - config_.extraBottomCullPadding;
}

// Adds up the contact normals to push away from what holds the ball. Between two walls, (1, 0) and
// (-1, 0) cancel out and the way is straight up. The upward bias is added before the second
// normalizing, so it changes the direction but not the strength.
void TreasureHuntField::Nudge(Ball& ball, const std::vector<Vec2>& normals) const {
    const auto normalized = [](Vec2 way) { return way.Length() > 0.01f ? way * (1 / way.Length()) : Vec2{0, 1}; };
    Vec2 way;
    for (const Vec2 normal : normals) way = way + normal;
    way = normalized(way) + Vec2{0, config_.stuckUpwardBias};
    ball.Push(normalized(way) * config_.stuckNudgeImpulse);
}

// ---- boards

void TreasureHuntField::SlideBoards(float seconds) {
    for (const Piece& piece : space_->All()) {
        const int index = BoardOf(piece);
        if (index < 0 || !piece.area || !config_.boards[index].canMove) continue;
        int& direction = directions_[index];
        const float half = piece.outline.half.x, from = piece.outline.middle.x;
        float to = from + seconds * config_.boards[index].moveSpeed * static_cast<float>(direction);
        // The board's edge, not its middle, stops at the wall: with a left limit of -2.8 and a
        // half width of 0.5, the middle turns at -2.3.
        if (to <= left_ + half) {
            direction = 1;
            to = left_ + half;
        } else if (to >= right_ - half) {
            direction = -1;
            to = right_ - half;
        }
        // The parent is moved by the difference, turned back into layout units: 0.02 becomes 2.
        // The outline itself changes only when the space follows.
        piece.area->GetNode().Parent()->GetFrame()->anchored.x += (to - from) / Unit;
    }
}

// ---- what is seen

void TreasureHuntField::OnPaint(engine::Painter& painter) {
    // Stays in force until OnPainted pops it, which it does even when there is no space or
    // picture.
    painter.PushClip(GetNode().LocalRect());
}

void TreasureHuntField::OnPainted(engine::Painter& painter) {
    const float radius = config_.colliderRadius / Unit;
    if (space_ && picture_) {
        for (const engine::Ref<Ball>& ball : space_->Balls()) {
            const Vec2 at = ball->Position() * (1 / Unit);
            const float angle = ball->Angle() * std::numbers::pi_v<float> / 180;
            const float cosine = std::cos(angle) * radius, sine = std::sin(angle) * radius;
            // Turns and scales in one matrix, so the square from -1 to 1 becomes a ball of the
            // right radius around its place.
            painter.PushMatrix({cosine, sine, -sine, cosine, at.x, at.y});
            painter.Picture(*picture_, {-1, -1, 2, 2});
            painter.PopMatrix();
        }
    }
    painter.PopClip();
}

}  // namespace kelvrax
