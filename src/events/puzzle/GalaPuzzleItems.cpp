/*
 * Defines the small views around the board: the pieces that the player can drag, the count of each
 * kind and the stars of the chest. Only the first takes touches, and it passes them on to its
 * PuzzleTable, which does the lifting, following and dropping.
 */
#include "events/puzzle/GalaPuzzleItems.h"

#include "events/gala/GalaI18n.h"
#include "events/puzzle/GalaPuzzleController.h"
#include "events/puzzle/GalaPuzzleGrid.h"
#include "events/puzzle/PuzzleTable.h"

namespace kelvrax {
namespace {

std::string PictureOf(int type) {
    return fmt::format("item.{}", GalaPuzzleController::GetFragmentMaterialId(type));
}

class GalaPuzzleFragmentItem final : public ItemView<PuzzleFragments> {
    UI_NODE(Node, fragment);
    UI_NODE(Node, shape);
    UI_NODE(Label, countText);
    UI_NODE(Node, grayOverlay);

    void OnInit() override {
        // The drawn shape lies inside the item and must not catch the finger meant for fragment.
        shape.SetTouchable(false);
        auto& touch = fragment.GetOrAdd<engine::PointerEvents>();
        // The kind is read when the finger comes down, not when the handler is set, so a view that
        // shows another kind by then lifts the right one.
        touch.down = [this](const engine::PointerEvent& finger) { Table().LiftFragment(Data().type, finger); };
        touch.drag = [this](const engine::PointerEvent& finger) {
            if (Shown()) Table().Follow(finger);  // else others have taken its place under the finger
        };
        touch.up = [this](const engine::PointerEvent& finger) {
            // As with dragging, a view that is no longer shown drops nothing.
            if (Shown()) Table().Drop(finger);
        };
    }
    void OnShow() override {
        constexpr float Small = 0.21f;  // the longest piece fits
        ShowItem<GalaPuzzleCubeItem>(GalaPuzzleCubeItem::IdOf(Data().type), shape,
                                     PuzzleCube{.type = Data().type, .scale = Small});
        countText.SetText(std::to_string(Data().count));
        // A kind with no pieces left stays in view, greyed.
        grayOverlay.SetActive(Data().count < 1);
    }
    PuzzleTable& Table() const { return Owner<PuzzleTable>(); }
};
REGISTER_ITEM(GalaPuzzleFragmentItem);

class GalaPuzzleTypeItem final : public ItemView<PuzzleTypeCount> {
    UI_NODE(Node, imgIcon);
    UI_NODE(Label, countText);

    void OnShow() override {
        Markup::Set(imgIcon, "src", PictureOf(Data().type));
        countText.SetText(GalaI18n::FormatTypeCount(Data().placed, Data().required));
    }
};
REGISTER_ITEM(GalaPuzzleTypeItem);

class GalaPuzzleStarBox final : public ItemView<StarBox> {
    void OnShow() override {
        // Runs until a starNodes number isn't found, so the layout sets how many there are, and
        // they must be numbered from 0 without a gap. With 2 stars, nodes 0 and 1 light up and the
        // rest go dark.
        for (int star = 0; Node* node = Find<Node>(fmt::format("starNodes{}", star)); ++star)
            node->SetActive(star < Data().stars);
    }
};
REGISTER_ITEM(GalaPuzzleStarBox);

}  // namespace
}  // namespace kelvrax
