// The board of a puzzle, and below it the pieces that the player or the guild has. The player drags them onto the
// board, over it and back.
//   UI_NODE(PuzzleTable, table);      table.Show(puzzle);
#pragma once

#include "engine/ui/PointerTarget.h"
#include "events/puzzle/GalaPuzzleGrid.h"

namespace kelvrax {

struct PuzzleFragments {  // of one type
    int type = 1, count = 0;
    bool operator==(const PuzzleFragments&) const = default;
};

class PuzzleTable final : public Panel {
public:
    using PointerEvent = engine::PointerEvent;

    void Show(const GalaPuzzleDto& puzzle);  // as it is now: when others have changed it, a piece leaves the hand
    bool IsHolding() const { return held_.has_value(); }
    std::function<void()> onLetGo;  // after each drag, however it ended

    // What a finger does that began on a piece below the board.
    void LiftFragment(int type, const PointerEvent& finger);
    void Follow(const PointerEvent& finger);
    void Drop(const PointerEvent& finger);

private:
    struct Piece {  // in the player's hand
        int type = 0;
        std::int64_t id = 0;  // 0: it didn't lie on the board
        PuzzleCell from;
        Vec2 start;  // of its corner, in the world
        Vec2 grip;   // from the finger to there
    };

    UI_NODE(GalaPuzzleGrid, grid);
    UI_NODE(Node, backpackDropArea);
    UI_NODE(Button, btnTabPersonal);
    UI_NODE(Button, btnTabGuild);
    UI_NODE(Node, tabPersonalOn);
    UI_NODE(Node, tabGuildOn);
    UI_NODE(List<PuzzleFragments>, fragmentItems);
    UI_NODE(Node, dragLayer);

    void OnInit() override;
    void OnShow() override;

    void SetTabState(bool isGuild);
    void RefreshBackpack();
    void ShowFragments();
    int CountOf(int type) const;

    const GalaPuzzleDto* Puzzle() const;
    bool MayLift() const;
    void LiftFromBoard(const PointerEvent& finger);
    void Lift(Piece piece, const std::string& name);
    Vec2 ToWorld(const PointerEvent& finger) const;
    bool IsOverBackpack(const PointerEvent& finger) const;

    bool MayMove(bool isPutAway) const;
    bool IsTooSoon() const;
    Task<> Settle(bool isPutAway);
    Task<int> Move(bool isPutAway);  // the server's code
    void Refused(int code) const;
    Task<> Slide(Vec2 corner, float seconds);

    std::int64_t puzzle_ = 0;
    std::vector<std::int64_t> cells_;  // as they were shown
    bool isGuildTabSelected_ = false;
    std::optional<Piece> held_;
    Ref<GalaPuzzleCubeItem> cube_;
    PuzzleCell hover_;         // where it would lie
    bool isSettling_ = false;  // it was dropped
    double lastDrop_ = 0;      // in real seconds
};

}  // namespace kelvrax
