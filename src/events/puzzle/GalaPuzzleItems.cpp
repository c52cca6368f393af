#include "events/puzzle/GalaPuzzleItems.h"

#include "events/gala/GalaI18n.h"
#include "events/puzzle/GalaPuzzleController.h"

namespace kelvrax {
namespace {

std::string PictureOf(int type) {
    return fmt::format("item.{}", GalaPuzzleController::GetFragmentMaterialId(type));
}

class GalaPuzzleStageItem final : public ItemView<PuzzleStage> {
    UI_NODE(Button, button);
    UI_NODE(Node, chosen);
    UI_NODE(Label, numText);
    UI_NODE(Label, difficultyText);
    UI_NODE(Node, mask);
    UI_NODE(Node, lockIcon);
    UI_NODE(Node, submittableIcon);
    UI_NODE(Node, claimableIcon);

    void OnInit() override {
        Click(button, [this] { Data().choose(); });
    }
    void OnShow() override {
        const PuzzleStage& stage = Data();
        numText.SetText(std::to_string(stage.puzzleIndex));
        difficultyText.SetText(GalaI18n::GetDifficultyName(stage.difficulty));
        chosen.SetActive(stage.isCurrent);
        mask.SetActive(!stage.isUnlocked);
        lockIcon.SetActive(!stage.isUnlocked);
        submittableIcon.SetActive(stage.isUnlocked && stage.isSubmittable);
        claimableIcon.SetActive(stage.isUnlocked && stage.isClaimable);
    }
};
REGISTER_ITEM(GalaPuzzleStageItem);

class GalaPuzzleFragmentItem final : public ItemView<PuzzleFragments> {
    UI_NODE(Node, fragment);
    UI_NODE(Node, iconImage);
    UI_NODE(Label, countText);
    UI_NODE(Node, grayOverlay);

    void OnInit() override {
        auto& touch = fragment.GetOrAdd<engine::PointerEvents>();
        touch.down = [this](const engine::PointerEvent& finger) { Data().lift(finger); };
        touch.drag = [this](const engine::PointerEvent& finger) { Data().follow(finger); };
        touch.up = [this](const engine::PointerEvent& finger) { Data().drop(finger); };
    }
    void OnShow() override {
        Markup::Set(iconImage, "src", PictureOf(Data().type));
        countText.SetText(fmt::format("x{}", Data().count));
        grayOverlay.SetActive(Data().count < 1);
    }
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
        for (int star = 0; Node* node = Find<Node>(fmt::format("starNodes{}", star)); ++star)
            node->SetActive(star < Data().stars);
    }
};
REGISTER_ITEM(GalaPuzzleStarBox);

}  // namespace
}  // namespace kelvrax
