// The board of a puzzle with the pieces that lie on it and the places that wait for a certain one. Views of pieces have
// their corner where the first cell of their shape is.
//   grid.Show(puzzle, hidden);      grid.Preview(type, cell, fits);
#pragma once

#include "net/guild/GuildPuzzle.h"
#include "ui/ItemView.h"

namespace kelvrax {

using engine::Vec2;

struct PuzzleCube {
    int type = 0;
    PuzzleCell at{0, 0};
    std::string name;  // of who has laid it; empty: it isn't shown
    bool isLaid = true;
    bool isHidden = false;  // while it is in the player's hand
    float scale = 1;
    bool operator==(const PuzzleCube&) const = default;
};

class GalaPuzzleCubeItem final : public ItemView<PuzzleCube> {
public:
    static int IdOf(int type) { return 54049 + type; }

    Vec2 Corner() const;  // in the world, as the next one
    void PutCorner(Vec2 corner);

private:
    UI_NODE(Node, cube);
    UI_NODE(Node, disableGo);
    UI_NODE(Node, enableGo);
    UI_NODE(Node, ltNode);
    UI_NODE(Node, playerNameRoot);
    UI_NODE(Label, textName);

    void OnShow() override;
};

struct PuzzleCellLook {
    int initialType = 0;  // covered from the start, with that picture
    bool operator==(const PuzzleCellLook&) const = default;
};

class GalaPuzzleCell final : public ItemView<PuzzleCellLook> {
public:
    void SetPreview(bool fits);
    void ClearPreview();

private:
    UI_NODE(Node, enable);
    UI_NODE(Node, imgPiece);
    UI_NODE(Node, yellow);
    UI_NODE(Node, red);

    void OnShow() override;
};

class GalaPuzzleGrid final : public Panel {
public:
    static constexpr float CellStep = 153;

    void Show(const GalaPuzzleDto& puzzle, std::int64_t hidden = 0);  // that piece is in the player's hand
    void Preview(int type, const PuzzleCell& anchor, bool fits);
    void ClearPreview();

    Vec2 CornerOf(const PuzzleCell& cell) const;  // in the world
    PuzzleCell CellNear(Vec2 corner) const;       // a piece that hangs over the edge a little still counts

private:
    UI_NODE(List<PuzzleCellLook>, cellContainer);
    UI_NODE(Node, fragmentContainer);
    List<PuzzleCube>* cubes_[GalaPuzzleDto::Types] = {};

    void OnInit() override;
    GalaPuzzleCell* ViewOf(const PuzzleCell& cell) const;
};

}  // namespace kelvrax
